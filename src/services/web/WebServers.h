#pragma once

#include <string>
#include <vector>

// The servers that the game asks without a login. To the roots of web servers it adds paths of its own.
class WebServers {
 public:
  virtual ~WebServers() = default;
  // Well-known sites whose replies carry the date.
  virtual std::vector<std::string> TimeSites() = 0;
  // Tells from which country a request came.
  virtual std::string LocationSite() = 0;
  // The tables and pictures that the makers of the game publish.
  virtual std::string DataSite() = 0;

  // Tells the time over UDP.
  struct Pool {
    std::string host;
    int port = 123;
  };
  virtual Pool TimePool() = 0;
};
