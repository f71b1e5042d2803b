// Which of a card's places show what the offer gives. The card has them all from the beginning: they are only switched
// on and off.
#include <algorithm>

#include "game/foundation/reactive/ModelHolder.h"
#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/ui/inputs/Tooltips.h"
#include "game/ui/views/View.h"

namespace {

using Contents = std::vector<AnyModel>;
using Size = std::pair<int, int>;  // in places of a row
using Place = Ref<Engine::Object>;

namespace ShopContentsConstants {
// The width comes first: DivideContents adds up the first numbers, while the second one here
// merely helps to tell the sizes apart.
constexpr Size Size1X1{1, 1};
constexpr Size Size2X2{2, 2};
constexpr Size Size3X1{3, 1};
}  // namespace ShopContentsConstants

std::string SizeTextOf(const AnyModel& content) {
  return EntryOf<std::string>(content, "ContentSize").value_or(std::string());
}

// Tells the contents of the card above, once it has been quiet for a frame.
void FollowContents(Component* component, Lifetime& lifetime, std::function<void(const Contents&)> show) {
  // A missing card is skipped, so what was shown stays until the next one. The debounce turns
  // several changes in quick succession into one call of show, with the last card. A card without
  // contents gives an empty list.
  GetModelObservable(component) | Where([](const AnyModel& card) { return static_cast<bool>(card); }) |
      Debounce(Frames(1)) | Subscribe(lifetime, [show](const AnyModel& card) {
        show(EntryOf<Contents>(card, "Contents").value_or(Contents()));
      });
}

// A row of places: of each size some, from left to right.
class ShopContentsHorizontalLayoutSceneObjectsHolder : public Component {
 public:
  int Size() const { return _size; }

  // Fills the stocks again from the full lists. It has to run before places are given out, or
  // those taken for the previous card would be missing.
  void Init() {
    _available1X1 = _1X1;
    _available2X2 = _2X2;
    _available3X1 = _3X1;
  }
  // Takes the leftmost free place out of the stock, so that it isn't given twice. A size that is
  // neither wide nor big is treated as small, and an empty stock gives nullptr.
  Place GetAvailableSceneObjectOfSize(::Size size) {
    std::vector<Place>& available = size == ShopContentsConstants::Size3X1   ? _available3X1
                                    : size == ShopContentsConstants::Size2X2 ? _available2X2
                                                                             : _available1X1;
    if (available.empty()) return nullptr;
    const Place first = available.front();
    available.erase(available.begin());
    return first;
  }
  bool IsSmall(const Place& place) const { return std::find(_1X1.begin(), _1X1.end(), place) != _1X1.end(); }
  void ReleaseSmall(const Place& place) { _available1X1.push_back(place); }

  FIELDS(ShopContentsHorizontalLayoutSceneObjectsHolder, Component, (_1X1, "small"), (_2X2, "big"), (_3X1, "wide"),
         _size)

 private:
  std::vector<Place> _1X1;
  std::vector<Place> _2X2;
  std::vector<Place> _3X1;
  // The width of the row, not its number of places: a row of 3 can hold three small places and a
  // wide one, of which it shows either.
  int _size = 0;
  std::vector<Place> _available1X1;
  std::vector<Place> _available2X2;
  std::vector<Place> _available3X1;
};
COMPONENT(ShopContentsHorizontalLayoutSceneObjectsHolder)

class ShopOfferContentsSceneObjectOrganizer : public Component {
 public:
  using Row = ShopContentsHorizontalLayoutSceneObjectsHolder;

  // In the order of the contents. Those for which there is no place are left out.
  std::vector<Place> GetSceneObjectsToEnable(const std::vector<Size>& sizes) const {
    for (const Ref<Row>& row : _rows) row->Init();
    std::vector<std::vector<Place>> places = DivideContents(sizes);
    // Balance works on rows 0 and 1 by index, so it is for cards with exactly two.
    if (_rows.size() == 2) Balance(places, sizes);
    std::vector<Place> all;
    for (const auto& row : places) all.insert(all.end(), row.begin(), row.end());
    return all;
  }

  FIELDS(ShopOfferContentsSceneObjectOrganizer, Component, (_rows, "rows"))

