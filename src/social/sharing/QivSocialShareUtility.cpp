/*
 * Packs the callers' words, pictures and addresses into a ShareSheet::Content and opens the
 * device's share sheet with it. Plain mail and links for Facebook take other services. Where the
 * mail or sheet service is absent, the call does nothing and reports nothing.
 */
#include "social/sharing/QivSocialShareUtility.h"

#include "engine/app/Platform.h"
#include "engine/picture/Picture.h"
#include "engine/storage/Files.h"
#include "services/Services.h"
#include "services/accounts/SocialNetwork.h"
#include "services/links/MailComposer.h"
#include "services/links/ShareSheet.h"
#include "social/Communicator.h"

void Mail::SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                    const std::string& recipients) {
  if (const auto composer = Service<MailComposer>::Get()) composer->SendMail(caption, message, subject, recipients);
}

namespace {

void OpenShareSheet(const ShareSheet::Content& content) {
  if (const auto sheet = Service<ShareSheet>::Get()) sheet->Share(content);
}

}  // namespace

void ShareUtility::ShareText(const std::string& caption, const std::string& message, const std::string& subject,
                             const std::string& filters) {
  OpenShareSheet({caption, message, subject, filters});
}

void QivSocialSharingAndroid::StartShareIntentMedia(Text caption, Text message, Text subject, Text image,
                                                    Text filters) {
  // Content takes filters before the picture, the other way round from the parameters here; all
  // are strings, so a mix-up would still compile.
  OpenShareSheet({caption, message, subject, filters, image});
}

void QivSocialSharingAndroid::SendMailWithImage(Text caption, Text message, Text subject, Text recipients, Text image) {
  // This goes through the sheet because the mail composer's call above has no place for a picture.
  OpenShareSheet(
      {.caption = caption, .message = message, .subject = subject, .picture = image, .recipient = recipients});
}

void QivSocialSharingAndroid::SendTextMessage(Text message, Text recipient) {
  OpenShareSheet({.message = message, .recipient = recipient});
}

bool QivSocialShareUtility::IsAndroidPlatform() { return Platform::IsAndroid(); }

void QivSocialShareUtility::ShareMedia(const std::string& caption, const std::string& message,
                                       const Ref<Texture>& picture, bool onFacebook) {
  // Android is settled first, so picture and onFacebook count for nothing there.
  if (IsAndroidPlatform()) return ShareUtility::ShareText(caption, message, "", "");
  if (onFacebook) {
    return Service<SocialNetwork>::Get()->ShareLink({Communicator::WEBSITE_URI, caption, message}, [](const auto&) {});
  }
  // The sheet gets a path, not the picture itself, so the file must be written before it opens.
  // The name is fixed, so each picture replaces the last; without a picture the path is empty.
  const std::string file = picture ? Files::CacheFolder() + "/SharingImage.png" : "";
  if (picture) Files::Write(file, picture->EncodePng());
  OpenShareSheet({.message = message, .subject = caption, .file = file});
}
