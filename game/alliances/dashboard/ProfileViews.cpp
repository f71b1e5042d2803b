// What shows an alliance's profile, in a row, in its details and on the own alliance's tab.
#include "engine/assets/Layout.h"
#include "engine/ui/Slider.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/Selections.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/Pictures.h"
#include "game/ui/views/StandardTexts.h"
#include "game/world/DUVContainer.h"

namespace {

using APIJSON::DUV_WORLD::Territory;
using Models::Alliance::AlliancesCountryCluster;
using Clusters = ReadOnlyCollection<Ptr<AlliancesCountryCluster>>;

// ---------------------------------------------------------------- Holders

class AlliancesProfileDataHolderSetter : public Component {
  // A null selection is filtered out, so the holder keeps the last profile while nothing is
  // selected, and the views bound to it keep their content.
  void OnStart() override {
    TheStore<SelectedAlliance>().Observable() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& profile) { Object()->Require<ModelHolder>().SetModel(profile); });
  }
};
COMPONENT(AlliancesProfileDataHolderSetter)

class MyAllianceProfileDataHolderSetter : public Component {
  // The holder is filled again whenever the property publishes another profile, so the views below
  // need not know whether they show the own alliance or a selected one.
  void OnStart() override {
    TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& profile) { Object()->Require<ModelHolder>().SetModel(profile); });
  }
};
COMPONENT(MyAllianceProfileDataHolderSetter)

// ---------------------------------------------------------------- The figures of a country

// The cluster of that territory or none, whenever the list has some. While it is fetched it has none.
Observable<Ptr<AlliancesCountryCluster>> ClusterOf(int territoryId, const Observable<Clusters>& asked) {
  // SwitchMap drops the changes of a former list when another arrives, and LastOfFrame lets a list
  // that is filled step by step count once per frame. An empty list yields nothing, so a caller
  // with Take(1) goes on waiting. Once there are clusters for territories 3 and 7, asking for 7
  // gives its cluster and asking for 9 gives null, which means unknown and not pending.
  return asked | SwitchMap([](const Clusters& clusters) { return ObserveCollectionChanges(clusters); }) |
         LastOfFrame() | Where([](const Clusters& clusters) { return !clusters.Empty(); }) |
         Map([territoryId](const Clusters& clusters) {
           const auto found =
               std::ranges::find_if(clusters, [=](const auto& one) { return one->TerritoryId == territoryId; });
           return found == clusters.end() ? nullptr : *found;
         });
}

// Completes the own alliance with the figures of its headquarters, again when they move.
class MyAllianceRefreshCountryClusterProxy : public Component {
  // A missing territory becomes -1, so that an alliance without headquarters passes through the
  // same chain. SwitchMap abandons a lookup still pending for the former territory, which could
  // otherwise complete the alliance with the wrong figures.
  void OnStart() override {
    auto& own = TheStore<AlliancesMyAllianceDataScriptable>();
    own.MyAllianceProperty() | NotNull() |
        Map([](const auto& alliance) { return alliance->Territory ? alliance->Territory->id : -1; }) | Distinct() |
        SwitchMap([](int territoryId) {
          // Take(1) ends the lookup at its first answer. Refreshing the alliance on later changes
          // of the list would be work that nothing here asks for, since the territory is what
          // starts a new lookup.
          return ClusterOf(territoryId, TheStore<CountriesClusterContainer>().GetValue(false)) | Take(1);
        }) |
        Subscribe(
            EnabledLifetime(), [&own](const auto& cluster) { own.RefreshCountryCluster(cluster); }, &LogSilentError);
  }
};
COMPONENT(MyAllianceRefreshCountryClusterProxy)

class TaxCoefficientPercentageTextView : public ViewOf<Territory> {
 public:
  TaxCoefficientPercentageTextView() : ViewOf("Territory") {}

