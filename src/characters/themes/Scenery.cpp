/*
 * Switches scene decorations on and off: one weather effect by name, and animals by unlock state
 * and the player's setting.
 */
#include "characters/themes/Scenery.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"

namespace {

// Until there are user settings, animals are shown.
bool WantsAnimals() { return !QivSetting::HasUserSetting() || QivSetting::Instance()->userSetting->animalOn; }

}  // namespace

void EnvironmentEffects::Effect::Describe(Members<Effect>& members) {
  members("name", &Effect::name);
  members("obj", &Effect::obj);
}

COMPONENT(EnvironmentEffects, Component) {
  FIELDS(effects);
  OPERATIONS(ShowEffect);
}

void EnvironmentEffects::ShowEffect(EffectName name) {
  // A name without an entry switches all the effects off.
  for (const Effect& effect : effects) QivExtensions::SafeSetActive(effect.obj, effect.name == name);
}

COMPONENT(AnimalItem, Component) { FIELDS(me, unlockedOnly, respectAnimalSetting); }

void AnimalItem::OnCreated() {
  if (me == Animals::None) QivLog::Error(gameObject->Name() + " is wrong. ");
}

// This only hides. Once hidden, the item stays so until something else activates it, and then the
// checks run again.
void AnimalItem::OnEnabled() {
  // A test build passes over the lock, but not the player's setting.
  const bool isLocked = !AppConfig::TEST && unlockedOnly && !UnlockManager::Instance()->IsUnlocked(me);
  if (isLocked || (respectAnimalSetting && !WantsAnimals())) gameObject->SetActive(false);
}

std::string AnimalItem::GetName() const { return Extensions::GetName(me); }

COMPONENT(AnimalSettingVisibility, Component) {}

void AnimalSettingVisibility::OnStarted() { gameObject->SetActive(WantsAnimals()); }
