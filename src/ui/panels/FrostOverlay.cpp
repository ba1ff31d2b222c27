#include "ui/panels/FrostOverlay.h"

#include "engine/assets/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"

namespace {

constexpr Color overlayColor{0, 0, 0, 200 / 255.0f};
constexpr float reachBeyond = 200;  // above and below the popup's parent

bool Shows(const Ref<GameObject>& popup) { return popup && popup->IsActiveInTree(); }

// Behind all else that its parent holds.
void Spread(GameObject& veil) {
  ResetPlacement(veil);
  veil.SetAnchors({0, 0}, {1, 1});
  veil.SetOffsetMin({0, -reachBeyond});
  veil.SetOffsetMax({0, reachBeyond});
  veil.SetFirstSibling();
}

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

// One that was leaving must not come back with what holds it.
void FrostOverlay::OnDisabled() {
  CancelTweens();
  if (popUps.empty()) gameObject->SetActive(false);
}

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
  if (popUps.Count() == 1) Show();
  PlaceUnder(popup);  // last, so that the veil comes as fast as its shade goes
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
  if (gameObject->Parent() == popup->Parent()) return Spread(*gameObject);
  const bool isSeen = gameObject->Parent() && gameObject->IsActiveInTree() && !gameObject->IsDoomed();
  if (isSeen) LeaveShade();
  gameObject->SetParent(popup->Parent(), Keep::Local);
  Spread(*gameObject);
  if (isSeen) Move(maxBGAlpha, 1, closeTime);
}

// A popup that is covered by another one darkens gradually, and brightens so when that leaves, while all behind them
// stays as dark as it is. The shade may lie in a popup that closes, and is gone when that is.
void FrostOverlay::LeaveShade() {
  GameObject* shade = GameObject::Create("shade", gameObject->Parent());
  auto* image = shade->Add<Image>();
  image->color = overlayColor;
  image->catchesTouches = false;
  GameObject::Copy(*frostPanel, shade);
  Spread(*shade);
  const Ref<CanvasGroup> group = shade->Add<CanvasGroup>();
  const auto fade = [group, before = canvasGroup->alpha](float veil) {
    constexpr float dark = overlayColor.a;
    group->alpha = before * (1 - (1 - dark) / (1 - dark * veil)) / dark;
  };
  fade(0);
  canvasGroup->alpha = 0;
  const auto remove = [shade] { shade->Destroy(); };
  Tween::Value(0, maxBGAlpha, closeTime, fade, shade).RealTime(isTimeIndependent).OnComplete(remove);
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
  if (!std::exchange(isActive, true) || !gameObject->IsActive()) {
    canvasGroup->alpha = 0;
    frostPanel->SetLocalScale(maxFrostScale);
  }
  gameObject->SetActive(true);
  frostPanel->SetActive(true);
  Move(maxBGAlpha, 1, showTime);
}

void FrostOverlay::Close() {
  if (!gameObject->IsActiveInTree()) return gameObject->SetActive(false);  // nobody sees it leave
  Move(0, maxFrostScale, closeTime).OnComplete({this, &FrostOverlay::ResetFrostOverlay});
}

// From where it stands: where one popup opens while another closes, the screen would flash up otherwise.
Tween& FrostOverlay::Move(float alpha, float frostScale, float seconds) {
  CancelTweens();
  const auto fade = [group = canvasGroup](float value) { group->alpha = value; };
  tweenIdAlpha = Tween::Value(canvasGroup->alpha, alpha, seconds, fade, gameObject).RealTime(isTimeIndependent);
  Tween& scaling = Tween::Scale(frostPanel.Get(), {frostScale, frostScale, frostScale}, seconds);
  tweenIdScale = scaling.RealTime(isTimeIndependent);
  return scaling;
}
