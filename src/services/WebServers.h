#pragma once

#include <string>
#include <vector>

// The roots of the web servers that the game asks without a login. The game adds paths of its own.
class WebServers {
 public:
  virtual ~WebServers() = default;
  // Well-known sites whose replies carry the date.
  virtual std::vector<std::string> TimeSites() = 0;
  // Tells from which country a request came.
  virtual std::string LocationSite() = 0;
  // The tables and pictures that the makers of the game publish.
  virtual std::string DataSite() = 0;
};
