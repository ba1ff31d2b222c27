/*
 * Reads a table of plans and worlds and turns each building into the text of its numbered scene
 * objects. The constructor does the work: it gathers the plans, colors their parts for a world and
 * has Write measure the SVG picture of each part. Of only looks up the finished text, so a missing
 * plan or picture shows while the table is read.
 */
#include "Buildings.h"

#include <cmath>
#include <fstream>
#include <regex>
#include <sstream>

PictureSize Measure(const std::filesystem::path& picture) {
  std::ifstream file(picture.string() + ".svg");
  const std::string head{std::istreambuf_iterator<char>(file), {}};
  // Matches whole numbers only, with one space between width and height. A missing file leaves the
  // text empty and ends in the same exception.
  static const std::regex size("width=\"(\\d+)\" height=\"(\\d+)\"");
  std::smatch found;
  if (!std::regex_search(head, found, size)) throw std::runtime_error("there is no picture " + picture.string());
  return {std::stod(found[1]), std::stod(found[2])};
}

Buildings::Buildings(const std::filesystem::path& table, std::filesystem::path bundles) : bundles(std::move(bundles)) {
  std::map<std::string, std::vector<Part>> plans;
  std::ifstream file(table);
  for (std::string line; std::getline(file, line);) {
    std::istringstream words(line);
    std::string name;
    if (!(words >> name) || name[0] == '#') continue;
    // A line with "=" defines a plan and must stand above the worlds that use it.
    if (name == "=") {
      words >> name;
      for (Part part; words >> part.picture >> part.x >> part.y >> part.scale >> part.manner;) {
        part.picture = "buildings/" + part.picture;
        plans[name].push_back(part);
      }
      continue;
    }
    for (std::string plan, wall, roof, ornament; words >> plan >> wall >> roof >> ornament;) {
      if (!plans.contains(plan)) throw std::runtime_error("there is no plan " + plan);
      std::vector<Part> parts = plans[plan];
      // The ornament comes last, and its manner "-" leaves it white.
      parts.push_back({"map/scenery/" + ornament, -92, -22, 0.62, "-"});
      std::string objects;
      for (size_t i = 0; i < parts.size(); i++) {
        const std::string color = parts[i].manner == "wall" ? wall : parts[i].manner == "roof" ? roof : "#ffffff";
        objects += (i == 0 ? "\"" : ",\n\"") + std::to_string(i + 1) + "\": " + Write(parts[i], color);
      }
      worlds[name].push_back(objects);
    }
  }
}

const std::vector<std::string>& Buildings::Of(const std::string& world) const {
  const auto found = worlds.find(world);
  if (found == worlds.end() || found->second.size() != 3) throw std::runtime_error(world + " needs three buildings");
  return found->second;
}

std::string Buildings::Write(const Part& part, const std::string& color) const {
  const PictureSize size = Measure(bundles / part.picture);
  std::ostringstream text;
  // y is the part's lower edge but the anchor its center: a picture 200 high at y 10 and scale 0.5
  // gets position 60 and height 100.
  text << "{\"active\": false, \"anchor\": \"center\", \"position\": [" << part.x << ", "
       << std::lround(part.y + size.height * part.scale / 2) << "], \"size\": [" << std::lround(size.width * part.scale)
       << ", " << std::lround(size.height * part.scale) << "], \"Image\": {\"sprite\": \"@" << part.picture
       << "\", \"color\": \"" << color << "\", \"catchesTouches\": false}";
  if (part.manner == "turns") text << ", \"ClipPlayer\": {\"clips\": \"@buildings/Turning\"}";
  text << '}';
  return text.str();
}
