/*
 * Runs the livery shop: a grid of models, and a paged grid of liveries for the chosen one. A reply
 * with models passes through the filter handler, which leads to OnAircraftListChanged, then to a
 * selection and a request for page 1 of the liveries. That reply is kept in _pageSkins and turned
 * into cards in batches, as the player scrolls. What the player asks for is set at once, while
 * _shown keeps what the last good replies brought, so that a failed request can be taken back.
 * Buying goes through a confirmation and then reloads the page.
 */
#include "game/fleet/liveries/LiveryManager.h"

#include <array>

#include "game/api/ConsumeCalls.h"
#include "game/api/RequestErrors.h"
#include "game/api/SkinCalls.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/services/TrackingTools.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/DUVContainer.h"

namespace {

// The key has to be "skin", the one under which ApplyLiveries looks for the livery.
void GoToApplyLivery(const LiveryManager::Skin& skin) { PopupOpener::HashOpenApplyLiveries({{"skin", skin}}); }

// Unlike other failures, it leaves the shop open with what it shows.
void TellThatListFailed(const std::exception_ptr& error) {
  LogSilentError(error);
  ErrorPopup::DisplayErrorWithContent(IsTimeout(error) ? ErrorPopup::LostConnectionKey
                                                       : Api::WebRequest::GetErrorMessage(error).ToString());
}

}  // namespace

// These handlers are tied to Lifetime() and added once. Those tied to Disposable() are added anew
// by InitFilterCallbacks.
void LiveryManager::OnCreated() {
  CVPopupStandard::OnCreated();
  _aircraftGrid.SetCustomSorting(&NumberedLists::ComesBefore);
  _skinsGrid.SetCustomSorting(&NumberedLists::ComesBefore);
  _skinsGrid.ScrollView().Changed().Add(Lifetime(), [this] { OnSkinScroll(); });
  _skinsGrid.GetSpring().PulledBeforeStart().Add(Lifetime(), [this] { OnPulledBeforeStart(); });
  _skinsGrid.GetSpring().EndReached().Add(Lifetime(), [this] { OnEndReached(); });
}

// The filter callbacks must be in place before the request, since its reply reaches the grid
// through them.
void LiveryManager::SetParameters() {
  Clean();
  CVPopupStandard::SetParameters();
  InitFilterCallbacks();
  RequestAircraft(_typeAircrafts);
}

// Only listens again, without a new request for models.
void LiveryManager::StartAfterReset() {
  CVPopupStandard::StartAfterReset();
  InitFilterCallbacks();
}

void LiveryManager::Clean() {
  CVPopupStandard::Clean();
  aircraftsResultsFilterHandler.Clean();
}

void LiveryManager::InitFilterCallbacks() {
  aircraftsResultsFilterHandler.OnFilterChanged().Add(
      Disposable(), [this](const AircraftsResultsFilterHandler::List& models) { OnAircraftListChanged(models); });
  aircraftsResultsFilterHandler.Init();
  FooterSelectFilterTypeButton::OnFilterTypeChanged().Add(Disposable(),
                                                          [this](int type) { OnFilterTypeChanged(type); });
}

// ---------------------------------------------------------------- The models

void LiveryManager::ChangeOwnedAircraftOnly() {
  // The check changes before the reply is there. RequestAircraft puts it back on failure.
  SetOwnedAircraftOnly(!_ownedAircraftOnly);
  RequestAircraft(_typeAircrafts);
}

void LiveryManager::SetOwnedAircraftOnly(bool ownedOnly) {
  _ownedAircraftOnly = ownedOnly;
  _ownedAircraftCheck->SetActive(ownedOnly);
}

