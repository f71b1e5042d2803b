#pragma once

#include <optional>

#include "engine/assets/Asset.h"
#include "engine/ui/Rect.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/utils/Components.h"

namespace Tooltips {

// The model of a tooltip, which the views in its layout show.
class ITooltip {
 public:
  virtual ~ITooltip() = default;
  virtual const Object& TooltipSceneObjectModel() const = 0;
  // Inside which it stays, in design units from the screen's lower left corner.
  virtual std::optional<Rectangle> BoundingRect() const { return std::nullopt; }
};

// Such a model of any class, or none. A model with the entry "Tooltip" of this type has it shown by OpenTooltipButton.
struct TooltipView {
  TooltipView() = default;
  template <std::derived_from<ITooltip> T>
  TooltipView(const Ptr<T>& view) : tooltip(view), model(view) {}
  bool operator==(const TooltipView& other) const { return tooltip == other.tooltip; }

  Ptr<const ITooltip> tooltip;
  AnyModel model;
};

class TooltipsModelsScriptable : public DataAssetSingleton<TooltipsModelsScriptable> {
 public:
  static constexpr const char* AssetPath = "ui/inputs/tooltips";

  const Object& Aircraft() const { return *_aircraftTooltip; }
  const Object& Bonus() const { return *_bonusTooltip; }
  const Object& Generic() const { return *_genericTooltip; }  // Title, TooltipText, ImagePath, TextColor, LayoutSprite

  FIELDS(TooltipsModelsScriptable, Engine::Asset, _aircraftTooltip, _bonusTooltip, _genericTooltip)

 private:
  Ref<Object> _aircraftTooltip;
  Ref<Object> _bonusTooltip;
  Ref<Object> _genericTooltip;
};

class ITooltipCloser {
 public:
  virtual Observable<Unit> OnClose() const = 0;
  virtual void Close() = 0;

 protected:
  ~ITooltipCloser() = default;
};

// One at a time, beside what was tapped. The next tap closes it, and so do the back key and a drag of the list below.
namespace TooltipManager {

void Show(const TooltipView& tooltipView, Object* clickSourceObject);
bool Close();  // whether there was one
ModelHolder* Current();
Observable<std::pair<Object*, Object*>> OnOpen();  // the tooltip, and what was tapped

}  // namespace TooltipManager

}  // namespace Tooltips
