#include "game/tutorials/help/HelpPanel.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/settings/Connection.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/tutorials/help/BugReporting.h"
#include "game/tutorials/help/HelpCard.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/CVPopupWithCat.h"

COMPONENT(HelpPanel)

namespace {

constexpr const char* MissingKeys = "We temporary authorize missing translation keys for popup help";

// Stands where the panel belongs, and answers for it while there is none.
class HelpPanelHost : public Component {
 public:
  HelpPanel* Panel() { return _helpPanelFactory.PopupInstance(*Object()); }
  void SetShown(bool isShown) { _isShown.SetValue(isShown); }

  FIELDS(HelpPanelHost, Component, _helpPanelFactory)

 private:
  void OnCreated() override {
    SceneSingle<HelpPanelHost>::Register(this, Wins::Latest);
    Doors::ShowHelp.Open(Lifetime(), &InfoDisplayHelper::TryToShowInfoPopup);
    Doors::HelpPanelShown.Open(Lifetime(), [this] { return Observable<bool>(_isShown); });
    Doors::CloseHelpPanel.Open(Lifetime(), &CloseIfOpen);
    Connection::OnLogout() | Subscribe(Lifetime(), &CloseIfOpen);
  }
  static bool CloseIfOpen() {
    const bool wasOpen = HelpPanel::IsOpen();
    if (wasOpen) HelpPanel::Instance()->Close();
    return wasOpen;
  }

  HomePopupFactory<HelpPanel> _helpPanelFactory;
  Property<bool> _isShown{false};
};
COMPONENT(HelpPanelHost)

void TellOfPanel(bool isShown) {
  if (auto* host = SceneSingle<HelpPanelHost>::Registered()) host->SetShown(isShown);
}

}  // namespace

HelpPanel* HelpPanel::Instance() {
  auto* host = SceneSingle<HelpPanelHost>::Registered();
  return host ? host->Object()->GetDownward<HelpPanel>(true) : nullptr;
}

void HelpPanel::InitAndShow(const std::vector<std::string>& messages, const std::string& url) {
  Ref(SceneSingle<HelpPanelHost>::Registered())->Panel()->Show(messages, url);
}

// ---------------------------------------------------------------- Opening and closing

void HelpPanel::Show(const std::vector<std::string>& messages, const std::string& url) {
  if (messages.empty()) {
    return Logs::Error.Error().Write(
        std::string(MissingKeys) +
        "\nYou are trying to display the help panel without displaying any help information!");
  }
  if (std::ssize(messages) > _maxHelpLabels) {
    return Logs::Error.Error().Write("You are trying to display more messages than the help panel can handle!");
  }
  if (_helpInfo) Close();
  _helpInfo = HelpInfo();
  std::ranges::transform(messages, std::back_inserter(_helpInfo->helpMessages), TranslateStringIfPossible);
  _moreHelpButton->Clicked().Add([url] { OpenMoreHelpWebView(url); });
  Show(true);
  _pageLocator->DisplayPageIcons(static_cast<int>(messages.size()));
  _pageLocator->Reset();
  DisplayCurrentMessage();
  if (Doors::GuidedTourInProgress()) {
    Api::AgendaCalls::RouteIfNeeded("tuto_3.0_followTheGuide4_researchDetail") | SubscribeSilently();
  }
}

void HelpPanel::Show(bool show) {
  Object()->SetActive(show);
  _helpPanelContent->Object()->SetActive(show);
  show ? SetScreenKey() : CleanScreenKey();
  _fade.Kill();
  if (show) _fade = ShowHelpCard(*_helpPanelContent);
  TellOfPanel(show);
}

void HelpPanel::Close() {
  if (!std::exchange(_helpInfo, std::nullopt)) return;
  if (_reportBugMicroPopup->IsOpen()) _reportBugMicroPopup->CloseWithoutAnimation();
  _helpLabel->SetText("");
  _moreHelpButton->Clicked().Clear();
  Show(false);
  for (const Action& callback : std::exchange(_onClose, {})) callback();
}

