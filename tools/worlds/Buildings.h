#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct PictureSize {
  double width = 0, height = 0;
};

// An SVG file names its size at its beginning.
PictureSize Measure(const std::filesystem::path& picture);

// Puts the buildings of all worlds together from their plans.
class Buildings {
 public:
  Buildings(const std::filesystem::path& table, std::filesystem::path bundles);

  // For each of the world's three, the objects of its parts as a scene file names them.
  const std::vector<std::string>& Of(const std::string& world) const;

 private:
  struct Part {
    std::string picture;
    double x = 0, y = 0, scale = 1;
    std::string manner;
  };

  std::string Write(const Part& part, const std::string& color) const;

  std::filesystem::path bundles;
  std::map<std::string, std::vector<std::string>> worlds;
};
