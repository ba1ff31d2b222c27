/*
 * Checks what reaches the analytics service by reading back its recorded "Send" calls after
 * something has happened in a running game. The fixture starts the game and waits for the network;
 * a test then sends hits, tells the country or writes to the log, and reads the newest hit through
 * Field. Calls pile up from the start on, so a test that counts hits first forgets the old ones.
 * The update test drives a game of its own, because the app's version must change between two
 * starts.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/LevelsConfigDownloader.h"
#include "core/ViewerData.h"
#include "core/device/QivIdentifiers.h"
#include "core/net/QivLocationReader.h"
#include "core/net/QivReachability.h"
#include "engine/app/Platform.h"
#include "engine/storage/Preferences.h"
#include "services/analytics/LocalWebAnalytics.h"

namespace {

class WebAnalyticsTest : public testing::Test {
 protected:
  WebAnalyticsTest() {
    // HasInstance is asked first, so that Instance() isn't used before there is one.
    game.RunUntil([] { return QivReachability::HasInstance() && QivReachability::Instance()->IsReachable(); });
    game.Run(1);
  }
  static Shared<LocalWebAnalytics> Web() { return Service<WebAnalytics>::As<LocalWebAnalytics>(); }
  static std::vector<ServiceCall> Hits() { return Web()->Calls("Send"); }
  // "-" for a field that the last hit lacks.
  static std::string Field(const std::string& name) {
    // Copied, because Hits() returns a temporary and Find points into the hit. At least one hit
    // must have been sent, or back() has nothing to give.
    const ServiceCall hit = Hits().back();
    const Json* value = hit.arguments[1].Find(name);
    if (!value) return "-";
    // A text comes without its quotes, anything else as JSON, so the number 0 reads "0" and false
    // reads "false".
    return value->IsText() ? value->AsText() : value->ToText();
  }
  static void TellCountry() {
    auto viewer = MakeShared<ViewerData>();
    viewer->Country = "DE";
    viewer->CountryName = "Germany";
    QivLocationReader::Instance()->LocationFetched(viewer);
  }
  Driver game;
};

TEST_F(WebAnalyticsTest, EventsLeaveOutWhatIsNotGiven) {
  const auto client = QivGoogleAnalytics::Client();
  // The label is one character too long and gets cut to 300. The value 0 was given and is
  // therefore sent, unlike a value that is left out.
  client->SendEventHit("Button", "Play", std::string(301, 'x'), 0);
  EXPECT_EQ(Field("label").size(), 300u);
  EXPECT_EQ(Field("value"), "0");
  EXPECT_EQ(Field("dimension7"), "00000");
  EXPECT_EQ(Field("dimension8"), "0001");
  EXPECT_EQ(Field("dimension12"), "0");
  client->SendEventHit("Button", "Play");
  EXPECT_EQ(Field("label"), "-");
  EXPECT_EQ(Field("value"), "-");
  // A value of -1 counts as not given: the whole hit below has no "value".
  client->SendCrossPromoHit("Promo", "Shown", "App", -1, "Map", "Click");
  EXPECT_EQ(Hits().back().ToText(),
            R"(Send("Event",{"dimension1":"Android","dimension2":"Blossara","dimension3":"Map","dimension4":"Click",)"
            R"("category":"Promo","action":"Shown","label":"App"}))");
  // Here a zero is left out, although an event's value of 0 is sent.
  client->SendTransactionHit("t", "", "USD", 0, 0, 1.5f);
  EXPECT_EQ(Field("revenue"), "-");
  EXPECT_EQ(Field("tax"), "1.5");
}

TEST_F(WebAnalyticsTest, ThePlayerIsKnownOnceTheCountryIs) {
  game.Run(5);  // a little later the backend would tell the country
  EXPECT_TRUE(QivGoogleAnalytics::Client()->UserId.empty());
  Web()->ForgetCalls();  // errors are reported all the same
  TellCountry();
  game.Step();
  const std::string id = QivIdentifiers::Instance()->GetIdentifier();
  EXPECT_EQ(QivGoogleAnalytics::Client()->UserId, id);
  ASSERT_EQ(Hits().size(), 2u);
  EXPECT_NE(Hits()[0].ToText().find("Country=Germany"), std::string::npos);
  EXPECT_EQ(Field("action"), "Ram");
  game.Run(10.1);  // a new player's campaign waits
  EXPECT_EQ(Hits().back().arguments[0].AsText(), "ScreenView");

  game.Restart();
  game.RunUntil([] { return !Hits().empty(); });
  EXPECT_EQ(Hits().front().arguments[0].AsText(), "ScreenView");  // the device was described before
  EXPECT_EQ(QivGoogleAnalytics::Client()->UserId, id);
}

TEST_F(WebAnalyticsTest, ErrorsInTheLogAreReportedOnceAndWithoutALoop) {
  EXPECT_EQ(Field("category") + " " + Field("action"), "Login Default");
  Web()->ForgetCalls();
  Log::Warning("careful");
  Log::Error("EGL is noisy");
  EXPECT_TRUE(Hits().empty());
  // This listener answers a line with another error, which would go round without end if its own
  // lines came back to it. One hit for "broken" shows that the nested error isn't reported either.
  Log::Written().Add([](const Log::Line& line) { Log::Error("while telling of " + line.text); });
  Log::Error("broken");
  ASSERT_EQ(Hits().size(), 1u);
  EXPECT_EQ(Field("description"), "broken");
  EXPECT_EQ(Field("fatal"), "false");
  EXPECT_NE(Field("documentTitle"), "");
  Log::Exception(std::runtime_error("thrown"));
  ASSERT_EQ(Hits().size(), 2u);
  EXPECT_EQ(Field("fatal"), "true");
}

TEST(AppUpdateTest, AnotherVersionForgetsWhatWasDownloaded) {
  std::string version = "1.0.0";
  // The version is captured by reference, so what is assigned to it further down counts at the
  // next start.
  Driver game({.prepare = [&] { Platform::Profile().appVersion = version; }});
  const char* cached = LevelsConfigDownloader::PP_KEY;
  const auto start = [&] { game.RunUntil(&QivGoogleAnalytics::HasInstance); };
  start();
  Preferences::SetText(cached, "levels");
  // Restarting with the same version must keep the levels; otherwise their loss at the end would
  // prove nothing about the version.
  game.Restart();
  start();
  EXPECT_TRUE(Preferences::Has(cached));
  version = "1.1.0";
  game.Restart();
  start();
  EXPECT_FALSE(Preferences::Has(cached));
}

}  // namespace
