// The gazette: the day's article, to which the player answers once, and the bonuses that come of such answers.
#include <algorithm>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/NewsCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Wording.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/services/AudioManager.h"
#include "game/services/OneSignalHelper.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/home/SideOverlay.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/rewards/RewardPopupManager.h"

namespace {

namespace GAZETTE = APIJSON::GAZETTE;

namespace ReactionsType {
// Compared with the type of the chosen reaction, to pick the currency that flies after an answer.
// They have to match the server's spelling exactly.
constexpr const char* Dollars = "airlineDollars";
constexpr const char* RDollars = "airlineResearchDollars";
}  // namespace ReactionsType

// The frame of a picture that the server hasn't got stays empty.
void ShowServerPicture(Engine::RawImage& frame, const std::string& path) {
  // Set in both directions because a frame can be filled again: one that was off for an empty path
  // must come back for the next picture, and an old picture must not stay under a new text.
  frame.SetEnabled(!path.empty());
  if (!path.empty()) ImageStorageExtensions::DisplayImageFromUrl(path, frame);
}

void RemoveRows(const Engine::Object& table) {
  // Goes through a copy of the list of children, since destroying a row may change the list while
  // the loop is on it.
  for (Engine::Object* row : std::vector(table.Children())) row->Destroy();
}

// ---------------------------------------------------------------- The bonuses

class GazetteBonus : public Component {
 public:
  // Of a category the first item says what it is about, and each of them what it brings.
  void SetContent(const GAZETTE::GazetteBonuses& bonuses, bool isLast) {
    // The details become one label with a line for each item, so three items give three lines. The
    // symbol of the research currency is swapped for the tag of its icon: "+5 R$" becomes "+5
    // :rdollars:".
    std::vector<std::string> details;
    for (const GAZETTE::GazetteBonus& bonus : bonuses.bonusList) {
      details.push_back(ReplaceAll(bonus.detail, "R$", ":rdollars:"));
    }
    ShowServerPicture(*_bonusImage, bonuses.image);
    // Needs at least one item, as front() of an empty list is undefined. FillBonusTable drops
    // empty categories before it comes to this.
    _bonusElementsText->SetText(bonuses.bonusList.front().element);
    _bonusDetailsText->SetText(Join(details, "\n"));
    // The line separates a row from the next, so the last row goes without.
    _lineUiSprite->SetActive(!isLast);
  }

  FIELDS(GazetteBonus, Component, _bonusImage, _bonusElementsText, _bonusDetailsText, _lineUiSprite)

 private:
  Ref<Engine::RawImage> _bonusImage;
  Ref<Engine::Label> _bonusElementsText;
  Ref<Engine::Label> _bonusDetailsText;
  Ref<Engine::Object> _lineUiSprite;
};
COMPONENT(GazetteBonus)

class GazetteBonuses : public Component {
 public:
  void SetContent(const std::vector<GAZETTE::GazetteBonuses>& gazetteBonuses,
                  const std::vector<GAZETTE::GazetteBonuses>& activeBonus) {
    // Both tables are filled before any result is used. Joining the two calls with || would skip
    // the second table whenever the first has rows.
    const bool hasBonus = FillBonusTable(*_gazetteBonusesTable, gazetteBonuses, *_gazetteBonusPrefab);
    const bool hasActive = FillBonusTable(*_gazetteActiveBonusesTable, activeBonus, *_gazetteActiveBonusPrefab);
    _headerBonus->SetActive(hasBonus);
    _headerActiveBonus->SetActive(hasActive);
    _activeBonusContent->SetActive(hasActive);
    // Shown when both lists are empty, also if they hold categories but none with an item.
    _noBonus->SetActive(!hasBonus && !hasActive);
  }

  FIELDS(GazetteBonuses, Component, _gazetteBonusPrefab, _gazetteActiveBonusPrefab, _gazetteBonusesTable,
         _gazetteActiveBonusesTable, _headerBonus, _headerActiveBonus, _activeBonusContent, _noBonus)

