#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/QivSingleton.h"
#include "text/Localization.h"

class Font;

// The language of the game, and every text in it:
//   title->Set(TextStrings::Get(Localization::ID_PLAY));
//   info->Set(TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, 25));
class TextStrings : public QivSingleton<TextStrings> {
 public:
  static void Describe(Members<TextStrings>& members);

  // After each choice of a language, even of the one that holds.
  static inline Static<Event<>> LanguageChanged;

  static constexpr std::array<std::string_view, 6> UnicodeLanguages = {"JA", "KO", "ZH", "ZH-TW", "ZH-CN", "AR"};
  static constexpr std::array<std::string_view, 5> CJKLanguages = {"JA", "KO", "ZH", "ZH-TW", "ZH-CN"};
  static constexpr std::array<std::string_view, 1> RTLLanguages = {"AR"};

  // Empty while there is no language yet, and after the end.
  static std::string Get(Localization::rowIds id);
  // An unknown name is an error and gives the code of the language.
  static std::string Get(const std::string& name);
  // Fills {0} and {1}.
  static std::string GetFmt(Localization::rowIds id, const std::string& value);
  static std::string GetFmt(Localization::rowIds id, const std::string& first, const std::string& second);
  static std::string GetFmt(Localization::rowIds id, int64_t value);
  static std::string GetFmt(Localization::rowIds id, int64_t first, int64_t second);

  static bool IsRTL();

  // Makes the language the current one and keeps it; an unknown code changes nothing.
  void Initialize(const std::string& code);
  // On the very first start: the language of the device, by its English name.
  bool SetLanguage(const std::string& systemLanguage);
  static bool IsSupported(const std::string& code);
  bool IsEnglish() const { return languageCode == "EN"; }

  const std::string& LanguageCode() const { return languageCode; }
  // In the language itself, as "Deutsch".
  const std::string& LanguageValue() const { return languageValue; }
  bool IsCJK() const;
  bool IsUnicode() const;
  Ref<Font> CJK_UnicodeFont() const { return cjkFont; }

  Ref<Font> unicodeFontPro;

  void Init() override;

  // Nothing in the game calls this yet.
  void ValidateUnicodeFont() {}

 private:
  static constexpr const char* PP_KEY = "LanguageCode";

  std::string languageCode = "EN";
  std::string languageValue = "English";
  int column = 0;
  Ref<Font> cjkFont;
};
