#pragma once

#include "Player.h"
#include "engine/culture/DeviceClock.h"
#include "engine/net/Reachability.h"
#include "services/Services.h"
#include "services/time/LocalTimePlugin.h"
#include "services/web/LocalWebServers.h"

// A game on a device whose date its owner moves, while the clocks of the world go right.
template <class Game = Player>
class WrongDate {
 public:
  // How the game learns the date after a start or a return.
  enum Source {
    Site,        // at once
    SlowSite,    // after some seconds
    Phone,       // without a network: by the phone's own clock
    NobodyElse,  // nor by that, since the phone was restarted
    Refused,     // the same with a network, whose sites fail
    NoInternet,  // with a network that leads nowhere
  };

  explicit WrongDate(Driver::Setup setup = {}) : game(WithWorld(std::move(setup))) {}

  // The game ends and starts again after so much time, on a device that is ahead by so much then.
  void Restart(TimeSpan deviceAhead, Source source, TimeSpan away = {}) {
    next = [=, this] { Set(deviceAhead, source, away); };
    game.Restart();
  }
  // The first start on a phone that has never had the game.
  void StartOnNewPhone(TimeSpan deviceAhead, Source source) {
    next = [=, this] { Set(deviceAhead, source, {}); };
    game.SwitchDevice(1);
  }
  // While the game is in front.
  void MoveDevice(TimeSpan deviceAhead) {
    const TimeSpan by = deviceAhead - std::exchange(ahead, deviceAhead);
    DeviceClock::Move(by);
    Service<WebServers>::As<LocalWebServers>()->SetAhead(-deviceAhead);
    auto& phone = Service<TimePlugin>::As<LocalTimePlugin>()->offset;
    if (phone) *phone += static_cast<int64_t>(by.TotalSeconds());
  }
  void LeaveFor(TimeSpan deviceAhead, Source source, TimeSpan away = {}) {
    game.Pause();
    Set(deviceAhead, source, away);
    game.Resume();
  }

 private:
  Driver::Setup WithWorld(Driver::Setup setup) {
    setup.prepare = [this, first = setup.prepare] {
      if (first) first();
      if (next) next();
    };
    return setup;
  }
  void Set(TimeSpan deviceAhead, Source source, TimeSpan away) {
    DeviceClock::Move(deviceAhead - std::exchange(ahead, deviceAhead) + away);
    const auto world = Service<WebServers>::As<LocalWebServers>();
    world->SetAhead(-deviceAhead);
    world->SetSiteDelay(source == Site ? 0 : source == SlowSite ? 9 : -1);
    if (source == NoInternet) world->LoseTimePool();
    const bool hasNetwork = source != Phone && source != NobodyElse;
    Reachability::Set(hasNetwork ? NetworkKind::LocalNetwork : NetworkKind::None);
    const auto phone = Service<TimePlugin>::As<LocalTimePlugin>();
    phone->offset = source == NobodyElse || source == Refused ? std::optional<int64_t>(0) : std::nullopt;
  }

  TimeSpan ahead;
  std::function<void()> next;

 public:
  Game game;
};