void LiveryManager::RequestAircraft(const std::string& type) {
  Api::SkinCalls::GetAircraft(_ownedAircraftOnly, "name", type) |
      Subscribe(
          Disposable(),
          [this, type](const APIJSON::SKINSSHOP::AircraftsResult& reply) {
            // Has to be recorded before the reply is handled, because OnAircraftListChanged
            // compares it with the wanted type. With an old "lc" still in place, a reply for "all"
            // could set off the same request again.
            _shown.typeOfModels = type;
            _shown.ownedOnly = _ownedAircraftOnly;
            OnAircraftListRequestFinished(reply);
          },
          [this](const std::exception_ptr& error) {
            SetOwnedAircraftOnly(_shown.ownedOnly);
            TellThatListFailed(error);
          });
}

void LiveryManager::OnAircraftListRequestFinished(const APIJSON::SKINSSHOP::AircraftsResult& reply) {
  // A shop without models has nothing to offer, so it goes when the message is closed.
  if (reply.aircrafts.empty()) {
    ErrorPopup::DisplayErrorWithContent(Translation("Popup/PopupLiveryMarket/NoPlanes")).AddActionOnClose([] {
      CVPopupManager::ClosePopup();
    });
    return;
  }
  // No value means that liveries aren't limited to owned models, which differs from an empty list.
  // It is built afresh for each reply, so ids from an earlier one don't linger.
  ownedAircraftIds.reset();
  if (_ownedAircraftOnly) {
    ownedAircraftIds.emplace();
    for (const auto& model : reply.aircrafts) ownedAircraftIds->push_back(model.id);
  }
  // The content must be set before the filter runs on it. CreateSkins also reads it, to leave out
  // liveries of other models.
  aircraftsResultsFilterHandler.SetContent(reply.aircrafts);
  aircraftsResultsFilterHandler.ApplyFilter();
}

void LiveryManager::OnAircraftListChanged(const AircraftsResultsFilterHandler::List& models) {
  // The order must match the numbers of the category filter: 0 gives "all", 3 gives "lc". A number
  // outside the five keeps the former type.
  constexpr std::array types = {"all", "cc", "mc", "lc", "cargo"};
  const auto category = static_cast<std::size_t>(aircraftsResultsFilterHandler.categoryFilter);
  if (category < types.size()) _typeAircrafts = types[category];
  // Models fetched for one type can't serve another. With "lc" loaded and "mc" wanted, all are
  // fetched, and the reply comes back here and passes. Once "all" is loaded, filtering is enough.
  if (_shown.typeOfModels != "all" && _shown.typeOfModels != _typeAircrafts) return RequestAircraft("all");

  _aircraftGrid.Clear();
  InitModel(*_allModelsPrefab, {.id = LiveryModel::AllModels});
  for (const auto& model : models) InitModel(*_modelPrefab, model->aircraft);
  _aircraftGrid.Sort();
  _aircraftGrid.ResetPosition();
  // The model shown before may no longer be in the grid, so a failed livery request must fall back
  // to all models.
  _shown.aircraftId = LiveryModel::AllModels;
  SelectAircraft(LiveryModel::AllModels);
}

void LiveryManager::InitModel(const Engine::Object& prefab, const APIJSON::SKINSSHOP::Aircraft& model) {
  // The child count serves as the card's number, so cards sort in the order they were added, the
  // one for all models first.
  NumberedLists::Add<LiveryModel>(_aircraftGrid, prefab, _aircraftGrid.SceneObject().ChildCount())
      .Init(model, [this, id = model.id] { SelectAircraft(id); });
}

void LiveryManager::SelectAircraft(int id) {
  SetAircraftId(id);
  ShowPage(1);
}

void LiveryManager::SetAircraftId(int id) {
  _aircraftId = id;
  for (Engine::Object* item : _aircraftGrid.SceneObject().Children()) item->Require<LiveryModel>().ShowSelection(id);
}

// ---------------------------------------------------------------- The liveries

