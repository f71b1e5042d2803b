// One tree of the research centre: its levels, each with its tiles and its bonus.
#include "game/company/research/ResearchCenter.h"
#include "game/company/research/ResearchViews.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/dialogs/Loader.h"

namespace {

namespace RESEARCH = APIJSON::RESEARCH;

// ---------------------------------------------------------------- A tile

class ResearchCenterResearchElement : public Component {
 public:
  // An item that is not implemented hides its tile and leaves the rest of it untouched, so the old
  // texts and _researchItem stay behind a hidden root.
  void Init(const RESEARCH::Item& researchItem, ResearchCategory category) {
    Show(!researchItem.isNotImplemented);
    if (researchItem.isNotImplemented) return;
    _researchItem = researchItem;
    _category = category;
    if (_title) _title->SetText(researchItem.title);
    if (_subtitle) _subtitle->SetText(researchItem.subtitle);
    _stepLabel->SetText(ResearchCenterConstants::ProgressText(researchItem));
    _picture->Show(researchItem.picturePath, category);
    _lockedSprite->SetActive(!researchItem.isAvailable);
    _accessButton->SetEnabled(researchItem.isAvailable);
    // GetCurrentStep equals the number of steps when none is locked. With 3 steps, 2 unlocked ones
    // give 2 and the main style, 3 give the finished style. An item without steps counts as
    // finished, as 0 equals 0.
    const bool isFinished = ResearchCenterConstants::GetCurrentStep(researchItem) == std::ssize(researchItem.steps);
    const Ref<UISpriteStyleData>& style = isFinished ? _finishedResearchStyle : _mainResearchStyle;
    _titleBackground->SetGradient(style->gradTop, style->gradBottom);
    _stepBackground->SetStyle(style);
  }

  void Show(bool show) { _rootWidget->SetShown(show); }
  // Hands over the item and category kept by the last Init that was not cut short, and needs a
  // ResearchCenterPopup above the tile.
  void GoToDetailPopup() { Object()->RequireUpward<ResearchCenterPopup>().GoToDetailCat(_researchItem, _category); }

  FIELDS(ResearchCenterResearchElement, Component, _rootWidget, _title, _subtitle, _stepLabel, _accessButton, _picture,
         _lockedSprite, _titleBackground, _stepBackground, _finishedResearchStyle, _mainResearchStyle)
  OPERATIONS(ResearchCenterResearchElement, GoToDetailPopup)

 private:
  Ref<Engine::Group> _rootWidget;
  Ref<Engine::Label> _title;  // either may be missing
  Ref<Engine::Label> _subtitle;
  Ref<Engine::Label> _stepLabel;
  Ref<Engine::Button> _accessButton;
  Ref<ResearchPicture> _picture;
  Ref<Engine::Object> _lockedSprite;
  Ref<Engine::Graphic> _titleBackground;
  Ref<UISpriteStyleApplier> _stepBackground;
  Ref<UISpriteStyleData> _finishedResearchStyle;
  Ref<UISpriteStyleData> _mainResearchStyle;

  // A copy, so a later tap does not depend on the tree from which the tile was filled.
  RESEARCH::Item _researchItem;
  ResearchCategory _category = ResearchCategory::Normal;
};
COMPONENT(ResearchCenterResearchElement)

// ---------------------------------------------------------------- A level

class ResearchCategoryElement : public Component {
 public:
  // The index has to be below the number of levels; Build checks that before it calls. Title and
  // progress appear at once, while the tiles are hidden here and come back over the next frames
  // through FillTiles. The bonus panel also starts hidden, because only the end of FillTiles knows
  // whether there is a bonus to show.
  void Init(const Ptr<RESEARCH::ResearchTree>& researchTree, std::size_t levelIndex) {
    const RESEARCH::Level& level = researchTree->lvls[levelIndex];
    ShowResearchBonusPanel(false);
    level.isAvailable ? ShowBonusText(level) : ShowWayToLevel(researchTree->unlockedSteps, level.nbStepToUnlock);
    const std::string& tree = Translation(ResearchCenterConstants::GetTitleTranslationKey(researchTree->slug));
    _titleLabel->SetText(Format("{0} #{1}", tree, level.name));
    for (const Ref<ResearchCenterResearchElement>& tile : _listElements) tile->Show(false);
    // A filling still under way for an earlier tree would go on writing its items into the same
    // tiles.
    StopRoutines();
    Start(FillTiles(researchTree, levelIndex));
  }

