#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/world/WidgetEvent.h"

// A widget that answers a finger and shows it.
class Selectable : public Component, public PressHandler, public HoverHandler {
 public:
  static void Describe(Members<Selectable>& members);

  enum class Transition { None, ColorTint, SpriteSwap, Animation };

  struct Colors {
    static void Describe(Members<Colors>& members);
    Color normal, pressed{0.78f, 0.78f, 0.78f, 1}, disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float fadeDuration = 0.1f;
  };
  struct Sprites {  // none is the image's own
    static void Describe(Members<Sprites>& members);
    Ref<Sprite> pressed, disabled;
  };
  struct Triggers {  // of the animator on the same object
    static void Describe(Members<Triggers>& members);
    std::string normal = "Normal", pressed = "Pressed", disabled = "Disabled";
  };

  bool interactable = true;
  Transition transition = Transition::ColorTint;
  Ref<Graphic> targetGraphic;  // none is the one on the same object
  Colors colors;
  Sprites sprites;
  Triggers triggers;

  void SetInteractable(bool on) { interactable = on; }
  // Also asks the canvas groups above.
  bool IsInteractable() const;
  // Takes no taps for so many seconds of real time, or until it is shown again, whatever `interactable` becomes
  // meanwhile.
  void Rest(double seconds);
  bool IsResting() const;

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  enum class State { Normal, Pressed, Disabled };
  State CurrentState() const;
  void Show(State state, bool atOnce);

  State shown = State::Normal;
  bool pressed = false;
  bool inside = false;
  double restsUntil = 0;
};

class Button : public Selectable, public ClickHandler {
 public:
  static void Describe(Members<Button>& members);

  // Code may raise it although the button is not interactable. Emptying it leaves what the template has bound.
  WidgetEvent<> onClick;

  void OnPointerClick(PointerEvent& event) override;
};
