#pragma once

#include <string>

#include "engine/world/Component.h"

class AnyText;
class Font;
class RichText;
class Text;
class WorldText;

// Shows a text on whatever kind of text widget its object has, in the writing direction of the language. Every text of
// the game that code changes goes through it.
class QivText : public Component {
 public:
  static void Describe(Members<QivText>& members);

  bool allowRTL = true;  // follows the language
  bool isForcedRTL = false;
  Event<> OnTextChanged;  // after each Set

  void Set(const std::string& shown);
  std::string Get();
  // Runs at each change of language. Components that have a Refresh of their own add it to that event, too.
  void Refresh() { ApplyLanguage(); }

  // What is missing leaves the fonts of that kind of text alone.
  void SetFont(const Ref<Font>& plain, const Ref<Font>& rich);
  Ref<Font> GetFontPro();
  void SetColor(Color color);
  void SetFontSize(int size);
  void SetSpacing(float spacing);
  void SetMargin(float left, float top, float right, float bottom);
  void SetBestFit(bool on);
  bool GetBestFit();
  // The largest size with which the text fits, whether that size is in use or not.
  int GetBestFitFontSize();
  // Holds from the next Set on.
  void SetForcedRTL(bool on) { isForcedRTL = on; }
  bool GetRTL() const;

  // Nothing in the game calls these yet.
  Ref<Font> GetFont();
  void SetBestFitForUIText(bool on);

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
  virtual void ApplyLanguage();

  Ref<Font> origFont;
  Ref<Font> origFontPro;

 private:
  // Texts are often set before their object was ever active.
  void Check();
  bool FindWidgets();
  void FollowLanguage();
  // The texts of the object, plain ones first.
  List<AnyText*> Widgets() const;
  List<AnyText*> RichWidgets() const;

  Ref<Text> text;
  Ref<RichText> textPro;
  Ref<WorldText> textMesh;
};
