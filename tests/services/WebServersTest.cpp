/*
 * Starts a hand-driven app on two temporary folders and asks its web servers for files, times and
 * addresses through WebRequest objects. Nothing moves by itself in such an app, so Ask has to step
 * it until the answer is there. Tests write into the content folder while the servers run and then
 * look at what a request returns.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "services/web/LocalWebServers.h"

namespace {

class WebServersTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.dataFolder = device.Path(), .contentFolder = content.Path(), .handDriven = true});
  }
  void TearDown() override { App::Quit(); }
  static WebRequest Ask(const std::string& url) {
    WebRequest request({.url = url});
    while (!request.IsDone()) App::Step();
    return request;
  }

  TestFolder device, content;
};

TEST_F(WebServersTest, GiveOutFiles) {
  content.Write("web/location.json", "{}");
  content.Write("web/data/tables/levels.csv", "1,2");
  content.Write("secret", "x");
  const auto servers = Service<WebServers>::Get();
  EXPECT_EQ(Ask(servers->LocationSite() + "/json?fields=a").Body(), "{}");
  EXPECT_EQ(Ask(servers->DataSite() + "/tables/levels.csv?dtDay=1").Body(), "1,2");
  // The same address was served a moment ago, so "3" shows that a changed file counts at once and
  // no earlier reading is kept.
  content.Write("web/data/tables/levels.csv", "3");
  EXPECT_EQ(Ask(servers->DataSite() + "/tables/levels.csv").Body(), "3");
  EXPECT_EQ(Ask(servers->DataSite() + "/none").Status(), 404);
  // Decoded, %2e%2e is "..", so the path climbs from web/data to the content folder, where the
  // secret does exist. The 404 must come from the refusal to leave the data folder.
  EXPECT_EQ(Ask(servers->DataSite() + "/%2e%2e/%2e%2e/secret").Status(), 404);
}

TEST_F(WebServersTest, StoredAddressesStayRight) {
  const std::string site = Service<WebServers>::Get()->DataSite();
  // Only the app ends here. The two folders are members of the fixture and outlive it, so the
  // second start finds what the first one stored. The framework's own TearDown later matches this
  // SetUp.
  TearDown();
  SetUp();
  EXPECT_EQ(Service<WebServers>::Get()->DataSite(), site);
  const LocalServer second(Service<WebServers>::As<LocalWebServers>()->server.Port());
  EXPECT_NE(second.Url("/data"), site);  // while the first one is there
}

TEST_F(WebServersTest, AFileSetsTheTime) {
  content.Write("web/time.json", R"({"ahead": "-01:00:00"})");
  const auto servers = Service<WebServers>::Get();
  ASSERT_EQ(servers->TimeSites().size(), 5u);
  for (const std::string& site : servers->TimeSites()) {
    // The clock of this app stands at 12:00, and "-01:00:00" takes an hour off it.
    EXPECT_EQ(Ask(site).Header("Date"), "Mon, 01 Jan 2024 11:00:00 GMT");
  }
}

TEST_F(WebServersTest, AFileNamesRealSites) {
  content.Write("web/time.json", R"({"sites": ["https://time.example"]})");
  EXPECT_EQ(Service<WebServers>::Get()->TimeSites(), std::vector<std::string>{"https://time.example"});
}

}  // namespace