 private:
  void Show(const Territory& territory) override {
    // Defer asks the store at the time of subscription, so each Show starts from its current
    // state. The request also waits for the canvas, which spares the work for a text that is not
    // on view yet.
    const auto clusters = Defer([] { return TheStore<CountriesClusterContainer>().GetCacheThenValue(); });
    // Holding the lookup in the slot lets a new territory replace the one before it. An unknown
    // cluster is written as a coefficient of 0.
    _lookUp.Set(ClusterOf(territory.id, clusters | WaitForCanvasActivation()) | Take(1) |
                Subscribe(
                    EnabledLifetime(), [this](const auto& cluster) { Write(cluster ? cluster->TaxCoef : 0); },
                    &LogSilentError));
  }
  void ShowMissing() override {
    // The pending lookup has to go first, or its late answer would overwrite the 0 written here
    // with the figure of a territory no longer shown.
    _lookUp.Clear();
    Write(0);
  }
  void Write(float coefficient) {
    Object()->Require<Engine::Label>().SetText(AlliancesExtensions::GetTaxCoeffText(coefficient));
  }

  LifetimeSlot _lookUp;
};
COMPONENT(TaxCoefficientPercentageTextView)

// ---------------------------------------------------------------- Texts

std::string WriteAcronymAndName(const std::pair<std::string, std::string>& names) {
  // The acronym stays on the first line with the dash, and the name starts the second: "ABC" and
  // "Sky" give "ABC -" above "Sky".
  return names.first + " -\n" + names.second;
}

std::string WriteRanking(int rank) { return AlliancesExtensions::GetRankingText(rank); }

std::string WriteTerritoryAndCountry(const Territory* territory) {
  // The pointer may be null, unlike the other values written here, and then the common text for a
  // missing value is used.
  if (!territory) return std::string(ViewRelatedExtensions::NAView);
  // The last parent is taken as the country. HaveParents is asked first because back() on an empty
  // list is undefined. If the container finds no such territory, the name stands alone.
  const Ptr<Territory> country =
      territory->HaveParents() ? Single<DUVContainer>().GetTerritoryWithId(territory->Parents().back()) : nullptr;
  return country ? territory->Name() + " - " + country->Name() : territory->Name();
}

std::string WriteHeadquarters(int airportId) {
  const auto airport = Single<DUVContainer>().GetAirportWithId(airportId);
  // An id that the container does not know gives an empty text, not a half-filled one with a lone
  // dash.
  return airport ? airport->IATA() + " - " + airport->City() : "";
}

std::string WriteDescription(const Vudide::LocalizedString& description) {
  // A description of nothing but blanks counts as missing too, and gets the translated notice.
  return IsBlank(description.ToString()) ? Translation("Alliances/Profile/NoDescription") : description.ToString();
}

// These views need no class of their own. A line names the view for layouts, the class that
// displays it, the property of the model that it follows and, for texts, the function that turns
// the value into words. That function must therefore accept the type of the property.
VIEW("AlliancesDescriptionTextView", ShowText, "Description", Write<&WriteDescription>())
VIEW("AlliancesProfileFlagRawImageView", DisplayRawImageFromURLView, "FlagPath")
VIEW("AlliancesProfileAcronymAndNameTextView", ShowText, "AcronymAndName", Write<&WriteAcronymAndName>())
VIEW("AlliancesProfileRankingTextView", ShowText, "Rank", Write<&WriteRanking>())
VIEW("AlliancesProfileTerritoryNameCompositionTextView", ShowText, "Territory", Write<&WriteTerritoryAndCountry>())
VIEW("AlliancesHeadquartersTextView", ShowText, "AirportID", Write<&WriteHeadquarters>())
VIEW("AlliancesHarmonyRatioTextView", ShowText, "HarmonyRatio", Write<&AlliancesExtensions::GetTruncatedRatioText>())
VIEW("AlliancesProfileCoefficientHarmonyRouteTextView", ShowText, "HarmonyRatio",
     Write<&AlliancesExtensions::GetTruncatedRatioText>())

class AlliancesProfileVisibilityTextView : public ViewOf<bool> {
 public:
  AlliancesProfileVisibilityTextView() : ViewOf("IsPublic") {}
  FIELDS(AlliancesProfileVisibilityTextView, View, _publicText, _privateText)

 private:
  void Show(const bool& isPublic) override {
    // Both keys are listed in FIELDS, so a layout can give other wordings without a new class.
    // They are translation keys and not finished texts.
    Object()->Require<Engine::Label>().SetText(Translation(isPublic ? _publicText : _privateText));
  }

