/*
 * Keeps one shared set of clocks. Advance moves real and game time and counts a step, PassPaused
 * moves real time alone, and SceneLoaded sets the mark that RealSinceSceneLoad measures from.
 */
#include "engine/world/Time.h"

#include <algorithm>

#include "engine/base/ProcessState.h"

namespace {

struct Clocks {
  double game = 0;
  double real = 0;
  float delta = 0;
  float realDelta = 0;
  double sceneLoaded = 0;
  int64_t steps = 0;
  float scale = 1;
};

Static<Clocks> clocks;

}  // namespace

double Time::Game() { return clocks->game; }
float Time::Delta() { return clocks->delta; }
double Time::Real() { return clocks->real; }
float Time::RealDelta() { return clocks->realDelta; }
double Time::RealSinceSceneLoad() { return clocks->real - clocks->sceneLoaded; }
int64_t Time::Steps() { return clocks->steps; }
float Time::Scale() { return clocks->scale; }
void Time::SetScale(float scale) { clocks->scale = std::max(scale, 0.0f); }

void Time::Advance(double real) {
  // Game time moves by the fixed step, not by the real time passed: at scale 0.5 it gains 1/120 s
  // however long the step took.
  const double game = step * clocks->scale;
  clocks->real += real;
  clocks->game += game;
  clocks->realDelta = static_cast<float>(real);
  clocks->delta = static_cast<float>(game);
  clocks->steps++;
}

void Time::PassPaused(double real) { clocks->real += real; }
void Time::SceneLoaded() { clocks->sceneLoaded = clocks->real; }
