/*
 * Tries out services one by one, such as analytics, JSON, preferences, tasks, clocks, downloads
 * and encryption, and reports mostly through the log. Each component works alone, at start, by a
 * key or by a field that is set. Some leave lasting traces: the write timings empty the
 * preferences first, and TestButton resets scores and stores its mode.
 */
#include "devtools/trials/ServiceTrials.h"

#include <chrono>

#include "analytics/LocalAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivRandom.h"
#include "core/helpers/QivStringLib.h"
#include "core/storage/QivCrypter.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/GuiPlace.h"
#include "engine/app/Platform.h"
#include "engine/base/Crypto.h"
#include "engine/culture/Culture.h"
#include "engine/net/WebRequest.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/ui/TestersPanel.h"
#include "engine/world/Time.h"
#include "map/MapFlow.h"
#include "services/Services.h"
#include "services/phone/Phone.h"
#include "social/network/FacebookManager.h"

COMPONENT(TestAnalytics, Component) {}
COMPONENT(TestJsonConvert, Component) { FIELDS(data); }
COMPONENT(JsonTest, Component) {}
COMPONENT(TestLoadTime, Component) {}
COMPONENT(TestPlayerPrefs, Component) {}
COMPONENT(TestStopCoroutines, Component) {}
COMPONENT(TestUnbiasedTIme, Component) { FIELDS(isEnabled); }
COMPONENT(TestButton, Component) { FIELDS(isTest); }
COMPONENT(FbAddTestDevices, Component) {}
COMPONENT(QivFacebookTest, Component) {}
COMPONENT(Test, Component) { OPERATIONS(StartScene); }

COMPONENT(GzipDownloader, Component) { FIELDS(url, download, useGzip); }

COMPONENT(QivCrypterTest, Component) { FIELDS(toEncode, toDecode1, toDecode2, toDecode3); }

namespace {

std::string SinceStart() { return Format("{0}", static_cast<float>(Time::Real())); }

// Everything in Preferences is deleted first, so each run starts from the same empty store; use it
// only where saved data may go. The clock starts after the deletion and the first log line, so
// neither is counted, but the making of the random values is. `write` is a plain function pointer,
// so a lambda passed here cannot capture anything.
void TimeThousandWrites(const std::string& label, void (*write)(int number)) {
  Preferences::DeleteAll();
  Log::Message(label + SinceStart());
  const auto start = std::chrono::steady_clock::now();
  for (int number = 0; number < 1000; number++) write(number);
  QivLog::Warn(Format("{0}{1}", label, std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count()));
}

}  // namespace

void TestAnalytics::OnCreated() {
  QivLog::Dbg(LocalAnalytics::Instance()->gameObject->Name());
  QivLog::Dbg(QivGoogleAnalytics::Instance()->gameObject->Name());
}

void TestAnalytics::DrawTestersPanel() {
  const int x = Screen::Width() / 2, width = Screen::Width() / 8, height = Screen::Height() / 18;
  if (Gui::Button(GuiPlace(x, 10, width, height), " Send 1")) SendHit();
  // The second key starts 1.2 key heights below the first. With a height of 100 that is 130, which
  // leaves 20 free below the first key's end at 110.
  if (Gui::Button(GuiPlace(x, height * 12 / 10 + 10, width, height), " Send Multiple")) SendMultiple();
}

void TestAnalytics::SendHit() { QivGoogleAnalytics::Instance()->SendEventHit("Testing", "TestAnalytics"); }

// Sends all 500 hits within one call. The numbers 0 to 499 tell them apart on arrival.
void TestAnalytics::SendMultiple() {
  for (int i = 0; i < 500; i++) QivGoogleAnalytics::Instance()->SendEventHit("Testing", Format("TestAnalytics_{0}", i));
}

// Three entries that include all three texts leave no room for a duplicate. The order does not
// matter.
bool TestJsonConvert::IsOkay(const List<std::string>& set) {
  return set.size() == 3 && set.Contains("1") && set.Contains("2") && set.Contains("3");
}

