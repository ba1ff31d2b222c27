#pragma once

// What was taken under a wrong date may open again only when that date has come. Once the true one is sure, no wait is
// longer than its own length. The named timers see to that themselves; every other date from which on something may be
// taken again has a row in LockedWaits.cpp, and its manager an operation ShortenWaits.
class LockedWaits {
 public:
  // For the start, when all managers are made.
  static void Watch();

 private:
  static void ShortenAll();
};
