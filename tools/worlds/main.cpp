/*
 * Turns the worlds of a table into one scene file each. main reads a line into a World and passes
 * it with a plan and a running number to Layout, whose constructor settles road, buildings and
 * rivers before it fits scenery into the space left, asking IsFree about each candidate. Write
 * then puts the result out as JSON. All chance comes from one generator seeded with the number, so
 * the order of the draws is part of the result: one draw more or less changes what is drawn later.
 */
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <optional>
#include <random>
#include <sstream>
#include <string>
#include <vector>

#include "Buildings.h"

// Lays out the worlds of the map from a table: a road with its 15 levels, rivers, buildings and scenery. The same
// table always gives the same worlds.
namespace {

// What a world is built around, from its first level upwards.
struct Plan {
  const char* base;  // the template that it fills
  int levels;
  double gap;        // from level to level
  double goal;       // the height of what stands at the end of the road
  double halfWidth;  // of what every screen shows
  double bottom;
  int tries;  // to find a place for something beside the road
  int gifts;  // boxes beside the road
};
constexpr Plan mapPlan{"map/World", 15, 205, 15 * 205 + 300, 375, -1150, 2600, 0};
constexpr Plan lovePlan{"lovetale/World", 8, 262, 8 * 262 - 90, 430, -1250, 700, 3};
// Levels count from 1 here and below, and the constructor subtracts 1 for the index. A plan can't
// have more gifts than this list has entries.
constexpr int levelsBeforeGift[] = {3, 6, 8};
// Their indexes 4, 10 and 13 leave 1 when divided by 3, which is where LayRoad draws the wide
// swing. Buildings::Of lets only worlds with exactly three buildings through, which fits this
// list.
constexpr int levelsBesideBuilding[] = {5, 11, 14};  // there the road swings far out and leaves room opposite
constexpr int festiveSpots = 14;                     // stay empty until a season decorates them

struct Point {
  double x = 0, y = 0;
};

constexpr Point wayBack = {-240, -390};  // the sign to the world before

struct Kind {
  std::string name;
  int weight = 1;
  double width = 0, height = 0;
};

struct World {
  // The last four are colors, copied into the scene as the table spells them. A river of "-" means
  // that there is none.
  std::string name, ground, patches, road, river;
  std::vector<Kind> kinds;
  std::vector<std::string> buildings;  // their parts
};

// kind points into the World's kinds or at Layout's festive, so these must outlive it and stay in
// place. at is the middle of the lower edge.
struct Thing {
  const Kind* kind;
  Point at;
  double scale;
  bool mirrored;
};

World ReadWorld(const std::string& line, const std::filesystem::path& pictures) {
  std::istringstream words(line);
  World world;
  words >> world.name >> world.ground >> world.patches >> world.road >> world.river;
  for (Kind kind; words >> kind.name >> kind.weight;) {
    const PictureSize size = Measure(pictures / kind.name);
    kind.width = size.width;
    kind.height = size.height;
    world.kinds.push_back(kind);
  }
  return world;
}

class Layout {
 public:
  // LayRoad comes first because gifts, sites and hiding place are measured from its buttons. The
  // things come last because IsFree holds them against all the rest. A world without buildings
  // gets neither hiding place nor festive spots.
  Layout(const World& world, const Plan& plan, unsigned seed) : world(world), plan(plan), chance(seed) {
    LayRoad();
    for (int i = 0; i < plan.gifts; i++) {
      const Point& level = buttons[static_cast<size_t>(levelsBeforeGift[i] - 1)];
      gifts.push_back({level.x > 0 ? -205.0 : 205.0, level.y + 20});
    }
    for (size_t i = 0; i < world.buildings.size(); i++) {
      const Point& level = buttons[static_cast<size_t>(levelsBesideBuilding[i] - 1)];
      sites.push_back({level.x > 0 ? -165.0 : 165.0, level.y - 170});
    }
    if (!sites.empty()) PlaceHidingPlace();
    // Halfway between two levels: on the map at 307.5, between the second and third, and at
    // 1332.5, between the seventh and eighth.
    if (world.river != "-") rivers = {River(1.5 * plan.gap), River(6.5 * plan.gap)};
    if (!sites.empty()) PlaceFestiveSpots();
    PlaceThings();
  }
  void Write(std::ostream& to);

