#include "social/friends/FbFriend.h"

#include "backend/Qivas.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/DownloadImage.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "social/sharing/FbAppRequestManager.h"
#include "ui/texts/QivText.h"
#include "ui/texts/TruncateName.h"

COMPONENT(FbFriend, QivButtonBase) { FIELDS(shown, photo, score, myName); }

namespace {

int64_t ScoreOfLevel() { return GameplayController::HasInstance() ? GameplayController::Instance()->currentScore : 0; }

}  // namespace

void FbFriend::OnEnabled() {
  QivButtonBase::OnEnabled();
  Begin();
}

void FbFriend::Begin() {
  SetScore("");
  const bool hasRivals = Qivas::IsInitialized() && Entry(0);
  hasAnybody = hasRivals || (SPFacebook::HasInstance() && !SPFacebook::Instance()->QivInvitableFriends.IsEmpty());
  shown->SetActive(hasAnybody);
  photo->overrideSprite = nullptr;
  prevText2D = nullptr;
  prevFallback.clear();
  if (hasAnybody) Refresh();
}

void FbFriend::OnFrame() {
  const int64_t now = ScoreOfLevel();
  if (now < std::exchange(lastScore, now)) return Begin();  // the level is played anew
  if (hasAnybody && winTargetScore > 0 && now > winTargetScore) Refresh();
}

const QivasLBFriend* FbFriend::Entry(int index) {
  if (!QivasLBCanvas::HasInstance()) return nullptr;
  const List<QivasLBFriend>& entries = QivasLBCanvas::Instance()->LevelScoreList;
  return index >= 0 && index < entries.Count() ? &entries[index] : nullptr;
}

void FbFriend::Refresh() {
  if (myName) myName->Set("");
  SetScore("");
  winIndex = -1;
  for (int i = 0; const QivasLBFriend* entry = Entry(i); i++) {
    if (!entry->IsInvitable && entry->Score > ScoreOfLevel()) winIndex = i;
  }
  invitableToken.clear();
  fbFriendId.clear();
  winTargetScore = 0;
  if (const QivasLBFriend* rival = GetWin()) {
    winTargetScore = rival->Score;
    SetScore(std::to_string(rival->Score));
    fbFriendId = rival->GetFbId();
    ShowFaceOf(*rival);
  } else if (const auto invited = QivasLBCanvas::AddInvitableFriends(1); !invited.empty()) {
    winTargetScore = INT64_MAX;
    invitableToken = invited[0].GetFbId();
    ShowFaceOf(invited[0]);
  } else if (QivasLBCanvas::HasInstance() && QivasLBCanvas::Instance()->MyPhoto) {
    winTargetScore = INT64_MAX;
    TweenSprite(QivasLBCanvas::Instance()->MyPhoto, "");
  }
}

void FbFriend::ShowFaceOf(const QivasLBFriend& entry) {
  entry.LoadPhoto([self = Ref(this), name = entry.Name](Ref<Texture> texture) {
    if (self) self->TweenSprite(texture, name);
  });
}

void FbFriend::SetScore(const std::string& text) {
  score->gameObject->SetActive(!text.empty());
  score->Set(text);
}

void FbFriend::TweenSprite(Ref<Texture> texture, const std::string& fallback) {
  if (!texture || (texture == prevText2D && fallback == prevFallback)) return;
  if (myName) myName->Set("");
  prevText2D = texture;
  prevFallback = fallback;
  TweenAlpha(0.1f, 0.4f, [self = Ref(this), texture, fallback] {
    const bool isUsable = DownloadImage::IsValidTex2D(texture);
    self->photo->overrideSprite = isUsable ? QivExtensions::ToSprite(texture.Get()) : nullptr;
    if (!isUsable && self->myName) self->myName->SetText(fallback);
    self->TweenAlpha(1, 0.6f);
  });
}

void FbFriend::TweenAlpha(float alpha, float seconds, const Action<>& then) {
  Tween::Cancel(fade);
  const auto set = [image = photo](float value) { image->color.a = value; };
  fade = Tween::Value(photo->color.a, alpha, seconds, set, gameObject).RealTime().OnComplete(then);
}

void FbFriend::OnClick() {
  QivButtonBase::OnClick();
  if (!FacebookManager::Instance()->IsLoggedIn()) return FacebookManager::Instance()->Login();
  if (!invitableToken.empty()) {
    FbAppRequestManager::Instance()->SendInvite(invitableToken);
  } else if (!fbFriendId.empty()) {
    FbAppRequestManager::Instance()->Poke(fbFriendId, "");
  } else {
    GameSceneController::Instance()->PauseGame(true);
    return PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);  // when it closes, the level goes on
  }
  Refresh();
}
