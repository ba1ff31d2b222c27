#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

// A folder of a test's own, gone with it.
class TestFolder {
 public:
  TestFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "blossara-XXXXXX";
    path = mkdtemp(pattern.data());
  }
  ~TestFolder() { std::filesystem::remove_all(path); }
  TestFolder(const TestFolder&) = delete;

  const std::string& Path() const { return path; }
  void Write(const std::string& file, const std::string& bytes) const {
    const std::filesystem::path to = path + "/" + file;
    std::filesystem::create_directories(to.parent_path());
    std::ofstream(to, std::ios::binary) << bytes;
  }
  // What a game leaves behind that ends now. Its other threads may replace a file meanwhile, and it is read once more.
  void Keep(const std::string& folder) const {
    constexpr auto all = std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing;
    std::error_code error = std::make_error_code(std::errc::no_such_file_or_directory);
    for (int tries = 0; tries < 20 && error == std::errc::no_such_file_or_directory; tries++) {
      std::filesystem::copy(folder, path, all, error);
    }
    if (error) throw std::filesystem::filesystem_error("cannot copy", folder, path, error);
  }

 private:
  std::string path;
};