 private:
  void WriteFestiveSpots(std::ostream& to);

  double Between(double low, double high) {
    // The library's own distributions differ from system to system.
    return low + (high - low) * static_cast<double>(chance()) / static_cast<double>(std::mt19937::max());
  }

  void LayRoad() {
    double side = Between(0, 1) < 0.5 ? -1 : 1;
    for (int i = 0; i < plan.levels - 1; i++) {
      buttons.push_back({side * Between(i % 3 == 1 ? 170 : 50, i % 3 == 1 ? 225 : 130), i * plan.gap});
      // Two turns in three levels: the road goes twice to one side, once to the other, and
      // repeats. So the wide levels all lie on the same side and the buildings all opposite.
      if (i % 3 != 0) side = -side;
    }
    buttons.push_back({Between(-60, 60), (plan.levels - 1) * plan.gap + 20});
    road = {{buttons[0].x * -0.6, plan.bottom}, {buttons[0].x * -0.8, -620}, {0, -270}};
    road.insert(road.end(), buttons.begin(), buttons.end());
    road.push_back({0, plan.goal + (plan.gifts > 0 ? 26 : -190)});
  }

  // The thief sleeps beside the last level, towards the middle, where no button of the map can cover him.
  void PlaceHidingPlace() {
    const Point& last = buttons.back();
    hidingPlace = {last.x + (last.x > 0 ? -165 : 165), last.y - 30};
  }

  // The road bends softly, so a few places between its points are enough to keep clear of it.
  bool IsFree(const Thing& thing) const {
    const double half = thing.kind->width * thing.scale / 2, height = thing.kind->height * thing.scale;
    // The full reach counts beside and below the thing, but only 0.4 of it above. For one 100 wide
    // and 200 high at (0, 0), a button with reach 66 is in the way for x between -116 and 116 and
    // y between -66 and 226.4.
    const auto covers = [&](Point point, double reach) {
      return std::abs(point.x - thing.at.x) < half + reach && point.y > thing.at.y - reach &&
             point.y < thing.at.y + height + reach * 0.4;
    };
    for (size_t i = 0; i + 1 < road.size(); i++) {
      for (double t = 0; t < 1; t += 0.125) {
        const double soft = t * t * (3 - 2 * t);
        if (covers({road[i].x + (road[i + 1].x - road[i].x) * soft, road[i].y + (road[i + 1].y - road[i].y) * t}, 34)) {
          return false;
        }
      }
    }
    for (const Point& button : buttons) {
      if (covers(button, 66)) return false;
    }
    for (const auto& river : rivers) {
      for (const Point& point : river) {
        // Only the foot counts here, so a tall thing below the river may rise over it. River
        // points are 145 apart, so 90 to either side leaves no gap.
        if (std::abs(point.x - thing.at.x) < 90 && std::abs(point.y - thing.at.y) < 78) return false;
      }
    }
    for (const Point& gift : gifts) {
      if (covers({gift.x, gift.y + 50}, 92)) return false;
    }
    if (hidingPlace && covers({hidingPlace->x, hidingPlace->y + 40}, 80)) return false;
    for (const Point& site : sites) {
      for (const double above : {-20, 60, 140}) {
        if (covers({site.x, site.y + above}, above == 60 ? 125 : 90)) return false;
      }
    }
    if (covers({0, plan.goal - 100}, 170) || covers({0, plan.goal + 40}, 160) || covers(wayBack, 90)) return false;
    return std::none_of(things.begin(), things.end(), [&](const Thing& other) {
      // Less than half of both widths, so neighbors may overlap a little: two things 100 wide need
      // 84 sideways but only 56 up and down.
      const double room = (thing.kind->width * thing.scale + other.kind->width * other.scale) * 0.42;
      return std::hypot(thing.at.x - other.at.x, (thing.at.y - other.at.y) * 1.5) < room;
    });
  }

