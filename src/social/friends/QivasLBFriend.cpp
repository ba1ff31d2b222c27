/*
 * Turns one person, taken from the backend's social map or built from a Facebook token, into a
 * leaderboard row with score, name, crown and photo. The prefix of SocialId names the network, and
 * with it where a photo is sought and what a tap does. Initialize copies the entry into the row
 * and then starts the photo, whose callback may come after the row has been filled again; the
 * filling counter tells such a photo apart.
 */
#include "social/friends/QivasLBFriend.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreManager.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivStringLib.h"
#include "core/net/DownloadImage.h"
#include "engine/animation/Animator.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Image.h"
#include "social/Communicator.h"
#include "social/friends/QivasSocialMapManager.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "social/sharing/FbAppRequestManager.h"
#include "text/TextStrings.h"
#include "ui/images/QivImage.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/texts/TruncateName.h"

QivasLBFriend::QivasLBFriend(const QivasSocialMap& map, int64_t score)
    : Score(score), SocialId(map.SocialId), UserId(map.UserId), Name(map.Name), PhotoUrl(map.PhotoUrl) {}

// The token takes the place of a Facebook id behind the prefix, so GetFbId hands it back for
// SendInvite. UserId stays empty. The INT32_MAX score isn't shown, since Initialize writes a
// greeting for an invitable entry.
QivasLBFriend::QivasLBFriend(const std::string& token, std::string name, std::string photoUrl)
    : Score(INT32_MAX),
      SocialId(QivasSocialMapManager::GetFbSocialId(token)),
      Name(std::move(name)),
      PhotoUrl(std::move(photoUrl)),
      IsInvitable(true) {}

bool QivasLBFriend::IsFbUser() const { return SocialId.starts_with(QivasSocialMapManager::FACEBOOK_PREFIX); }
bool QivasLBFriend::IsNativeUser() const { return SocialId.starts_with(QivasSocialMapManager::GOOGLE_PREFIX); }

std::string QivasLBFriend::GetFbId() const {
  return IsFbUser() ? SocialId.substr(QivasSocialMapManager::FACEBOOK_PREFIX.size()) : "";
}

std::string QivasLBFriend::GetNativeId() const {
  return IsNativeUser() ? SocialId.substr(QivasSocialMapManager::GOOGLE_PREFIX.size()) : "";
}

int64_t QivasLBFriend::GetMaxLevel() const {
  if (!Qivas::HasInstance()) return 0;
  // The last unlocked level isn't won yet: with 12 unlocked this gives 11. The larger of that and
  // the backend's score counts, so a score that lags behind there doesn't set the player back.
  const int64_t won = UserId == Qivas::FireAuthId() ? LevelPlayerPrefs::GetMaxUnlockedLevel() - 1 : 0;
  return std::max(won, Qivas::Instance()->ScoreManager->GetUserMaxLevelScore(UserId, 0));
}

void QivasLBFriend::LoadPhoto(const Action<Ref<Texture>>& loaded) const {
  if (!PhotoUrl.empty()) return DownloadImage::Instance()->Download(PhotoUrl, loaded, !IsInvitable);
  // The player's own id is answered from userInfo, others from the friends and then from the
  // invitable ones. An id found in none of them falls through and, having no Google prefix, ends
  // in the null callback below.
  if (const std::string id = GetFbId(); !id.empty()) {
    const auto network = SPFacebook::Instance();
    Shared<FbUser> known = id == network->UserId() ? network->userInfo() : network->GetFriendById(id);
    if (!known) known = network->QivInvitableFriends.Get(id);
    if (known) return network->LoadFbUserPhoto(*known, loaded);
  }
  const auto services = SocialLoginManager::Instance();
  if (GetNativeId().empty() || !(services->IsPlayGamesLoggedIn() || services->IsGameCenterLoggedIn())) {
    return loaded(nullptr);
  }
  services->LoadNativeUserPhoto(loaded);
}

std::string QivasLBFriend::ToString() const {
  return Format("[QivasLBFriend: Score={0}, SocialId={1}, UserId={2}, Name={3}, PhotoUrl={4}]", Score, SocialId, UserId,
                Name, PhotoUrl);
}

COMPONENT(FriendFrame, Component) { FIELDS(img); }

