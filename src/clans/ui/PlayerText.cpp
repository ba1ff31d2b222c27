/*
 * Turns what a player has written into what a label shows: the text is typed into an EditedLine,
 * masked if masksWords is set, given a direction and then set, after which the widget's own
 * settings are adapted to it.
 */
#include "clans/ui/PlayerText.h"

#include "clans/ProfanityFilter.h"
#include "engine/input/EditedLine.h"
#include "engine/text/Arabic.h"
#include "engine/text/Text.h"

COMPONENT(PlayerText, QivText) {
  FIELDS(masksWords);
  OPERATIONS(Show);
}

void PlayerText::Show(const std::string& sent) {
  EditedLine written;  // leaves out what only a changed game can send
  written.limit = 500;
  written.Type(sent);
  std::string shown = written.Text();
  if (masksWords) ProfanityFilter::Instance()->CensorProfaneWords(written.Text(), shown);
  const DirectedText directed = Directed(shown);
  allowRTL = false;
  Set(directed.text);
  const Ref<RichText> widget = gameObject->Get<RichText>();
  widget->markup = false;
  if (masksWords) widget->overflow = TextOverflow::Dots;  // what others have written stays in its place
  widget->rightToLeft = directed.rightToLeft;
  // Only the two upper corners are swapped; a centred label keeps its place whatever the script.
  const bool isParagraph = widget->align == TextAlign::TopLeft || widget->align == TextAlign::TopRight;
  if (isParagraph) widget->align = directed.rightToLeft ? TextAlign::TopRight : TextAlign::TopLeft;
}
