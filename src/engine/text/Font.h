#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/base/Lists.h"
#include "engine/base/Members.h"

// A font of the game. Its letters come from fonts of the machine; whatever those lack comes from the fallbacks, and
// after them from one common list that knows every language of the game.
class Font : public Asset {
 public:
  static void Describe(Members<Font>& members);

  explicit Font(List<std::string> faces = {});
  // Family and style, such as "Comfortaa:bold". The first one that has a character shows it.
  const List<std::string>& Faces() const { return faces; }

  // One list for all texts with this font; it may change at any time.
  const List<Ref<Font>>& Fallbacks() const { return fallbacks; }
  void AddFallback(Ref<Font> font);
  void RemoveFallback(const Ref<Font>& font);
  void ClearFallbacks();

  // The font of texts that name none.
  static Font& Common();

 private:
  List<std::string> faces;
  List<Ref<Font>> fallbacks;
};
