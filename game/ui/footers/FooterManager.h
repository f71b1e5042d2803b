#pragma once

#include <utility>
#include <vector>

#include "game/foundation/Engine.h"

// A control of a footer that is made in code. Whenever one changes, all that are shown filter, so they always combine.
class IFooterButton {
 public:
  virtual ~IFooterButton() = default;
  virtual Engine::Object* SceneObject() const = 0;
  virtual void DoFilter() = 0;  // applies its choice to the screen's data
  virtual void SetOnBeforeFilters(Action action) = 0;
  virtual void SetOnAfterFilters(Action action) = 0;
  virtual void SelectItem() = 0;  // starts a pass, as a choice of the player does

  void SetWidth(int width);  // a crowded row gives it less
  int Width() const;
  void SetVisible(bool isVisible) { SceneObject()->SetActive(isVisible); }
};

// On the row of those controls: knows the ones that are shown.
class FooterManager : public Component {
 public:
  static FooterManager* Instance() { return SceneSingle<FooterManager>::Get(); }

  void RegisterAsActive(IFooterButton& button) { _activeButtons.emplace_back(&button); }
  void UnregisterAsActive(IFooterButton& button) { std::erase(_activeButtons, Ref(&button)); }
  void OnFilters();
  void RefreshButtonPositions();  // now; at the end of the frame the row does it by itself

  FIELDS(FooterManager, Component)

 protected:
  void OnCreated() override { SceneSingle<FooterManager>::Register(this, Wins::Latest); }

 private:
  std::vector<Ref<IFooterButton>> _activeButtons;
};

// Makes a component such a control.
template <class Base>
class FooterControl : public Base, public IFooterButton {
 public:
  Engine::Object* SceneObject() const override { return this->Object(); }
  void SetOnBeforeFilters(Action action) override { _onBeforeFilters = std::move(action); }
  void SetOnAfterFilters(Action action) override { _onAfterFilters = std::move(action); }
  void SelectItem() override { ClickActions(); }

  FIELDS(FooterControl, Base)

 protected:
  void OnEnabled() override {
    Base::OnEnabled();
    _manager = FooterManager::Instance();
    _manager->RegisterAsActive(*this);
  }
  void OnDisabled() override {
    Base::OnDisabled();
    if (_manager) _manager->UnregisterAsActive(*this);
  }

  // One pass.
  void ClickActions() {
    _onBeforeFilters();
    if (FooterManager* manager = FooterManager::Instance()) manager->OnFilters();
    _onAfterFilters();
  }

 private:
  Ref<FooterManager> _manager;
  Action _onBeforeFilters;
  Action _onAfterFilters;
};
