// The rows of the subsidiary panel, and the list in which its categories fold and unfold.
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/network/subsidiary/AffiliateTree.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/ui/views/Appliers.h"

using Vudide::LocalizedString;

namespace {

// ---------------------------------------------------------------- What the rows show

enum class AffiliateViewTypes : std::uint32_t {
  // ToItem hands these numbers to the recycler as view types, so an entry put in the middle
  // renumbers those after it. Bonus is the type of the gauge rows.
  Separator,
  Authorization,
  Bonus,
  Category,
  Detail,
  Button,
  Title,
  Route
};

Color ToAuthorizationColor(bool isAuthorized) {
  return isAuthorized ? CVColors::PositiveGreenColor : CVColors::NegativeRedColor;
}

LocalizedString ToAffiliateValueLocalizedString(float value) {
  return LocalizedString::FromText(Wording::Count(value));
}

// Cuts the decimals off towards zero and puts a plus before anything not negative: 2.7 gives "+2",
// -3.9 gives "-3" and -0.5 gives "+0".
LocalizedString ToAffiliateGaugeTextValue(float value) {
  const int whole = Engine::ToInt32(std::trunc(value));
  return LocalizedString::FromText((whole >= 0 ? "+" : "") + WriteNumber(whole));
}

float ToFillAmount(const AffiliateGaugeModel& gauge) {
  // A gauge without a maximum is shown empty instead of being divided by zero.
  return gauge.MaxGaugeValue == 0 ? 0 : gauge.CurrentGaugeValue / gauge.MaxGaugeValue;
}

// The line between two elements of a category. Its id is made from the element below it, which
// lets RemoveChildren find it again.
struct AffiliateSeparatorViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Separator;
  std::string StableId;
  FIELDS(AffiliateSeparatorViewModel, void, StableId)
};

struct AffiliateAuthorizationViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Authorization;
  std::string StableId;
  LocalizedString LocalizedText;
  Color AffiliateAuthorizationChipColor;
  bool AffiliateIsAuthorized = false;  // a tick or a cross, for those who can't tell the colours apart
  FIELDS(AffiliateAuthorizationViewModel, void, StableId, LocalizedText, AffiliateAuthorizationChipColor,
         AffiliateIsAuthorized)
};
// Bind is overloaded by model type. The visitor in InsertElements picks the overload from what the
// variant holds, so a new kind of element needs its own Bind, returning a row with a ViewType and
// a StableId.
AffiliateAuthorizationViewModel Bind(const AffiliateAuthorizationModel& model) {
  return {model.StableId, model.LocalizedText, ToAuthorizationColor(model.AffiliateIsAuthorized),
          model.AffiliateIsAuthorized};
}

struct AffiliateGaugeViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Bonus;
  std::string StableId;
  LocalizedString LocalizedText;
  std::string ImagePath;
  LocalizedString AffiliateValueText;
  float GaugeFillAmountPercentage = 0;
  FIELDS(AffiliateGaugeViewModel, void, StableId, LocalizedText, ImagePath, AffiliateValueText,
         GaugeFillAmountPercentage)
};
AffiliateGaugeViewModel Bind(const AffiliateGaugeModel& model) {
  return {model.StableId, model.LocalizedText, model.ImagePath, ToAffiliateGaugeTextValue(model.AffiliateValue),
          ToFillAmount(model)};
}

