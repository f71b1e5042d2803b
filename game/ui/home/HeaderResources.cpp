/*
 * Shows the player's balances in headers and tells where their icons are. ResourceView slides with
 * the visibility of its currency, while CurrencyUpdaterView writes the amount and shakes when an
 * update starts. Headers enter the position manager when enabled and leave it when disabled, and
 * the last one to enter answers questions about icons. The accessor of the home page throws for a
 * currency it lacks, whereas a holder warns and returns null.
 */
#include "game/ui/home/HeaderResources.h"

#include <stdexcept>

#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/EnumDescription.h"

COMPONENT(ResourceView)
COMPONENT(RazezurudResourcesViewAccessor)
COMPONENT(HeaderResourcesPositionHolder)

// ---------------------------------------------------------------- One balance

void ResourceView::OnCreated() { _place = _content->AnchoredPosition(); }

void ResourceView::OnStart() {
  // A view without a currency stays where it is, as nothing tells it to slide.
  if (_currencyType == CurrencyType::None) return;
  Single<ResourcesContainer>().GetCurrency(_currencyType).VisibilityProperty() |
      Subscribe(Lifetime(), [this](bool isVisible) { isVisible ? Display() : Hide(); });
}

// The goal is counted from the place noted in OnCreated, not from where the content is now. A
// slide broken off halfway therefore doesn't shift the next one: height 140 ends 140 from that
// place, and 0 ends on it.
void ResourceView::SlideTo(float height) {
  _slide.Kill();
  _slide = MoveAnchoredTo(*_content, _place + Vector2(0, height), 0.25);
}

namespace {

// Counts up and down, and shakes meanwhile.
class CurrencyUpdaterView : public Component {
  CurrencyType _type = CurrencyType::None;
  FIELDS(CurrencyUpdaterView, Component, _type)

  void OnCreated() override {
    // Without a currency nothing is subscribed, so the label keeps the text it has.
    if (_type == CurrencyType::None) return Logs::Error.Error().Write("A balance without a currency");
    const CurrencyResource& currency = Single<ResourcesContainer>().GetCurrency(_type);
    currency.Displayed() | Subscribe(Lifetime(), [this](std::int64_t value) { Show(value); });
    // The amount is the same after a change of language, but its wording may not be, so it is
    // written again.
    Single<Texts>().LanguageChanges() |
        Subscribe(Lifetime(), [this, &currency] { Show(currency.Displayed().Value()); });
    currency.UpdateEvents() | Where([](auto event) { return event == CurrencyResource::UpdateEvent::Start; }) |
        Subscribe(Lifetime(), [this] { Shake(); });
  }
  // Tries the full wording first and falls back to the shorter format if the label cuts it. The
  // layout must be rebuilt before Cut() is asked, or the answer could belong to the old text.
  void Show(std::int64_t value) {
    auto& label = Object()->Require<Engine::Label>();
    const auto amount = static_cast<double>(value);
    label.SetText(Wording::Count(amount));
    label.Rect().RebuildLayout();  // it may grow with its text
    if (!label.Layout().Cut()) return;
    label.SetText(CVTools::FormatNumberWithSeparator(amount, {.minifyMds = true, .minifyMls = true}));
  }
  void Shake() {
    // A shake under way isn't joined by a second one on the same scale. At the end the scale is
    // put back to exactly 1.
    if (_scaleTween) return;
    Engine::Rect& rect = Engine::Rect::Of(*this);
    _scaleTween = ShakeScale(rect, {0.3f, 0.3f, 0.3f}, 1, 20).OnEnd([&rect] { rect.SetScale(1); });
  }

  Engine::Tween _scaleTween;
};
COMPONENT(CurrencyUpdaterView)

// Its name on the newer screens.
class CurrencyView : public CurrencyUpdaterView {};
COMPONENT(CurrencyView)

}  // namespace

// ---------------------------------------------------------------- Those of the home page

void RazezurudResourcesViewAccessor::OnCreated() {
  SceneSingle<RazezurudResourcesViewAccessor>::Register(this, Engine::Wins::Latest);
}

ResourceView& RazezurudResourcesViewAccessor::GetResourceView(CurrencyType type) const {
  switch (type) {
    case CurrencyType::Dollars: return *_dollars;
    case CurrencyType::ResearchDollars: return *_researchDollars;
    case CurrencyType::ZURedod: return *_zuRedod;
    case CurrencyType::TravelCards: return *_travelCards;
    // A currency added to the enum ends here until it gets a view and a case above.
    default: throw std::invalid_argument(Format("No resource view for type {0}", CVTools::GetEnumDescription(type)));
  }
}

// ---------------------------------------------------------------- Where the symbols are

void HeaderResourcesPositionHolder::OnEnabled() { Single<HeaderResourcesPositionManager>().Push(*this); }
void HeaderResourcesPositionHolder::OnDisabled() { Single<HeaderResourcesPositionManager>().Pop(*this); }

ResourceView* HeaderResourcesPositionHolder::GetResourceView(CurrencyType type) const {
  switch (type) {
    case CurrencyType::Dollars: return _dollars.Get();
    case CurrencyType::ResearchDollars: return _researchDollars.Get();
    case CurrencyType::ZURedod: return _zuRedod.Get();
    case CurrencyType::TravelCards: return _travelCards.Get();
    case CurrencyType::AllianceDollars: return _allianceDollars.Get();
    default:
      Logs::Warning.Warning().Write(Format("Header currency {0} not contain {1} currency position", Object()->Name(),
                                           CVTools::GetEnumDescription(type)));
      return nullptr;
  }
}

std::optional<Vector3> HeaderResourcesPositionHolder::GetIconPosition(CurrencyType type) const {
  // The missing view has been logged by GetResourceView, so an empty result is enough here.
  const ResourceView* view = GetResourceView(type);
  return view ? std::optional(view->IconPosition()) : std::nullopt;
}

void HeaderResourcesPositionManager::Pop(const HeaderResourcesPositionHolder& holder) {
  // Looks for the holder itself and not just at the end of the list, because headers may close in
  // another order than they opened.
  std::erase_if(_headerResourcesPositionHolders, [&holder](const auto& one) { return one.Get() == &holder; });
}

HeaderResourcesPositionHolder* HeaderResourcesPositionManager::InFront() const {
  // The back is the header enabled last. Those below aren't asked, even when the one in front
  // lacks the currency.
  if (!_headerResourcesPositionHolders.empty()) return _headerResourcesPositionHolders.back().Get();
  Logs::Error.Error().Write("No header with balances is open");
  return nullptr;
}

std::optional<Vector3> HeaderResourcesPositionManager::GetIconPosition(CurrencyType type) const {
  const HeaderResourcesPositionHolder* holder = InFront();
  return holder ? holder->GetIconPosition(type) : std::nullopt;
}
// The question isn't silent: no open header logs an error, and a currency that the header in front
// lacks logs a warning.
bool HeaderResourcesPositionManager::Contains(CurrencyType type) const {
  const HeaderResourcesPositionHolder* holder = InFront();
  return holder && holder->GetResourceView(type);
}