// Sends a known list through JSON and back and checks that it survives. What the scene put into
// `data` is logged once and then dropped.
void TestJsonConvert::OnStarted() {
  const auto state = [this](const char* when) {
    return Format("{0} : {1} {2}", IsOkay(data), when, QivJsonConvert::Serialize(data));
  };
  Log::Message("TestJsonConvert: " + QivJsonConvert::Serialize(data));
  data.clear();
  // The list is filled like a set: the second "1" and "3" are skipped, which leaves 1, 2, 3.
  for (const char* text : {"1", "2", "3", "1", "3"}) {
    if (!data.Contains(text)) data.push_back(text);
  }
  Log::Message("TestJsonConvert: " + state("Before"));
  data = QivJsonConvert::Deserialize<List<std::string>>(QivJsonConvert::Serialize(data));
  Log::Message("TestJsonConvert: " + state("After"));
  if (IsOkay(data)) return;
  QivLog::Error("Json convert failed on " + Platform::Name());
  QivLog::Error(state("After"));
}

void JsonTest::MyObj3::Describe(Members<MyObj3>& members) {
  members("val3", &MyObj3::val3);
  members("obj1", &MyObj3::obj1);
  members("obj2", &MyObj3::obj2);
}

std::string JsonTest::MyObj3::ToText() const {
  return Format("[MyObj3: val3={0}, obj1=[MyObj1: val1={1}], obj2=[MyObj2: val2={2}]]", val3, obj1.val1, obj2.val2);
}

void JsonTest::Read() {
  const std::string text = Preferences::GetText("ttt");
  Log::Message("read= " + text);
  // Before the first Save there is no text, so parsing is skipped and an empty value is logged.
  const auto read = text.empty() ? nullptr : Records::FromText<Shared<MyObj3>>(text);
  Log::Message("Read val = " + (read ? read->ToText() : ""));
}

// Stores a fresh object with its default values under the key that Read uses. The logged object is
// another fresh one, equal to the stored one.
void JsonTest::Save() {
  const std::string text = Records::ToText(MyObj3());
  Log::Message("Old= " + MyObj3().ToText() + " -> oldJson = " + text);
  Preferences::SetText("ttt", text);
}

// The gap between this time and the one logged in OnStarted is the wait between creation and
// start.
void TestLoadTime::OnCreated() { Log::Message(SinceStart() + " -- STARTED AWAKE ----"); }
void TestLoadTime::OnStarted() { Log::Message(SinceStart() + " -- STARTED START ----"); }

void TestPlayerPrefs::DrawTestersPanel() {
  const auto pressed = [](int x, const char* label) {
    return Gui::Button(GuiPlace(x, 10, Screen::Width() / 8, Screen::Height() / 14), label);
  };
  if (pressed(10, "Secure")) SavePlayerPrefs(true);
  if (pressed(200, "Plain")) SavePlayerPrefs(false);
  if (pressed(400, "Level")) SaveLevelPrefs();
}

void TestPlayerPrefs::SavePlayerPrefs(bool secure) {
  TimeThousandWrites(Format("{0} : ", secure),
                     [](int i) { Preferences::SetInt(Format("sco{0}", i), Random::Range(1, 100)); });
}

void TestPlayerPrefs::SaveLevelPrefs() {
  TimeThousandWrites(" Level: ", [](int level) { LevelPlayerPrefs::SetScore(level, Random::Range(0, 100)); });
}

void TestStopCoroutines::OnEnabled() {
  QivLog::Warn("--- Starting All ----");
  // Counts the rounds. Talk reads the number anew each frame, so its lines show the current round.
  startNum++;
  for (int i = 0; i < 100; i++) {
    // Each of the 100 turns may start one task of either kind, so at most 200 run per round.
    if (QivRandom::getRandomWeightageBool(80)) StartTask(Cor1());
    if (QivRandom::getRandomWeightageBool(65)) StartTask(Cor2());
  }
}

void TestStopCoroutines::OnDisabled() {
  QivLog::Warn("--- Stopping All ----");
  // The tasks never finish by themselves; without this they would go on beside those of the next
  // round.
  StopTasks();
}

Task<> TestStopCoroutines::Talk(int kind) {
  QivLog::Warn(Format("-- Started Cor{0} ---", kind));
  while (true) {
    Log::Message(Format("{0} --- Cor {1} ----", startNum, kind));
    // Hands control back until the next frame. Without it the endless loop would freeze the game.
    co_await NextFrame();
  }
}

void TestUnbiasedTIme::DrawTestersPanel() {
  if (!isEnabled) return;
  // The buttons serve as text boxes and their presses are ignored. This one shows the time as
  // given, the next one the same in UTC.
  Gui::Button({20, 20, 200, 100}, QivUnbiasedTime::Now().ToText());
  Gui::Button({20, 200, 200, 100}, QivUnbiasedTime::Now().ToUtc().ToText());
}

