// The page of the left panel with the player's objectives: one page of a guided tour, or five by subject.
#include <array>

#include "engine/ui/ScrollView.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/progression/agenda/AgendaRows.h"
#include "game/progression/agenda/ObjectiveManager.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/home/SideOverlay.h"

namespace {

// ObjectiveManager holds the objectives, and this class only draws them. Opening the panel or an
// updated list leads to OnAgendaObjectiveListRequestFinished, which sets the layout and returns to
// the first page; a button leads to GoToPage. Both end in ShowPage, which makes all rows anew.
class Agenda : public SideOverlay {
 public:
  void Display() override;
  void Close() override;
  void GoToPage(int page);

  FIELDS(Agenda, SideOverlay, _objectiveTable, _scrollView, _objectiveItemPrefab, _objectiveItemGuidedTourPrefab,
         _buttonsContainer, _financeButton, _researchButton, _fleetButton, _networkButton, _achievementButton, _list,
         _noObjective)

 protected:
  void OnCreated() override;

 private:
  static constexpr float HeightOfButtons = 120;

  void OnAgendaObjectiveListRequestFinished();
  void ShowPage();

  Ref<Engine::Object> _objectiveTable;
  Ref<Engine::ScrollView> _scrollView;
  Ref<Engine::Object> _objectiveItemPrefab;
  Ref<Engine::Object> _objectiveItemGuidedTourPrefab;
  Ref<Engine::Object> _buttonsContainer;
  Ref<ButtonSelector> _financeButton;
  Ref<ButtonSelector> _researchButton;
  Ref<ButtonSelector> _fleetButton;
  Ref<ButtonSelector> _networkButton;
  Ref<ButtonSelector> _achievementButton;
  Ref<Engine::Rect> _list;  // the buttons stand above it when there are some
  Ref<Engine::Object> _noObjective;

  std::array<Ref<ButtonSelector>, 5> _buttons;  // in the order of the pages
  // It indexes both _buttons and the manager's pages, of which there may be fewer than buttons.
  std::size_t _currentPage = 0;
};
COMPONENT(Agenda)

void Agenda::OnCreated() {
  SideOverlay::OnCreated();
  _buttons = {_financeButton, _researchButton, _fleetButton, _networkButton, _achievementButton};
  for (int page = 0; const Ref<ButtonSelector>& button : _buttons) {
    button->Button().Clicked().Add(Lifetime(), [this, page] { GoToPage(page); });
    ++page;
  }
  // While the panel is closed nobody sees the rows, and they would be made anew with each reply.
  Ref(ObjectiveManager::Instance())->OnObjectiveListUpdated().Add(Lifetime(), [this] {
    if (IsOpen()) OnAgendaObjectiveListRequestFinished();
  });
}

void Agenda::Display() {
  SideOverlay::Display();
  // The rows are made at once from what the manager already holds, so the panel need not wait for
  // the request below.
  OnAgendaObjectiveListRequestFinished();
  Api::AgendaCalls::ObjectiveList(true) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime());
}

void Agenda::Close() {
  SideOverlay::Close();
  // The rows themselves stay until the next ShowPage; only their details go.
  for (AgendaObjective* row : _objectiveTable->GetAllDownward<AgendaObjective>()) row->RemoveSubObjectives();
}

void Agenda::OnAgendaObjectiveListRequestFinished() {
  const bool guidedTour = Ref(ObjectiveManager::Instance())->InGuidedTour();
  _buttonsContainer->SetActive(!guidedTour);
  _list->Fill({.top = guidedTour ? 0 : HeightOfButtons});
  // An update also takes a player on another page back to the first one. The guided tour has no
  // buttons to get there by hand.
  _currentPage = 0;
  ShowPage();
}

void Agenda::GoToPage(int page) {
  // A tap on the current page's button changes nothing, so the rows and the scroll place stay.
  if (std::exchange(_currentPage, static_cast<std::size_t>(page)) == static_cast<std::size_t>(page)) return;
  ShowPage();
}

void Agenda::ShowPage() {
  for (std::size_t page = 0; page < _buttons.size(); ++page) _buttons[page]->ChangeButtonState(page == _currentPage);
  // The children are copied, so that destroying rows cannot disturb the loop.
  const std::vector<Engine::Object*> old = _objectiveTable->Children();
  for (Engine::Object* row : old) row->Destroy();

  const ObjectiveManager& manager = *Ref(ObjectiveManager::Instance());
  const bool guidedTour = manager.InGuidedTour();
  const auto& prefab = guidedTour ? _objectiveItemGuidedTourPrefab : _objectiveItemPrefab;
  // With one page in the manager and _currentPage at 3, for instance, only the notice is shown.
  // The test also guards the index on the next line.
  const bool isThere = _currentPage < manager.Pages().size();
  _noObjective->SetActive(!isThere || manager.Pages()[_currentPage].achievementList.empty());
  if (!isThere) return;
  for (const auto& objective : manager.Pages()[_currentPage].achievementList) {
    AgendaObjective& row = prefab->Copy(_objectiveTable.Get())->Require<AgendaObjective>();
    row.Init(objective, guidedTour);
    const std::string& next = manager.NeedToShowDetailsGuidedTourId();
    // An empty id opens no row, even if an objective has an empty name.
    if (guidedTour && !next.empty() && objective.appName == next) row.AddSubObjectives();
  }
  // A scroll still running would carry the new rows away from the place set next.
  _scrollView->Stop();
  _scrollView->SetPlace({0, 1});
}

}  // namespace
