#include "services/backend/LocalBackend.h"

#include "engine/app/App.h"
#include "engine/storage/Files.h"

STAND_IN(Backend, LocalBackend);

LocalBackend::LocalBackend() : StandIn("Backend") {
  Recall(device);
  server.Serve("/UserDeviceSyncAPI/", [this](const LocalRequest& request) { return SyncDevice(request); });
}

LocalReply LocalBackend::SyncDevice(const LocalRequest& request) {
  const Json asked = Json::Parse(request.body);
  const std::string file = App::Options().contentFolder + "/web/device-sync.json";
  const Json known = Files::Exists(file) ? Json::Parse(Files::Read(file)) : Json::EmptyObject();
  const auto isAsked = [&](const char* flag) {
    const Json* wish = asked.Find(flag);
    return wish && wish->IsBool() && wish->AsBool();
  };

  if (const Json* news = asked.Find("ToSaveDevice"); news && news->IsObject()) {
    for (const auto& [member, value] : news->Entries()) device[member] = value;
    Remember(device);
  }
  Json answer = Json::EmptyObject();
  answer["Status"] = 0;
  if (isAsked("OpGetDevice")) answer["MyDevice"] = device;
  for (const auto& [flag, member] : {std::pair("OpGetPurchase", "MyPurchase"), {"OpGetGameConfig", "GameConfig"}}) {
    if (const Json* part = known.Find(member); part && isAsked(flag)) answer[member] = *part;
  }
  if (const Json* viewer = known.Find("viewerData")) answer["viewerData"] = *viewer;
  return {.body = answer.ToText()};
}
