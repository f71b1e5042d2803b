#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "game/ui/controls/ListEntries.h"
#include "game/ui/micro/MicroPopup.h"

// Explains the older screen that the player is on, page by page. It is made when it is first asked for.
class HelpPanel : public Component, public I_InstantiablePopup {
 public:
  static HelpPanel* Instance();  // null before that
  static bool IsOpen() { return Instance() && Instance()->_helpInfo; }
  // In place of what it shows. The messages may be keys, or ready. `url` is an article of the help site.
  static void InitAndShow(const std::vector<std::string>& messages, const std::string& url);

  void Show(const std::vector<std::string>& messages, const std::string& url);
  void Close() override;
  void AddCloseAction(Action callback) override;  // the last one runs first

  void RightArrowClicked();
  void LeftArrowClicked();
  void ReportBug();

  FIELDS(HelpPanel, Component, _helpLabel, _moreHelpButton, _leftArrow, _rightArrow, _pageLocator, _maxHelpLabels,
         _helpPanelContent, _reportBugMicroPopup)
  OPERATIONS(HelpPanel, Close, RightArrowClicked, LeftArrowClicked, ReportBug)

 protected:
  void OnDestroyed() override;

 private:
  struct HelpInfo {
    std::vector<std::string> helpMessages;
    std::size_t currentPage = 0;

    bool IsLastPage() const { return helpMessages.size() == currentPage + 1; }
  };

  void Show(bool show);
  void DisplayCurrentMessage();
  void SetScreenKey();
  void CleanScreenKey();

  Ref<Engine::Label> _helpLabel;
  Ref<Engine::Button> _moreHelpButton;
  Ref<Engine::Object> _leftArrow;
  Ref<Engine::Object> _rightArrow;
  Ref<PageLocator> _pageLocator;
  int _maxHelpLabels = 0;
  Ref<Engine::Group> _helpPanelContent;  // gives way to the question below
  Ref<TwoChoicesMicroPopup> _reportBugMicroPopup;

  std::optional<HelpInfo> _helpInfo;  // while it is open
  std::string _screenKeyBeforeOpening;
  std::vector<Action> _onClose;
  Engine::Tween _fade;
};

namespace InfoDisplayHelper {

// The placeholder stands for a screen that has no help.
void TryToShowInfoPopup(const std::vector<std::string>& headerInfoTextTranslationKeys, const std::string& fullHelpUrl);

}  // namespace InfoDisplayHelper
