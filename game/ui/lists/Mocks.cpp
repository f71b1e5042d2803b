// Rows with made-up texts and pictures, to judge a list's layout before it has any data.
#include <functional>

#include "engine/ui/Graphic.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"

namespace Verdure::Mocks {
namespace {

// All that a row is told; the views below it derive their texts and pictures from this number.
struct MockModel {
  int Seed = 0;
  FIELDS(MockModel, void, Seed)
};

// For a template that has no view holder of its own.
class BaseViewHolder : public RidiridoRV::ReactiveViewHolder {
 public:
  std::uint32_t ViewType() const override { return type; }
  std::uint32_t type = 0;
  FIELDS(BaseViewHolder, ReactiveViewHolder, type)
};
COMPONENT(BaseViewHolder)

struct MockRows {
  Ref<Object> layout;
  int amount = 0;
  FIELDS(MockRows, void, layout, amount)
};

class BaseAdapter : public RidiridoRV::MultiViewTypeAdapter {
  static constexpr const char* ViewHoldersRootName = "Cached View Holders";
  std::vector<MockRows> _rows;
  FIELDS(BaseAdapter, MultiViewTypeAdapter, _rows)

  // The list beside it may ask before it is created.
  void OnFieldsSet() override {
    // Templates that are already there are kept; a second pass would copy every layout again.
    if (!_itemViewHolders.empty()) return;
    Engine::Object* root = Engine::Object::NewTemplate(ViewHoldersRootName);
    // Switched off before the copies go below it, so that the templates don't show up as rows
    // themselves.
    root->SetActive(false);
    root->SetParent(Object());
    std::uint32_t viewType = 0;
    for (const MockRows& rows : _rows) {
      Engine::Object& row = *rows.layout->CopyAsTemplate();
      row.SetParent(root);
      // A MockView looks for this holder above itself. Without one it draws with seed 0, and all
      // rows would look alike.
      row.GetOrAdd<ModelHolder>();
      // The unsigned counter wraps around: the first template without a holder gets 4294967295,
      // the next 4294967294. Counting down from the top keeps these types away from small numbers
      // that real view holders may use.
      if (!row.Get<RidiridoRV::ViewHolder>()) row.Add<BaseViewHolder>()->type = --viewType;
      // One entry for each of _rows, in the same order; OnStart finds the template of a kind by
      // that index.
      _itemViewHolders.emplace_back(row.Get<RidiridoRV::ViewHolder>());
    }
  }
  void OnStart() override {
    MultiViewTypeAdapter::OnStart();
    for (std::size_t kind = 0; kind < _rows.size(); ++kind) {
      // Count() is read before the new row joins, so the seeds run on from one kind to the next:
      // in an empty list, amounts of 2 and 3 give the seeds 0 to 4.
      for (int i = 0; i < _rows[kind].amount; ++i)
        Add(_itemViewHolders[kind]->ViewType(), Make<MockModel>(MockModel{Count()}));
    }
  }
};
COMPONENT(BaseAdapter)

// A row shows the same all day long.
class MockView : public Component {
 protected:
  virtual void Show(Random& dice, int seed) = 0;

  template <class T>
  static T OneOf(const std::vector<T>& all, Random& dice) {
    // The size is the upper bound and must itself never be drawn: three entries allow the indices
    // 0 to 2. An empty list gives a default value, such as an empty string, without a roll.
    return all.empty() ? T() : all[static_cast<std::size_t>(dice.Range(0, static_cast<int>(all.size())))];
  }

 private:
  void OnEnabled() override {
    if (!Object()->GetUpward<ModelHolder>(true)) return Draw(0);
    // A row can be given another model while it stays enabled, so each MockModel draws again;
    // other models are passed over.
    GetModelObservable(this) | Subscribe(EnabledLifetime(), [this](const AnyModel& model) {
      if (const auto mock = model.As<MockModel>()) Draw(mock->Seed);
    });
  }
  void Draw(int seed) {
    const std::string today = Game::Current().Clock().UtcNow().ToString("yyyy-MM-dd");
    // Seed, object name and UTC day make up the dice, so a redraw repeats the result until
    // midnight UTC. Different names let the parts of one row differ, while two objects of the same
    // name in a row roll alike.
    Random dice(std::hash<std::string>()(Format("{0} {1} {2}", seed, Object()->Name(), today)));
    Show(dice, seed);
  }
};

class MockText : public MockView {
  enum class SelectorMethod { Values = 0, RandomNumber = 100 };
  friend ENUM_NAMES(SelectorMethod, Values, RandomNumber)

      SelectorMethod _selector = SelectorMethod::Values;
  std::vector<std::string> _values;
  std::string _prefix;
  // The limits, _decimal and _formatNumber count only with RandomNumber, and _values only with
  // Values; prefix and suffix go around both.
  float _minValue = 0;
  float _maxValue = 0;
  bool _decimal = false;
  std::string _suffix;
  bool _formatNumber = false;
  FIELDS(MockText, Component, _selector, _values, _prefix, _minValue, _maxValue, _decimal, _suffix, _formatNumber)

  void Show(Random& dice, int) override {
    // Gives F0, F2, N0 or N2: _formatNumber picks the letter, _decimal the two decimals.
    const std::string pattern = Format("{0}{1}", _formatNumber ? "N" : "F", _decimal ? 2 : 0);
    const std::string value = _selector == SelectorMethod::Values
                                  ? OneOf(_values, dice)
                                  : WriteByPattern(dice.Range(_minValue, _maxValue), pattern);
    Object()->Require<Engine::Label>().SetText(_prefix + value + _suffix);
  }
};
COMPONENT(MockText)

class MockImage : public MockView {
  enum class SelectorMethod { Sprites = 0, Urls = 100 };
  friend ENUM_NAMES(SelectorMethod, Sprites, Urls)

      SelectorMethod _selector = SelectorMethod::Sprites;
  std::vector<std::string> _sprites;
  std::vector<std::string> _urls;
  FIELDS(MockImage, Component, _selector, _sprites, _urls)

  void Show(Random& dice, int) override {
    auto& image = Object()->Require<Engine::Image>();
    if (_selector == SelectorMethod::Sprites) return image.SetSprite(OneOf(_sprites, dice));
    ImageStorageExtensions::DisplayImageFromUrl(OneOf(_urls, dice), image);
  }
};
COMPONENT(MockImage)

class MockTextPosition : public MockView {
  // Leaves the dice alone and writes the bare seed, so rows filled by BaseAdapter are numbered
  // from 0.
  void Show(Random&, int seed) override { Object()->Require<Engine::Label>().SetText(WriteNumber(seed)); }
};
COMPONENT(MockTextPosition)

class MockScrollToAction : public Component {
 public:
  void Scroll() {
    if (!_smooth) return _recyclerView->Scroller().JumpToPosition(_position);
    // The slot holds the subscription of the running animation, so a further smooth scroll takes
    // the place of the one before.
    _scrollDisposable.Set(_recyclerView->Scroller().AnimateToPosition(_position) | Subscribe());
  }
  void ScrollForToggle(bool on) {
    // A toggle reports being switched off as well, which mustn't scroll.
    if (on) Scroll();
  }
  FIELDS(MockScrollToAction, Component, _recyclerView, _smooth, _position)
  OPERATIONS(MockScrollToAction, Scroll, ScrollForToggle)

 private:
  Ref<RidiridoRV::RecyclerView> _recyclerView;
  bool _smooth = false;
  int _position = 0;
  LifetimeSlot _scrollDisposable;
};
COMPONENT(MockScrollToAction)

}  // namespace
}  // namespace Verdure::Mocks
