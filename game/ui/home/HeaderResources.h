#pragma once

#include <optional>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/world/ResourcesContainer.h"

// One of the player's balances in a header. It slides up and away while its currency is hidden.
class ResourceView : public Component {
 public:
  static constexpr Vector3 HidingVector{0, 140, 0};

  virtual void Display() { SlideTo(0); }
  virtual void Hide() { SlideTo(HidingVector.y); }
  Vector3 IconPosition() const { return _iconTransform->Position(); }  // on the screen
  Engine::Button* AddButton() const { return _addButton.Get(); }

  FIELDS(ResourceView, Component, _content, _iconTransform, _currencyType, _addButton)

 protected:
  void OnCreated() override;
  void OnStart() override;

 private:
  void SlideTo(float height);

  Ref<Engine::Rect> _content;  // that slides
  Ref<Engine::Rect> _iconTransform;
  CurrencyType _currencyType = CurrencyType::None;
  Ref<Engine::Button> _addButton;
  Vector2 _place;
  Engine::Tween _slide;
};

// Those of the home page, for whoever points at them or locks their buttons.
class RazezurudResourcesViewAccessor : public Component {
 public:
  static RazezurudResourcesViewAccessor* Instance() {
    return SceneSingle<RazezurudResourcesViewAccessor>::Registered();
  }

  ResourceView& GetResourceView(CurrencyType type) const;  // throws std::invalid_argument for one that isn't there
  Engine::Button* GetAddButton(CurrencyType type) const { return GetResourceView(type).AddButton(); }
  Vector3 GetIconPosition(CurrencyType type) const { return GetResourceView(type).IconPosition(); }

  FIELDS(RazezurudResourcesViewAccessor, Component, _zuRedod, _dollars, _researchDollars, _travelCards)

 protected:
  void OnCreated() override;

 private:
  Ref<ResourceView> _zuRedod;
  Ref<ResourceView> _dollars;
  Ref<ResourceView> _researchDollars;
  Ref<ResourceView> _travelCards;
};

// Where a header has the symbols of its currencies: what the player earns flies there.
class HeaderResourcesPositionHolder : public Component {
 public:
  ResourceView* GetResourceView(CurrencyType type) const;  // null, and a warning, for one that it doesn't show
  std::optional<Vector3> GetIconPosition(CurrencyType type) const;

  FIELDS(HeaderResourcesPositionHolder, Component, _zuRedod, _dollars, _researchDollars, _travelCards, _allianceDollars)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<ResourceView> _zuRedod;
  Ref<ResourceView> _dollars;
  Ref<ResourceView> _researchDollars;
  Ref<ResourceView> _travelCards;
  Ref<ResourceView> _allianceDollars;
};

// The headers that are open: Single<HeaderResourcesPositionManager>(). The one in front answers.
class HeaderResourcesPositionManager {
 public:
  void Push(HeaderResourcesPositionHolder& holder) { _headerResourcesPositionHolders.push_back(&holder); }
  void Pop(const HeaderResourcesPositionHolder& holder);
  std::optional<Vector3> GetIconPosition(CurrencyType type) const;
  bool Contains(CurrencyType type) const;

 private:
  HeaderResourcesPositionHolder* InFront() const;

  std::vector<Ref<HeaderResourcesPositionHolder>> _headerResourcesPositionHolders;
};
