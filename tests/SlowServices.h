#pragma once

#include <memory>
#include <string>

// A phone with a poor network: each service takes between a third of a second and half a minute, fails now and then, or
// never answers. Ads, payments and logins cover the game meanwhile. The same seed always brings the same luck.
//   SlowServices services(seed);
//   Player game({.prepare = [&] { services.Begin(); }});
//   game.afterEachStep = [&] { services.Look(); };
class SlowServices {
 public:
  explicit SlowServices(unsigned seed);

  // At each start of the game, before its first step.
  void Begin();
  // Looks for what a late or missing answer has spoilt.
  void Look();
  // What was found since the last call, a line each.
  std::string TakeFaults();

 private:
  class Pace;
  class Watch;
  std::shared_ptr<Pace> pace;
  std::shared_ptr<Watch> watch;
};