void TestButton::OnStarted() {
  SendCampaignHit();
  // A stored choice wins over the scene's value, which counts only until something is stored.
  // Refresh then writes the result back.
  isTest = QivPlayerPrefs::GetBool("test", isTest);
  gameObject->SurviveSceneLoads();
  Refresh();
}

void TestButton::DrawTestersPanel() {
  if (!Gui::Button(GuiPlace(10, 10, Screen::Width() / 8, Screen::Height() / 16), isTest ? "TEST" : "REAL")) return;
  // The new mode is stored only by Refresh, so that call must follow the change.
  isTest = !isTest;
  UnlockAllLevels(MapFlow::MAXLEVEL);
  Refresh();
}

void TestButton::SendCampaignHit() { QivGoogleAnalytics::Instance()->SendCampaignHit({"source", "campaign"}); }

// Keeps the running setting and the stored one equal to `isTest`.
void TestButton::Refresh() const {
  AppConfig::TEST = isTest;
  QivPlayerPrefs::SetBool("test", isTest);
}

void TestButton::UrlParamTest() {
  // Covers an address without a query, with one parameter and with two.
  for (const char* url : {"https://example.com/a", "https://example.com/a?b=1", "https://example.com/a?b=1&c=2"}) {
    QivStringLib::RandomizeDaily(url);
  }
}

// Level 0 and `max` are both included, so a `max` of 3 touches four levels. Earlier scores are
// overwritten with 0, and a negative `max` does nothing.
void TestButton::UnlockAllLevels(int max) {
  for (int level = max; level >= 0; level--) {
    LevelPlayerPrefs::SetScore(level, 0);
    LevelPlayerPrefs::SetUnlock(level);
  }
}

void GzipDownloader::OnFrame() {
  // The flag is cleared as it is read, so one setting starts one download instead of one per
  // frame.
  if (std::exchange(download, false)) StartTask(Download());
}

Task<> GzipDownloader::Download() {
  WebCall call{url};
  // Compression is asked for only here, so two runs with and without it can be compared by their
  // byte counts.
  if (useGzip) call.headers.emplace_back("Accept-Encoding", "gzip");
  const WebRequest request(std::move(call));
  co_await request;
  Log::Message(Format("Bytes downloaded = {0}", request.BytesReceived()));
  Log::Message(Format("Bytes upload = {0}", request.BytesSent()));
  const Ref<Texture> picture = Texture::Decode(request.Body(), url);
  // A body that is no picture ends the trial after the byte counts.
  if (!picture) co_return;
  Log::Message(Format("texelSize = ({0}, {1})", 1 / picture->Size().x, 1 / picture->Size().y));
  // The picture was made only to be measured, and would otherwise stay in memory after each
  // download.
  picture->DestroyNow();
}

void QivCrypterTest::OnStarted() {
  QivCrypter::Initialize();
  // An empty text is not encrypted, whereas the three texts to decode are passed on even when
  // empty.
  if (!toEncode.empty()) Log::Message(QivCrypter::Encrypt(toEncode, ""));
  for (const std::string& secret : {toDecode1, toDecode2, toDecode3}) Log::Message(QivCrypter::Decrypt(secret, ""));
}

void QivFacebookTest::OnStarted() {
  // The level is lowered first, so that the debug line below gets through.
  QivLog::SetLoggingLevel(QivLog::DEBUG);
  QivLog::Dbg(FacebookManager::Instance()->gameObject->Name());
}

void FbAddTestDevices::AddTestDevices() { Log::Message("-- Adding audience network test devices ---"); }
// The 16 bytes of the hash become 32 hexadecimal digits.
std::string FbAddTestDevices::Md5Sum(const std::string& text) { return Crypto::Hex(Crypto::Md5(text)); }

std::string FbAddTestDevices::GetAndroidAdMobID() {
  std::string id = Md5Sum(Service<Phone>::Get()->AndroidId());
  // Only the letters change, so "9f" becomes "9F". The digit is taken as unsigned because toupper
  // is undefined for negative values other than EOF.
  std::ranges::transform(id, id.begin(), [](unsigned char digit) { return std::toupper(digit); });
  return id;
}
