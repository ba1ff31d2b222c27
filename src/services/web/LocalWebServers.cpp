/*
 * Serves the time, location and data sites from one LocalServer, with files from the web folder of
 * the content. The constructor reads time.json before it adds the handlers. These run on the
 * server's threads and read the clock's lead and the delay anew for each request, so a change
 * shows at the next one.
 */
#include "services/web/LocalWebServers.h"

#include <filesystem>

#include "engine/app/App.h"
#include "engine/storage/Files.h"

STAND_IN(WebServers, LocalWebServers);

namespace {

constexpr int timeSites = 5;

struct TimeFile {
  TimeSpan ahead;
  List<std::string> sites;
  static void Describe(Members<TimeFile>& members) {
    members("ahead", &TimeFile::ahead);
    members("sites", &TimeFile::sites);
  }
};

// A server has no folder above its own.
LocalReply GiveFile(const std::string& name) {
  const std::string path = App::Options().contentFolder + "/web/" + name;
  std::error_code unreadable;
  // The error code turns an unreadable path into a 404 instead of an exception.
  if (name.find("..") != std::string::npos || !std::filesystem::is_regular_file(path, unreadable))
    return {.status = 404};
  return {.body = Files::Read(path)};
}

}  // namespace

// Called while server is being built, before the constructor's body. Port 0 asks for any free one.
int LocalWebServers::LastPort() const {
  Kept kept;
  Recall(kept);
  return kept.port;
}

LocalWebServers::LocalWebServers() : StandIn("WebServers") {
  if (server.Port() != LastPort()) Remember(Kept{server.Port()});
  try {
    const auto file = Records::FromText<Shared<TimeFile>>(GiveFile("time.json").body);
    if (file) SetAhead(file->ahead);
    if (file) sites = file->sites;
  } catch (const std::exception& error) {
    Log::Error(std::string("web/time.json: ") + error.what());
  }
  for (int site = 1; site <= timeSites; site++) {
    server.Serve("/time" + std::to_string(site), [this](const LocalRequest&) {
      if (siteDelay < 0) return LocalReply{.status = 503};
      const DateTime now = Now();
      static constexpr const char* days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
      static constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                               "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
      // HTTP dates need English names for day and month, hence the tables; Month counts from 1.
      const std::string date = std::string(days[static_cast<int>(now.DayOfWeek())]) + now.ToText(", dd ") +
                               months[now.Month() - 1] + now.ToText(" yyyy HH:mm:ss") + " GMT";
      return LocalReply{.headers = {{"Date", date}}, .delay = siteDelay};
    });
  }
  server.Serve("/location/", [](const LocalRequest&) { return GiveFile("location.json"); });
  // The path /data/a.json becomes data/a.json below the web folder.
  server.Serve("/data/", [](const LocalRequest& request) { return GiveFile(request.path.substr(1)); });
}

std::vector<std::string> LocalWebServers::TimeSites() {
  // Sites named in time.json replace all five local ones.
  if (!sites.empty()) return sites;
  std::vector<std::string> own;
  for (int site = 1; site <= timeSites; site++) own.push_back(server.Url("/time" + std::to_string(site)));
  return own;
}

WebServers::Pool LocalWebServers::TimePool() {
  // Made when first asked for and then kept, so the port stays the same.
  if (!pool) pool = std::make_unique<LocalTimePool>([this] { return Now(); });
  return {"127.0.0.1", pool->Port()};
}
