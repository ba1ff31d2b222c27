/*
 * Turns the lines of a table into flags and writes them as PNG files into one pack. A word of a
 * line is read into a Shape, drawn as SVG text and appended to the words before it, so later words
 * cover earlier ones. When the line is done, the text gets a sheen and a frame, is decoded to
 * pixels, has its corners rounded and is encoded. Flags that name another one take over its
 * finished bytes at the end. The shapes share one field of 96 by 64 points with y growing
 * downwards.
 */
#include <cmath>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

#include "engine/assets/AssetStore.h"
#include "engine/picture/Picture.h"

// Makes pictures of all flags from a table of shapes.
namespace {

// The sheen and the frame in Finish are written with numbers made for 96 by 64, such as H96 and 93
// by 61, so they have to change with these.
constexpr double width = 96, height = 64;
constexpr int scale = 2;  // pixels for a point
constexpr double corner = 9;

using Numbers = std::vector<double>;

struct Shape {
  char kind = ' ';
  std::string colors;
  std::vector<Numbers> places;
};

const std::map<char, std::string> colors = {
    {'r', "#e23b3b"}, {'m', "#932a3c"}, {'o', "#f58a2c"}, {'y', "#ffd23f"}, {'g', "#2fa45a"}, {'d', "#17694a"},
    {'l', "#6cc1f0"}, {'b', "#2d62c9"}, {'n', "#24346f"}, {'w', "#fffaf0"}, {'s', "#b4b9c4"}, {'k', "#33303c"},
};

std::string Points(const Numbers& coordinates) {
  std::ostringstream text;
  for (const double number : coordinates) text << number << ' ';
  return text.str();
}

std::string Polygon(const std::string& color, const Numbers& coordinates) {
  return "<polygon points=\"" + Points(coordinates) + "\" fill=\"" + color + "\"/>";
}

std::string Box(const std::string& color, double x, double y, double w, double h) {
  return Polygon(color, {x, y, x + w, y, x + w, y + h, x, y + h});
}

std::string Disc(const std::string& color, double x, double y, double radius) {
  std::ostringstream text;
  text << "<circle cx=\"" << x << "\" cy=\"" << y << "\" r=\"" << radius << "\" fill=\"" << color << "\"/>";
  return text.str();
}

// Points in turn outside and inside, the first one at the top.
std::string Star(const std::string& color, double x, double y, double radius, double inner, int points, double turn) {
  // Five points make ten corners, 36 degrees apart, the odd ones drawn in to radius * inner. The
  // turn is in degrees. Taking the cosine away from y puts corner 0 at the top.
  Numbers corners;
  for (int i = 0; i < 2 * points; i++) {
    const double angle = M_PI * i / points + turn * M_PI / 180;
    const double reach = i % 2 ? radius * inner : radius;
    corners.insert(corners.end(), {x + reach * std::sin(angle), y - reach * std::cos(angle)});
  }
  return Polygon(color, corners);
}

// A band along a diagonal of a rectangle, cut at its edges.
std::string Band(const std::string& color, double w, double h, double thickness, bool falling) {
  // How far the band is cut into the horizontal and vertical edges so that it has its thickness
  // when measured across. For 96 by 64 and a thickness of 14 the diagonal is 115.4, so x is 12.6
  // and y is 8.4.
  const double x = thickness * std::hypot(w, h) / h / 2, y = thickness * std::hypot(w, h) / w / 2;
  Numbers corners = {0, 0, x, 0, w, h - y, w, h, w - x, h, 0, y};
  // Odd places in the list are y values; mirroring them turns the falling band into a rising one.
  for (size_t i = 1; !falling && i < corners.size(); i += 2) corners[i] = h - corners[i];
  return Polygon(color, corners);
}

// Drawn around 0,0 with a size of 1.
std::string Figure(const std::string& color, const std::string& path, const Numbers& at) {
  std::ostringstream text;
  // SVG applies the last transform first: the path is scaled, then turned, then moved to its
  // place. The fourth number, the turn, may be left out; fewer than three numbers throw.
  text << "<path transform=\"translate(" << at.at(0) << ' ' << at.at(1) << ") rotate(" << (at.size() > 3 ? at[3] : 0)
       << ") scale(" << at.at(2) << ")\" fill=\"" << color << "\" d=\"" << path << "\"/>";
  return text.str();
}

// Works in units of a 32nd of the height, so the same code fills the whole field or a quarter of
// it. The diagonals come first and the upright cross covers their middle; in each pair the white
// is wider and stays visible as a border of the red.
std::string British(double w, double h) {
  const double unit = h / 32;
  std::string text = Box(colors.at('n'), 0, 0, w, h);
  for (const auto& [color, thickness] : {std::pair{'w', 6.0}, std::pair{'r', 2.4}}) {
    text +=
        Band(colors.at(color), w, h, thickness * unit, true) + Band(colors.at(color), w, h, thickness * unit, false);
  }
  for (const auto& [color, thickness] : {std::pair{'w', 10 * unit}, std::pair{'r', 6 * unit}}) {
    text += Box(colors.at(color), (w - thickness) / 2, 0, thickness, h);
    text += Box(colors.at(color), 0, (h - thickness) / 2, w, thickness);
  }
  return text;
}

const std::map<char, std::string> figures = {
    {'(', "M.35 -.94 A1 1 0 1 0 .35 .94 A.8 .8 0 1 1 .35 -.94 Z"},
    {'T',
     "M0 -1 L.55 -.3 .3 -.3 .75 .25 .4 .25 .95 .75 .12 .75 .12 1 -.12 1 -.12 .75 -.95 .75 -.4 .25 -.75 .25 -.3 "
     "-.3 -.55 -.3 Z"},
    {'l',
     "M0 -1 L.2 -.6 .42 -.7 .34 -.2 .62 -.5 .7 -.3 1 -.35 .88 0 1 .1 .5 .5 .55 .68 .05 .6 .05 1 -.05 1 -.05 .6 "
     "-.55 .68 -.5 .5 -1 .1 -.88 0 -1 -.35 -.7 -.3 -.62 -.5 -.34 -.2 -.42 -.7 -.2 -.6 Z"},
    {'e', "M-.8 -1 L.8 -1 L.8 .1 C.8 .6 .4 .85 0 1 C-.4 .85 -.8 .6 -.8 .1 Z"},
    {'b',
     "M0 -.85 C.2 -.85 .25 -.6 .2 -.45 C.5 -.5 .8 -.7 1 -.8 C1 -.2 .8 .2 .35 .3 L.5 .85 L0 .65 L-.5 .85 L-.35 .3 "
     "C-.8 .2 -1 -.2 -1 -.8 C-.8 -.7 -.5 -.5 -.2 -.45 C-.25 -.6 -.2 -.85 0 -.85 Z"},
};

std::string DrawAt(const Shape& shape, const std::string& color, const Numbers& at) {
  const auto number = [&](size_t i, double otherwise) { return i < at.size() ? at[i] : otherwise; };
  switch (shape.kind) {
    case 'r':
      return Box(color, at.at(0), at.at(1), at.at(2), at.at(3));
    case 'p':
      return Polygon(color, at);
    case 't':
      return Polygon(color, {0, 0, number(0, 42), height / 2, 0, height});
    case 'o':
      return Disc(color, at.at(0), at.at(1), at.at(2));
    case 'O': {
      // The inner circle runs against the outer one, so the fill leaves it as a hole.
      const std::string ring =
          "M0 -1 A1 1 0 1 1 0 1 A1 1 0 1 1 0 -1 M0 -.75 A.75 .75 0 1 0 0 .75 A.75 .75 0 1 0 0 -.75 Z";
      return Figure(color, ring, at);
    }
    case 'q':
      // The half disc lies below the middle, before any turn, and takes the second colour letter;
      // a shape with one letter throws here.
      return Disc(color, at.at(0), at.at(1), at.at(2)) +
             Figure(colors.at(shape.colors.at(1)), "M-1 0 A1 1 0 0 0 1 0 Z", at);
    case '*':
      return Star(color, at.at(0), at.at(1), at.at(2), 0.4, 5, number(3, 0));
    case '6':
      return Star(color, at.at(0), at.at(1), at.at(2), 0.58, 6, number(3, 0));
    case 's':
      return Star(color, at.at(0), at.at(1), at.at(2), 0.62, 12, number(3, 0));
    case 'R': {
      std::string stars;
      // The checked at(3) proves that there are four numbers, so the plain indexing below stays in
      // range. Twelve stars stand 30 degrees apart, the first at the top, and none of them is
      // turned.
      for (double i = 0; i < at.at(3); i++) {
        const double angle = 2 * M_PI * i / at[3];
        stars += Star(color, at[0] + at[2] * std::sin(angle), at[1] - at[2] * std::cos(angle), 3, 0.4, 5, 0);
      }
      return stars;
    }
    default:
      return Figure(color, figures.at(shape.kind), at);
  }
}

std::string Draw(const Shape& shape) {
  const auto count = static_cast<double>(shape.colors.size());
  std::string text;
  if (shape.kind == 'U') return British(width, height);
  if (shape.kind == 'u') return British(width / 2, height / 2);
  // With places, the shape is drawn once at each of them in its first colour. Without them, it is
  // laid over the field once for each colour, in the order of the letters.
  if (!shape.places.empty()) {
    for (const Numbers& at : shape.places) text += DrawAt(shape, colors.at(shape.colors.at(0)), at);
    return text;
  }
  for (double i = 0; i < count; i++) {
    const std::string& color = colors.at(shape.colors[static_cast<size_t>(i)]);
    const double thickness = i == 0 ? 14 : 7;
    switch (shape.kind) {
      case 'h':
        // Each stripe reaches down to the bottom and the next one covers the rest of it: three
        // colours start at 0, 21.3 and 42.7.
        text += Box(color, 0, height * i / count, width, height * (1 - i / count));  // without seams
        break;
      case 'v':
        text += Box(color, width * i / count, 0, width * (1 - i / count), height);
        break;
      case 'n':
      case '+':
        text += Box(color, (shape.kind == 'n' ? 34 : width / 2) - thickness / 2, 0, thickness, height);
        text += Box(color, 0, (height - thickness) / 2, width, thickness);
        break;
      case 'x':
        text += Band(color, width, height, thickness, true) + Band(color, width, height, thickness, false);
        break;
      case '/':
      case '\\':
        text += Band(color, width, height, i == 0 ? 20 : 13, shape.kind == '\\');
        break;
      default:
        // Without numbers, t falls back to its depth of 42, while kinds such as r or o throw.
        text += DrawAt(shape, color, {});
    }
  }
  return text;
}

// "r:w@0,0,96,32" gives the kind r, the colours "w" and one place of four numbers. The second
// character is skipped unread, and the min lets a single letter such as U through with no colours
// and no places.
Shape ReadShape(const std::string& word) {
  std::istringstream parts(word.substr(std::min<size_t>(2, word.size())));
  Shape shape{word.at(0), "", {}};
  std::getline(parts, shape.colors, '@');
  for (std::string place; std::getline(parts, place, '@');) {
    std::istringstream numbers(place);
    shape.places.emplace_back();
    for (std::string number; std::getline(numbers, number, ',');) shape.places.back().push_back(std::stod(number));
  }
  return shape;
}

// Rounds the corners, because the shapes know nothing of them.
std::string Finish(const std::string& shapes) {
  std::ostringstream svg;
  svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << width * scale << "\" height=\"" << height * scale
      << "\" viewBox=\"0 0 " << width << ' ' << height << "\">" << shapes
      << "<path d=\"M0 0 H96 V26 Q48 34 0 26 Z\" fill=\"#ffffff\" fill-opacity=\"0.16\"/>"
      << "<rect x=\"1.5\" y=\"1.5\" width=\"93\" height=\"61\" rx=\"" << corner - 1.5
      << "\" fill=\"none\" stroke=\"#7a4322\" stroke-width=\"3\"/></svg>";
  Texture* texture = Texture::Decode(svg.str());
  if (!texture) throw std::runtime_error("the picture can't be drawn");
  std::vector<uint8_t> pixels = texture->Pixels();
  for (int y = 0; y < texture->Height(); y++) {
    for (int x = 0; x < texture->Width(); x++) {
      const double fromSide = std::min(x + 0.5, texture->Width() - x - 0.5) - corner * scale;
      const double fromEdge = std::min(y + 0.5, texture->Height() - y - 0.5) - corner * scale;
      // Past this line just the squares of 18 by 18 pixels at the corners are left. The pixel 0, 0
      // gets 18 - 24.7 + 0.5, which is below 0, and turns clear; 5, 5 gets 0.82, so an alpha of
      // 255 becomes 210.
      if (fromSide >= 0 || fromEdge >= 0) continue;
      const double inside = corner * scale - std::hypot(fromSide, fromEdge) + 0.5;
      uint8_t& alpha = pixels[static_cast<size_t>(y * texture->Width() + x) * 4 + 3];
      alpha = static_cast<uint8_t>(std::lround(alpha * std::clamp(inside, 0.0, 1.0)));
    }
  }
  const Texture rounded(texture->Width(), texture->Height(), pixels);
  texture->DestroyNow();
  return rounded.EncodePng();
}

std::vector<std::pair<std::string, std::string>> ReadTable(std::istream& table) {
  std::map<std::string, std::string> made;
  std::vector<std::pair<std::string, std::string>> copies;
  for (std::string line; std::getline(table, line);) {
    std::istringstream words(line);
    std::string name, shapes;
    if (!(words >> name) || name == "#") continue;
    try {
      for (std::string word; words >> word;) {
        if (word == "=") {
          words >> word;
          copies.emplace_back(name, word);
        } else {
          shapes += Draw(ReadShape(word));
        }
      }
      if (!shapes.empty()) made[name] = Finish(shapes);
    } catch (const std::exception& error) {
      throw std::runtime_error("the flag \"" + name + "\": " + error.what());
    }
  }
  // Copies wait until the whole table is drawn, so a flag may name one further down. A copy of a
  // copy works when the middle one stands above it; an unknown name throws.
  for (const auto& [name, original] : copies) made[name] = made.at(original);
  // The map hands the flags out sorted by name, whatever the order of the table.
  std::vector<std::pair<std::string, std::string>> files;
  for (const auto& [name, bytes] : made) files.emplace_back(name + ".png", bytes);
  return files;
}

}  // namespace

int main(int count, char** words) {
  if (count != 3) {
    std::cerr << "make_flags TABLE PACK\n";
    return 2;
  }
  try {
    std::ifstream table(words[1]);
    engine::WritePack(words[2], ReadTable(table));
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