struct AffiliateCategoryViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Category;
  std::string StableId;
  LocalizedString LocalizedText;
  LocalizedString AffiliateValueText;
  bool AffiliateHasAuthorization = false;
  bool AffiliateHasCategoryValue = false;
  std::string ImagePath;
  bool HasChildren = false;
  Color AffiliateAuthorizationChipColor;
  bool AffiliateIsAuthorized = false;
  // Stays empty for a category without children; RowOf fills it for the others.
  Action ClickAction = {};
  // False in a new row. OnChildrenSwitch is what flips it, and it reads it to tell folding from
  // unfolding.
  bool AffiliateChildrenShowed = false;
  bool AffiliateIsSubcategory = false;
  FIELDS(AffiliateCategoryViewModel, void, StableId, LocalizedText, AffiliateValueText, AffiliateHasAuthorization,
         AffiliateHasCategoryValue, ImagePath, HasChildren, AffiliateAuthorizationChipColor, AffiliateIsAuthorized,
         ClickAction, AffiliateChildrenShowed, AffiliateIsSubcategory)
};
// Copies what the model knows. The click action, the unfolded state and the subcategory mark
// depend on the list, so the adapter sets them afterwards.
AffiliateCategoryViewModel Bind(const AffiliateCategoryModel& model) {
  return {.StableId = model.StableId,
          .LocalizedText = model.LocalizedText,
          .AffiliateValueText = ToAffiliateValueLocalizedString(model.AffiliateValue),
          .AffiliateHasAuthorization = model.AffiliateHasAuthorization,
          .AffiliateHasCategoryValue = model.AffiliateHasCategoryValue,
          .ImagePath = model.ImagePath,
          .HasChildren = AffiliateExtensions::HasChildren(model),
          .AffiliateAuthorizationChipColor = ToAuthorizationColor(model.AffiliateIsAuthorized),
          .AffiliateIsAuthorized = model.AffiliateIsAuthorized};
}

struct AffiliateDetailsViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Detail;
  std::string StableId;
  LocalizedString AffiliateValueText;
  LocalizedString LocalizedText;
  FIELDS(AffiliateDetailsViewModel, void, StableId, AffiliateValueText, LocalizedText)
};
AffiliateDetailsViewModel Bind(const AffiliateDetailModel& model) {
  return {model.StableId, ToAffiliateValueLocalizedString(model.AffiliateValue), model.LocalizedText};
}

struct AffiliateButtonViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Button;
  std::string StableId;
  LocalizedString LocalizedText;
  LocalizedString ButtonLocalizedText;
  bool Interactable = false;
  Action ClickAction;
  FIELDS(AffiliateButtonViewModel, void, StableId, LocalizedText, ButtonLocalizedText, Interactable, ClickAction)
};
// The button can be pressed only if the model has its authorization; the row itself is listed
// either way.
AffiliateButtonViewModel Bind(const AffiliateButtonModel& model) {
  return {model.StableId, model.LocalizedText, model.ButtonLocalizedText, model.AffiliateHasAuthorization,
          model.ClickAction};
}

struct AffiliateTitleViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Title;
  std::string StableId;
  LocalizedString LocalizedText;
  FIELDS(AffiliateTitleViewModel, void, StableId, LocalizedText)
};
AffiliateTitleViewModel Bind(const AffiliateTitleModel& model) { return {model.StableId, model.LocalizedText}; }

struct AffiliateRouteViewModel {
  static constexpr auto ViewType = AffiliateViewTypes::Route;
  std::string StableId;
  LocalizedString LocalizedText;
  std::optional<FlagPath> DepartureFlagPath;
  std::optional<FlagPath> ArrivalFlagPath;
  FIELDS(AffiliateRouteViewModel, void, StableId, LocalizedText, DepartureFlagPath, ArrivalFlagPath)
};
AffiliateRouteViewModel Bind(const AffiliateRouteModel& model) {
  return {model.StableId, model.LocalizedText, model.DepartureFlagPath, model.ArrivalFlagPath};
}

// ---------------------------------------------------------------- Their views

VIEW("AffiliateDisplayAuthorizationChipView", GameObjectActiveStateApplier, "AffiliateHasAuthorization")
VIEW("AffiliateDisplayCategoryValueView", GameObjectActiveStateApplier, "AffiliateHasCategoryValue")
VIEW("AffiliateAuthorizationChipColorView", ImageColorApplier, "AffiliateAuthorizationChipColor")
VIEW("AffiliateValueTextView", ShowText, "AffiliateValueText")

class AffiliateBackgroundCategoryMaterialView : public ViewOf<bool> {
 public:
  // The text is the name of a field in the row's FIELDS list. Renaming the field there means
  // renaming it here too.
  AffiliateBackgroundCategoryMaterialView() : ViewOf("AffiliateIsSubcategory") {}
  FIELDS(AffiliateBackgroundCategoryMaterialView, View, _mainBackgroundMaterial, _subBackgroundMaterial)

