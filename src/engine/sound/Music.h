#pragma once

#include <atomic>
#include <cstdint>
#include <string>
#include <vector>

// Minutes of sound that stay packed in memory. What plays unpacks them block by block.
class Music {
 public:
  // Knows its length from the first bytes of its file; throws when they are none of music.
  explicit Music(const std::string& head);

  // The whole file, from any thread. Until then there is silence. Throws when the file is broken.
  void Fill(std::string file);
  bool IsThere() const { return isThere; }
  // All channels of a frame side by side.
  void Unpack(size_t block, std::vector<int16_t>& to) const;

  int rate = 0;
  int channels = 0;
  size_t frames = 0;

 private:
  std::string bytes;
  std::atomic<bool> isThere = false;
};
