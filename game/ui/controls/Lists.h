#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollPaging.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/Engine.h"
#include "game/foundation/storage/StoredPreferences.h"

// What the older screens keep as fields to fill their lists and switch their buttons.
namespace Helper {

// The children of an object that arranges them: a column, a row, a grid.
class SortableList {
 public:
  using Order = std::function<bool(const Object& a, const Object& b)>;
  // By their names, by where they stand from the left or from the top, or by the order that was set, if any.
  enum class Sorting { None, Alphabetic, Horizontal, Vertical, Custom };
  friend ENUM_NAMES(Sorting, None, Alphabetic, Horizontal, Vertical, Custom);

  bool IsSet() const { return static_cast<bool>(G_SceneObject); }
  void Clear();
  bool IsEmpty() const { return G_SceneObject->ChildCount() == 0; }
  Object* AddSceneObject(const Object& prefab) const { return prefab.Copy(G_SceneObject.Get()); }
  template <class T>
  T* AddSceneObject(const Object& prefab) const {
    return AddSceneObject(prefab)->template Get<T>();
  }
  void SetActive(bool active) { G_SceneObject->Parent()->SetActive(active); }
  void Swap(int fromIndex, int toIndex);
  void SetCustomSorting(Order order) { _order = std::move(order); }
  void SetSortingMode(Sorting sorting) { _sorting = sorting; }
  void Sort();

  Object& SceneObject() const { return *G_SceneObject; }

  FIELDS(SortableList, void, (G_SceneObject, "items"), _sorting)

 protected:
  Ref<Object> G_SceneObject;

 private:
  Sorting _sorting = Sorting::Custom;
  Order _order;
};

class ListWithScrollView : public SortableList {
 public:
  ListWithScrollView() = default;
  ListWithScrollView(Object& items, Engine::ScrollView& scrollView) : G_ScrollView(&scrollView) {
    G_SceneObject = &items;
  }

  Engine::ScrollView& ScrollView() const { return *G_ScrollView; }
  // Tells when the player pulls the list past one of its ends.
  Engine::ScrollPaging& GetSpring() const { return *G_ScrollView->Object()->GetOrAdd<Engine::ScrollPaging>(); }
  void ResetPosition() { G_ScrollView->SetPlace({0, 1}); }
  void SpringToZero() { G_ScrollView->ScrollTo({0, 1}); }

  FIELDS(ListWithScrollView, SortableList, (G_ScrollView, "scrollView"))

 private:
  Ref<Engine::ScrollView> G_ScrollView;
};

using Grid = SortableList;
using Table = SortableList;
using GridWithScrollView = ListWithScrollView;
using TableWithScrollView = ListWithScrollView;

// An entry of a list to choose from.
struct FooterFilterItemData {
  std::string translationKey;
  int id = 0;
  FIELDS(FooterFilterItemData, void, translationKey, id)
};

// The marks of pages, of which one is shown.
class NavigationNodes {
 public:
  struct Node {
    int id = 0;
    Ref<Object> selected;
    FIELDS(Node, void, id, selected)
  };
  void SetPage(int index) const {
    for (const Node& node : _nodes) node.selected->SetActive(node.id == index);
  }
  FIELDS(NavigationNodes, void, _nodes)

 private:
  std::vector<Node> _nodes;
};

class Button {
 public:
  void AddEvent(Action callback) { _uiButton->Clicked().Add(std::move(callback)); }
  void ClearAllEvents() { _uiButton->Clicked().Clear(); }
  void Enable() { _uiButton->SetInteractable(true); }
  void Disable() { _uiButton->SetInteractable(false); }
  bool Enabled() const { return _uiButton->Interactable(); }
  void Show() { _uiButton->Object()->SetActive(true); }
  void Hide() { _uiButton->Object()->SetActive(false); }

  FIELDS(Button, void, (_uiButton, "button"))

 private:
  Ref<Engine::Button> _uiButton;
};

}  // namespace Helper

// One way to show a list: where its elements stand, and what each is made from.
struct ListData {
  using DisplayMode = ::ListDisplayMode;

  DisplayMode ListDisplayMode = DisplayMode::Horizontal;
  Helper::GridWithScrollView Grid;
  Ref<Engine::Object> ItemPrefab;
  FIELDS(ListData, void, (ListDisplayMode, "displayMode"), (Grid, "grid"), (ItemPrefab, "item"))
};
