#pragma once

#include <map>
#include <random>
#include <string>

#include "Player.h"
#include "SlowServices.h"

// A month of one player with a phone and a tablet, both with a poor network. He plays some levels, buys, and takes the
// season's rewards, now here and now there. Nothing may be paid twice, taken twice or missing in the end.
class TwoPhones {
 public:
  TwoPhones(Driver::Setup setup, unsigned seed);

  // What went wrong, a line each.
  std::string LiveThroughMonth();

 private:
  static Driver::Setup Slow(Driver::Setup setup, TwoPhones& self);
  int Below(int end) { return static_cast<int>(chance() % static_cast<unsigned>(end)); }
  void SignIn();
  void TakeUp(int phone, double hoursLater);
  void Win(int levels);
  void Buy(const std::string& product);
  void TakeRewards();
  void Compare(const std::string& what, int64_t is, int64_t should);

  SlowServices services;
  bool isSlow = false;
  std::mt19937 chance;
  Player game;
  std::map<std::string, int> bought;          // by product
  std::map<std::pair<int, bool>, int> taken;  // by tier, and whether it was the paid reward
  std::string story, faults;
};