 private:
  void Show(const bool& isSubcategory) override {
    // Both "materials" are plain colours, given to the Image.
    Object()->Require<Engine::Image>().SetColor(isSubcategory ? _subBackgroundMaterial : _mainBackgroundMaterial);
  }

  Color _mainBackgroundMaterial;
  Color _subBackgroundMaterial;
};
COMPONENT(AffiliateBackgroundCategoryMaterialView)

// Without a picture its row leaves no room for one.
class AffiliateDisplayPictureView : public ViewOf<std::string> {
 public:
  // Show switches off this view's own object. A binding that lived only while the object is
  // enabled would then miss the path that should bring it back.
  AffiliateDisplayPictureView() : ViewOf("ImagePath", Bound::FromCreation) {}

 private:
  void Show(const std::string& path) override { Object()->SetActive(!path.empty()); }
};
COMPONENT(AffiliateDisplayPictureView)

class GaugeFillAmountView : public ViewOf<float> {
 public:
  GaugeFillAmountView() : ViewOf("GaugeFillAmountPercentage") {}

 private:
  void Show(const float& fill) override { Object()->Require<Engine::Image>().SetFill(fill); }
};
COMPONENT(GaugeFillAmountView)

class AffiliateCategoryArrowButtonView : public ViewOf<bool> {
 public:
  AffiliateCategoryArrowButtonView() : ViewOf("AffiliateChildrenShowed") {}

 private:
  static constexpr float Shift = 3;

  // Mirrored, it is turned half round its horizontal axis.
  void Show(const bool& isShowed) override {
    Engine::Rect& arrow = Engine::Rect::Of(*this);
    // Only the height changes, to 3 when unfolded and -3 when folded; x stays where the layout put
    // it.
    arrow.SetAnchoredPosition({arrow.AnchoredPosition().x, isShowed ? Shift : -Shift});
    arrow.SetScale({1, isShowed ? -1.f : 1.f, 1});
  }
};
COMPONENT(AffiliateCategoryArrowButtonView)

// ---------------------------------------------------------------- The list

// Whether a category is unfolded stands in its row alone: a new tree comes folded.
class AffiliateAdapter : public RidiridoRV::MultiViewTypeAdapter {
 public:
  // Rows are found again by StableId, not by position, since folding shifts the positions. Ids
  // must therefore be unique in the whole list: FindRow stops at the first match.
  bool HasStableIds() const override { return true; }
  FIELDS(AffiliateAdapter, MultiViewTypeAdapter)

 private:
  using Category = AffiliateAdapterData::Category;
  static constexpr int NoRow = -1;

  // The list changes for two reasons: a new tree from the model holder, which rebuilds it, and a
  // click on a category, which edits the rows below it. Both subscriptions end with the adapter's
  // lifetime.
  void OnCreated() override {
    GetModelObservable<AffiliateAdapterData>(this) |
        Subscribe(Lifetime(), [this](const Ptr<AffiliateAdapterData>& data) { OnDataChanged(data); });
    _childrenSwitched | Subscribe(Lifetime(), [this](const Category& category) { OnChildrenSwitch(category); });
  }

  void OnDataChanged(const Ptr<AffiliateAdapterData>& data) {
    Clear();
    // RefreshData sets an empty model when the hub changes, and the list then stays empty until
    // the next tree.
    if (!data) return;
    // Only the top categories get rows here. What lies below them is inserted when they are
    // clicked.
    for (const Category& category : data->AffiliateCategories()) InsertRow(Count(), RowOf(category));
  }

  AffiliateCategoryViewModel RowOf(const Category& category) {
    AffiliateCategoryViewModel row = Bind(*category);
    if (row.HasChildren) row.ClickAction = GetClickAction(category);
    return row;
  }
  Action GetClickAction(const Category& category) {
    // The category is captured by copy, so the action doesn't hang on a reference into the tree's
    // vector.
    return [this, category] { _childrenSwitched.Next(category); };
  }

