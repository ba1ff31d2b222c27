#pragma once

#include <atomic>

#include "engine/culture/DateTime.h"
#include "services/StandIn.h"
#include "services/time/LocalTimePool.h"
#include "services/web/LocalServer.h"
#include "services/web/WebServers.h"

// All of them as one server on this machine, which gives out the files of content/web. The time sites are /time1 to
// /time5, the location site is below /location/ and the data site below /data/: tests replace what they answer.
class LocalWebServers : public WebServers, public StandIn {
 public:
  LocalWebServers();
  std::vector<std::string> TimeSites() override;
  std::string LocationSite() override { return server.Url("/location"); }
  std::string DataSite() override { return server.Url("/data"); }
  Pool TimePool() override;

  // How far all of them are ahead of the device's clock: minus an hour when the player has put that forward by one.
  // Until it is set, the file time.json says it. That file can also name sites of the real web to ask instead.
  void SetAhead(TimeSpan span) { ahead = span.Ticks(); }
  // How many seconds the time sites take to answer; below 0 they are out of order.
  void SetSiteDelay(double seconds) { siteDelay = seconds; }
  void LoseTimePool() { TimePool(), pool->isLost = true; }
  DateTime Now() const { return DateTime::UtcNow() + TimeSpan(ahead); }

 private:
  // Addresses that the game has stored lead to the server of its next start, too.
  struct Kept {
    int port = 0;
    static void Describe(Members<Kept>& members) { members("port", &Kept::port); }
  };
  int LastPort() const;

  std::atomic<int64_t> ahead = 0;
  std::atomic<double> siteDelay = 0;
  std::vector<std::string> sites;
  std::unique_ptr<LocalTimePool> pool;

 public:
  LocalServer server{LastPort()};  // its threads end before the rest goes
};