 private:
  // Takes the list by value because it removes entries from it. Returns whether a row was made,
  // which SetContent uses for the headers.
  static bool FillBonusTable(Engine::Object& table, std::vector<GAZETTE::GazetteBonuses> bonuses,
                             const GazetteBonus& row) {
    // Must come before the rows are made, so that the last row is the last one that is kept. Of
    // three categories with the third empty, the second becomes the last and has no line under it.
    std::erase_if(bonuses, [](const GAZETTE::GazetteBonuses& bonus) { return bonus.bonusList.empty(); });
    // The panel is filled again whenever an article arrives, and the old rows would otherwise stay
    // above the new ones.
    RemoveRows(table);
    table.SetActive(!bonuses.empty());
    for (const GAZETTE::GazetteBonuses& bonus : bonuses) {
      // The last one is told by its address, which works because the loop runs over references
      // into the same vector. A loop over copies would find none.
      Engine::Copy(row, &table)->SetContent(bonus, &bonus == &bonuses.back());
    }
    return !bonuses.empty();
  }

  Ref<GazetteBonus> _gazetteBonusPrefab;
  Ref<GazetteBonus> _gazetteActiveBonusPrefab;
  Ref<Engine::Object> _gazetteBonusesTable;
  Ref<Engine::Object> _gazetteActiveBonusesTable;
  Ref<Engine::Object> _headerBonus;
  Ref<Engine::Object> _headerActiveBonus;
  Ref<Engine::Object> _activeBonusContent;
  Ref<Engine::Object> _noBonus;
};
COMPONENT(GazetteBonuses)

// ---------------------------------------------------------------- The question before an answer

class GazetteReactionConfirmationPopup : public TwoChoicesMicroPopup {
 public:
  // Writes all the parts that depend on the reaction, so nothing of an answer that was asked about
  // before can remain.
  void SetGazetteConfirmationContent(const GAZETTE::GazetteReaction& reaction) {
    SetContent(reaction.title);
    ShowServerPicture(*_gazetteBonusTexture, reaction.image);
    _validationText->SetText(reaction.validationText);
    _confirmationText->SetText(reaction.targetLabel);
  }

  FIELDS(GazetteReactionConfirmationPopup, TwoChoicesMicroPopup, _gazetteBonusTexture, _validationText,
         _confirmationText)

 private:
  Ref<Engine::RawImage> _gazetteBonusTexture;
  Ref<Engine::Label> _validationText;
  Ref<Engine::Label> _confirmationText;
};
COMPONENT(GazetteReactionConfirmationPopup)

class GazettePopupManager : public Component {
 public:
  static GazetteReactionConfirmationPopup& Confirmation() {
    // A GazettePopupManager must have been created in the scene before an answer can be chosen,
    // since it registers itself in OnCreated.
    GazettePopupManager& manager = *Ref(SceneSingle<GazettePopupManager>::Registered());
    return *manager._confirmationFactory.PopupInstance(*manager.Object());
  }

  FIELDS(GazettePopupManager, Component, _confirmationFactory)

 private:
  // If a second manager is created, it takes the place of the first.
  void OnCreated() override { SceneSingle<GazettePopupManager>::Register(this, Wins::Latest); }

  HomePopupFactory<GazetteReactionConfirmationPopup> _confirmationFactory;
};
COMPONENT(GazettePopupManager)

// ---------------------------------------------------------------- The article

// One of the answers to choose from.
class GazetteReaction : public Component {
 public:
  void SetContent(const GAZETTE::GazetteReaction& reaction, Action choose) {
    ShowServerPicture(*_bonusImage, reaction.image);
    _bonusLabel->SetText(reaction.title);
    // Without this a row that is filled twice would run both actions on one click.
    _bonusButton->Clicked().Clear();
    _bonusButton->Clicked().Add(std::move(choose));
  }

  FIELDS(GazetteReaction, Component, _bonusButton, _bonusImage, _bonusLabel)

 private:
  Ref<Engine::Button> _bonusButton;
  Ref<Engine::RawImage> _bonusImage;
  Ref<Engine::Label> _bonusLabel;
};
COMPONENT(GazetteReaction)

class ActiveGazette : public Component {
 public:
  static constexpr int CurrencyAnimationNumberOfSymbols = 10;

  void SetContent(const GAZETTE::Gazette& gazetteJson);
  void SetRemainingTime(TimeSpan remaining) { _gazetteRemainingTime->SetText(Wording::TimeLeft(remaining)); }
  // Bound to the button by name through OPERATIONS. It turns to the other face, so the same
  // operation opens the details and leaves them.
  void ShowActiveGazetteDetails() { ShowFace(!_showDetailsScreen); }

