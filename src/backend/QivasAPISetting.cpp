/*
 * Describes the backend settings for the content and keeps one shared copy of them, loaded at the
 * first request for it.
 */
#include "backend/QivasAPISetting.h"

#include "engine/assets/Resources.h"

namespace {

Static<Ref<QivasAPISetting>> instance;

}  // namespace

DATA_ASSET(QivasAPISetting) {
  members("backendUrl", &QivasAPISetting::backendUrl);
  members("gameId", &QivasAPISetting::gameId);
  members("password", &QivasAPISetting::password);
  members("client", &QivasAPISetting::client);
  members("packageName", &QivasAPISetting::packageName);
  members("isLoggingEnabled", &QivasAPISetting::isLoggingEnabled);
  members("testAPI", &QivasAPISetting::testAPI);
  members("cipherKey", &QivasAPISetting::cipherKey);
  members("cipherVector", &QivasAPISetting::cipherVector);
}

Ref<QivasAPISetting> QivasAPISetting::Instance() {
  if (!*instance) *instance = Resources::Get<QivasAPISetting>("QivasAPISetting");
  // The blank one is kept as well, so callers get an object in any case, and a missing asset isn't
  // looked up again.
  if (!*instance) *instance = new QivasAPISetting;
  return *instance;
}
