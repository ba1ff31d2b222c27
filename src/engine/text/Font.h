#pragma once

#include <string>
#include <unordered_map>

#include "engine/assets/DataAsset.h"
#include "engine/base/Lists.h"

namespace engine {

class FontFace;

// Where the picture of a character comes from. Without a face it has none and takes no room.
struct FontGlyph {
  const FontFace* face = nullptr;
  uint32_t glyph = 0;
};

}  // namespace engine

// A font of the game. Its letters come from fonts of the machine; whatever those lack comes from the fallbacks, and
// after them from one common list that knows every language of the game.
class Font : public DataAsset {
 public:
  static void Describe(Members<Font>& members);

  // Family and style, such as "Comfortaa:bold". The first one that has a character shows it.
  explicit Font(List<std::string> faces = {});

  // One list for all texts with this font; it may change at any time.
  const List<Ref<Font>>& Fallbacks() const { return fallbacks; }
  void AddFallback(Ref<Font> font);
  void ClearFallbacks();

  // The font of texts that name none.
  static Font& Common();
  // Japan, Korea, Taiwan and China write some of the same characters differently. The code is that of the game's
  // language, such as "JA" or "ZH-TW".
  static void SetLanguage(const std::string& code);

  engine::FontGlyph Find(char32_t code) const;
  // Rises with every change of what any font shows.
  static int Version();

 private:
  engine::FontGlyph Search(char32_t code) const;

  List<std::string> faces;
  List<Ref<Font>> fallbacks;
  mutable std::unordered_map<char32_t, engine::FontGlyph> found;
  mutable int foundFor = 0;
};
