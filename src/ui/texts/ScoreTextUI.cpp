/*
 * Pops up a short text that rises and grows while it may fade. Set places it, hands its lifetime
 * to SelfDestroy and activates the object; OnEnabled then starts one tween that drives alpha,
 * height and scale together. Subclasses supply the widget through Shown.
 */
#include "ui/texts/ScoreTextUI.h"

#include "engine/base/Random.h"
#include "engine/text/Text.h"
#include "engine/world/Tween.h"
#include "ui/texts/QivText.h"
#include "ui/toggles/ObjectStates.h"

void RisingText::Describe(Members<RisingText>& members) {
  members.Inherit<Component>();
  FIELDS(visibleDuration, selfDestroy, changeColor, useRandomColor, changeAlpha, heightFactor, tweenType, fadeDelay);
}

COMPONENT(ScoreTextUI, RisingText) { FIELDS(txt); }

AnyText& ScoreTextUI::Shown() const { return *txt; }

// One that is still rising goes on from the new place.
void RisingText::Set(Vector3 position, const std::string& text) {
  gameObject->SetPosition(position);
  // The running tween reads start at each step, which is how a new place takes effect midway.
  start = gameObject->LocalPosition();
  Graphic& graphic = Shown().graphic;
  graphic.gameObject->Get<QivText>()->Set(text);
  // Comes before SetActive because SelfDestroy reads these values when its timer starts.
  selfDestroy->Initialize(visibleDuration, SelfDestroy::KillType::DEACTIVATE);
  graphic.color.a = 0;
  gameObject->SetActive(true);
  if (changeColor && useRandomColor) TakeRandomColor();
}

// With a darker shade of it below the letters.
void RisingText::TakeRandomColor() {
  const float hue = Random::Value(), saturation = Random::Range(0.5f, 1.0f);
  Graphic& graphic = Shown().graphic;
  graphic.color = Color::FromHsv(hue, saturation, Random::Range(0.75f, 1.0f));
  graphic.OwnMaterial().SetColor("_UnderlayColor", Color::FromHsv(hue, saturation, Random::Range(0.4f, 0.6f)));
}

void RisingText::OnEnabled() {
  constexpr float startScale = 0.8f;
  start = gameObject->LocalPosition();
  const auto show = [this](float left) {
    const float way = 1 - left;
    // An easing may overshoot, so left is clamped for the alpha but not for the movement. With
    // fadeDelay 0.5 the alpha is 1.5 times left: it stays 1 until left falls below two thirds.
    Shown().graphic.color.a = changeAlpha ? std::clamp((1 + fadeDelay) * std::clamp(left, 0.0f, 1.0f), 0.0f, 1.0f) : 1;
    gameObject->SetLocalPosition(start + Vector3::Up() * (heightFactor * way));
    gameObject->SetLocalScale(startScale + (1 - startScale) * way);
  };
  Tween::Value(1, 0, visibleDuration, show, gameObject).Ease(tweenType);
}
