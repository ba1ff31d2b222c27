/*
 * Breaks a text into lines, chooses its size, shortens it and places each letter. The constructor
 * reads the text and measures every character once in shares of the font size, so Break can be
 * tried at many sizes by changing only the width. LayOut picks the size, breaks the lines, lets
 * Shorten cut them to the room where the settings ask for it, and has Place turn shares into
 * points. The y axis points upward, and lines are set from the top down.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/FontFace.h"
#include "engine/text/LineBreaks.h"

namespace engine {

namespace {

// In shares of the font size and the same for all fonts, so that a screen looks alike in every language.
constexpr float lineHeight = 1.2f;
constexpr float baseline = 0.93f;  // below the upper edge of the line
constexpr float boldAdvance = 0.04f;
// Keeps rounding errors from breaking a line that just fits.
constexpr float tolerance = 0.01f;
constexpr float endless = std::numeric_limits<float>::infinity();

// The alignments are numbered row by row in a grid of three by three: 5 is column 2 and row 1, so
// the share is 1 across and 0.5 upward.
float HorizontalShare(TextAlign align) { return static_cast<float>(static_cast<int>(align) % 3) / 2; }
float VerticalShare(TextAlign align) { return 1 - static_cast<float>(static_cast<int>(align) / 3) / 2; }

}  // namespace

Typesetter::Typesetter(const TextSettings& settings, const Font& font)
    : settings(settings),
      letters(settings.markup ? ReadTagged(settings.text, settings.fontSize, settings.rightToLeft)
                              : ReadPlain(settings.text)) {
  const std::vector<bool> breaks = LineBreaks(letters.codes);
  measured.reserve(letters.codes.size());
  for (size_t i = 0; i < letters.codes.size(); i++) {
    measured.push_back(MeasureLetter(i, font));
    measured.back().mayBreakBefore = breaks[i];
  }
  const FontGlyph glyph = font.Find(U'\u2026');
  // Measured at size 1, whatever the style of the letters before them; without a face they take no
  // width.
  dots = {glyph, glyph.face ? glyph.face->Advance(glyph.glyph) : 0, 1, false, false};
}

Typesetter::Letter Typesetter::MeasureLetter(size_t at, const Font& font) const {
  const char32_t code = letters.codes[at];
  const LetterStyle& style = letters.styles[letters.styleOf[at]];
  FontGlyph glyph = font.Find(code == U'\t' ? U' ' : code);
  float advance = 0;
  if (glyph.face) {
    // The special form is used only when the same face has a picture for it; otherwise the
    // ordinary glyph stays.
    if (const uint32_t form = glyph.face->Glyph(ThaiForm(letters.codes, at))) glyph.glyph = form;
    advance = glyph.face->Advance(glyph.glyph) * style.size;
  }
  // Marks without an advance get no spacing either, or they would push the next letter away. A
  // spacing of 5 adds 0.05 of the font size.
  if (advance > 0) advance += settings.characterSpacing / 100 + (style.bold ? boldAdvance * style.size : 0);
  return {glyph, advance, style.size, IsBreakingSpace(code), false};
}

// Spaces at the end of a line do not count for its width, so they cannot shift aligned text. They
// still lie between end and next.
Typesetter::Line Typesetter::Close(size_t first, size_t end, size_t next) const {
  while (end > first && measured[end - 1].isSpace) end--;
  Line line{first, end, next, 0, 0, 0};
  for (size_t i = first; i < end; i++) {
    line.width += measured[i].advance;
    line.tallest = std::max(line.tallest, measured[i].size);
  }
  // Each letter brought its spacing along, but none belongs after the last one.
  if (end > first) line.width -= settings.characterSpacing / 100;
  // A line without visible letters takes the height of its first character, or the plain size at
  // the end of the text.
  if (line.tallest == 0) line.tallest = first < measured.size() ? measured[first].size : 1;
  line.height = line.tallest * lineHeight + settings.lineSpacing / 100;
  return line;
}

Typesetter::Lines Typesetter::Break(float width) const {
  Lines lines;
  size_t first = 0;
  size_t lastBreak = 0;
  float reached = 0;
  const auto end = [&](size_t at, size_t next) {
    lines.list.push_back(Close(first, at, next));
    lines.width = std::max(lines.width, lines.list.back().width);
    lines.height += lines.list.back().height;
    // The last break moves along too, so that one from an earlier line is not taken again.
    first = lastBreak = next;
    reached = 0;
  };
  for (size_t i = 0; i < measured.size(); i++) {
    if (letters.codes[i] == U'\n') {
      // The line end lies between end and next: it is not measured, but still gets a place.
      end(i, i + 1);
      continue;
    }
    if (measured[i].mayBreakBefore) lastBreak = i;
    const float spacing = settings.characterSpacing / 100;
    // Spaces may hang over the edge. Each line takes at least one character, so the loop moves on
    // even when the width is 0.
    if (reached + measured[i].advance - spacing > width + tolerance && !measured[i].isSpace && i > first) {
      const bool wholeWord = lastBreak > first;
      lines.brokenWord |= !wholeWord;
      // With width 5 and advances of 1, "abc defg" overflows at the e; the line ends at the last
      // break, index 4, and Close takes off the space. Without such a break the word is split
      // before the letter that overflows.
      end(wholeWord ? lastBreak : i, wholeWord ? lastBreak : i);
      // The loop adds one, so reading goes on with the first character of the new line.
      i = first - 1;
      continue;
    }
    reached += measured[i].advance;
  }
  // Runs for an empty text too, so there is at least one line, and a line end at the close of the
  // text leaves an empty line after it.
  end(measured.size(), measured.size());
  return lines;
}

bool Typesetter::Fits(float fontSize, const Rect& room) const {
  // The font size must be above 0, as the room is divided by it.
  const Lines lines = Break(settings.wrap ? room.width / fontSize : endless);
  // A size that splits a word counts as too large, even if the pieces would find room.
  return !lines.brokenWord && lines.width * fontSize <= room.width + tolerance * fontSize &&
         lines.height * fontSize <= room.height + tolerance * fontSize;
}

// Whole sizes only, so that texts side by side share their letters' pictures.
float Typesetter::LargestSize(const Rect& room) const {
  if (settings.maxSize <= settings.minSize || Fits(settings.maxSize, room)) return settings.maxSize;
  int fits = static_cast<int>(std::ceil(settings.minSize));
  int tooLarge = static_cast<int>(std::ceil(settings.maxSize));
  // When even the smallest size does not fit there is nothing to search for, and it is used all
  // the same.
  if (fits <= 0 || !Fits(static_cast<float>(fits), room)) return settings.minSize;
  // The lower bound fits and the upper one counts as too large throughout. From 10 and 40, with 23
  // the largest that fits, the middles are 25, 17, 21, 23 and 24.
  while (tooLarge - fits > 1) {
    const int middle = (fits + tooLarge) / 2;
    (Fits(static_cast<float>(middle), room) ? fits : tooLarge) = middle;
  }
  return static_cast<float>(fits);
}

// Takes away what finds no room; the room is in shares of the font size.
void Typesetter::Shorten(Lines& lines, Vector2 room) const {
  size_t kept = 0;
  float height = 0;
  // The first line stays even when it is too high, so something is always shown.
  while (kept < lines.list.size() && (kept == 0 || height + lines.list[kept].height <= room.y + tolerance)) {
    height += lines.list[kept++].height;
  }
  const bool isCut = kept < lines.list.size();
  lines.list.resize(kept);
  lines.height = height;
  for (Line& line : lines.list) {
    // The last line kept is worked on even if it is narrow enough, because dots there show that
    // more lines followed.
    if (line.width <= room.x + tolerance && !(isCut && &line == &lines.list.back())) continue;
    line.dots = settings.overflow == TextOverflow::Dots;
    line.width += line.dots ? dots.advance : 0;
    // In a room of 10, a line of 12 letters with advance 1 grows to 13 with its dots and loses
    // three letters. Spaces before the cut go as well.
    while (line.end > line.first && (line.width > room.x + tolerance || measured[line.end - 1].isSpace)) {
      line.width -= measured[--line.end].advance;
    }
    // Otherwise Place would still set the letters that were taken off.
    line.next = line.end;
  }
  lines.width = std::min(lines.width, room.x);
}

// Gives the place after the last letter.
Vector2 Typesetter::Place(const Line& line, Vector2 start, TextLayout& layout) const {
  const float fontSize = layout.fontSize;
  // From right to left the pen starts at the right edge and steps back before each letter, so a
  // place is the left edge in both directions. The spacing that Close took off is added, because
  // each advance still contains its own.
  float reached = settings.rightToLeft ? (line.width + settings.characterSpacing / 100) * fontSize : 0;
  const auto place = [&](const Letter& letter, size_t index, uint16_t style) {
    const float advance = letter.advance * fontSize;
    if (settings.rightToLeft) reached -= advance;
    layout.letters.push_back(
        {letter.glyph, style, static_cast<int>(index), letter.size * fontSize, advance, {start.x + reached, start.y}});
    if (!settings.rightToLeft) reached += advance;
  };
  // Goes on to next, past the visible end, so that spaces and line ends get a place for the caret
  // too.
  for (size_t i = line.first; i < line.next; i++) place(measured[i], i, letters.styleOf[i]);
  // The dots carry the index of the first character left out and the style of the last one kept.
  if (line.dots) place(dots, line.end, line.end > line.first ? letters.styleOf[line.end - 1] : 0);
  return {start.x + reached, start.y};
}

TextLayout Typesetter::LayOut(const Rect& room, bool hasRoom) const {
  TextLayout layout;
  layout.fontSize = !settings.autoSize ? settings.fontSize : hasRoom ? LargestSize(room) : settings.maxSize;
  const float size = layout.fontSize;
  // Stops before the divisions below; the layout then has no letters at all.
  if (size <= 0) return layout;
  Lines lines = Break(hasRoom && settings.wrap ? room.width / size : endless);
  if (hasRoom && settings.overflow != TextOverflow::Show) Shorten(lines, room.Size() / size);

  layout.size = {lines.width * size, lines.height * size};
  layout.lines = static_cast<int>(lines.list.size());
  // In a room 100 high with its lower edge at 0, a text 40 high set in the middle has its top at
  // 30 + 40 = 70.
  float top = room.y + (room.height - layout.size.y) * VerticalShare(settings.align) + layout.size.y;
  // An entry without a glyph closes the list. Its index is the length of the text, and it ends up
  // behind the last line.
  PlacedLetter end{{}, 0, static_cast<int>(letters.codes.size()), size, 0, {}};
  for (const Line& line : lines.list) {
    const float left = room.x + (room.width - line.width * size) * HorizontalShare(settings.align);
    end.place = Place(line, {left, top - baseline * line.tallest * size}, layout);
    end.size = line.tallest * size;
    top -= line.height * size;
  }
  layout.letters.push_back(end);
  return layout;
}

Vector2 Typesetter::Measure(float fontSize, float width) const {
  // A width of 0 or less means lines without limit.
  const Lines lines = Break(width > 0 && fontSize > 0 ? width / fontSize : endless);
  return {lines.width * fontSize, lines.height * fontSize};
}

}  // namespace engine
