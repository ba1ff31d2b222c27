#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/world/GameObject.h"

namespace engine {

// A clip at work on an object and what is below it.
class ClipRun {
 public:
  // What is not there is logged and left out.
  ClipRun(const Clip& clip, GameObject& root);

  void Begin();  // shows nothing yet
  // Shows the clip so much later and calls its events. They may begin this clip anew or drop it.
  void Advance(double seconds);
  bool HasPassedEnd() const { return passedEnd; }  // a loop at least once
  bool HasEnded() const { return passedEnd && !clip.loop; }

  // What there was before clips changed it, by path and property.
  using Before = std::map<std::string, std::function<void()>>;
  // Remembers what this clip is about to change and puts back what it leaves alone.
  void TakeOver(Before& before) const;
  static void PutBack(Before& before);

 private:
  struct Channel {
    std::function<void(float)> show;
    std::function<std::function<void()>()> remember;
    std::string name = {};
  };
  static Channel Bind(GameObject& object, const std::string& property, const Clip::Keys& keys);

  // Gives false once an event has begun the clip anew.
  bool CallEvents(double from, double to);

  const Clip& clip;
  Ref<GameObject> root;
  std::vector<Channel> channels;
  double time = 0;
  bool passedEnd = false;
  int begins = 0;
};

}  // namespace engine