void FriendFrame::SetImageSprite(Ref<Sprite> sprite) {
  if (!img) img = gameObject->Get<Image>();
  img->sprite = sprite;
}

COMPONENT(LBStar, Component) { FIELDS(myLevelText, img, messageImg, defaultSprite); }

void LBStar::OnCreated() {
  if (!img) {
    img = gameObject->Get<Image>();
    // Taken just when img wasn't assigned; with an assigned img, Reset relies on defaultSprite
    // being assigned too.
    defaultSprite = img->sprite;
  }
  if (!myLevelText) myLevelText = gameObject->GetBelow<QivText>(Search::InactiveToo);
  if (!messageImg) messageImg = gameObject->Children().at(1)->Get<Image>();
}

void LBStar::Reset() {
  img->sprite = defaultSprite;
  myLevelText->Set("");
}

// The text decides what is visible, setChildImage which image gets the sprite. With "12" and false
// the badge itself changes and the number shows; with an empty text and true the sprite appears in
// the child image instead.
void LBStar::Set(Ref<Sprite> sprite, const std::string& text, bool setChildImage) {
  (setChildImage ? messageImg : img)->sprite = sprite;
  myLevelText->Set(text);
  myLevelText->gameObject->SetActive(!text.empty());
  messageImg->gameObject->SetActive(text.empty());
}

COMPONENT(QivasLBFriendUI, Component) {
  FIELDS(photo, crown, frame, scoreText, nameText, alternatePhotoText, star, ropeObj, animateMyself);
  OPERATIONS(FriendClicked);
}

void QivasLBFriendUI::Initialize(const QivasLBFriend& entry) {
  user = entry;
  if (scoreText) {
    const std::string score = user.Score > 0 ? QivStringLib::getNumberString(user.Score) : "";
    scoreText->Set(user.IsInvitable ? TextStrings::Get(Localization::ID_HELLO) : score);
  }
  if (nameText) nameText->SetText(user.Name);
  if (alternatePhotoText) alternatePhotoText->SetText("");
  if (crown) {
    crown->gameObject->SetActive(user.IsTopRanker);
    if (const Ref<Sprite> winners = SpriteLoader::Instance()->others.winnerCrown) crown->sprite = winners;
  }
  if (!photo) return;
  LoadPhoto();
  const Ref<Animator> animator = photo->gameObject->Get<Animator>();
  if (animateMyself && animator) animator->SetEnabled(user.UserId == Qivas::FireAuthId());
}

void QivasLBFriendUI::LoadPhoto() {
  if (const Ref<RandomImage> placeholder = photo->gameObject->Get<RandomImage>()) {
    placeholder->SetEnabled(true);
    placeholder->SetNow();
  }
  // A reused row would otherwise show the previous person until the new photo arrives, or for good
  // if none does.
  photo->overrideSprite = nullptr;
  // The counter rises before the request goes out, so even a callback that comes at once matches.
  // If the row is filled as 3 and then as 4, the photo asked for by 3 finds 4 and is dropped.
  user.LoadPhoto([self = Ref(this), asked = ++filling](Ref<Texture> texture) {
    if (self && self->filling == asked) self->ShowPhoto(texture);
  });
}

void QivasLBFriendUI::ShowPhoto(const Ref<Texture>& texture) {
  if (DownloadImage::IsValidTex2D(texture)) {
    photo->overrideSprite = QivExtensions::ToSprite(texture.Get());
  } else if (alternatePhotoText) {
    alternatePhotoText->SetText(user.Name);
  }
}

void QivasLBFriendUI::FriendClicked() {
  const std::string id = user.GetFbId();
  // Without a Facebook id there is nobody to poke, so the tap asks for the friends permission, or
  // is merely logged if that is already granted.
  if (id.empty()) {
    const auto facebook = FacebookManager::Instance();
    if (!facebook->HasGrantedFriendsPermissions()) return facebook->LoginWithFriendsPermission();
    return QivLog::Warn("Not fb user: " + user.SocialId + "  ,  " + user.UserId);
  }
  QivLog::Info("clicked fb friend: " + user.Name);
  if (user.IsInvitable) return FbAppRequestManager::Instance()->SendInvite(id);
  FbAppRequestManager::Instance()->Poke(id, Communicator::GetSharingText());
}
