#include "ui/panels/FrostOverlay.h"

#include "engine/assets/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"

namespace {

constexpr Color overlayColor{0, 0, 0, 200 / 255.0f};
constexpr float reachBeyond = 200;  // above and below the popup's parent

bool Shows(const Ref<GameObject>& popup) { return popup && popup->IsActiveInTree(); }

}  // namespace

COMPONENT(FrostOverlay, QivSingletonBase) {
  FIELDS(maxBGAlpha, maxFrostScale, frostPanel, showTime, closeTime, showOnEnable);
}

void FrostOverlay::OnCreated() {
  Ref<Image> image = gameObject->Get<Image>();
  if (!image) image = gameObject->Add<Image>();
  image->color = overlayColor;
  canvasGroup = gameObject->Get<CanvasGroup>();
  if (!canvasGroup) canvasGroup = gameObject->Add<CanvasGroup>();
  if (!frostPanel) CreateFrostPanel();
  QivSingleton::OnCreated();
}

void FrostOverlay::CreateFrostPanel() {
  frostPanel = GameObject::Create("frost", gameObject);
  frostPanel->SetActive(false);
  auto* glow = frostPanel->Add<Image>();
  glow->sprite = Resources::Get<Sprite>("Frost");
  glow->catchesTouches = false;
  frostPanel->MakeRect();
  frostPanel->StretchToParent();
  frostPanel->SetLocalScale(maxFrostScale);
}

void FrostOverlay::OnEnabled() {
  if (showOnEnable) Show();
}

void FrostOverlay::OnDisabled() { CancelTweens(); }

void FrostOverlay::CancelTweens() {
  Tween::Cancel(std::exchange(tweenIdAlpha, 0));
  Tween::Cancel(std::exchange(tweenIdScale, 0));
}

bool FrostOverlay::IsAnyPopupOpen() { return HasInstance() && std::ranges::any_of(Instance()->popUps, Shows); }

Ref<GameObject> FrostOverlay::FrontHolder() {
  if (!HasInstance()) return nullptr;
  const auto& open = Instance()->popUps;
  const auto front = std::find_if(open.rbegin(), open.rend(), Shows);
  return front == open.rend() ? nullptr : (*front)->Parent();
}

void FrostOverlay::ReportOpen(Ref<GameObject> popup) {
  if (popUps.Contains(popup)) return;
  popUps.push_back(popup);
  PlaceUnder(popup);
  if (popUps.Count() == 1) Show();
}

void FrostOverlay::ReportClose(Ref<GameObject> popup) {
  if (popUps.empty() || !popup) return;
  popUps.Remove(popup);
  if (popUps.empty()) {
    Close();
  } else {
    PlaceUnder(popUps.back());
  }
}

void FrostOverlay::PlaceUnder(const Ref<GameObject>& popup) {
  if (!popup) return ResetFrostOverlay();
  if (gameObject->Parent() != popup->Parent()) gameObject->SetParent(popup->Parent(), Keep::Local);
  ResetPlacement(*gameObject);
  gameObject->SetAnchors({0, 0}, {1, 1});
  gameObject->SetOffsetMin({0, -reachBeyond});
  gameObject->SetOffsetMax({0, reachBeyond});
  gameObject->SetFirstSibling();
}

void FrostOverlay::ResetFrostOverlay() {
  if (!isActive) return;
  gameObject->SetParent(nullptr);
  gameObject->SurviveSceneLoads();
  popUps.clear();
  gameObject->SetActive(false);
  isTimeIndependent = true;
  isActive = false;
}

void FrostOverlay::Show() {
  if (!std::exchange(isActive, true)) {
    canvasGroup->alpha = 0;
    frostPanel->SetLocalScale(maxFrostScale);
  }
  gameObject->SetActive(true);
  frostPanel->SetActive(true);
  Move(maxBGAlpha, 1, showTime);
}

void FrostOverlay::Close() { Move(0, maxFrostScale, closeTime).OnComplete({this, &FrostOverlay::ResetFrostOverlay}); }

// From where it stands: where one popup opens while another closes, the screen would flash up otherwise.
Tween& FrostOverlay::Move(float alpha, float frostScale, float seconds) {
  CancelTweens();
  const auto fade = [group = canvasGroup](float value) { group->alpha = value; };
  tweenIdAlpha = Tween::Value(canvasGroup->alpha, alpha, seconds, fade, gameObject).RealTime(isTimeIndependent);
  Tween& scaling = Tween::Scale(frostPanel.Get(), {frostScale, frostScale, frostScale}, seconds);
  tweenIdScale = scaling.RealTime(isTimeIndependent);
  return scaling;
}