void LiveryManager::OnFilterTypeChanged(int filterType) {
  // The order must match the numbers that the footer sends.
  enum { Newest, BestSellers, OnlyFree };
  if (filterType == OnlyFree) {
    // filterSkins stays as it was, so free liveries come in the order last chosen.
    onlyFree = true;
  } else if (filterType == Newest || filterType == BestSellers) {
    onlyFree = false;
    filterSkins = filterType == Newest ? "new" : "sales";
  }
  RefreshSkins();
}

void LiveryManager::ShowPage(int number) {
  page = number;
  RefreshSkins();
}

void LiveryManager::RefreshSkins() {
  // Drops the request still under way, so that its late reply can't replace what was asked for
  // after it.
  _skinsRequest.Clear();
  Api::SkinCalls::GetSkins(page, _aircraftId, ownedAircraftIds, SkinOwner(), _typeAircrafts, onlyFree, "",
                           filterSkins) |
      Subscribe(
          _skinsRequest, [this](const SkinsResult& reply) { OnSkinsRequestFinished(reply); },
          [this](const std::exception_ptr& error) {
            // Page and selected model were changed before the reply, so both return to what the
            // grid still shows.
            page = _shown.page;
            SetAircraftId(_shown.aircraftId);
            TellThatListFailed(error);
          });
}

void LiveryManager::OnSkinsRequestFinished(const SkinsResult& reply) {
  pageCount = reply.paging.pageCount;
  // A changed filter keeps the page number, which may then lie past the end: page 5 of a list that
  // now has 2 starts over at page 1. Page 1 itself is exempt, or an empty list with 0 pages would
  // be requested forever.
  if (page > 1 && page > pageCount) {
    // Once this request has made room for the next.
    Timer(Frames(1)) | Subscribe(_skinsRequest, [this] { ShowPage(1); });
    return;
  }
  // The routine reads _pageSkins from frame to frame, so it must stop before the grid and the list
  // are replaced.
  _creation.Stop();
  _skinsGrid.Clear();
  _shown.page = page;
  _shown.aircraftId = _aircraftId;
  _pageSkins = reply.skins;
  _currentSkinCount = 0;
  // Cleared before the position is reset. OnSkinScroll would otherwise see a move from above 0 to
  // 0 and take it for a wish to turn back a page.
  _scrollValue = 0;
  hasTriedBumping = false;
  _skinsGrid.ScrollView().Stop();
  _skinsGrid.ResetPosition();
  _noLiveriesParent->SetActive(pageCount < 2 && reply.skins.empty());
  _pageLabel->SetText(pageCount < 2 ? "" : Format(Translation("Liveries/Page"), page, pageCount));
  OnSkinsReceived(reply);
  _creation = Start(CreateSkins());
}

// The next sixteen, one a frame.
Routine LiveryManager::CreateSkins() {
  // With 40 liveries the batches end at 16, 32 and 40.
  const std::size_t end = std::min(_pageSkins.size(), _currentSkinCount + NumberedLists::PageSize);
  while (_currentSkinCount < end) {
    // Counted before the model check, so a livery that is left out isn't tried again. A batch can
    // therefore yield fewer than sixteen cards.
    const std::size_t index = _currentSkinCount++;
    const Skin& skin = _pageSkins[index];
    const auto& models = aircraftsResultsFilterHandler.savedContent;
    if (std::ranges::none_of(models, [&](const auto& model) { return model->GetID() == skin.aircraftListId; }))
      continue;
    auto& card = NumberedLists::Add<LiverySkin>(_skinsGrid, *_skinPrefab, static_cast<int>(index));
    InitSkin(card, skin);
    card.EndLoading();
    co_await Frames(1);
  }
  _skinsGrid.Sort();
}

void LiveryManager::InitSkin(LiverySkin& card, const Skin& skin) {
  // Both actions hold their own copy of the livery, since _pageSkins is replaced with the next
  // page while a popup may still need it.
  card.Init(skin, {.purchase = [this, skin] { OpenBuyConfirmation(skin); }, .apply = [skin] { GoToApplyLivery(skin); }},
            freeLiveries >= 1);
}

