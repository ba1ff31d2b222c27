#include "engine/app/App.h"
#include "engine/storage/Files.h"
#include "services/backend/BackendPaths.h"

namespace {

constexpr std::string_view ownersOnly[] = {"FirebasePushToken", "FbEmail",      "FbName", "GoogEmail",
                                           "GoogName",          "GoogAccounts", "GCName", "GCAlias"};

// Remembers what each device tells of itself. What it is told in return stands in content/web/device-sync.json.
Json SyncDevice(const BackendCall& call) {
  const std::string advertisingId = TextOf(call.body, "AdvId");
  if (advertisingId.empty()) throw BackendRefusal("Which device?");
  Json device = call.file.Get("device", advertisingId);
  // Anybody may name that id. A phone that has changed its account needs the rest, and sends its own of these again.
  if (!device.IsNull() && call.file.Get("deviceOwner", advertisingId) != Json(call.userId)) {
    std::erase_if(device.Entries(), [](const auto& member) { return std::ranges::count(ownersOnly, member.first); });
  }
  if (const Json* news = call.body.Find("ToSaveDevice"); news && news->IsObject()) {
    for (const auto& [member, value] : news->Entries()) device[member] = value;
    call.file.Put("device", advertisingId, device);
    call.file.Put("deviceOwner", advertisingId, call.userId);
  }

  const std::string file = App::Options().contentFolder + "/web/device-sync.json";
  const Json known = Files::Exists(file) ? Json::Parse(Files::Read(file)) : Json::EmptyObject();
  Json answer;
  if (FlagOf(call.body, "OpGetDevice")) answer["MyDevice"] = device.IsNull() ? Json::EmptyObject() : device;
  for (const auto& [flag, member] : {std::pair("OpGetPurchase", "MyPurchase"), {"OpGetGameConfig", "GameConfig"}}) {
    if (const Json* part = known.Find(member); part && FlagOf(call.body, flag)) answer[member] = *part;
  }
  if (const Json* viewer = known.Find("viewerData")) answer["viewerData"] = *viewer;
  return answer;
}

const BackendPaths devicePaths = {{"UserDeviceSyncAPI/", SyncDevice}};

}  // namespace