  // Folds or unfolds one category. The row is replaced by a switched copy under the same id, and
  // then the rows below it are removed or inserted.
  void OnChildrenSwitch(const Category& category) {
    const int index = FindRow(category->StableId);
    // No row is found if the category has left the list since the click, and then nothing happens.
    const auto row = index == NoRow ? nullptr : GetItemAt(index).As<AffiliateCategoryViewModel>();
    if (!row) return;
    AffiliateCategoryViewModel switched = *row;
    switched.AffiliateChildrenShowed = !row->AffiliateChildrenShowed;
    Set(index, ToItem(std::move(switched)));
    // Here row is still the model from before the click: true means that the category was open and
    // has to be folded now.
    if (row->AffiliateChildrenShowed) {
      RemoveChildren(*category);
    } else {
      // Both calls insert directly below the category, so the elements, which come second, end up
      // above the subcategories. With the category at 2, subcategories A and B go to 3 and 4;
      // elements X and Y then take 3 and 5 with a separator at 4, and push A and B to 6 and 7.
      InsertSubCategories(index, category->Categories);
      InsertElements(index, category->Elements);
    }
    // The index still holds, as the rows of the children all lie below the category.
    AnimateToPosition(index);
  }

  void InsertSubCategories(int index, const std::vector<Category>& categories) {
    for (const Category& category : categories) {
      AffiliateCategoryViewModel row = RowOf(category);
      // A category below another is marked only if it can be unfolded itself; one without children
      // keeps the main background.
      row.AffiliateIsSubcategory = row.HasChildren;
      InsertRow(++index, std::move(row));
    }
  }
  void InsertElements(int index, const std::vector<AffiliateElement>& elements) {
    for (const AffiliateElement& element : elements) {
      // Compares addresses to skip the first element, so separators stand only between elements:
      // three elements give five rows.
      if (&element != &elements.front()) {
        InsertRow(++index, AffiliateSeparatorViewModel{AffiliateExtensions::GetSeparatorStableId(element)});
      }
      std::visit([&](const auto& model) { InsertRow(++index, Bind(model)); }, element);
    }
  }

  // Takes away all that is shown below a category, at any depth, but leaves its own row. It goes
  // through the tree and looks each row up by id, because the positions move with every removal.
  void RemoveChildren(const AffiliateCategoryModel& category) {
    for (const AffiliateElement& element : category.Elements) {
      RemoveRow(AffiliateExtensions::GetStableId(element));
      // The first element has no separator; RemoveRow passes over ids that aren't listed.
      RemoveRow(AffiliateExtensions::GetSeparatorStableId(element));
    }
    for (const Category& below : category.Categories) {
      // A category without a row has nothing shown below it either, so the whole branch can be
      // skipped.
      if (FindRow(below->StableId) == NoRow) continue;
      // The children go before their category. If it was folded, the calls find no rows and do
      // nothing.
      RemoveChildren(*below);
      RemoveRow(below->StableId);
    }
  }

  // Scrolls to the clicked category at the end of a frame, when the row changes of this click have
  // been made.
  void AnimateToPosition(int index) {
    _disposable.Set(Timer(EndOfFrames(1)) |
                    Subscribe(Lifetime(), [this, index] { RecyclerView()->ScrollToPosition(index); }));
  }

  template <class Row>
  static RidiridoRV::TypedItem ToItem(Row row) {
    // The view type comes from the row's own type, so the number and the model behind it can't
    // disagree.
    return {static_cast<std::uint32_t>(Row::ViewType), Make<Row>(std::move(row))};
  }
  template <class Row>
  void InsertRow(int index, Row row) {
    _items.Insert(static_cast<std::size_t>(index), ToItem(std::move(row)));
  }
  // Searches from the top, in time that grows with the list, and gives NoRow for an unknown id.
  int FindRow(const std::string& stableId) const {
    for (int index = 0; index < Count(); ++index) {
      if (GetStableId(index) == stableId) return index;
    }
    return NoRow;
  }
  void RemoveRow(const std::string& stableId) {
    if (const int index = FindRow(stableId); index != NoRow) RemoveAt(index);
  }

  // Carries the clicks from the rows to OnChildrenSwitch.
  Subject<Category> _childrenSwitched;
  LifetimeSlot _disposable;  // the scroll that is still to come
};
COMPONENT(AffiliateAdapter)

}  // namespace