  FIELDS(ActiveGazette, Component, _gazetteTitle, _gazetteDetailsTitle, _gazetteSubtitle, _gazetteImage,
         _gazetteDescription, _gazetteRemainingTime, _reactionPrefab, _choicesTable, _mainFace, _detailsFace,
         _gazetteReactionsObject, _gazetteChoiceMadeObject, _chosenReactionAnswer, _chosenReactionReward,
         _chosenReactionDetail, _scrollView, _moreInformationButtonObject, _currencyAnimationStartPosition)
  OPERATIONS(ActiveGazette, ShowActiveGazetteDetails)

 private:
  // The one place where the faces change. It keeps the flag in step with what is visible, and
  // exactly one face is shown.
  void ShowFace(bool details) {
    _showDetailsScreen = details;
    _mainFace->SetShown(!details);
    _detailsFace->SetShown(details);
  }
  void ShowChosenReaction();
  void ShowReactions();
  void AskForConfirmation(const GAZETTE::GazetteReaction& reaction);
  void PostReactionChoiceId(int id);
  void OnReactionChosen();
  // The last one with that id.
  const GAZETTE::GazetteReaction* FindReaction(int id) const {
    // Searched from the end, so with the ids 4, 7, 4 a search for 4 gives the third. The pointer
    // leads into the stored article and is good until SetContent replaces that; null means that no
    // reaction has the id.
    const auto& reactions = _gazetteJson.gazette.reaction;
    const auto found =
        std::find_if(reactions.rbegin(), reactions.rend(), [id](const auto& reaction) { return reaction.id == id; });
    return found == reactions.rend() ? nullptr : &*found;
  }

  Ref<Engine::Label> _gazetteTitle;
  Ref<Engine::Label> _gazetteDetailsTitle;
  Ref<Engine::Label> _gazetteSubtitle;
  Ref<Engine::RawImage> _gazetteImage;
  Ref<Engine::Label> _gazetteDescription;
  Ref<Engine::Label> _gazetteRemainingTime;
  Ref<GazetteReaction> _reactionPrefab;
  Ref<Engine::Object> _choicesTable;
  Ref<Engine::Group> _mainFace;
  Ref<Engine::Group> _detailsFace;
  Ref<Engine::Object> _gazetteReactionsObject;
  Ref<Engine::Object> _gazetteChoiceMadeObject;
  Ref<Engine::Label> _chosenReactionAnswer;
  Ref<Engine::Label> _chosenReactionReward;
  Ref<Engine::Label> _chosenReactionDetail;
  Ref<Engine::ScrollView> _scrollView;
  Ref<Engine::Object> _moreInformationButtonObject;
  Ref<Engine::Rect> _currencyAnimationStartPosition;

