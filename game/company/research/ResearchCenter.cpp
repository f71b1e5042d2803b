/*
 * Loads the research data and leads the player between the home page, the lists of the research
 * trees, the details and the laboratory. Opening starts three requests, each sent when the one
 * before has been answered, and the menu stays disabled until the last reply. The replies are
 * collected in one set of records, which goes to the home page and the details in a parameter
 * table together with the current server date. Details and laboratory leave the current submenu
 * unchanged, and that is how the way back is found.
 */
#include "game/company/research/ResearchCenter.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/ResearchCalls.h"
#include "game/services/AudioManager.h"
#include "game/services/SoundConstants.h"
#include "game/world/AirlineInfo.h"

namespace RESEARCH = APIJSON::RESEARCH;

COMPONENT(ResearchCenterPopup)

namespace {

constexpr double IrlTimeRefreshTimeSec = 5;

// Just the cargo menu can be locked. Opening by code, the look of the buttons and the navigation
// all ask here, so they agree.
bool IsLockedSubMenu(ResearchSubMenu subMenu) {
  return subMenu == ResearchSubMenu::Cargo && !Single<AirlineInfo>().HasCargo();
}

// The newer screens write it as a text.
int ResearchCodeIn(const Parameters& hash) {
  // The text is tried first. "42" gives 42, while a text that is no number gives -1, the same as
  // no code at all.
  const auto* text = hash.Find<std::string>("researchCode");
  return text ? Engine::ParseInt32(*text).value_or(-1) : hash.GetOr("researchCode", -1);
}

}  // namespace

// ---------------------------------------------------------------- Opening

void ResearchCenterPopup::InitWithParams(const Parameters& hash) {
  CVPopupWithCat::InitWithParams(hash);
  _researchCode = ResearchCodeIn(hash);
  // No page belongs to None, so the first GoToSubMenu after loading really switches. With the old
  // value it could take the page for the current one and merely try to return to it.
  _currentSubMenu = ResearchSubMenu::None;
  // Without a profile OnUpdate also rests until the new reply is in.
  _records = {};
  if (CVPopupCat* page = CurrentCategory()) page->CloseCategory();
  GetCat("Home")->ApplyHeader();
  for (const auto& [button, subMenu] : _menuButtons) {
    // GoToSubMenu reads the trees, which are not there before OnLoaded enables the buttons again.
    button->SetInteractable(false);
    button->Object()->Require<UIStateSwitcher>().SetState(UIStateSwitcher::State::Normal);
    // The popup can be initialised more than once; without this a click would be handled once for
    // each time.
    button->Clicked().Clear();
    button->Clicked().Add(Action(this, &ResearchCenterPopup::GoToSubMenu, subMenu, 1));
  }
  InitServerRequests();
  AudioManager::Instance().PlayOneShot(SoundConstants::Menus::ResearchCenter);
}

void ResearchCenterPopup::InitServerRequests() {
  // The handlers are written from last to first because each one captures the next. They run as
  // profile, research trees, services.
  const auto onServices = [this](const APIJSON::SERVICES_3_0::ServicesFullTreeResult& reply) {
    _records.servicesFullTree = Make<APIJSON::SERVICES_3_0::ServicesFullTreeResult>(reply);
    OnLoaded();
  };
  const auto onTrees = [this, onServices](const RESEARCH::ResearchTreeSlug& reply) {
    _records.effects = Make<std::vector<RESEARCH::ResearchEffect>>(reply.researchEffects);
    _records.trees = Make<ResearchTreeDictionary>(reply.researchTree);
    Api::ServicesCalls::FullTree() | SubscribeWithDefaultErrorAndRetryPopup(_loading, onServices);
  };
  const auto onProfile = [this, onTrees](const RESEARCH::ResearchRequest& reply) {
    _records.profile = Make<RESEARCH::ResearchProfile>(reply.profile);
    _researchRequestIRLDate = reply.GetIrlDateTime();
    _nextIrlTimeUpdateTime = Game::Current().Clock().RealTime() + IrlTimeRefreshTimeSec;
    Api::ResearchCalls::ResearchFullTree() | SubscribeWithDefaultErrorAndRetryPopup(_loading, onTrees);
  };
  // Drops what an earlier opening still had under way, so that a late reply does not land in the
  // new records.
  _loading.Clear();
  Api::ResearchCalls::ResearchProfile() | SubscribeWithDefaultErrorAndRetryPopup(_loading, onProfile);
}

