/*
 * Binds components to reactive values: a subclass names its source and how to show it, and the
 * base classes subscribe. OnCreated or OnEnabled calls Subscribe, which hands the source to
 * Follow; Follow ties the subscription to a lifetime and passes the values on to UpdateComponent.
 * Subclasses that need something from their object must fetch it before they call the OnCreated of
 * their base, which may already subscribe.
 */
#pragma once

#include <cstddef>

#include "engine/ui/Graphic.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/reactive/Collections.h"

// Components that mirror a reactive value into the screen.

enum class DisposableLifecycleMode { AwakeDestroy, EnableDisable };

// What properties and collections have in common. It subscribes by itself when it is created, or each time it is
// enabled; with `delaySubscription` its owner calls Subscribe.
class ReactiveComponent : public Component {
 public:
  // As long as `componentToAddTo` lives or is enabled; this component itself when it is null.
  virtual Subscription Subscribe(Component* componentToAddTo = nullptr, const Action& doOnSubscribe = {},
                                 const Action& doOnUnsubscribe = {}) = 0;

  FIELDS(ReactiveComponent, Component, (DelaySubscription, "delaySubscription"))

 protected:
  // Decides both when the component subscribes by itself and which lifetime Follow takes, so the
  // two always fit together.
  virtual DisposableLifecycleMode DisposeLifecycle() const { return DisposableLifecycleMode::AwakeDestroy; }
  void OnCreated() override;
  void OnEnabled() override;

  template <class T, class F>
  Subscription Follow(const Observable<T>& source, Component* componentToAddTo, const Action& doOnSubscribe,
                      const Action& doOnUnsubscribe, F&& update) {
    Component& owner = componentToAddTo ? *componentToAddTo : *this;
    // With EnableDisable the subscription ends when the owner is disabled. OnEnabled makes a new
    // one each time, and with the longer lifetime they would pile up.
    Engine::Lifetime& lifetime =
        DisposeLifecycle() == DisposableLifecycleMode::EnableDisable ? owner.EnabledLifetime() : owner.Lifetime();
    return source | Engine::DoOnSubscribe([doOnSubscribe] { doOnSubscribe(); }) |
           Finally([doOnUnsubscribe] { doOnUnsubscribe(); }) | Engine::Subscribe(lifetime, std::forward<F>(update));
  }

  // Looked at only in OnCreated and OnEnabled; setting it later doesn't end a subscription.
  bool DelaySubscription = false;
};

template <class T>
class ComponentWithReactiveProperty : public ReactiveComponent {
 public:
  Subscription Subscribe(Component* componentToAddTo = nullptr, const Action& doOnSubscribe = {},
                         const Action& doOnUnsubscribe = {}) override {
    return Follow(PropertyToObserve(), componentToAddTo, doOnSubscribe, doOnUnsubscribe,
                  [self = Ref(this)](const T& value) {
                    // The subscription may hang on another component, which can outlive this one;
                    // updates are then dropped.
                    if (self) self->UpdateComponent(value);
                  });
  }

 protected:
  // Asked again at each Subscribe, so with EnableDisable it may name another property the next
  // time.
  virtual ReadOnlyProperty<T> PropertyToObserve() = 0;
  virtual void UpdateComponent(const T& value) = 0;
};

// Told the whole collection whenever its count changes.
template <class T>
class ComponentWithReactiveCollection : public ReactiveComponent {
 public:
  Subscription Subscribe(Component* componentToAddTo = nullptr, const Action& doOnSubscribe = {},
                         const Action& doOnUnsubscribe = {}) override {
    const ReadOnlyCollection<T> collection = CollectionToObserve();
    // The current count is put in front, so that the component is filled on subscribing and not
    // just at the first change. The number itself isn't used: the update reads the collection.
    return Follow(collection.ObserveCountChanged() | StartWith(collection.Count()), componentToAddTo, doOnSubscribe,
                  doOnUnsubscribe, [self = Ref(this), collection] {
                    if (self) self->UpdateComponent(collection);
                  });
  }

 protected:
  virtual ReadOnlyCollection<T> CollectionToObserve() = 0;
  virtual void UpdateComponent(const ReadOnlyCollection<T>& collection) = 0;
};

// Shows its canvas while the property is true.
class CanvasEnabler : public ComponentWithReactiveProperty<bool> {
 protected:
  void OnCreated() override;
  void UpdateComponent(const bool& activate) override;

 private:
  Ref<Engine::UICanvas> _canvas;
};

// On the label of its object.
template <class T>
class TextDisplayWithReactiveProperty : public ComponentWithReactiveProperty<T> {
 public:
  // Only to be used once OnCreated has found the label.
  Engine::Label& Text() const { return *_text; }

 protected:
  void OnCreated() override {
    // The label comes first, because the base class may subscribe and UpdateComponent may want to
    // write to it.
    _text = this->Object()->template Get<Engine::Label>();
    ComponentWithReactiveProperty<T>::OnCreated();
  }

 private:
  Ref<Engine::Label> _text;
};
// A second name for the same template, so both names give the same type.
template <class T>
using Text2DDisplayWithReactiveProperty = TextDisplayWithReactiveProperty<T>;

template <class T>
class TextDisplayWithReactiveCollection : public ComponentWithReactiveCollection<T> {
 public:
  Engine::Label& Text() const { return *_text; }

 protected:
  void OnCreated() override {
    // Before the base class, as for a single property: the first update comes with the
    // subscription.
    _text = this->Object()->template Get<Engine::Label>();
    ComponentWithReactiveCollection<T>::OnCreated();
  }

 private:
  Ref<Engine::Label> _text;
};