 private:
  // Fills the rows from the top in the order of the contents. With two rows of 3 and four small
  // contents, the first three bring the width to 3; the fourth would make it 4, so the row is
  // closed and the same content is tried again in the next row from width 0. When the rows run
  // out, the remaining contents are left out.
  std::vector<std::vector<Place>> DivideContents(const std::vector<Size>& sizes) const {
    std::vector<std::vector<Place>> places;
    std::size_t row = 0;
    int width = 0;
    for (std::size_t i = 0; i < sizes.size() && row < _rows.size();) {
      // Keeps the index in places equal to that of the row, even if a row was passed over without
      // getting anything.
      if (places.size() <= row) places.resize(row + 1);
      width += sizes[i].first;
      if (width > _rows[row]->Size()) {
        ++row;
        width = 0;
        continue;
      }
      if (const Place place = _rows[row]->GetAvailableSceneObjectOfSize(sizes[i])) places[row].push_back(place);
      ++i;
    }
    return places;
  }

  // Three above and none or one below look better as two and one, or two and two.
  void Balance(std::vector<std::vector<Place>>& places, const std::vector<Size>& sizes) const {
    constexpr std::size_t Third = 2;
    // Guarantees that index 2 exists in the upper row below, and that there is a lower row to move
    // to.
    if (places.empty() || places[0].size() <= Third || _rows[1]->Size() == 0) return;
    // Three small places in a row of 3 with nothing below become two and one. As places are
    // compared with the width, a row filled by a wide or big content doesn't count as full here.
    const bool isFullAbove = places.size() == 1 && static_cast<int>(places[0].size()) == _rows[0]->Size();
    const bool isThreeAndOne = places.size() == 2 && places[1].size() == 1 && sizes.size() == 4 &&
                               std::ranges::all_of(sizes, [](const Size& size) { return size.first == 1; });
    if (!isFullAbove && !isThreeAndOne) return;
    const Place moved = places[0][Third];
    if (!_rows[0]->IsSmall(moved)) return;
    const Place below = _rows[1]->GetAvailableSceneObjectOfSize(ShopContentsConstants::Size1X1);
    // Nothing has been changed yet, so if the lower row has no free small place, the division
    // stays as it was.
    if (!below) return;
    places.resize(2);
    // Appended behind what is there, which keeps the order of the contents: a, b, c above and d
    // below become a, b above and d, e below, so the third content shows in d and the fourth in e.
    places[1].push_back(below);
    places[0].erase(places[0].begin() + Third);
    _rows[0]->ReleaseSmall(moved);
  }

  std::vector<Ref<Row>> _rows;  // the highest first
};
COMPONENT(ShopOfferContentsSceneObjectOrganizer)

class ShopOfferContentsEnabler : public Component {
  FIELDS(ShopOfferContentsEnabler, Component)

  void OnEnabled() override {
    Disable();
    FollowContents(this, EnabledLifetime(), [this](const Contents& contents) { Show(contents); });
  }
  void OnDisabled() override { Disable(); }

  void Disable() {
    // The list is emptied as it is taken, so calling this again before the next Show does nothing.
    for (const Place& place : std::exchange(_shown, {})) {
      if (place) place->SetActive(false);
    }
  }

  void Show(const Contents& contents) {
    // The places of the previous contents go off first, as the new ones may need fewer or others.
    Disable();
    if (contents.empty()) return;
    std::vector<Size> sizes;
    for (const AnyModel& content : contents) sizes.push_back(ShopOfferExtensions::GetContentSize(SizeTextOf(content)));
    _shown = Object()->Require<ShopOfferContentsSceneObjectOrganizer>().GetSceneObjectsToEnable(sizes);
    for (std::size_t i = 0; i < _shown.size(); ++i) {
      _shown[i]->SetActive(true);
      _shown[i]->Require<ModelHolder>().SetModel(contents[i]);
    }
  }

  std::vector<Place> _shown;
};
COMPONENT(ShopOfferContentsEnabler)

class SpecialOfferShopContentRawDataSetter : public Component {
 public:
  // How many contents the row can take, whether or not they are shown at present.
  int Size() const { return static_cast<int>(_modelHolders.size()); }

