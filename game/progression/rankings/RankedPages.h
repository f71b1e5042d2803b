#pragma once

#include <functional>

#include "game/ui/controls/Lists.h"
#include "game/ui/portraits/Portraits.h"
#include "game/world/records/Rankings.h"

// An airline in a ranking.
class GenericRankingElement : public Component {
 public:
  using RankedPlayer = APIJSON::RANKING::RankedPlayer;

  virtual void Init(const RankedPlayer& rankedPlayer, Action action);
  int AirlineId() const { return player.airline.id; }

  FIELDS(GenericRankingElement, Component, _rank, _name, _structuralProfitLabel, _valorisationLabel, _button,
         _myCompanyFrame, _background)

 private:
  Ref<Engine::Label> _rank;
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _structuralProfitLabel;
  Ref<Engine::Label> _valorisationLabel;
  Ref<Engine::Button> _button;
  Ref<Engine::Object> _myCompanyFrame;
  Ref<Engine::Graphic> _background;
  RankedPlayer player;
};

// A ranking that comes page by page: pulled past an end, the list asks for the next one. A field of its screen.
class RankedPages {
 public:
  static constexpr int PlayersPage = -1;  // the one that he is on

  void Begin(Lifetime& lifetime, std::function<void(int page)> request);
  // While a page is on its way the ends are deaf. They listen again however that ends.
  void SetWaiting(bool isWaiting) { _list.GetSpring().SetEnabled(!isWaiting); }
  void SetPage(int current, int count);
  void Clear();
  template <class Row>
  Row& AddRow(const Object& prefab) {
    return prefab.Copy(&_list.SceneObject())->template Require<Row>();
  }

  int CurrentPage() const { return _currentPage; }
  void ShowTop() { _list.ResetPosition(); }
  // The player's own row in the middle; the top, if it is on another page.
  void CenterOnMyAirline();

  FIELDS(RankedPages, void, (_list, "list"), _moreBefore, _moreAfter)

 private:
  Helper::ListWithScrollView _list;
  Ref<Object> _moreBefore;
  Ref<Object> _moreAfter;
  int _currentPage = 1;
  int _pageCount = 1;
};
