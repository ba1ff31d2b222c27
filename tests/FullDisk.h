#pragma once

// While there is one, the disk has no room for what the player's save would write.
class FullDisk {
 public:
  FullDisk();
  ~FullDisk();
  FullDisk(const FullDisk&) = delete;
};
