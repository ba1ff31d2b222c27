#include "ui/texts/ScoreTextUI.h"

#include "engine/text/Text.h"
#include "engine/world/Tween.h"
#include "ui/toggles/ObjectStates.h"

COMPONENT(ScoreTextUI, Component) {
  members("txt", &ScoreTextUI::txt);
  members("visibleDuration", &ScoreTextUI::visibleDuration);
  members("selfDestroy", &ScoreTextUI::selfDestroy);
  members("changeAlpha", &ScoreTextUI::changeAlpha);
  members("heightFactor", &ScoreTextUI::heightFactor);
  members("tweenType", &ScoreTextUI::tweenType);
  members("fadeDelay", &ScoreTextUI::fadeDelay);
}

void ScoreTextUI::Set(Vector3 position, const std::string& text) {
  gameObject->SetPosition(position);
  txt->text = text;
  selfDestroy->Initialize(visibleDuration, SelfDestroy::KillType::DEACTIVATE);
  txt->color.a = 0;
  gameObject->SetActive(true);
}

void ScoreTextUI::OnEnabled() {
  constexpr float startScale = 0.8f;
  const auto show = [this, start = gameObject->LocalPosition()](float left) {
    const float way = 1 - left;
    txt->color.a = changeAlpha ? std::clamp((1 + fadeDelay) * std::clamp(left, 0.0f, 1.0f), 0.0f, 1.0f) : 1;
    gameObject->SetLocalPosition(start + Vector3::Up() * (heightFactor * way));
    gameObject->SetLocalScale(startScale + (1 - startScale) * way);
  };
  Tween::Value(1, 0, visibleDuration, show, gameObject).Ease(tweenType);
}
