/*
 * Sends the texts, icon, help and clock state of a screen to its header, translating what is a
 * key. ApplyHeader on a HeaderMenuInfo also pushes help, so each call needs its own removal later.
 */
#include "game/ui/popups/HeaderInfo.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/popups/PopupBackgroundHandler.h"

std::string TranslateStringIfPossible(std::string_view value) {
  return Single<Texts>().Has(value) ? Translation(value) : std::string(value);
}

void SimpleHeaderInfo::ApplyHeader() {
  // A blank title leaves the header's present one standing.
  if (Header && !IsBlank(HeaderTitleTranslationKey)) {
    Header->SetHeader(TranslateStringIfPossible(HeaderTitleTranslationKey));
  }
}

void HeaderWithIconInfo::ApplyHeader() {
  Header->SetHeader(HeaderIconSpriteName, TranslateStringIfPossible(HeaderTitleTranslationKey));
}

void HeaderMenuInfo::ApplyHeader() {
  Header->SetHeader(HeaderIconSpriteName, TranslateStringIfPossible(HeaderMainCategoryTranslationKey),
                    TranslateStringIfPossible(HeaderTitleTranslationKey),
                    TranslateStringIfPossible(HeaderSubtitleTranslationKey));
  ApplyInfoType();
  Header->SetClockState(ShouldDisplayClock);
}

void HeaderMenuInfo::ShowInMenuHeader() {
  // Replaces any header set before with the full-screen one. The background fades in even when
  // there is no such header.
  Header = MenuHeaderHandler::Instance();
  if (Header) ApplyHeader();
  if (auto* background = PopupBackgroundHandler::Instance()) background->FadeIn(IllustrationURL);
}

void HeaderMenuInfo::ApplyInfoType() {
  if (Header) Header->SetInfoTuto(HelpInThisMode(), _fullHelpUrl);
}

void HeaderMenuInfo::SetHelpTranslationKeys(std::vector<std::string> help) {
  _headerInfoTextTranslationKeys = std::move(help);
  // Set before ApplyInfoType, which reads it through HelpInThisMode.
  _setExternally = true;
  ApplyInfoType();
}

std::vector<std::string> HeaderMenuInfo::HelpInThisMode() const {
  const auto& ofMode = API_CV_Info::IsSpeed() ? _magnateInfoTextTranslationKeys : _professionalInfoTextTranslationKeys;
  // Help set from code wins over the mode's, and a mode without its own falls back on the common
  // list: in speed mode with an empty _magnateInfoTextTranslationKeys, the common keys are shown.
  return _setExternally || ofMode.empty() ? _headerInfoTextTranslationKeys : ofMode;
}