// ---------------------------------------------------------------- Scrolling turns the pages

bool LiveryManager::IsBusy() const { return LoaderUtil::AnyLoading() || _creation.Running(); }

void LiveryManager::OnSkinScroll() {
  // The former value is needed to tell an arrival at the top from resting there. Only the arrival
  // turns back a page.
  const float before = std::exchange(_scrollValue, NumberedLists::ScrollValue(_skinsGrid.ScrollView()));
  if (_scrollValue == 0 && before > 0) return OnPulledBeforeStart();
  // One batch at a time, and only near the end of the cards with liveries left to show.
  if (IsBusy() || _scrollValue <= NumberedLists::NearTheEnd || _currentSkinCount == _pageSkins.size()) return;
  _creation = Start(CreateSkins());
}

void LiveryManager::OnPulledBeforeStart() {
  if (!IsBusy() && page > 1) ShowPage(page - 1);
}

// The first time the player has only come to the end.
void LiveryManager::OnEndReached() {
  if (IsBusy()) return;
  // The rest of this page comes before the next one.
  if (_currentSkinCount < _pageSkins.size()) {
    _creation = Start(CreateSkins());
  } else if (page < pageCount) {
    // The exchange returns the old value while flipping it. The first pull finds false and only
    // changes the label, the second finds true and turns the page. A new page sets it back to
    // false.
    if (std::exchange(hasTriedBumping, !hasTriedBumping)) return ShowPage(page + 1);
    _pageLabel->SetText(Format(Translation("Liveries/PullAgain"), page + 1));
  }
}

// ---------------------------------------------------------------- Buying

void LiveryManager::OpenBuyConfirmation(const Skin& skin) {
  // Read when the question opens and handed on to RequestPurchase, so that the purchase follows
  // what the player was told.
  const bool isFree = freeLiveries > 0;
  BuyLiveryConfirmation& popup = LiveryPopupManager::BuyConfirmation();
  popup.InitBuy(skin, {.isFree = isFree,
                       .sendToMarket = skin.canBeSubmittedToMarket,
                       .purchaseAction = Action(this, &LiveryManager::RequestPurchase, skin, isFree),
                       .marketAction = MarketAction(skin)});
  popup.Open("Popup/BuyLiveryConfirmation/Title");
}

void LiveryManager::RequestPurchase(const Skin& skin, bool isFree) {
  // Only a paid livery needs the coins. If they are short, the overlay opens and nothing is sent.
  if (!isFree && MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, skin.price))
    return;
  Api::SkinCalls::Buy(skin.id, false) | SubscribeWithDefaultErrorAndRetryPopup(
                                            Disposable(), [this, skin](const APIJSON::DUV_SKINS::SkinBuyResult& reply) {
                                              OnBuySkinRequestFinished(skin, reply);
                                            });
}

void LiveryManager::OnBuySkinRequestFinished(const Skin& skin, const APIJSON::DUV_SKINS::SkinBuyResult& reply) {
  TrackingTools::TrackEvent("boughtLiveryInMarket", FirebaseConstants::Parameters::Cvc, skin.price);
  // The reply may come without a livery, and then there is no picture to register.
  if (reply.skin) Single<DUVContainer>().AddSkin(reply.skin->id, reply.skin->picturePath.GetDefaultResolution());
  // Loads the same page again, so that the card can show the livery as purchased.
  RefreshSkins();
  Single<ResourcesContainer>().ActualizeResources();
  const auto description = Vudide::LocalizedString::FromKey("MicroPopup/RewardPopup/LiveryBuy/Description")
                               .Replace({{"#NAME", skin.name}, {"#MODEL", ModelNameOf(skin)}});
  RewardPopupManager::ShowLiveryReward(skin.picture.GetDefaultResolution(), "", description.ToString(),
                                       [skin] { GoToApplyLivery(skin); });
}
