/*
 * Shows score texts over the board. Ordinary scores borrow an inactive text from textInstances,
 * which is filled at the start and grows when all its texts are in use. The last bubble's score
 * goes to the single megaScoreTxt instead, with a random word of praise that depends on the length
 * of the chain.
 */
#include "play/effects/ScoreTextEffect.h"

#include "core/helpers/QivRandom.h"
#include "engine/text/Text.h"
#include "text/TextStrings.h"

COMPONENT(ScoreText, RisingText) { FIELDS(txt); }

COMPONENT(ScoreTextEffect, Component) { FIELDS(megaScoreTxt, scoreTextPrefab, initialPrefabCount); }

namespace {

using Row = Localization::rowIds;

constexpr Row tier1Ids[] = {Localization::ID_GREAT, Localization::ID_AWESOME, Localization::ID_GOOD};
constexpr Row tier2Ids[] = {Localization::ID_LOVABLE, Localization::ID_WOW, Localization::ID_CUTE};
constexpr Row tier3Ids[] = {Localization::ID_SUPERB, Localization::ID_WONDERFUL};

Row PraiseFor(int chainCount) {
  // A chain of 14 draws from the first list, 15 to 20 from the second, and 21 or more from the
  // third.
  if (chainCount < 15) return QivRandom::pickRandom(tier1Ids);
  return chainCount <= 20 ? QivRandom::pickRandom(tier2Ids) : QivRandom::pickRandom(tier3Ids);
}

}  // namespace

AnyText& ScoreText::Shown() const { return *txt; }

void ScoreTextEffect::OnStarted() {
  for (int i = 0; i < initialPrefabCount; i++) textInstances.push_back(GetNewBubbleInstance());
}

void ScoreTextEffect::ShowScoreTxt(Vector3 position, int score, bool isLastBubble, int chainCount) {
  const std::string points = std::to_string(score);
  if (!isLastBubble) return GetFreeInstance()->Set(position, points);
  megaScoreTxt->Set(position, points + "\n" + TextStrings::Get(PraiseFor(chainCount)));
}

Ref<ScoreText> ScoreTextEffect::GetFreeInstance() {
  for (const auto& text : textInstances) {
    // A text that has been destroyed leaves an empty reference, which is passed over.
    if (text && !text->gameObject->IsActive()) return text;
  }
  textInstances.push_back(GetNewBubbleInstance());
  return textInstances.back();
}

Ref<ScoreText> ScoreTextEffect::GetNewBubbleInstance() {
  GameObject* made = GameObject::Copy(*scoreTextPrefab->gameObject, Vector3(), {});
  // GetFreeInstance takes inactive for free, so a new text has to start that way.
  made->SetActive(false);
  made->SetParent(gameObject);
  return made->Get<ScoreText>();
}