  void PlaceFestiveSpots() {
    const double lowest = -500, step = (plan.goal - lowest) / festiveSpots;
    // One spot for each of 14 equal bands, about 277 high on the map. A band with no free place
    // after 60 tries goes without.
    for (int i = 0; i < festiveSpots; i++) {
      for (int tries = 0; tries < 60; tries++) {
        const Thing spot{&festive, {Between(-250, 250), lowest + step * (i + Between(0, 1))}, 1, false};
        if (!IsFree(spot)) continue;
        things.push_back(spot);
        break;
      }
    }
  }

  void PlaceThings() {
    int all = 0;
    for (const Kind& kind : world.kinds) all += kind.weight;
    for (int i = 0; i < plan.tries; i++) {
      double draw = Between(0, all);
      const Kind* kind = &world.kinds.front();
      for (const Kind& one : world.kinds) {
        kind = &one;
        // With weights 3 and 1, a draw of 3.5 falls to 0.5 and then to -0.5, which picks the
        // second kind. A draw equal to the sum never gets below 0 and keeps the last.
        if ((draw -= one.weight) < 0) break;
      }
      // Braces evaluate from left to right, so the draws keep their order with every compiler;
      // function arguments would not promise that.
      const Thing thing{kind,
                        {Between(-plan.halfWidth, plan.halfWidth), Between(plan.bottom, Top())},
                        Between(0.72, 1),
                        Between(0, 1) < 0.5};
      if (IsFree(thing)) things.push_back(thing);
    }
    // From the highest to the lowest, festive spots included, so those are later numbered from the
    // top down.
    std::sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) { return a.at.y > b.at.y; });
  }

  static std::string Text(Point point) {
    std::ostringstream text;
    text << '[' << std::lround(point.x) << ", " << std::lround(point.y) << ']';
    return text.str();
  }
  static std::string Text(const std::vector<Point>& points) {
    std::string text;
    for (const Point& point : points) text += (text.empty() ? "" : ", ") + Text(point);
    return '[' + text + ']';
  }

  std::string Patches() {
    std::ostringstream text;
    for (double y = plan.bottom; y < Top(); y += 150) {
      text << (y == plan.bottom ? "" : ", ") << "{\"sprite\": \"@map/scenery/patch\", \"color\": \"" << world.patches
           << "\", \"at\": " << Text({Between(-plan.halfWidth, plan.halfWidth), y}) << ", \"scale\": ["
           << Between(1, 2.2) << ", " << Between(0.7, 1.2) << "]}";
    }
    return text.str();
  }

  std::vector<Point> River(double y) {
    std::vector<Point> points;
    const double fall = Between(-120, 120);
    // On the map this gives seven points from -435 to 435. fall tilts the river about its middle:
    // 60 raises it by 60 at the right edge of the screen and lowers it as much at the left.
    for (double x = -plan.halfWidth - 60; x <= plan.halfWidth + 60; x += 145) {
      points.push_back({x, y + fall * x / plan.halfWidth + Between(-36, 36)});
    }
    return points;
  }

  double Top() const { return plan.goal + 620; }

  const World& world;
  const Plan& plan;
  std::mt19937 chance;
  // Things are known as festive spots by this address alone. In a copied Layout they would still
  // point into the old one.
  const Kind festive{"", 0, 120, 120};
  std::vector<Point> buttons, road, gifts, sites;
  std::optional<Point> hidingPlace;
  std::vector<std::vector<Point>> rivers;
  std::vector<Thing> things;
};

// They leave the things, which are all pictures from then on.
void Layout::WriteFestiveSpots(std::ostream& to) {
  to << "\"Content/Seasons\": {\"children\": {";
  int count = 0;
  for (const Thing& thing : things) {
    if (thing.kind != &festive) continue;
    count++;
    to << (count == 1 ? "\n\"" : ",\n\"") << count << "\": {\"use\": \"map/FestiveSpot" << count % 2 + 1
       << "\", \"position\": " << Text(thing.at) << '}';
  }
  to << "}},\n";
  std::erase_if(things, [this](const Thing& thing) { return thing.kind == &festive; });
}

