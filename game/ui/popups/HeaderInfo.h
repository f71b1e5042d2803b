#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/ui/popups/HeaderHandler.h"

// What a screen wants to see in a header, set in its layout:
//   <headerMenuInfo icon="Picto_Bank" mainCategory="Finances/Title" title="Bank/Title" illustration="finances"/>
// Texts may be keys, or ready.
class SimpleHeaderInfo {
 public:
  std::string HeaderTitleTranslationKey;
  Ref<HackyInspectorHeader> Header;  // nothing happens without one

  virtual ~SimpleHeaderInfo() = default;
  virtual void ApplyHeader();

  FIELDS(SimpleHeaderInfo, void, (HeaderTitleTranslationKey, "title"), (Header, "header"))
};

class HeaderWithIconInfo : public SimpleHeaderInfo {
 public:
  std::string HeaderIconSpriteName;

  void ApplyHeader() override;
  void ApplyIcon() const { Header->SetIcon(HeaderIconSpriteName); }

  FIELDS(HeaderWithIconInfo, SimpleHeaderInfo, (HeaderIconSpriteName, "icon"))
};

class HeaderMenuInfo : public HeaderWithIconInfo {
 public:
  std::string HeaderMainCategoryTranslationKey;
  std::string HeaderSubtitleTranslationKey;
  std::string IllustrationURL;  // behind the screen; "none" for none
  bool ShouldDisplayClock = false;

  void ApplyHeader() override;
  void ApplyInfoType();
  // In the header of the full-screen popups, with the illustration behind them.
  void ShowInMenuHeader();
  // In place of those of the layout. One more help is on the header then.
  void SetHelpTranslationKeys(std::vector<std::string> help);

  FIELDS(HeaderMenuInfo, HeaderWithIconInfo, (HeaderMainCategoryTranslationKey, "mainCategory"),
         (HeaderSubtitleTranslationKey, "subtitle"), (IllustrationURL, "illustration"),
         (ShouldDisplayClock, "showsClock"), (_headerInfoTextTranslationKeys, "help"),
         (_professionalInfoTextTranslationKeys, "helpInPro"), (_magnateInfoTextTranslationKeys, "helpInMagnate"),
         _fullHelpUrl)

 private:
  std::vector<std::string> HelpInThisMode() const;

  std::vector<std::string> _headerInfoTextTranslationKeys;
  std::vector<std::string> _professionalInfoTextTranslationKeys;
  std::vector<std::string> _magnateInfoTextTranslationKeys;
  std::string _fullHelpUrl;
  bool _setExternally = false;
};

// The translation, or the text itself when it is no key.
std::string TranslateStringIfPossible(std::string_view value);
