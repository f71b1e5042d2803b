// What card packs and the workshop have brought for a while.
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/cards/CardWallet.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/popups/CVPopupStandard.h"

namespace {

using APIJSON::OLD_SHOP::CurrentBonus;

// Shows one effect in one of two ways: by the uses left, which stays as it was set up, or by the
// time left, which counts down and destroys its own object at the end. The popup's lists can
// therefore hold entries that are already gone, and have to check each one before use.
class BonusEffect : public Component {
 public:
  void InitializeParameters(const CurrentBonus& bonusEffect, const DateTime& inGameDateTime) {
    const bool isCounted = bonusEffect.remainingCount != 0;
    _titleLabel->SetText(CardImages::FormatEffect(bonusEffect.label));
    _countLabel->Object()->SetActive(isCounted);
    _countdownObject->SetActive(!isCounted);
    CardImages::Show(bonusEffect.picturePath, *_uiTexture);
    if (isCounted) {
      _countLabel->SetText(Wording::Sentence("Popup/PopupBoutique/CurrentBonus/RemainingCount",
                                             {{"#NB", WriteNumber(bonusEffect.remainingCount)}}));
      return;
    }
    // With a real end date each tick measures against the server's clock again, so a late tick
    // does no harm. Without one, the span set below is all there is, and each tick takes one
    // second off it.
    if (bonusEffect.isRealTime) _realEnd = bonusEffect.endDate.GetDateTime();
    _bonusEffectLifeTimeSpan = bonusEffect.endDate.GetDateTime() - inGameDateTime;
    // A hidden one goes on, so that it has left the list by the time it is asked for.
    Interval(Seconds(0.2), Seconds(1)) | Subscribe(Lifetime(), [this] { UpdateCountdown(); });
  }

  FIELDS(BonusEffect, Component, _titleLabel, _countLabel, _countdownLabel, _uiTexture, _countdownObject)

 private:
  void UpdateCountdown() {
    _bonusEffectLifeTimeSpan =
        _realEnd ? *_realEnd - Single<ServerTime>().Time() : _bonusEffectLifeTimeSpan - TimeSpan::FromSeconds(1);
    _countdownLabel->SetText(Wording::TimeLeft(_bonusEffectLifeTimeSpan) + (_realEnd ? " :time_irl:" : " :time_ig:"));
    // Comes after the label is set, so the last value is written too: a game-time span of 3
    // seconds gives 2, 1 and 0, and the entry goes on the third tick.
    if (_bonusEffectLifeTimeSpan <= TimeSpan()) Object()->Destroy();
  }

  Ref<Engine::Label> _titleLabel;
  Ref<Engine::Label> _countLabel;
  Ref<Engine::Label> _countdownLabel;
  Ref<Engine::RawImage> _uiTexture;
  Ref<Engine::Object> _countdownObject;

  std::optional<DateTime> _realEnd;  // none where the game's clock counts
  TimeSpan _bonusEffectLifeTimeSpan;
};
COMPONENT(BonusEffect)

class ShopBonusEffectsPopup : public CVPopupStandard {
  // The values also serve as numbers: as the index into names in DisplaySortedBonuses, and as the
  // category that is exchanged with the footer buttons. Their order has to stay in step with both.
  enum class BonusEffectType { All, WorkshopOnly, CardsWalletOnly };

  Ref<BonusEffect> _bonusEffectPrefab;
  Ref<Engine::Object> _uiGrid;
  Ref<Engine::ScrollView> _scrollView;
  Ref<Engine::Object> _emptyHint;
  FIELDS(ShopBonusEffectsPopup, CVPopupStandard, _bonusEffectPrefab, _uiGrid, _scrollView, _emptyHint)

  using Entries = std::vector<Ref<Engine::Object>>;
  Entries _cardsWalletObjects;
  Entries _workshopObjects;
  BonusEffectType _currentBonusType = BonusEffectType::All;
  LifetimeSlot _footer;

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    const DateTime inGame = hash.GetOr("inGameDateTime", Single<GameTime>().Time());
    _cardsWalletObjects = MakeEntries(_cardsWalletObjects, BonusEffectOrigin::CardsWalletOrigin, inGame);
    _workshopObjects = MakeEntries(_workshopObjects, BonusEffectOrigin::WorkshopOrigin, inGame);
    const auto category = hash.GetOr("currentShopCategory", std::string());
    DisplaySortedBonuses(category == "CardsWallet" ? BonusEffectType::CardsWalletOnly
                         : category == "Workshop"  ? BonusEffectType::WorkshopOnly
                                                   : BonusEffectType::All);
    // The footer button is selected one frame later, and from the type that is current by then.
    Start([this]() -> Routine {
      co_await Frames(1);
      FooterSwitchCatButton::SelectButton(static_cast<int>(_currentBonusType));
    });
  }

  Entries MakeEntries(const Entries& former, BonusEffectOrigin origin, const DateTime& inGame) {
    // The entries of an earlier call go first, or a popup set up twice would list its effects
    // twice. The check passes over those that have already ended.
    for (const auto& entry : former) {
      if (entry) entry->DestroyNow();
    }
    Entries entries;
    for (const CurrentBonus& bonus : CardWalletPopupCat::GetBonusEffects(origin)) {
      BonusEffect* entry = Engine::Copy(*_bonusEffectPrefab, _uiGrid.Get());
      entry->InitializeParameters(bonus, inGame);
      entries.emplace_back(entry->Object());
    }
    return entries;
  }

  void SetFooter() override {
    CVPopupStandard::SetFooter();
    // Held until Clean clears the slot; after that the popup no longer follows the footer.
    _footer.Set(FooterSwitchCatButton::OnCategorySwitched().Add(
        [this](int category) { DisplaySortedBonuses(static_cast<BonusEffectType>(category)); }));
  }
  void Clean() override {
    _footer.Clear();
    CVPopupStandard::Clean();
  }

  void DisplaySortedBonuses(BonusEffectType type) {
    constexpr const char* names[] = {"All", "WorkshopOnly", "CardsWalletOnly"};
    _currentBonusType = type;
    CrashlyticsCustomKeys::SetScreenKey(Object()->Name() + "_" + names[static_cast<int>(type)]);
    // Entries are only hidden, not removed, so switching back needs no new copies. All shows both
    // lists, the other two types one each.
    ShowEntries(_cardsWalletObjects, type != BonusEffectType::WorkshopOnly);
    ShowEntries(_workshopObjects, type != BonusEffectType::CardsWalletOnly);
    HeaderInfo().HeaderTitleTranslationKey = "Popup/PopupShop/BonusEffectsPopup/Title";
    SetHeader();
    _scrollView->SetPlace({0, 1});
  }
  static void ShowEntries(const Entries& entries, bool show) {
    for (const auto& entry : entries) {
      if (entry) entry->SetActive(show);
    }
  }

  // Checked on each update, since an entry can end on its own or be hidden by the footer. With two
  // workshop entries and no card entries, the hint is off under All and on under CardsWalletOnly.
  void OnUpdate() override {
    const auto isShown = [](const auto& entry) { return entry && !entry->Destroyed() && entry->Active(); };
    _emptyHint->SetActive(std::ranges::none_of(_cardsWalletObjects, isShown) &&
                          std::ranges::none_of(_workshopObjects, isShown));
  }
};
COMPONENT(ShopBonusEffectsPopup)

}  // namespace