// Works once per Layout, because it draws the patches from chance as it goes and takes the festive
// spots out of things.
void Layout::Write(std::ostream& to) {
  to << std::setprecision(3) << "{\"" << world.name << "\": {\"use\": \"" << plan.base << "\", \"inside\": {\n"
     << "\"Content/Ground\": {\"Image\": {\"color\": \"" << world.ground << "\"}},\n"
     << "\"Content/Patches\": {\"Scenery\": {\"things\": [" << Patches() << "]}},\n"
     << "\"Content/Road\": {\"Ribbon\": {\"color\": \"" << world.road << "\", \"points\": " << Text(road) << "}},\n";
  for (size_t i = 0; i < rivers.size(); i++) {
    to << "\"Content/River " << i + 1 << "\": {\"Ribbon\": {\"color\": \"" << world.river
       << "\", \"points\": " << Text(rivers[i]) << "}},\n";
  }
  for (int i = 0; i < plan.levels; i++) {
    to << "\"Content/Levels/" << i + 1 << "\": {\"position\": " << Text(buttons[static_cast<size_t>(i)]) << "},\n";
  }
  for (size_t i = 0; i < gifts.size(); i++) {
    to << "\"Content/Gifts/" << i + 1 << "\": {\"position\": " << Text(gifts[i]) << "},\n";
  }
  for (size_t i = 0; i < sites.size(); i++) {
    to << "\"Content/Buildings/" << i + 1 << "\": {\"position\": " << Text(sites[i])
       << ", \"inside\": {\"Parts\": {\"children\": {\n"
       << world.buildings[i] << "}}}},\n";
  }
  // Has to come before the loop over things, which would write the festive spots as pictures
  // without a name.
  if (!sites.empty()) WriteFestiveSpots(to);
  if (hidingPlace) to << "\"Content/Hiding Place\": {\"position\": " << Text(*hidingPlace) << "},\n";
  to << "\"Content/Portal\": {\"position\": " << Text({0, plan.goal}) << "},\n";
  to << "\"Content/Scenery\": {\"Scenery\": {\"things\": [";
  for (const Thing& thing : things) {
    to << (&thing == &things.front() ? "\n" : ",\n") << "{\"sprite\": \"@map/scenery/" << thing.kind->name
       << "\", \"at\": " << Text(thing.at) << ", \"scale\": [" << (thing.mirrored ? -thing.scale : thing.scale) << ", "
       << thing.scale << "]}";
  }
  to << "]}}\n}}}\n";
}

}  // namespace

int main(int count, char** words) {
  if (count != 4) {
    std::cerr << "make_worlds TABLE BUNDLES SCENES\n";
    return 2;
  }
  try {
    std::ifstream table(words[1]);
    std::filesystem::create_directories(words[3]);
    const std::filesystem::path bundles = words[2];
    const Buildings buildings(std::filesystem::path(words[1]).replace_filename("buildings.txt"), bundles);
    unsigned number = 0;
    for (std::string line; std::getline(table, line);) {
      if (line.empty() || line[0] == '#') continue;
      World world = ReadWorld(line, bundles / "map/scenery");
      const bool isLoveTale = world.name == "LoveTale";
      if (!isLoveTale) world.buildings = buildings.Of(world.name);
      std::ostringstream name;
      // LoveTale uses up a number too. As the number is also the seed, inserting a world in the
      // table renames and rearranges the map worlds after it.
      name << "MapWorld" << std::setw(3) << std::setfill('0') << ++number;
      std::ofstream file(std::filesystem::path(words[3]) / ((isLoveTale ? world.name : name.str()) + ".json"));
      Layout(world, isLoveTale ? lovePlan : mapPlan, number).Write(file);
      // This also catches a file that couldn't be opened, since its stream has failed from the
      // start.
      if (!file.flush()) throw std::runtime_error("can't write " + name.str());
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
