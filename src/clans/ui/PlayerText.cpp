#include "clans/ui/PlayerText.h"

#include "clans/ProfanityFilter.h"
#include "engine/base/Utf16.h"
#include "engine/text/Text.h"

COMPONENT(PlayerText, QivText) {
  members("masksWords", &PlayerText::masksWords);
  members.Operation("Show", &PlayerText::Show);
}

void PlayerText::Show(const std::string& written) {
  const auto isArabic = [](char16_t unit) {
    return (unit >= 0x0600 && unit <= 0x06ff) || (unit >= 0xfb50 && unit <= 0xfdff) ||
           (unit >= 0xfe70 && unit <= 0xfefc);
  };
  std::string shown = written;
  if (masksWords) ProfanityFilter::Instance()->CensorProfaneWords(written, shown);
  gameObject->Get<RichText>()->markup = false;
  allowRTL = false;
  SetForcedRTL(std::ranges::any_of(Utf16::Units(shown), isArabic));
  Set(shown);
}
