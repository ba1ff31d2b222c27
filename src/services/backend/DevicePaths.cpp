#include "engine/app/App.h"
#include "engine/storage/Files.h"
#include "services/backend/BackendPaths.h"

namespace {

// Remembers what each device tells of itself. What it is told in return stands in content/web/device-sync.json.
Json SyncDevice(const BackendCall& call) {
  const std::string advertisingId = TextOf(call.body, "AdvId");
  if (advertisingId.empty()) throw BackendRefusal("Which device?");
  Json device = call.file.Get("device", advertisingId);
  if (const Json* news = call.body.Find("ToSaveDevice"); news && news->IsObject()) {
    for (const auto& [member, value] : news->Entries()) device[member] = value;
    call.file.Put("device", advertisingId, device);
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
