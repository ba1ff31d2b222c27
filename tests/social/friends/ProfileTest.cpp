/*
 * Edits the player's name, flag and face through the profile card and its popup, and checks what
 * is shown, stored and carried to another start or device. SetUp stores a known player before the
 * card is made, and Open hands the same popup to the card again, so leftovers from an earlier
 * opening would be noticed. A face counts from the tap on it, while name and flag wait for the
 * confirm button.
 */
#include "../account/Connected.h"
#include "analytics/LocalAnalytics.h"
#include "clans/ui/PlayerText.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"
#include "engine/assets/Resources.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "passes/season/TundrelPassManager.h"
#include "popups/PopupCanvas.h"
#include "social/profile/FlagChangeView.h"
#include "social/profile/NameChangeView.h"
#include "social/profile/PlayerInfo.h"
#include "social/profile/ProfileChangeView.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

class ProfileTest : public testing::Test {
 protected:
  void SetUp() override {
    game.WaitForAccount();
    Setting().SetAvtaarName("Rosa");
    Setting().SetAvtaarCountry("DEU");
    Setting().AvtaarId = 2;
    card = OpenPopup<ProfileChangeView>(PopUpAssetLoader::GetTourneyPopUp("ProfileCard"), Layer());
    popup = MakePopup(PopUpAssetLoader::GetTourneyPopUp("AvtaarSelectionPopup[Off]"), Layer());
  }
  static QivSetting::UserSetting& Setting() { return *QivSetting::Instance()->userSetting; }
  static Ref<GameObject> Layer() { return PopupCanvas::Instance()->photoParent; }
  void Open() {
    // The popup is made once in SetUp and reused, so it has to read the settings anew at each
    // opening.
    card->InitializeAvtaarView(popup);
    game.Run(1);
  }
  void Tap(const std::string& path) {
    game.Tap(path);
    game.Run(0.6);
  }

  Connected game;
  Ref<ProfileChangeView> card;
  Ref<GameObject> popup;
};

TEST_F(ProfileTest, AFaceHoldsAtOnceNameAndFlagWhenConfirmedAndAllOutliveTheGame) {
  Open();
  const auto flags = popup->Get<FlagChangeView>();
  const auto field = popup->Get<NameChangeView>()->InputField;
  EXPECT_TRUE(game.Find("Avatar2/Chosen")->IsActive());
  Tap("Avatar5");
  EXPECT_FALSE(game.Find("Avatar2/Chosen")->IsActive());
  Tap("FlagTab");
  game.Tap(*flags->FlagButtons[3]->gameObject);
  field->SetText("Nobody");
  game.PressBack();
  game.Run(1);
  // Flag and name were changed but not confirmed, so the stored country is still the untouched
  // three letters.
  EXPECT_EQ(Setting().GetAvtaarCountry(), "DEU");

  Open();
  EXPECT_EQ(field->Text(), "Rosa");
  // The stored DEU is matched to the button with the two letters DE.
  EXPECT_EQ(flags->CurrentFlagButton->FlagId, "DE");
  Tap("FlagTab");
  game.Tap(*flags->FlagButtons[3]->gameObject);
  const std::string country = flags->FlagButtons[3]->FlagId;
  field->SetText("Li ly");
  Tap("Panel/Confirm");
  // A space inside the name is refused and the popup stays open. One at the end is cut off, so the
  // next try goes through as Lily.
  EXPECT_TRUE(popup->IsActive());
  field->SetText("Lily ");  // as a phone's keyboard completes it
  Tap("Panel/Confirm");
  EXPECT_FALSE(popup->IsActive());
  const auto info = card->gameObject->Get<PlayerInfo>();
  EXPECT_EQ(info->nameTxt->Get(), "Lily");
  EXPECT_EQ(info->flagIcon->sprite, QivExtensions::GetFlag(country));

  game.KillAndRestart();
  game.WaitForTitle();
  // Face 5 was tapped before the popup was left with the back key, and it was kept all the same.
  EXPECT_EQ(Setting().AvtaarName + Setting().AvtaarCountry + std::to_string(Setting().AvtaarId),
            "Lily" + country + "5");
}

TEST_F(ProfileTest, AFaceThatIsTappedIsOnThePlayersNextDevice) {
  Connected::HasWon({{1, 900}});
  game.Use("Google");
  Open();
  Tap("Avatar5");
  game.SwitchDevice(1);
  game.Use("Google");
  // Nothing was confirmed here, so the tap alone has to bring the face into the account.
  EXPECT_EQ(Setting().AvtaarName + Setting().AvtaarCountry + std::to_string(Setting().AvtaarId), "RosaDEU5");
}

TEST_F(ProfileTest, AFaceOutlivesAKillAndOneFromElsewhereIsMarkedAtTheNextOpening) {
  Open();
  game.PressBack();
  game.Run(1);
  // Changed behind the closed popup, as a sync would do it. The mark has to move from 2 to 6 at
  // the next opening.
  Setting().AvtaarId = 6;
  Open();
  EXPECT_TRUE(game.Find("Avatar6/Chosen")->IsActive());
  EXPECT_FALSE(game.Find("Avatar2/Chosen")->IsActive());
  Tap("Avatar5");
  game.KillAndRestart();
  game.WaitForTitle();
  EXPECT_EQ(Setting().AvtaarId, 5);
}

