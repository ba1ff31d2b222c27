/*
 * Finds the machine font that draws a character. Find looks in the font's cache; on a miss Search
 * goes through its own faces, those of its fallbacks and the common list, then does the same for
 * U+FFFD. One version number, shared by all fonts and raised when fallbacks or the language
 * change, tells each font that its cache is stale.
 */
#include "engine/text/Font.h"

#include "engine/base/ProcessState.h"
#include "engine/text/FontFace.h"

using engine::FontFace;
using engine::FontGlyph;

namespace {

// Together these have all letters of the game's languages, and the last one the emoji of the chat. The star stands for
// the country.
const List<std::string> commonFaces = {"NanumSquareRound:black:charset=400-4ff 3131-318e ac00-d7a3",
                                       "Comfortaa:black",
                                       "Noto Sans Arabic:bold",
                                       "Loma:black",
                                       "Noto Sans CJK *:extrabold",
                                       "DejaVu Sans:bold",
                                       "Symbola"};

struct State {
  Font common;
  std::string country = "SC";
  int version = 1;
};

Static<State> state;

std::string CountryOf(const std::string& language) {
  if (language == "JA") return "JP";
  if (language == "KO") return "KR";
  return language == "ZH-TW" ? "TC" : "SC";
}

// Marks that steer other programs, such as the direction of a text or the look of a picture character.
bool IsInvisible(char32_t code) {
  return code < 32 || (code >= 0x200b && code <= 0x200f) || (code >= 0x202a && code <= 0x202e) ||
         (code >= 0x2060 && code <= 0x206f) || (code >= 0xfe00 && code <= 0xfe0f) || code == 0xfeff;
}

// Works on a copy of each name, since the star follows the language: with "JP" it asks for "Noto
// Sans CJK JP:extrabold". Glyph 0 means that the face lacks the character, so the next one gets
// its turn.
FontGlyph FindIn(const List<std::string>& faces, char32_t code) {
  for (std::string name : faces) {
    if (const size_t star = name.find('*'); star != std::string::npos) name.replace(star, 1, state->country);
    const FontFace* face = FontFace::Find(name);
    if (const uint32_t glyph = face ? face->Glyph(code) : 0) return {face, glyph};
  }
  return {};
}

}  // namespace

DATA_ASSET(Font) {
  members("faces", &Font::faces);
  members("fallbacks", &Font::fallbacks);
}

Font::Font(List<std::string> faces) : faces(std::move(faces)) {}

void Font::AddFallback(Ref<Font> font) {
  fallbacks.push_back(font);
  state->version++;
}

void Font::ClearFallbacks() {
  // Clearing an empty list changes nothing and leaves the caches of all fonts alone.
  if (!fallbacks.empty()) state->version++;
  fallbacks.clear();
}

Font& Font::Common() { return state->common; }
int Font::Version() { return state->version; }

void Font::SetLanguage(const std::string& code) {
  // Compares countries, not codes: going from "EN" to "FR" stays at "SC" and keeps the caches.
  if (state->country == CountryOf(code)) return;
  state->country = CountryOf(code);
  state->version++;
}

FontGlyph Font::Find(char32_t code) const {
  if (foundFor != Version()) found.clear();
  foundFor = Version();
  // A new entry starts without a face. Invisible characters and those that Search can't find stay
  // that way, so they too are looked up once per version.
  const auto [place, isNew] = found.try_emplace(code);
  if (isNew && !IsInvisible(code)) place->second = Search(code);
  return place->second;
}

FontGlyph Font::Search(char32_t code) const {
  if (const FontGlyph own = FindIn(faces, code); own.face) return own;
  // Only the fallbacks' own faces are asked, not their fallbacks, so two fonts that name each
  // other cause no endless loop.
  for (const Ref<Font>& font : fallbacks) {
    if (const FontGlyph lent = font ? FindIn(font->faces, code) : FontGlyph(); lent.face) return lent;
  }
  if (const FontGlyph common = FindIn(commonFaces, code); common.face) return common;
  return code == U'\ufffd' ? FontGlyph() : Search(U'\ufffd');  // no font knows it
}
