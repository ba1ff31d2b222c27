#include "clans/ui/PlayerText.h"

#include "clans/ProfanityFilter.h"
#include "engine/text/Arabic.h"
#include "engine/text/Text.h"

COMPONENT(PlayerText, QivText) {
  FIELDS(masksWords);
  OPERATIONS(Show);
}

void PlayerText::Show(const std::string& written) {
  std::string shown = written;
  if (masksWords) ProfanityFilter::Instance()->CensorProfaneWords(written, shown);
  const DirectedText directed = Directed(shown);
  allowRTL = false;
  Set(directed.text);
  const Ref<RichText> widget = gameObject->Get<RichText>();
  widget->markup = false;
  widget->rightToLeft = directed.rightToLeft;
  const bool isParagraph = widget->align == TextAlign::TopLeft || widget->align == TextAlign::TopRight;
  if (isParagraph) widget->align = directed.rightToLeft ? TextAlign::TopRight : TextAlign::TopLeft;
}