  std::string _publicText = "Alliances/Visibility/Public";
  std::string _privateText = "Alliances/Visibility/Private";
};
COMPONENT(AlliancesProfileVisibilityTextView)

class AlliancesProfileRankingDeltaTextView : public ViewOf<int> {
 public:
  AlliancesProfileRankingDeltaTextView() : ViewOf("ChangeRank") {}

 private:
  void Show(const int& change) override {
    auto& label = Object()->Require<Engine::Label>();
    // An unchanged rank clears the text, which matters because the same label may still carry the
    // arrow of an earlier value.
    if (change == 0) return label.SetText("");
    const Color color = change > 0 ? CVColors::PositiveGreenColor : CVColors::NegativeRedColor;
    const std::string_view arrow = change > 0 ? EmojiConstants::ArrowUp : EmojiConstants::ArrowDown;
    label.SetColor(color);
    // The number keeps its own sign: -3 gives "-3" with a red arrow down, 3 gives "3" with a green
    // arrow up and no plus. The arrow is coloured separately from the label.
    label.SetText(Format("{0} {1}", change, EmojiConstants::WithEmojiColor(arrow, color)));
  }
};
COMPONENT(AlliancesProfileRankingDeltaTextView)

// ---------------------------------------------------------------- Members, out of the limit

// It waits for the configuration.
class MembersOfLimitView : public ViewOf<Models::AlliancesMembersCount> {
 public:
  MembersOfLimitView() : ViewOf("MembersCount") {}

 private:
  virtual void ShowMembers(const Models::AlliancesMembersCount& members, int limit) = 0;
  void Show(const Models::AlliancesMembersCount& members) final {
    // The count is captured by the subscription, so it must be replaced with every new count.
    // Otherwise a later configuration would bring an old count back. Once a limit is known, a
    // change of it redraws the view with the same members.
    _limits.Set(
        TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull() |
        Subscribe(EnabledLifetime(), [=, this](const auto& config) { ShowMembers(members, config->membersLimit); }));
  }

  LifetimeSlot _limits;
};

class MembersFractionTextView : public MembersOfLimitView {
 public:
  // One class serves three registered views, which differ in this argument alone. A further
  // wording needs a value here, a branch in ShowMembers and a VIEW line below.
  enum class Wording { Bare, WithPicture, WithPictureAndWord };
  explicit MembersFractionTextView(Wording wording = Wording::Bare) : _wording(wording) {}

 private:
  void ShowMembers(const Models::AlliancesMembersCount& members, int limit) override {
    std::string text = ViewRelatedExtensions::ToStandardMembersCountFractionView(members, limit);
    // The fraction is built the same way for all three wordings. Here it is wrapped together with
    // the picture, while the longer form below puts the translated word between the two.
    if (_wording == Wording::WithPicture) text = EmojiConstants::WithEmoji(text, EmojiConstants::People);
    if (_wording == Wording::WithPictureAndWord) {
      text = Format("{0} {1} {2}", EmojiConstants::People, Translation("Alliances/Profile/Members"), text);
    }
    Object()->Require<Engine::Label>().SetText(text);
  }

  Wording _wording;
};
VIEW("AlliancesMembersCountFractionWithoutEmojiTextView", MembersFractionTextView,
     MembersFractionTextView::Wording::Bare)
VIEW("AlliancesMembersCountFractionTextView", MembersFractionTextView, MembersFractionTextView::Wording::WithPicture)
VIEW("AlliancesMembersCountFractionComplexTextView", MembersFractionTextView,
     MembersFractionTextView::Wording::WithPictureAndWord)

float ShareOf(int part, int whole) { return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0; }

class AlliancesMembersGaugeView : public MembersOfLimitView {
  void ShowMembers(const Models::AlliancesMembersCount& members, int limit) override {
    // The gauge gets a share and not a count: 12 members of 48 give 0.25. A limit of 0 gives 0
    // instead of a division by zero, and a count above the limit gives more than 1, as ShareOf
    // does not cap it.
    Object()->Require<Engine::Gauge>().SetValue(ShareOf(members.Count, limit));
  }
};
COMPONENT(AlliancesMembersGaugeView)

