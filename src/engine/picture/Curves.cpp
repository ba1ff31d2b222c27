/*
 * Reads the size from the first tag of an SVG file and draws the file into pixels, a large one in
 * strips. A strip is the whole file with height and viewBox rewritten to show only its rows, so
 * the strips share nothing but the pixels, where each writes its own rows. Files that don't pass
 * CanBeCut are drawn in one piece.
 */
#include "engine/picture/Curves.h"

#include <SDL_image.h>

#include <algorithm>
#include <charconv>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/picture/SharedWork.h"

namespace engine {
namespace {

// Each strip reads the whole file again, so small ones don't pay.
constexpr int pixelsOfAStrip = 64 * 1024;
constexpr int mostStrips = 24;

// The tag that an SVG file begins with.
class SvgTag {
 public:
  explicit SvgTag(const std::string& file) : begin(file.find("<svg")), end(file.find('>', begin)) {
    if (end == std::string::npos) return;
    text = file.substr(begin, end - begin);
    std::string corners = Value("viewBox");
    std::replace(corners.begin(), corners.end(), ',', ' ');
    std::istringstream(corners) >> box.x >> box.y >> box.width >> box.height;
    size = {Length("width"), Length("height")};
    // A width of "100%" counts as 0, for instance; the viewBox gives the size then.
    if (size.x <= 0 || size.y <= 0) size = box.Size();
  }

  Vector2 Size() const { return size; }

  // Whether a part of the picture looks as it does in the whole.
  bool CanBeCut(const std::string& file) const {
    // Height and viewBox have to be there, since Cut replaces their values in place; Set would
    // otherwise write at the very start of the tag.
    return box.height > 0 && Length("height") > 0 && Value("preserveAspectRatio").empty() &&
           file.find("userSpaceOnUse") == std::string::npos;
  }

  // The same file, which shows only what lies between two heights.
  std::string Cut(std::string file, float top, float height) const {
    // Units of the viewBox for one of height. With height 100 and viewBox "0 0 400 200" it is 2: a
    // strip of 25 from 25 on gets height 25 and viewBox "0 50 400 50".
    const float units = box.height / size.y;
    SvgTag cut = *this;
    cut.Set("height", Number(height));
    cut.Set("viewBox",
            Number(box.x) + ' ' + Number(box.y + top * units) + ' ' + Number(box.width) + ' ' + Number(height * units));
    return file.replace(begin, end - begin, cut.text);
  }

 private:
  static std::string Number(float value) {
    // to_chars takes no notice of the locale, so the decimal point stays a point; fixed keeps
    // exponents out.
    char digits[64];
    return {digits, std::to_chars(digits, std::end(digits), value, std::chars_format::fixed).ptr};
  }

  // Where the value of an attribute begins, and its length.
  std::pair<size_t, size_t> Find(const std::string& name) const {
    constexpr const char* space = " \t\r\n";
    for (size_t at = 0; (at = text.find(name, at + 1)) != std::string::npos;) {
      const size_t sign = text.find_first_not_of(space, at + name.size());
      const size_t quote = text.find_first_of("\"'", sign);
      // The space before the name keeps "width" from matching inside "stroke-width". Once a quote
      // is found, sign lies inside the text too.
      if (!std::isspace(static_cast<unsigned char>(text[at - 1])) || quote == std::string::npos) continue;
      if (text[sign] == '=') return {quote + 1, text.find(text[quote], quote + 1) - quote - 1};
    }
    // Place 0 and length 0, which Value turns into an empty text.
    return {};
  }
  std::string Value(const std::string& name) const {
    const auto [at, length] = Find(name);
    return text.substr(at, length);
  }
  void Set(const std::string& name, const std::string& value) {
    const auto [at, length] = Find(name);
    text.replace(at, length, value);
  }
  // 0 unless it is given in pixels.
  float Length(const std::string& name) const {
    const std::string value = Value(name);
    float length = 0;
    // What is left behind the number is the unit: "120px" leaves "px" and counts, "50%" leaves "%"
    // and gives 0.
    const std::string_view unit = std::from_chars(value.c_str(), value.c_str() + value.size(), length).ptr;
    return unit.empty() || unit == "px" ? length : 0;
  }

  // Declared in this order because the search for end starts from begin.
  size_t begin, end;
  std::string text;
  Vector2 size;
  Rect box{0, 0, 0, 0};
};

bool DrawStrip(const std::string& file, Pixels& to, int top, int bottom) {
  to.ClearRows(top, bottom);
  const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> reader(
      SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_RWclose);
  // With a height of 0 the library fits the width and keeps the proportions.
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
      reader ? IMG_LoadSizedSVG_RW(reader.get(), to.width, 0) : nullptr, SDL_FreeSurface);
  if (!drawn || drawn->format->format != SDL_PIXELFORMAT_RGBA32) return false;
  // The drawing's height is rounded by the library and need not match the strip exactly.
  for (int y = 0; y < std::min(bottom - top, drawn->h); y++) {
    Pixels::Multiply(static_cast<const uint8_t*>(drawn->pixels) + static_cast<ptrdiff_t>(y) * drawn->pitch,
                     to.Row(top + y), std::min(drawn->w, to.width));
  }
  to.FinishRows(top, bottom);
  return true;
}

}  // namespace

Vector2 SizeOfCurves(const std::string& file) { return SvgTag(file).Size(); }

// The strips follow from the size alone, so that the pixels are the same on every machine.
void BeginToDrawCurves(const std::string& file, const std::string& name, Pixels& to) {
  const SvgTag tag(file);
  const int wanted = tag.CanBeCut(file) ? std::clamp(to.width * to.height / pixelsOfAStrip, 1, mostStrips) : 1;
  // Rounded up: 1000 by 1000 pixels want 15 strips, so each has 67 rows and the last 62. The count
  // is worked out again below, since a low picture can have fewer rows than strips wanted.
  const int rows = (to.height + wanted - 1) / wanted;
  // The texts and the tag are copied, but the pixels are not: they have to stay where they are
  // until the work is done.
  to.making = SharedWork::Begin((to.height + rows - 1) / rows, [file, name, tag, rows, &to](int strip) {
    const int top = strip * rows, bottom = std::min(top + rows, to.height);
    // A row is as high as a pixel is wide, since the drawing is fitted to the width: a width of
    // 100 on 200 pixels gives 0.5.
    const float rowHeight = tag.Size().x / static_cast<float>(to.width);
    const std::string part = rows == to.height ? file : tag.Cut(file, top * rowHeight, (bottom - top) * rowHeight);
    if (!DrawStrip(part, to, top, bottom)) Log::Error("The picture " + name + " can't be drawn: " + SDL_GetError());
  });
}

}  // namespace engine