  void SetData(std::span<const AnyModel> contents) {
    // A row without contents hides itself as a whole. Contents beyond the number of holders are
    // ignored, and holders left over are switched off and lose their model.
    Object()->SetActive(!contents.empty());
    for (std::size_t i = 0; i < _modelHolders.size(); ++i) {
      const bool isThere = i < contents.size();
      _modelHolders[i]->Object()->SetActive(isThere);
      _modelHolders[i]->SetModel(isThere ? contents[i] : nullptr);
    }
  }

  FIELDS(SpecialOfferShopContentRawDataSetter, Component, _modelHolders)

 private:
  std::vector<Ref<ModelHolder>> _modelHolders;
};
COMPONENT(SpecialOfferShopContentRawDataSetter)

// The big card has its big contents and its small ones in rows of their own.
class SpecialOfferShopContentOrganizer : public Component {
  using Rows = std::vector<Ref<SpecialOfferShopContentRawDataSetter>>;

  FIELDS(SpecialOfferShopContentOrganizer, Component, (_2x2Containers, "bigRows"), (_1x1Containers, "smallRows"))

  void OnEnabled() override {
    // Taken by value, because the partition reorders the list. It is stable, so big, small, big
    // becomes big, big, small with both groups in the order of the offer.
    FollowContents(this, EnabledLifetime(), [this](Contents contents) {
      const auto small = std::stable_partition(contents.begin(), contents.end(), [](const AnyModel& content) {
        return SizeTextOf(content) == Shop::Constants::ApiConstants::ContentSizes::TwoByTwo;
      });
      // The spans point into the local copy, so they are valid just for the duration of these
      // calls.
      SetData(_2x2Containers, {contents.begin(), small});
      SetData(_1x1Containers, {small, contents.end()});
    });
  }

  static void SetData(const Rows& rows, std::span<const AnyModel> contents) {
    if (rows.empty()) return;
    int capacity = 0;
    for (const auto& row : rows) capacity += row->Size();
    // Two rows of 4 would show five contents as 4 and 1; with 3 per row they become 3 and 2.
    const bool isBetterAsThreeAndTwo = capacity == 8 && contents.size() == 5;
    // The first row sets the number for the rest, so the rows of a list should be of the same
    // size.
    const auto perRow = static_cast<std::size_t>(isBetterAsThreeAndTwo ? 3 : rows.front()->Size());
    for (const auto& row : rows) {
      // first and subspan need a count within the span. Once the contents are used up it is 0, and
      // the remaining rows get an empty span and hide.
      const std::size_t count = std::min(perRow, contents.size());
      row->SetData(contents.first(count));
      contents = contents.subspan(count);
    }
  }

  Rows _2x2Containers;
  Rows _1x1Containers;
};
COMPONENT(SpecialOfferShopContentOrganizer)

// The frame around a content, lit while its tooltip is there.
class ShopContentsBorderImageSwitcher : public Component {
  FIELDS(ShopContentsBorderImageSwitcher, Component)

  void OnEnabled() override {
    // The subscription that would switch the frame off ends with the enabled time, so a frame that
    // was lit when it was disabled is reset here.
    SetSelectedBorder(false);
    Tooltips::TooltipManager::OnOpen() | Subscribe(EnabledLifetime(), [this](const auto& opened) {
      const auto [tooltip, tapped] = opened;
      // The manager reports the opening of tooltips anywhere, so the frame reacts just when it is
      // the one found under the tapped object.
      if (tapped && tapped->template GetDownward<ShopContentsBorderImageSwitcher>() == this) TooltipOpened(*tooltip);
    });
  }

  void TooltipOpened(Engine::Object& tooltip) {
    auto* closer = tooltip.Get<Tooltips::ITooltipCloser>();
    // A tooltip that can't tell when it closes doesn't light the frame, as nothing would switch it
    // off again.
    if (!closer) return;
    SetSelectedBorder(true);
    closer->OnClose() | First() | Subscribe(EnabledLifetime(), [this] { SetSelectedBorder(false); });
  }

  void SetSelectedBorder(bool isSelected) { Object()->Require<Engine::Graphic>().SetAlpha(isSelected ? 1 : 0); }
};
COMPONENT(ShopContentsBorderImageSwitcher)

}  // namespace