void ResearchCenterPopup::OnLoaded() {
  if (IsBeingDestroyed()) return;
  for (const MenuButton& menu : _menuButtons) menu.button->SetInteractable(true);
  // The code is used up here and serves for one jump.
  const int code = std::exchange(_researchCode, -1);
  const ResearchPlace place = code >= 0 ? _records.trees->FindCode(code) : ResearchPlace();
  const ResearchSubMenu subMenu = ResearchCenterConstants::GetSubMenuFromTreeLabel(place ? place.tree->slug : "");
  // GoToSubMenu refuses a locked submenu and would leave no page chosen, so a code that leads
  // there opens the home page instead.
  GoToSubMenu(IsLockedSubMenu(subMenu) ? ResearchSubMenu::Home : subMenu, place.LevelNumber());
}

// After a pause of the game it makes up for the steps that it has missed.
void ResearchCenterPopup::OnUpdate() {
  const double now = Game::Current().Clock().RealTime();
  if (!_records.profile || now < _nextIrlTimeUpdateTime) return;
  // With the next update due at 100 and the clock at 112, this gives 1 + floor(12 / 5) = 3 steps:
  // the date moves on by 15 seconds and the next update is due at 115.
  const double steps = 1 + std::floor((now - _nextIrlTimeUpdateTime) / IrlTimeRefreshTimeSec);
  _researchRequestIRLDate = _researchRequestIRLDate.AddSeconds(steps * IrlTimeRefreshTimeSec);
  _nextIrlTimeUpdateTime += steps * IrlTimeRefreshTimeSec;
}

// ---------------------------------------------------------------- From page to page

Parameters ResearchCenterPopup::SharedTable() const {
  Parameters table = _records.ToTable();
  table.Set("requestIRLDate", _researchRequestIRLDate);
  return table;
}

void ResearchCenterPopup::ShowMenuStates(ResearchSubMenu active) {
  using State = UIStateSwitcher::State;
  for (const auto& [button, subMenu] : _menuButtons) {
    // Locked comes before active.
    const State state = IsLockedSubMenu(subMenu) ? State::Locked : subMenu == active ? State::Active : State::Normal;
    button->Object()->Require<UIStateSwitcher>().SetState(state);
  }
}

void ResearchCenterPopup::GoToSubMenu(ResearchSubMenu subMenu, int level) {
  if (IsLockedSubMenu(subMenu)) return;
  const RESEARCH::ResearchTree* tree =
      subMenu == ResearchSubMenu::Home
          ? nullptr
          : _records.trees->GetTree(ResearchCenterConstants::GetTreeLabelFromSubMenuType(subMenu));
  // A submenu without a tree falls back to the home page. This comes before the comparison, so
  // that the fallback is also recognised as the current page.
  if (!tree) subMenu = ResearchSubMenu::Home;
  // Choosing the current submenu again leads back from the details or the laboratory, and does
  // nothing on the page itself.
  if (subMenu == _currentSubMenu) return ReturnToSubMenu();
  ShowMenuStates(subMenu);
  _currentSubMenu = subMenu;
  if (tree) {
    SwitchCatExplicit("List", true, {{"researchTree", Make<RESEARCH::ResearchTree>(*tree)}, {"level", level}});
  } else {
    SwitchCatExplicit("Home", true, SharedTable());
  }
}

void ResearchCenterPopup::GoToDetailCat(const RESEARCH::Item& researchItem, ResearchCategory researchCategory) {
  Parameters table = SharedTable();
  table.Set("researchItem", researchItem);
  table.Set("researchCategory", researchCategory);
  SwitchCatExplicit("ResearchDetails", true, table);
}

bool ResearchCenterPopup::IsBelowSubMenu() const {
  return GetCat("ResearchDetails")->IsActive() || GetCat("Laboratory")->IsActive();
}

void ResearchCenterPopup::ReturnToSubMenu() {
  if (!IsBelowSubMenu()) return;
  const bool isHome = _currentSubMenu == ResearchSubMenu::Home;
  // The list gets no parameters, since it keeps its tree and level. The home page gets a new
  // table, with the date as it has moved on since.
  SwitchCatExplicit(isHome ? "Home" : "List", true, isHome ? SharedTable() : Parameters());
}

void ResearchCenterPopup::ReturnButtonUse() {
  // During a guided tour here the button keeps the behaviour of the base class, even on the
  // details.
  IsBelowSubMenu() && !IsGuidedTourActiveHere() ? ReturnToSubMenu() : CVPopupWithCat::ReturnButtonUse();
}
