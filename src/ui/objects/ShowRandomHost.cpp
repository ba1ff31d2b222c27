/*
 * On each enabling hides all hosts, then shows one picked at random.
 */
#include "ui/objects/ShowRandomHost.h"

#include "core/helpers/QivRandom.h"
#include "engine/world/GameObject.h"

COMPONENT(ShowRandomHost, Component) { FIELDS(hosts, randomPositions); }

void ShowRandomHost::OnCreated() {
  // Filled once, so children that are added later don't take part.
  if (hosts.empty()) hosts.assign(gameObject->Children().begin(), gameObject->Children().end());
}

void ShowRandomHost::OnEnabled() {
  OnDisabled();
  // An empty entry can be picked, and then no host is shown.
  if (const Ref<GameObject> host = QivRandom::pickRandom(hosts)) host->SetActive(true);
  if (!randomPositions.empty()) gameObject->SetLocalPosition(QivRandom::pickRandom(randomPositions));
}

void ShowRandomHost::OnDisabled() {
  for (const Ref<GameObject>& host : hosts) {
    if (host) host->SetActive(false);
  }
}