class AlliancesHarmonyGaugeView : public ViewOf<float> {
 public:
  AlliancesHarmonyGaugeView() : ViewOf("HarmonyRatio") {}

 private:
  void Show(const float& harmony) override { Object()->Require<Engine::Gauge>().SetValue(harmony); }
};
COMPONENT(AlliancesHarmonyGaugeView)

// ---------------------------------------------------------------- Backgrounds

class OwnBackgroundView : public ViewOf<bool> {
 public:
  using ViewOf::ViewOf;
  FIELDS(OwnBackgroundView, View, _materialStyle)

 private:
  void Show(const bool& isOwn) override {
    // The reference binds to the style set in the layout or to the store's, without a copy. The
    // flag comes from whichever property the VIEW line names, so one class serves both
    // backgrounds.
    const auto& style = _materialStyle ? *_materialStyle : TheStore<AlliancesMaterialStyleScriptable>();
    Object()->Require<Engine::Image>().SetColor(style.Background(isOwn));
  }

  Ref<AlliancesMaterialStyleScriptable> _materialStyle;  // none: the usual one
};
VIEW("AlliancesProfileBackgroundImageView", OwnBackgroundView, "IsAirlineAlliance")
VIEW("AlliancesBackgroundSwitcherMaterialView", OwnBackgroundView, "UseSpecialBackground")

// ---------------------------------------------------------------- Bonuses

class AllianceBonusRow : public Component {
 public:
  void Show(const Models::Service& bonus) {
    namespace Caract = ServicesConstants::Caract;
    // Characteristics is dereferenced unchecked, so a caller must pass a bonus that has it.
    // AlliancesBonusesView skips the others before it gets here. The key found here leads to both
    // the picture and the name.
    const std::string_view key = Caract::GetServicesKeyFrom(*bonus.Characteristics);
    _symbol->SetSprite(Engine::FindSprite(Caract::GetPictoFromCaract(key)));
    _name->SetText(Translation(Caract::GetTranslationKey(key)));
    _fraction->SetText(Format("{0}/{1}", bonus.Value, bonus.Max));
    // The gauge uses the same two numbers as the text, so 3/4 stands beside a gauge at 0.75. A Max
    // of 0 leaves it at 0.
    _gauge->SetValue(ShareOf(bonus.Value, bonus.Max));
  }
  FIELDS(AllianceBonusRow, Component, _symbol, _name, _fraction, _gauge)

 private:
  Ref<Engine::Image> _symbol;
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _fraction;
  Ref<Engine::Gauge> _gauge;
};
COMPONENT(AllianceBonusRow)

// A row for each bonus that the client knows.
class AlliancesBonusesView : public ViewOf<Models::Services> {
 public:
  AlliancesBonusesView() : ViewOf("Services") {}
  FIELDS(AlliancesBonusesView, View, _row, _none)

 private:
  void Show(const Models::Services& bonuses) override {
    // Counts the rows used so far and is also the index of the next one. It never exceeds the size
    // of _rows, because a row is added exactly when the two are equal.
    std::size_t shown = 0;
    for (const Models::Service& bonus : bonuses.ServiceList) {
      if (!bonus.Characteristics) continue;
      if (shown == _rows.size()) _rows.emplace_back(Engine::Copy(*_row, Object()));
      _rows[shown++]->Show(bonus);
    }
    // Rows are kept for reuse. After four bonuses, a profile with two fills rows 0 and 1 and hides
    // 2 and 3; a later one with three turns row 2 on again.
    for (std::size_t i = 0; i < _rows.size(); ++i) _rows[i]->Object()->SetActive(i < shown);
    _none->SetActive(shown == 0);
  }

  // Serves as the pattern for copies and is not itself kept in _rows, so the loops above do not
  // fill or hide it.
  Ref<AllianceBonusRow> _row;
  Ref<Engine::Object> _none;
  std::vector<Ref<AllianceBonusRow>> _rows;
};
COMPONENT(AlliancesBonusesView)

}  // namespace