TEST_F(ProfileTest, TwelveWideLettersFitOnTheOwnCard) {
  const auto info = card->gameObject->Get<PlayerInfo>();
  for (const Ref<PlayerText>& name : {info->nameTxt, info->nameTxtGold}) {
    name->Show("花咲く春の庭で遊ぶ小鳥達");
    const Ref<RichText> text = name->gameObject->Get<RichText>();
    // Measures at the smallest size that automatic sizing may choose. If the name is too wide even
    // there, it cannot fit.
    text->autoSize = false;
    text->fontSize = text->minSize;
    EXPECT_LE(text->PreferredWidth(), name->gameObject->Width());
  }
}

TEST_F(ProfileTest, AnArabicNameIsJoinedAndRunsFromTheRightWhileItIsTyped) {
  Open();
  const auto field = popup->Get<NameChangeView>()->InputField;
  // Removes Rosa first, so that the direction is decided by the Arabic letters alone.
  field->SetText("");
  Tap("Panel/Name");
  const auto caretAfter = [&](const std::string& typed) {
    Typing::Text(typed);
    game.Step(2);
    return game.Find("Text/Caret")->Position().x - field->gameObject->Position().x;
  };
  const float atTheEnd = caretAfter("سلام");
  Typing::Press(EditKey::Left);
  // The left key steps back by one letter, and in a line that runs from the right this moves the
  // caret to the right.
  EXPECT_GT(caretAfter(""), atTheEnd);
  EXPECT_TRUE(field->textComponent->rightToLeft);
  // Four letters were typed but three signs are shown, because lam and alef join into one. The
  // setting below must hold the letters as typed and not these shapes.
  EXPECT_EQ(field->textComponent->text, "\uFEB3\uFEFC\uFEE1");
  Tap("Panel/Confirm");
  EXPECT_EQ(Setting().AvtaarName, "سلام");
}

TEST_F(ProfileTest, TheCardShinesForWhoHasPaidAndIsGoldenWithTheSeasonsPass) {
  // The card is switched off and on so that it decides on its look again. The tint is recognized
  // by a colour without any blue.
  const auto look = [&] {
    card->gameObject->SetActive(false);
    card->gameObject->SetActive(true);
    std::string signs = card->PremiumShine->IsActive() ? "shine " : "";
    if (card->ProfileFrameImage->color.b == 0) signs += "tint ";
    if (card->ProfileFrameImage->sprite == card->ProfileGoldenFrame) signs += "frame ";
    if (card->gameObject->Get<PlayerInfo>()->nameTxtGold->gameObject->IsActive()) signs += "name ";
    return signs;
  };
  game.SetDate(DateTime(2024, 3, 10));
  game.OpenMap(64);
  EXPECT_EQ(look(), "");
  LocalAnalytics::Instance()->LocalData()->TierValue = 3;
  EXPECT_EQ(look(), "shine tint ");
  TundrelPassManager::Instance()->playerProgress->IsPassPurchased = true;
  // The pass wins over having paid: TierValue is still 3, but shine and tint are gone.
  EXPECT_EQ(look(), "frame name ");
}

TEST_F(ProfileTest, ARefusedNameIsExplainedAndNotStored) {
  Open();
  const auto editor = popup->Get<NameChangeView>();
  // The lists must come filled with the popup before the test puts its own single words in their
  // place.
  ASSERT_FALSE(editor->BlockedWords.empty() || editor->StrictBlockedWords.empty());
  editor->BlockedWords = {"Weed"};
  editor->StrictBlockedWords = {"Slug"};
  // Seven letters and an emoji are refused as too long, so the emoji counts as two. Weed is
  // compared with the whole name and Slug is also found inside one, both without regard to case,
  // and the message spells the word as the list does.
  const std::pair<const char*, const char*> cases[] = {
      {"", "Enter your name"},
      {"A B", "Enter your name"},
      {"Ninechars", "Maximum 8 characters limit"},
      {"Sevench\U0001F600", "Maximum 8 characters limit"},
      {"wEED", "Prohibited Word \"Weed\""},
      {"MySLUGs", "Prohibited Word \"Slug\""},
  };
  for (const auto& [name, why] : cases) {
    editor->InputField->SetText(name);
    Tap("Panel/Confirm");
    EXPECT_TRUE(editor->ErrorContent->IsActiveInTree()) << name;
    EXPECT_EQ(editor->ErrorText->Get(), why);
    EXPECT_EQ(Setting().AvtaarName, "Rosa");
  }
  // Seaweeds contains a word that is blocked only as a whole. The umlauts are eight letters but
  // sixteen bytes, so length must not be counted in bytes.
  for (const char* name : {"Seaweeds", "ÄÖÜäöüßé"}) EXPECT_TRUE(editor->IsValidName(name)) << name;
}

TEST_F(ProfileTest, TheEditorByItselfKeepsTheCountryAndTheFlagWindowGoesWhenClosed) {
  MakePopup(PopUpAssetLoader::GetNameChangePopup(), Layer())->Get<NameChangeView>()->Show();
  game.Run(1);
  Tap("NameEditorPopup/Panel/Dice");
  Tap("NameEditorPopup/Panel/Confirm");
  EXPECT_NE(Setting().AvtaarName, "Rosa");
  // Only the name was edited, and the country stays Germany although it is now stored with two
  // letters.
  EXPECT_EQ(Setting().AvtaarCountry, "DE");

  const auto window = OpenPopup<FlagChangeView>(Resources::Get<GameObject>("FlagChangePopUp"), Layer());
  window->Intiialize();
  game.Run(1);
  Tap("FlagChangePopUp/Panel/Close");
  // Closing destroys this window instead of hiding it, which turns the reference false.
  EXPECT_FALSE(window);
}

}  // namespace