  // A copy, since the answer and its reward are handled long after the reply has gone.
  GAZETTE::Gazette _gazetteJson;
  bool _showDetailsScreen = false;
  int _retryReactionChoice = 0;  // the one that is being posted
};
COMPONENT(ActiveGazette)

void ActiveGazette::SetContent(const GAZETTE::Gazette& gazetteJson) {
  // Stored first, for the texts below and both ways of showing the answers read the stored copy
  // and not the argument.
  _gazetteJson = gazetteJson;
  _retryReactionChoice = 0;
  // The player may have left the last article on its details or scrolled down, so a new one begins
  // on the main face and at the same place.
  ShowFace(false);
  _scrollView->ScrollTo({0, 1});
  const GAZETTE::GazetteObject& article = _gazetteJson.gazette;
  _gazetteTitle->SetText(article.title);
  _gazetteDetailsTitle->SetText(article.title);
  _gazetteSubtitle->SetText(article.subTitle);
  _gazetteDescription->SetText(article.description);
  // Without a description the other face would have nothing to tell, so the way to it is hidden.
  _moreInformationButtonObject->SetActive(!article.description.empty());
  ShowServerPicture(*_gazetteImage, article.image);
  // A choice of 0 means that the player hasn't answered yet. Another number is the id of the
  // answer that was given.
  _gazetteJson.reactionChoice == 0 ? ShowReactions() : ShowChosenReaction();
}

void ActiveGazette::ShowChosenReaction() {
  // The player answers once, so the buttons go and can't be clicked again.
  RemoveRows(*_choicesTable);
  _gazetteReactionsObject->SetActive(false);
  const GAZETTE::GazetteReaction* chosen = FindReaction(_gazetteJson.reactionChoice);
  // An id that the article doesn't have leaves this part off as well as the choices, and the
  // article stands alone.
  _gazetteChoiceMadeObject->SetActive(chosen != nullptr);
  if (!chosen) return;
  _chosenReactionAnswer->SetText(chosen->title);
  _chosenReactionReward->SetText(chosen->bonusLabel);
  _chosenReactionDetail->SetText(chosen->targetLabel);
}

void ActiveGazette::ShowReactions() {
  RemoveRows(*_choicesTable);
  _gazetteChoiceMadeObject->SetActive(false);
  // Hides the whole part, with whatever surrounds the table, when there is nothing to choose.
  _gazetteReactionsObject->SetActive(!_gazetteJson.gazette.reaction.empty());
  for (const GAZETTE::GazetteReaction& reaction : _gazetteJson.gazette.reaction) {
    // The action keeps its own copy of the reaction. A reference into the stored article would
    // dangle once SetContent replaces it.
    Engine::Copy(*_reactionPrefab, _choicesTable.Get())->SetContent(reaction, [this, reaction] {
      AskForConfirmation(reaction);
    });
  }
}

void ActiveGazette::AskForConfirmation(const GAZETTE::GazetteReaction& reaction) {
  GazetteReactionConfirmationPopup& popup = GazettePopupManager::Confirmation();
  popup.SetGazetteConfirmationContent(reaction);
  // Takes the id by value, because the row that holds the reaction may be gone when the player
  // confirms. The popup itself is captured by reference, since it is what closes.
  popup.SetAction1([this, &popup, id = reaction.id] {
    PostReactionChoiceId(id);
    popup.Close();
  });
  // Declining posts nothing, so the choices stay and the player can pick another one.
  popup.SetAction2([&popup] { popup.Close(); });
  // Comes last, so that the popup has its content and both actions before it can be clicked.
  popup.Open();
}

void ActiveGazette::PostReactionChoiceId(int id) {
  // Must be set before the request goes out: OnReactionChosen has no argument and finds the answer
  // by this id.
  _retryReactionChoice = id;
  // Bound to the life of this component, so a reply that comes after it is gone isn't handled. The
  // last handler closes the panel, as the article on it may no longer be open to an answer.
  Api::GazetteCalls::Validate(id) |
      SubscribeWithDefaultErrorAndRetryPopup(
          Lifetime(), [this] { OnReactionChosen(); },
          [](const std::exception_ptr&) { RightOverlayPanelManager::StaticCloseIfOpened(); });
}

void ActiveGazette::OnReactionChosen() {
  // The handler may be missing, in which case just the badges are refreshed.
  if (auto* notifications = GameNotificationHandler::Instance()) notifications->AllGazetteRead();
  BadgeList::RefreshBadges();
  // The panel is closed before the reward is shown, so that the reward doesn't appear beneath it.
  RightOverlayPanelManager::StaticCloseIfOpened();
  // Searched by the posted id, because the stored article still says 0 for its choice: the answer
  // isn't written back to it.
  const GAZETTE::GazetteReaction* chosen = FindReaction(_retryReactionChoice);
  if (!chosen) return;
  RewardPopupManager::ShowGazetteReward(_gazetteJson.gazette, *chosen);

  // Two types have a currency that can fly. The others give None, and then the reward popup is all
  // that is shown.
  const CurrencyType currency = chosen->type == ReactionsType::Dollars    ? CurrencyType::Dollars
                                : chosen->type == ReactionsType::RDollars ? CurrencyType::ResearchDollars
                                                                          : CurrencyType::None;
  if (currency == CurrencyType::None) return;
  // The particles are prepared before they are emitted: ten symbols of the currency, from the
  // place that is marked on the article.
  Doors::PrepareCurrencyParticles(
      {{currency, CurrencyAnimationNumberOfSymbols, _currencyAnimationStartPosition->Position()}}, true);
  Doors::EmitCurrencyParticles();
}

// ---------------------------------------------------------------- The panel

class GazetteHeadlines : public SideOverlayCat, public ICountdownDisplayer {
 public:
  void Toggle(bool isActive) override {
    SideOverlayCat::Toggle(isActive);
    // Being switched off needs no request. Being switched on asks for the article anew, so an
    // answer given earlier and the time that is left are up to date.
    if (!isActive) return;
    Api::GazetteCalls::Article() |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const auto& reply) { OnArticle(reply); });
  }

  FIELDS(GazetteHeadlines, SideOverlayCat, _activeGazette, _gazetteBonuses, _noGazetteObject)

 private:
  void OnArticle(const GAZETTE::GazetteRequest& reply) {
    // Stops the countdown of the last reply first. Otherwise it could run out under the new
    // article and hide it.
    CountdownDisposable().Clear();
    ShowArticle(reply.gazette.hasEvent);
    // Filled before the return below, because there can be bonuses on a day without an article.
    _gazetteBonuses->SetContent(reply.bonus, reply.activeBonus);
    if (!reply.gazette.hasEvent) return;
    _activeGazette->SetContent(reply.gazette);
    // The server sends the seconds that are left, and they are added to the server's time and not
    // to the device's: 3600 ends one hour from now, even if the clock of the device is wrong.
    CountdownUtils::StartCountdown(*this,
                                   Single<ServerTime>().Time() + TimeSpan(0, 0, reply.gazette.gazette.timeRemaining));
  }

  void OnCountdownTick(TimeSpan timeLeft) override { _activeGazette->SetRemainingTime(timeLeft); }
  // Takes away the article alone. The bonuses stay as they are until the next reply.
  void OnCountdownExpires() override { ShowArticle(false); }

  void ShowArticle(bool isThere) {
    _activeGazette->Object()->SetActive(isThere);
    _noGazetteObject->SetActive(!isThere);
  }

  // The countdown calls back into this object, so it has to stop before the object is gone.
  void OnDestroyed() override { CountdownDisposable().Clear(); }

  Ref<ActiveGazette> _activeGazette;
  Ref<GazetteBonuses> _gazetteBonuses;  // filled with the article
  Ref<Engine::Object> _noGazetteObject;
};
COMPONENT(GazetteHeadlines)