void HelpPanel::OnDestroyed() {
  if (_helpInfo) TellOfPanel(false);
}

void HelpPanel::AddCloseAction(Action callback) { _onClose.insert(_onClose.begin(), std::move(callback)); }

void HelpPanel::SetScreenKey() {
  _screenKeyBeforeOpening = CrashlyticsCustomKeys::GetCurrentScreenKey();
  CrashlyticsCustomKeys::SetScreenKey(_screenKeyBeforeOpening + "_" + CrashlyticsCustomKeys::HelpPanel);
}

void HelpPanel::CleanScreenKey() { CrashlyticsCustomKeys::SetScreenKey(std::exchange(_screenKeyBeforeOpening, "")); }

// ---------------------------------------------------------------- Its pages

void HelpPanel::DisplayCurrentMessage() {
  _helpLabel->SetText(_helpInfo->helpMessages[_helpInfo->currentPage]);
  _leftArrow->SetActive(_helpInfo->currentPage > 0);
  _rightArrow->SetActive(!_helpInfo->IsLastPage());
}

void HelpPanel::RightArrowClicked() {
  if (!_helpInfo || _helpInfo->IsLastPage()) return;
  ++_helpInfo->currentPage;
  _pageLocator->MoveToNextPage();
  DisplayCurrentMessage();
}

void HelpPanel::LeftArrowClicked() {
  if (!_helpInfo || _helpInfo->currentPage == 0) return;
  --_helpInfo->currentPage;
  _pageLocator->MoveToPreviousPage();
  DisplayCurrentMessage();
}

// ---------------------------------------------------------------- Reporting

void HelpPanel::ReportBug() {
  TwoChoicesMicroPopup& question = *_reportBugMicroPopup;
  _helpPanelContent->Object()->SetActive(false);
  question.SetAction1([this, &question] {
    const BugReporting::Panels ownPanel{Object()->Get<Engine::Group>()};
    // The panel may be closed, and then carries nothing.
    BugReporting::SubmitBugWithScreenShot(SceneSingle<HelpPanelHost>::Registered(), ownPanel, ApplicationVersion,
                                          nullptr);
    question.CloseWithoutAnimation();
  });
  question.SetAction2([&question] {
    BugReporting::OpenMail("", ApplicationVersion, nullptr);
    question.CloseWithoutAnimation();
  });
  question.AddCloseAction([this] { _helpPanelContent->Object()->SetActive(true); });
  question.Open();
}

// ---------------------------------------------------------------- Which texts

void InfoDisplayHelper::TryToShowInfoPopup(const std::vector<std::string>& headerInfoTextTranslationKeys,
                                           const std::string& fullHelpUrl) {
  std::vector<std::string> keys = headerInfoTextTranslationKeys;
  if (keys.empty()) {
    Logs::Error.Error().Write(MissingKeys);
    keys.emplace_back("Info/Placeholder");
  }
  HelpPanel::InitAndShow(keys, fullHelpUrl);
}

namespace {

// Beside a popup or a category page whose help speaks of the device.
class HelpPlatformRelatedOverrider : public Component {
  std::vector<std::string> _androidHelpKeys;
  std::vector<std::string> _iOSHelpKeys;
  FIELDS(HelpPlatformRelatedOverrider, Component, _androidHelpKeys, _iOSHelpKeys)

  const std::vector<std::string>& GetKeys() const { return _androidHelpKeys; }
  void OnStart() override {
    if (auto* popup = Object()->Get<CVPopupStandard>()) {
      popup->HeaderInfo().SetHelpTranslationKeys(GetKeys());
    } else if (auto* category = Object()->Get<CVPopupCat>()) {
      category->HeaderInfo().SetHelpTranslationKeys(GetKeys());
    }
  }
};
COMPONENT(HelpPlatformRelatedOverrider)

}  // namespace