  void ShowResearchBonusPanel(bool show) { _researchBonusPanel->SetShown(show); }

  FIELDS(ResearchCategoryElement, Component, _titleLabel, _listElements, _bottomStateSwitcher, _lockedProgressBar,
         _researchBonusPanel, _researchBonusElement, _bonusPanelTitleLabel, _bonusPanelDescriptionLabel)
  OPERATIONS(ResearchCategoryElement, ShowResearchBonusPanel)

 private:
  // FillTiles waits a frame after this many tiles, which spreads the cost of a level.
  static constexpr std::size_t DisplayElementPerFrame = 3;

  // The bonus counts as available only if the level has such an item and it is both available and
  // implemented. In all other cases, a level without a bonus item included, the title is shown and
  // the text is the one for locked research.
  void ShowBonusText(const RESEARCH::Level& level) {
    const auto bonus = std::ranges::find_if(level.items, &RESEARCH::Item::isresearchlvlbonus);
    const bool isAvailable = bonus != level.items.end() && bonus->isAvailable && !bonus->isNotImplemented;
    _bonusPanelTitleLabel->SetActive(!isAvailable);
    _bonusPanelDescriptionLabel->SetText(Translation(isAvailable
                                                         ? "Popup/ResearchCenterPopup/List/UnlockedResearchBonus"
                                                         : "Popup/ResearchCenterPopup/List/LockedResearch"));
  }

  void ShowWayToLevel(std::int64_t unlocked, int needed) {
    // A need of 0 would divide by zero, so it gives an empty gauge. The multiplication comes first
    // to keep the fraction: 3 of 8 steps is 300 / 8, so 37, beside the text "3/8".
    const std::int64_t percent = needed == 0 ? 0 : unlocked * 100 / needed;
    _lockedProgressBar->SetGaugeFill(static_cast<float>(percent), Format("{0}/{1}", unlocked, needed));
  }

  // The tree is taken by value as a shared pointer because the routine outlives the call that
  // started it. The reference to the level points into that tree and has to stay valid across
  // every wait.
  Routine FillTiles(Ptr<RESEARCH::ResearchTree> tree, std::size_t levelIndex) {
    const RESEARCH::Level& level = tree->lvls[levelIndex];
    const auto fill = [&](ResearchCenterResearchElement& tile, std::size_t position) {
      const RESEARCH::Item& item = level.items[position];
      // The position has to be the item's index in the level, since GetResearchCategory tells
      // cheap from expensive by its parity.
      tile.Init(item, ResearchCenterConstants::GetResearchCategory(tree->slug, item, static_cast<int>(position)));
    };
    for (std::size_t i = 0; i < _listElements.size(); ++i) {
      // Tiles beyond the last item are skipped and stay hidden, as Init left them.
      if (i < level.items.size()) fill(*_listElements[i], i);
      // Counted from 1, so the waits come after the tiles at 2, 5, 8 and so on.
      if ((i + 1) % DisplayElementPerFrame == 0) co_await Frames(1);
    }
    bool hasBonus = false;
    // The bonus is looked for only among the items for which no tile was left. With 6 tiles, that
    // means index 6 and up; a bonus item at a lower index has already gone into an ordinary tile.
    // Other surplus items are not shown.
    for (std::size_t i = _listElements.size(); i < level.items.size(); ++i) {
      if (!level.items[i].isresearchlvlbonus) continue;
      fill(*_researchBonusElement, i);
      hasBonus = !level.items[i].isNotImplemented;
    }
    _bottomStateSwitcher->SetState(level.isAvailable ? UIStateSwitcher::State::Normal : UIStateSwitcher::State::Locked);
    // A locked level keeps its panel hidden here, even if its bonus has been filled in.
    ShowResearchBonusPanel(hasBonus && level.isAvailable);
  }