class GazetteManager : public SideOverlayWithCat {
 public:
  void OpenGazette() {
    // Chosen before the panel opens, so the player meets the headlines and not the category that
    // was left last time.
    SelectAndDisplayCat(Headlines);
    Panel().Open(true);
    AudioManager::Instance().PlayOneShot(SoundConstants::Menus::Gazette);
    // The day in UTC, so players in different time zones get the same tag at the same moment.
    OneSignalHelper::SendTag(OneSignalTags::GazetteOpened, Game::Current().Clock().UtcNow().ToString("yyyyMMdd"));
  }

  FIELDS(GazetteManager, SideOverlayWithCat, _headlinesSelector, _bonusesSelector)

 private:
  // Handed on to DisplayCat as they are, Headlines being 0 and Bonuses 1. Changing their order
  // changes the number that it gets.
  enum Category { Headlines, Bonuses };

  void OnCreated() override {
    SideOverlayWithCat::OnCreated();
    // Lets other screens open the gazette without knowing this class. The door is bound to the
    // life of the manager.
    Doors::OpenGazette.Open(Lifetime(), [this] { OpenGazette(); });
    _headlinesSelector->Button().Clicked().Add(Lifetime(), [this] { SelectAndDisplayCat(Headlines); });
    _bonusesSelector->Button().Clicked().Add(Lifetime(), [this] { SelectAndDisplayCat(Bonuses); });
  }

  void SelectAndDisplayCat(Category category) {
    // Both selectors are set on each change, so exactly one of them looks chosen, and it matches
    // the category that is displayed.
    _headlinesSelector->ChangeButtonState(category == Headlines);
    _bonusesSelector->ChangeButtonState(category == Bonuses);
    DisplayCat(category);
  }

  Ref<ButtonSelector> _headlinesSelector;
  Ref<ButtonSelector> _bonusesSelector;
};
COMPONENT(GazetteManager)

// The way to the gazette is there while the server has one, and not yet in the first-run tutorial.
class EnableGazette : public Component {
  // Meant to be another object than the one that carries this component, since it is switched off
  // and on from here.
  Ref<Engine::Object> _gazette;
  FIELDS(EnableGazette, Component, _gazette)

  static bool IsAvailable() {
    // Without a handler nobody can tell whether there is a gazette, and that counts as none.
    const auto* notifications = GameNotificationHandler::Instance();
    return notifications && notifications->IsGazetteAvailable().Value() && !Single<API_CV_Info>().IsInTuto;
  }
  void OnStart() override {
    // The tutorial's flag tells nobody when it changes.
    EveryFrame() | Map(&IsAvailable) | StartWith(IsAvailable()) | Distinct() |
        Subscribe(Lifetime(), [this](bool isAvailable) { _gazette->SetActive(isAvailable); });
  }
};
COMPONENT(EnableGazette)

}  // namespace
