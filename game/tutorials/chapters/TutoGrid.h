#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/tutorials/chapters/TutoReturnableElement.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/rewards/RewardPopupManager.h"

// A step in which the player buys one thing of a list. `TElement` is a row of network/purchase/PurchaseRows.h.
template <class TElement, class TSource>
class TutoGrid : public TutoReturnableElement {
 public:
  void ReturnButtonUse() override {
    if (_buyPopup && _buyPopup->IsOpenProperty().Value()) return _buyPopup->Close();
    if (!hasPurchased) TutoReturnableElement::ReturnButtonUse();
  }
  void Advance() override {
    RewardPopupManager::CloseBigReward();
    GoOn();
  }

  FIELDS(TutoGrid, TutoReturnableElement, _grid, _item, warning)

 protected:
  virtual void FillRow(TElement& /*row*/) {}
  virtual std::string PriceOf(const TSource& source) const = 0;
  virtual void RequestBuyFromEntry(const TSource& source) = 0;

  // In this order.
  void ShowOffers(std::vector<TSource> offers) {
    Single<ResourcesContainer>().ActualizeResources();  // what the prices are compared with
    warning->SetActive(offers.empty());
    _grid.Clear();
    _grid.ResetPosition();
    _creation = Start(CreateItems(std::move(offers)));
  }

  // The reward is alone on the screen; its button goes on.
  void Celebrate(RewardType reward) {
    hasPurchased = true;
    SetAlpha(0);
    Single<ResourcesContainer>().ActualizeResources();
    RewardPopupManager::ShowReward(reward, {.action = Action(this, &TutoGrid::Advance)});
    IlsabetHelp::Display(IlsabetHelp::DialogType::Top, "");
  }

  bool hasPurchased = false;

 private:
  // A country may have hundreds: the next ones come when the player nears the end.
  Routine CreateItems(std::vector<TSource> offers) {
    for (int i = 0; i < static_cast<int>(offers.size()); ++i) {
      if (i > 0 && i % NumberedLists::PageSize == 0) {
        co_await Until([this] { return NumberedLists::ScrollValue(_grid.ScrollView()) > NumberedLists::NearTheEnd; });
      }
      CreateItem(offers[static_cast<std::size_t>(i)], i);
      co_await Frames(1);
    }
  }

  void CreateItem(const TSource& source, int index) {
    TElement& row = NumberedLists::Add<TElement>(_grid, *_item, index);
    row.Init(source);
    FillRow(row);
    row.PurchaseButton().Clicked().Add(row.Lifetime(), [this, entry = &row] { OpenConfirmationPopup(*entry); });
    row.EndLoading();
  }

  void OpenConfirmationPopup(const TElement& entry) {
    if (hasPurchased) return;
    _buyPopup = &HomePopupManager::Ask(TitleKey(),
                                       Wording::Sentence("BaseTranslation/PurchaseConfirmation",
                                                         {{"#NAME", entry.title}, {"#PRICE", PriceOf(entry.Source)}}),
                                       [this, source = entry.Source] { RequestBuyFromEntry(source); });
  }

 protected:
  virtual const char* TitleKey() const = 0;  // of the question

 private:
  Helper::GridWithScrollView _grid;
  Ref<Engine::Object> _item;
  Ref<Engine::Object> warning;  // nothing is for sale
  Ref<ConfirmationPopup> _buyPopup;
  RoutineHandle _creation;
};