  Ref<Engine::Label> _titleLabel;
  std::vector<Ref<ResearchCenterResearchElement>> _listElements;
  Ref<UIStateSwitcher> _bottomStateSwitcher;
  Ref<UIGauge> _lockedProgressBar;
  Ref<Engine::Group> _researchBonusPanel;
  Ref<ResearchCenterResearchElement> _researchBonusElement;
  Ref<Engine::Object> _bonusPanelTitleLabel;
  Ref<Engine::Label> _bonusPanelDescriptionLabel;
};
COMPONENT(ResearchCategoryElement)

// ---------------------------------------------------------------- The tree

class ResearchCenterListCat : public CVPopupCat {
 public:
  // Without a tree it comes back as it was left.
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    const auto* tree = catParams.Find<Ptr<RESEARCH::ResearchTree>>("researchTree");
    // The key is in place before the base class displays the page.
    if (tree) HeaderInfo().HeaderTitleTranslationKey = ResearchCenterConstants::GetTitleTranslationKey((*tree)->slug);
    CVPopupCat::Display(parent, catParams, withLoading);
    if (!tree) return this;
    // Two builds at once would both work on the loader, the transparency and the scroll position.
    StopRoutines();
    Start(Build(*tree, catParams.GetOr("level", 1)));
    return this;
  }

  FIELDS(ResearchCenterListCat, CVPopupCat, _researchCategories, _scrollView, _levels)

 private:
  // The number of scroll stops, which Build uses whatever number of levels the tree has.
  static constexpr int NLevels = 5;

  // Build can be cut off between opening and closing the loader, so leaving the page closes it as
  // well.
  void OnDisabled() override { _loaderScreen.CloseAll(); }

  // A level a frame, so that no frame is long.
  Routine Build(Ptr<RESEARCH::ResearchTree> tree, int level) {
    // An earlier Build that was stopped halfway may have left its loader open.
    _loaderScreen.CloseAll();
    _loaderScreen.Open();
    // The levels are made transparent, not switched off, so they can be filled out of sight. They
    // reappear only once the scroll position is set.
    _levels->SetAlpha(0);
    for (std::size_t i = 0; i < _researchCategories.size(); ++i) {
      // Elements beyond the tree's levels are switched off and not initialised, which also keeps
      // Init's index in range. A tree with more levels than there are elements shows only the
      // first ones.
      _researchCategories[i]->Object()->SetActive(i < tree->lvls.size());
      if (i < tree->lvls.size()) _researchCategories[i]->Init(tree, i);
      co_await Frames(1);
    }
    _loaderScreen.Close();
    co_await Frames(1);
    // Spreads levels 1 to 5 evenly from 0 to 1: level 1 gives 0, level 3 gives 0.5, level 5 gives
    // 1. A level outside that range is treated like level 1. The scroll place runs the other way,
    // so level 3 lands at 0.5 and level 5 at 0.
    const float way = level >= 1 && level <= NLevels ? static_cast<float>(level - 1) / (NLevels - 1) : 0;
    // Stops any scrolling still going on, which could carry the view away from the place set next.
    _scrollView->Stop();
    _scrollView->SetPlace({0, 1 - way});
    _levels->SetAlpha(1);
  }

  std::vector<Ref<ResearchCategoryElement>> _researchCategories;
  Ref<Engine::ScrollView> _scrollView;
  Ref<Engine::Group> _levels;
  LoaderScreen _loaderScreen;
};
COMPONENT(ResearchCenterListCat)

}  // namespace
