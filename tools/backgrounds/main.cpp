/*
 * Reads a table of worlds and a table of skies and writes two SVG pictures for each row of worlds,
 * one for the sky and one for the ground. The colours and loaded pictures of a row are gathered in
 * a World, which the two drawing functions turn into text on a stream. SVG paints in document
 * order, so the order of the calls decides what covers what. Failures travel as exceptions up to
 * main, which prints them.
 */
#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <sstream>
#include <string>
#include <vector>

// Draws what is behind the levels of each world of the map: its sky with hills,
// and the ground before them, with the same things that stand beside the road.
namespace {

constexpr int width = 640, skyHeight = 760, groundHeight = 420;
constexpr double tall = 118;  // higher pictures stand on the hills, the others in the grass
constexpr double widest = 200;

using Color = std::array<int, 3>;

// Takes two hex digits for a channel, so "#2f5a4a" gives 47, 90, 74. A short form such as "#fff"
// fills fewer than three channels and throws.
Color Read(const std::string& text) {
  Color color{};
  if (std::sscanf(text.c_str(), "#%2x%2x%2x", reinterpret_cast<unsigned*>(&color[0]),
                  reinterpret_cast<unsigned*>(&color[1]), reinterpret_cast<unsigned*>(&color[2])) != 3) {
    throw std::runtime_error(text + " is no colour");
  }
  return color;
}

// Moves each channel from the first colour towards the second by the share: 0 keeps the first, 1
// gives the second. Black mixed with white at 0.35 is 255 * 0.35 = 89.25, cut to 89, so "#595959".
std::string Mix(const std::string& from, const std::string& to, double share) {
  const Color a = Read(from), b = Read(to);
  char text[8];
  const auto mixed = [&](size_t i) { return static_cast<unsigned>(a[i] + (b[i] - a[i]) * share) & 0xff; };
  std::snprintf(text, sizeof text, "#%02x%02x%02x", mixed(0), mixed(1), mixed(2));
  return text;
}

struct Picture {
  std::string shapes;
  double width = 0, height = 0;
};

Picture Load(const std::filesystem::path& path) {
  std::ifstream file(path);
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  // The first > is taken for the end of the opening svg tag, so nothing else with a > may stand
  // before it, such as an XML declaration. A file that can't be opened gives empty text and ends
  // in the throw below.
  const size_t begin = text.find('>'), end = text.rfind("</svg>"), size = text.find("viewBox=\"0 0 ");
  if (end == std::string::npos || size == std::string::npos) throw std::runtime_error(path.string() + " is no picture");
  Picture picture{text.substr(begin + 1, end - begin - 1)};
  std::istringstream(text.substr(size + 13)) >> picture.width >> picture.height;
  return picture;
}

struct World {
  std::string ground, patches, road;
  std::vector<Picture> high, low;
  std::array<std::string, 3> sky;
  bool hasStars = false;
};

// The foot of each picture stands on its place.
struct Place {
  double x, y, scale;
};
constexpr Place onFarHills[] = {{236, 590, 0.3}, {398, 572, 0.32}, {96, 588, 0.34}, {562, 590, 0.34}, {440, 580, 0.26}};
constexpr Place onNearHills[] = {{128, 668, 0.66}, {520, 676, 0.7}, {40, 690, 0.8}, {604, 684, 0.78}, {186, 690, 0.46}};
// The y values rise, so nearer things are painted over those behind them. The x values keep clear
// of the road: a picture 200 wide at x 160 and scale 0.42 reaches to 202, and the outline of the
// road stays right of 246.
constexpr Place inTheGrass[] = {{160, 62, 0.42}, {474, 66, 0.42}, {112, 106, 0.62}, {536, 118, 0.66}, {44, 150, 0.7},
                                {606, 168, 0.7}, {84, 206, 0.6},  {560, 222, 0.62}, {30, 300, 0.8},   {612, 316, 0.8}};

// The list of pictures starts again when there are more places than pictures: two pictures on five
// places go 0, 1, 0, 1, 0. The place is the middle of the foot, so a picture 100 by 150 at 128,
// 668 with scale 0.66 is moved to 95, 569. An empty list has to leave early, or the remainder
// would divide by zero.
template <size_t n>
void Put(std::ostream& to, const std::vector<Picture>& pictures, const Place (&places)[n]) {
  if (pictures.empty()) return;
  for (size_t i = 0; i < n; i++) {
    const Picture& picture = pictures[i % pictures.size()];
    const auto& [x, y, scale] = places[i];
    to << "<g transform=\"translate(" << x - picture.width * scale / 2 << ' ' << y - picture.height * scale
       << ") scale(" << scale << ")\">" << picture.shapes << "</g>\n";
  }
}

void Begin(std::ostream& to, int height) {
  to << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << width << "\" height=\"" << height << "\" viewBox=\"0 0 "
     << width << ' ' << height << "\">\n";
}

// Spreads the colours evenly from top to bottom: three of them stop at 0, 0.5 and 1. It takes at
// least two, because the offset divides by their count less one.
void Gradient(std::ostream& to, const char* name, const std::vector<std::string>& colors) {
  to << "<defs><linearGradient id=\"" << name << "\" x1=\"0%\" y1=\"0%\" x2=\"0%\" y2=\"100%\">";
  for (size_t i = 0; i < colors.size(); i++) {
    to << "<stop offset=\"" << static_cast<double>(i) / static_cast<double>(colors.size() - 1) << "\" stop-color=\""
       << colors[i] << "\"/>";
  }
  to << "</linearGradient></defs>\n";
}

// Dusk lies over everything, thickest behind the board: no fruit may drown in a sky or a field of its own colour.
void DrawDusk(std::ostream& to, const std::string& outline, double above, double below) {
  to << R"(<defs><linearGradient id="dusk" x1="0%" y1="0%" x2="0%" y2="100%">)";
  for (const auto& [offset, opacity] : {std::pair{0.0, above}, {0.6, above}, {1.0, below}}) {
    to << "<stop offset=\"" << offset << R"(" stop-color="#0a1a52" stop-opacity=")" << opacity << "\"/>";
  }
  to << "</linearGradient></defs><path d=\"" << outline << "\" fill=\"url(#dusk)\"/>\n";
}

void DrawClouds(std::ostream& to) {
  to << "<g fill=\"#ffffff\" fill-opacity=\"0.3\">";
  // The three arcs of a cloud move 26 + 66 + 28 = 120 to the right and -26 - 4 + 30 = 0 down, so
  // the closing line is a flat base centred on x.
  for (const auto& [x, y, scale] : {Place{132, 330, 1}, {520, 430, 0.9}, {430, 190, 0.7}}) {
    to << "<path d=\"M" << x - 60 * scale << ' ' << y << " a" << 26 * scale << ' ' << 26 * scale << " 0 0 1 "
       << 26 * scale << ' ' << -26 * scale << " a" << 36 * scale << ' ' << 36 * scale << " 0 0 1 " << 66 * scale << ' '
       << -4 * scale << " a" << 22 * scale << ' ' << 22 * scale << " 0 0 1 " << 28 * scale << ' ' << 30 * scale
       << " Z\"/>";
  }
  to << "</g>\n";
}

// A full moon would look like one of the level's goals.
void DrawStars(std::ostream& to) {
  to << "<path d=\"M500 204 A34 34 0 1 0 520 252 A28 28 0 0 1 500 204 Z\" fill=\"#fff3c4\" fill-opacity=\"0.6\"/>"
     << "<g fill=\"#ffffff\" fill-opacity=\"0.75\">";
  // Fixed remainders scatter the stars the same way on each run. Star 4 stands at 844 % 640 = 204
  // and 592 % 520 = 72 with a radius of 1.9.
  for (int i = 0; i < 60; i++) {
    to << "<circle cx=\"" << i * 211 % width << "\" cy=\"" << i * i * 37 % 520 << "\" r=\"" << 1.2 + i % 3 * 0.7
       << "\"/>";
  }
  to << "</g>\n";
}

void DrawSky(std::ostream& to, const World& world) {
  Begin(to, skyHeight);
  Gradient(to, "sky", {world.sky.begin(), world.sky.end()});
  to << "<rect width=\"" << width << "\" height=\"" << skyHeight << "\" fill=\"url(#sky)\"/>\n";
  world.hasStars ? DrawStars(to) : DrawClouds(to);
  // The far hills take 55 percent of the lowest sky colour and the near ones 25, so what is
  // further away looks paler against the sky.
  to << "<path d=\"M0 610 C80 540 160 560 230 600 C310 530 420 530 500 596 "
        "C560 560 610 566 640 590 L640 760 L0 760 "
        "Z\" "
        "fill=\""
     << Mix(world.ground, world.sky[2], 0.55) << "\"/>\n";
  Put(to, world.high, onFarHills);
  to << "<path d=\"M0 668 C120 610 230 640 320 676 C430 630 540 630 640 668 "
        "L640 760 L0 760 Z\" fill=\""
     << Mix(world.ground, world.sky[2], 0.25) << "\"/>\n";
  Put(to, world.high, onNearHills);
  DrawDusk(to, "M0 0 H640 V760 H0 Z", world.hasStars ? 0.45 : 0.76, 0.26);
  to << "</svg>\n";
}

void DrawGround(std::ostream& to, const World& world) {
  const std::string edge = "M0 26 C150 4 250 10 320 18 C410 28 520 6 640 24";
  Begin(to, groundHeight);
  Gradient(to, "ground", {world.ground, Mix(world.ground, "#2f5a4a", 0.4)});
  to << "<path d=\"" << edge << " L640 420 L0 420 Z\" fill=\"url(#ground)\"/>\n"
     << "<path d=\"" << edge << "\" stroke=\"" << Mix(world.patches, "#ffffff", 0.35)
     << "\" stroke-width=\"7\" fill=\"none\"/>\n"
     << "<path d=\"M264 420 C250 300 246 190 270 90 C300 76 340 76 370 90 C394 "
        "190 390 300 376 420 Z\" fill=\""
     << world.road << "\" fill-opacity=\"0.6\"/>\n";
  Put(to, world.low, inTheGrass);
  // The same curve as the edge but 4 higher, because half of the 7 wide rim reaches 3.5 above it.
  // A change to the edge has to be made here too.
  DrawDusk(to, "M0 22 C150 0 250 6 320 14 C410 24 520 2 640 20 V420 H0 Z", 0.2, 0.12);
  to << "</svg>\n";
}

std::vector<std::vector<std::string>> ReadTable(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  std::vector<std::vector<std::string>> rows;
  for (std::string line; std::getline(in, line);) {
    if (line.empty() || line[0] == '#') continue;
    std::istringstream words(line);
    rows.emplace_back(std::istream_iterator<std::string>(words), std::istream_iterator<std::string>());
  }
  return rows;
}

void DrawAll(const std::string& worlds, const std::string& skies, const std::string& pictures, const std::string& out) {
  std::map<std::string, std::vector<std::string>> skyOf;
  // A sky row holds a name, three colours from top to bottom and a word that is "stars" for a sky
  // with stars. When a name comes twice, the later row wins.
  for (const auto& sky : ReadTable(skies)) skyOf[sky.at(0)] = sky;
  std::filesystem::create_directories(out);
  int number = 0;
  for (const auto& row : ReadTable(worlds)) {
    const auto sky = skyOf.find(row.at(0));
    if (sky == skyOf.end()) throw std::runtime_error("there is no sky above " + row[0]);
    World world;
    world.ground = row.at(1);
    world.patches = row.at(2);
    world.road = row.at(3);
    std::copy_n(sky->second.begin() + 1, 3, world.sky.begin());
    world.hasStars = sky->second.at(4) == "stars";
    // Names of pictures stand at 5, 7, 9 and so on; the words between them and the one at 4 are
    // not read here.
    for (size_t i = 5; i < row.size(); i += 2) {
      const Picture picture = Load(pictures + "/" + row[i] + ".svg");
      if (picture.width > widest) continue;  // ponds lie in the ground and don't look well from the side
      (picture.height > tall ? world.high : world.low).push_back(picture);
    }
    // The number counts the rows of the worlds table, so moving a row renames its files.
    const std::string name = std::to_string(++number) + ".svg";
    std::ofstream top(out + "/IngameBG_TOP_" + name), bottom(out + "/IngameBG_BOTTOM_" + name);
    DrawSky(top, world);
    DrawGround(bottom, world);
    if (!top || !bottom) throw std::runtime_error(out + " can't be written to");
  }
}

}  // namespace

int main(int count, char** words) {
  if (count != 5) {
    std::cerr << "make_backgrounds WORLDS.txt SKIES.txt PICTURES_FOLDER OUT_FOLDER\n";
    return 2;
  }
  try {
    DrawAll(words[1], words[2], words[3], words[4]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
