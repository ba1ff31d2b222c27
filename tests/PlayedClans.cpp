/*
 * Plays the clans' page with taps and typed text, and lets other players act through requests that
 * need no screen. Arrive comes first, since OpenClans taps a tab of the map. The longer flows are
 * built on Press, which waits, taps and lets the result settle, so they can follow one another
 * directly. Sent reads the server's log to show what the page has asked for.
 */
#include "PlayedClans.h"

#include "backend/Qivas.h"
#include "clans/ui/ClanLists.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/input/Typing.h"
#include "engine/text/Text.h"
#include "engine/world/Scenes.h"
#include "services/backend/LocalBackend.h"

void PlayedClans::Arrive(int level) {
  RunUntil(&Qivas::IsInitialized);
  WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(level);
  GoToMap();
  Run(1);
}

void PlayedClans::OpenClans() { Press("Tabs/Clan"); }

void PlayedClans::ComeBackAfter(double minutes) {
  Press("Tabs/World");
  MoveDate(TimeSpan::FromMinutes(minutes));
  OpenClans();
}

void PlayedClans::Press(const std::string& path) {
  // After 300 steps the tap is made all the same, so a button that never came is left to Tap.
  for (int step = 0; step < 300 && !CanTap(path); step++) Step();
  Tap(path);
  Run(0.7);
}

void PlayedClans::PressInRow(const std::string& text, const std::string& button) {
  RunUntil([&] { return static_cast<bool>(Row(text)); }, 5);
  Tap(button.empty() ? *Row(text) : *Row(text)->Find(button));
  Run(0.7);
}

void PlayedClans::Fill(const std::string& field, const std::string& text) {
  Tap(field);
  // Typing adds to what the field holds, so up to 100 characters of an earlier text are removed
  // first.
  for (int i = 0; i < 100; i++) Typing::Press(EditKey::Backspace);
  Typing::Text(text);
  Step();
}

void PlayedClans::Write(const std::string& message) {
  Press("Buttons/Write");
  Typing::Text(message);
  Typing::Press(EditKey::Enter);
  Run(1);
}

void PlayedClans::Found(const std::string& name, bool isClosed) {
  ItemManager::Gems = 2500;
  Press("Create Tab");
  Fill("Form/Name", name);
  Fill("Form/Description", "We share.");
  if (isClosed) Press("Type/More");
  Press("Found");
  Press("ClanInfoUI/Close");
}

void PlayedClans::LookUp(const std::string& name) {
  // Asked first, because Press would wait 300 steps for a tab that cannot be tapped.
  if (CanTap("Search Tab")) Press("Search Tab");
  Fill("Keyword", name);
  Press("Find");
  PressInRow(name);
}

void PlayedClans::Join(const std::string& name) {
  LookUp(name);
  Press("Buttons/Join");
}

int PlayedClans::Count(const std::string& text) {
  const auto reads = [&](const Ref<RichText>& shown) { return shown->text == text; };
  return static_cast<int>(std::ranges::count_if(Scenes::FindAll<RichText>(), reads));
}

// Of several the last, which lies on the topmost screen.
Ref<GameObject> PlayedClans::Row(const std::string& text) {
  Ref<GameObject> found;
  for (const Ref<ListRow>& row : Scenes::FindAll<ListRow>()) {
    for (const Ref<RichText>& shown : row->gameObject->GetAllBelow<RichText>()) {
      if (shown->text == text) found = row->gameObject;
    }
  }
  return found;
}

std::string PlayedClans::TextAt(const std::string& path) const { return Get<RichText>(path)->text; }

bool PlayedClans::IsShown(const std::string& path) const { return Find(path) && Find(path)->IsActiveInTree(); }

LocalServer& PlayedClans::Server() { return Service<Backend>::As<LocalBackend>()->server; }

List<std::string> PlayedClans::Sent(const std::string& operation) {
  List<std::string> bodies;
  for (const LocalRequest& request : Server().Requests()) {
    if (request.path != "/ClansAPI/" + operation) continue;
    Json body = Json::Parse(request.body);
    // Takes out the two members that tests don't compare. With both present,
    // {"GameId":1,"PlayerId":2,"ClanId":"a"} leaves the ClanId alone. Otherwise the body stays as
    // it came, behind a text that makes a comparison fail and shows why.
    const size_t bases = std::erase_if(body.Entries(), [](const Json::Member& member) {
      return member.first == "GameId" || member.first == "PlayerId";
    });
    bodies.push_back(bases == 2 ? body.ToText() : "without game or player: " + request.body);
  }
  return bodies;
}

Json PlayedClans::Ask(const std::string& player, const std::string& operation, const std::string& body) {
  return LocalBackend::Answer("ClansAPI/" + operation, player, Json::Parse(body));
}

// The player's id serves as the name too. The texts go into the JSON unescaped, so they must hold
// no quotes or backslashes.
Json PlayedClans::JoinAs(const std::string& player, const std::string& clanId, int level) {
  return Ask(player, "join",
             R"({"ClanId":")" + clanId + R"(","MaxLevel":)" + std::to_string(level) + R"(,"PlayerData":{"Name":")" +
                 player + "\"}}");
}

// Gives the new clan's id, which JoinAs takes. The least level of 20 lets in those who join with
// the default of 30.
std::string PlayedClans::FoundAs(const std::string& player, const std::string& name, const char* type) {
  return Ask(player, "create",
             R"({"ClanInfo":{"Name":")" + name + R"(","Description":"Ours","IconId":2,"MinLevel":20,"Type":")" + type +
                 R"("},"ClanPlayer":{"MaxLevel":60,"PlayerData":{"Name":")" + player + "\"}}}")["Clan"]["ClanId"]
      .AsText();
}
