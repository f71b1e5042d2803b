// What finished campaigns have brought, one after the other: an announcement, then cards to turn over. They are won or
// lost already; nothing here talks to the server but the first call.
#include "engine/ui/Motion.h"
#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/Selections.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/views/ModelViews.h"

namespace {

using Models::Alliance::MarketingCampaignReward;
using Models::Alliance::MarketingCampaignRewardCard;
using Models::Alliance::MarketingCampaignRewards;
using Vudide::LocalizedString;
using RevealedCards = AlliancesMarketingCampaignRevealedCardsScriptable;
using RewardStore = AlliancesMarketingCampaignRewardsDataScriptable;

// The selection that the flow, the announcement and the cards share. It is null between two
// rewards, and that gap is what lets the flow pick the next one.
SelectedMarketingCampaignReward& ShownReward() { return TheStore<SelectedMarketingCampaignReward>(); }

// Used by the title view and by the announcement, so that both name the step in the same way.
std::string WriteRewardStep(const MarketingCampaignReward& reward) {
  return Format("{0} {1}", Translation("Alliances/MarketingCampaign/Step"), reward.Step);
}
VIEW("AlliancesMarketingCampaignRewardsStepTitleTextView", ModelText<MarketingCampaignReward>, &WriteRewardStep)

std::string WriteRewardTerritory(const MarketingCampaignReward& reward) {
  return reward.Territory ? reward.Territory->n : "";
}
VIEW("AlliancesMarketingCampaignRewardsTerritoryTextView", ModelText<MarketingCampaignReward>, &WriteRewardTerritory)

// ---------------------------------------------------------------- One after the other

// What the server keeps is handed out at the next visit, so a failure is no reason to trouble the player.
class AlliancesNewsCalls : public Component {
  void OnEnabled() override {
    // The store is filled in Do, because the silent subscription at the end takes no handler of
    // its own.
    Api::AlliancesCalls::MarketingCampaignRewards() | Do([](const MarketingCampaignRewards& rewards) {
      TheStore<RewardStore>().SetMarketingCampaignRewards(rewards);
    }) | SubscribeSilently(Lifetime());
  }
  // The flow can't then start from an old answer when this is enabled again.
  void OnDisabled() override { TheStore<RewardStore>().Clear(); }
};
COMPONENT(AlliancesNewsCalls)

class AlliancesMarketingCampaignRewardsFlow : public Component {
  // Written here and read by the activators that depend on the last reward. They follow the flow
  // only if their field refers to the same variable.
  Ref<BooleanReactiveVariable> _isLastCampaignMarketingReward;
  FIELDS(AlliancesMarketingCampaignRewardsFlow, Component, _isLastCampaignMarketingReward)

  std::size_t _rewardCursor = 0;

  void OnCreated() override {
    // Both values live outside this component and are brought to a known start before OnStart
    // subscribes. A selection left over would make the flow wait for a reward that nobody is going
    // to close.
    _isLastCampaignMarketingReward->SetValue(false);
    if (ShownReward().Value()) ShownReward().ClearSelection();  // of a visit that was broken off
  }
  void OnStart() override {
    // Two events drive the queue: the arrival of the rewards, and the selection falling back to
    // null. FinishReward causes the second, so nobody has to call the flow for the next reward.
    CombineLatest(TheStore<RewardStore>().MarketingCampaignRewardsData(), ShownReward().Observable()) |
        Subscribe(Lifetime(),
                  [this](const Ptr<MarketingCampaignRewards>& all, const Ptr<MarketingCampaignReward>& selected) {
                    // The selection made below comes back to this subscriber and stops here. With
                    // two rewards the cursor goes from 0 to 1 and, after the first is finished, to
                    // 2; the next null then finds 2 >= 2 and the queue ends.
                    if (!all || selected || _rewardCursor >= all->Rewards.size()) return;
                    // The cursor moves on before SetSelection, which may call this subscriber
                    // again, so that no run can take the same reward twice.
                    const auto next = Make<MarketingCampaignReward>(all->Rewards[_rewardCursor++]);
                    // Compared after the increment: with three rewards the cursor is 3 when the
                    // third is taken. It is set before the selection, so that whoever reacts to
                    // the new reward already reads the right flag.
                    _isLastCampaignMarketingReward->SetValue(_rewardCursor == all->Rewards.size());
                    ShownReward().SetSelection(next);
                  });
  }
};
COMPONENT(AlliancesMarketingCampaignRewardsFlow)

void FinishReward() {
  // The next button and the callback of the card screen both end a reward here. Clearing the
  // selection lets the flow choose the next reward, if one is left.
  ShownReward().ClearSelection();
  Single<ResourcesContainer>().ActualizeResources();
}

// Takes a selected reward through two stages: a popup that announces it and, once that popup is
// destroyed, the screen with its cards. The cards get their models before the screen opens.
class AlliancesMarketingCampaignRewardProxy : public Component {
  Ref<ScreenElement> _marketingCampaignCardsRewardScreenElement;
  Ref<PopupModel> _rewardPopup;
  std::vector<Ref<ModelHolder>> _cardsDataHolder;
  FIELDS(AlliancesMarketingCampaignRewardProxy, Component, _marketingCampaignCardsRewardScreenElement, _rewardPopup,
         _cardsDataHolder)

  Ref<Popup> _announcement;

  // A frame later: the cards of the reward before are still being closed, with all that lies above them.
  void OnStart() override {
    // Debounce stands before NotNull so that a null also counts as the latest value. If the
    // selection is cleared again within the frame, nothing is announced.
    ShownReward().Observable() | Debounce(Frames(1)) | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<MarketingCampaignReward>& reward) { Announce(reward); });
  }
  void OnDestroyed() override {
    // Takes the popup along when this component goes. The handler given to the popup checks self
    // and so doesn't open the cards for a proxy that is gone.
    if (_announcement) _announcement->Leave();
  }

  void Announce(const Ptr<MarketingCampaignReward>& reward) {
    // The count of revealed cards is reset while the popup is being created, well before OpenCards
    // adds the empty places to it. A later reset would lose them, and the count would fall short.
    _announcement = Popup::Create(*_rewardPopup)
                        .SetTitle(LocalizedString::FromText(WriteRewardStep(*reward)))
                        .SetMessage(LocalizedString::FromKey("Alliances/MarketingCampaign/Popup/Reward/Body")
                                        .Replace("#TERRITORY", ToUpper(WriteRewardTerritory(*reward)))
                                        .Replace("#STEP", WriteNumber(reward->Step)))
                        .SetImageFromURI(reward->Territory ? reward->Territory->f : "")
                        .SetPositiveButton(LocalizedString::FromKey("BaseTranslation/Open"))
                        .OnInstantiation([](Engine::Object&) { TheStore<RevealedCards>().Reset(); })
                        .OnDestroyed([self = Ref(this), reward, visit = Single<AllianceScenes>().Visit()] {
                          // The popup may also be destroyed because the player has left or the
                          // selection has changed. The cards open only if the proxy is alive, the
                          // visit is the one in which the popup was made, and this very reward is
                          // still selected.
                          if (self && visit == Single<AllianceScenes>().Visit() && ShownReward().Value() == reward)
                            self->OpenCards(*reward);
                        })
                        .Show();
  }

  void OpenCards(const MarketingCampaignReward& reward) {
    for (std::size_t place = 0; place < _cardsDataHolder.size(); ++place) {
      // Rewards fill the places in order. With three places and two cards, the third place is
      // hidden.
      const bool hasCard = place < reward.Rewards.size();
      _cardsDataHolder[place]->Object()->SetActive(hasCard);
      if (hasCard) {
        _cardsDataHolder[place]->SetModel(Make<MarketingCampaignRewardCard>(reward.Rewards[place]));
      } else {
        // A place without a card counts as revealed at once, since nobody can turn it. With three
        // places and two cards, the count reaches 3 after two turns.
        TheStore<RevealedCards>().IncreaseRevealCount();
      }
    }
    // The callback finishes the reward just as the next button does, so that the flow also moves
    // on when the screen is left this way.
    _marketingCampaignCardsRewardScreenElement->OpenInNewFlow(ScreenLayer::Map, [] {
      FinishReward();
      return true;
    });
  }
};
COMPONENT(AlliancesMarketingCampaignRewardProxy)

class AlliancesMarketingCampaignRewardDataHolderSetter : public Component {
  void OnCreated() override {
    // Without the null values the holder keeps the last reward while the selection is empty, so
    // its texts don't vanish before the next reward replaces them.
    ShownReward().Observable() | NotNull() | Subscribe(Lifetime(), [this](const Ptr<MarketingCampaignReward>& reward) {
      Object()->Require<ModelHolder>().SetModel(reward);
    });
  }
};
COMPONENT(AlliancesMarketingCampaignRewardDataHolderSetter)

class AlliancesMarketingCampaignNextRewardButton : public BaseButton {
  Ref<ScreenElement> _marketingCampaignCardsRewardScreenElement;
  FIELDS(AlliancesMarketingCampaignNextRewardButton, BaseButton, _marketingCampaignCardsRewardScreenElement)

  void OnClick() override {
    if (!_marketingCampaignCardsRewardScreenElement->IsInStack().Value()) return;  // a second tap would skip a reward
    // Closed before the reward is finished, because FinishReward may select the next one at once,
    // and its announcement counts on this screen being on its way out.
    _marketingCampaignCardsRewardScreenElement->Close();
    FinishReward();
  }
};
COMPONENT(AlliancesMarketingCampaignNextRewardButton)

class AlliancesMarketingCampaignGameObjectActivatorFunctionOfAllCardsRevealed : public Component {
  // False turns the rule round: the object then shows as long as a card is still covered.
  bool _activeIfAllCardsRevealed = true;
  FIELDS(AlliancesMarketingCampaignGameObjectActivatorFunctionOfAllCardsRevealed, Component, _activeIfAllCardsRevealed)

  void OnCreated() override {
    TheStore<RevealedCards>().AllCardsRevealed() |
        Subscribe(Lifetime(), [this](bool all) { Object()->SetActive(all == _activeIfAllCardsRevealed); });
  }
};
COMPONENT(AlliancesMarketingCampaignGameObjectActivatorFunctionOfAllCardsRevealed)

class AlliancesMarketingCampaignGameObjectActivatorFunctionOfLastReward : public Component {
  Ref<BooleanReactiveVariable> _isLastCampaignMarketingReward;
  // With false the object shows for the rewards before the last one.
  bool _activeIfIsLastReward = true;
  FIELDS(AlliancesMarketingCampaignGameObjectActivatorFunctionOfLastReward, Component, _isLastCampaignMarketingReward,
         _activeIfIsLastReward)

  void OnCreated() override {
    _isLastCampaignMarketingReward->Property() |
        Subscribe(Lifetime(), [this](bool isLast) { Object()->SetActive(isLast == _activeIfIsLastReward); });
  }
};
COMPONENT(AlliancesMarketingCampaignGameObjectActivatorFunctionOfLastReward)

// ---------------------------------------------------------------- The cards

class AlliancesMarketingCampaignCardReveal : public Component {
 public:
  bool IsRevealed() const { return _isRevealed; }

  void Reveal() {
    // A card may be turned by hand while its turn from the button for all cards is still pending.
    // The second call must neither count it again nor restart the animation.
    if (_isRevealed) return;
    // Counted when the turn begins and not when the animation ends, so whatever waits for all
    // cards reacts as the last one starts to turn.
    TheStore<RevealedCards>().IncreaseRevealCount();
    _isRevealed = true;
    // A card without a model is played as a lost one.
    const auto card = GetModelHolder(this).Cast<MarketingCampaignRewardCard>().Model();
    PlayReveal(card && card->Win);
  }

  OPERATIONS(AlliancesMarketingCampaignCardReveal, Reveal)

 private:
  Ref<Engine::Object> _reward;
  Ref<Engine::Object> _frame;
  Ref<Engine::Object> _back;
  Ref<Engine::Object> _tooltip;
  Ref<Engine::Graphic> _frontFlashImage;
  Ref<Engine::Graphic> _frameRawImage;
  // The first two vectors are target scales: the back draws in to the first before the turn, and
  // the front of a lost card settles at the second.
  Vector3 _backScaleVector{0.9f, 0.9f, 0.9f};
  Vector3 _backLostScaleVector{0.85f, 0.85f, 0.85f};
  Vector3 _punchScaleVector{0.05f, 0.05f, 0.05f};
  Color _backLostColor{0.7f, 0.7f, 0.7f, 1};
  FIELDS(AlliancesMarketingCampaignCardReveal, Component, _reward, _frame, _back, _tooltip, _frontFlashImage,
         _frameRawImage, _backScaleVector, _backLostScaleVector, _punchScaleVector, _backLostColor)

  bool _isRevealed = false;
  // Kept so that Reset can stop a turn that is still running.
  Engine::Tween _animation;

  void OnCreated() override {
    // Runs for null too, so the card is covered again when a reward is finished as well as when
    // the next one is selected.
    ShownReward().Observable() | Subscribe(Lifetime(), [this] { Reset(); });
  }

  void Reset() {
    // Killed first, as a running animation would write over the values set below and could still
    // turn the card face up.
    _animation.Kill();
    _isRevealed = false;
    ShowSide(false, false);
    // From here on, what PlayReveal leaves behind is undone: the shrunken back, the faded flash,
    // and the smaller, darker front of a lost card.
    Engine::Rect::Of(*_frame).SetScale({1, 1, 1});
    Engine::Rect::Of(*_back).SetScale({1, 1, 1});
    _frontFlashImage->SetColor(Color::White());
    _frameRawImage->SetColor(Color::White());
  }

  void ShowSide(bool isFaceUp, bool isWon) {
    _back->SetActive(!isFaceUp);
    _frame->SetActive(isFaceUp);
    _reward->SetActive(isWon);
    _tooltip->SetActive(isWon);
  }

  void PlayReveal(bool isWon) {
    Engine::Rect& back = Engine::Rect::Of(*_back);
    Engine::Rect& front = Engine::Rect::Of(*_frame);
    Engine::Sequence sequence(Lifetime());
    // The sides are exchanged in the middle of the sequence: the back has to stay active while it
    // shrinks and shakes, and the front has to be active before it is punched.
    sequence.Then(ScaleTo(back, _backScaleVector, 0.3).With(Engine::Ease::InExpo))
        .Then(ShakePosition(back, {0.1f, 0.1f, 0}, 0.01, 30))
        .Call([this, isWon] { ShowSide(true, isWon); })
        .Then(PunchScale(front, _punchScaleVector, 0.2))
        .Together(FadeTo(*_frontFlashImage, 0, 0.2));
    // A lost card takes 0.7 seconds longer: a pause of 0.2, then 0.5 in which it shrinks and
    // darkens together.
    if (!isWon) {
      sequence.Wait(0.2)
          .Then(ScaleTo(front, _backLostScaleVector, 0.5))
          .Together(ColorTo(*_frameRawImage, _backLostColor, 0.5));
    }
    _animation = sequence.Play();
  }
};
COMPONENT(AlliancesMarketingCampaignCardReveal)

// Answers once for each reward.
class RevealButton : public BaseButton {
 protected:
  virtual void Reveal() = 0;

  // Holds the turns still to come. It sits in the base class because a change of the selection
  // clears it there; otherwise timers of one reward would turn the cards of the next.
  LifetimeSlot _revealing;

 private:
  // Final, so that a derived button can't lose the part that makes it answer again for the next
  // reward.
  void OnCreated() final {
    BaseButton::OnCreated();
    ShownReward().Observable() | Subscribe(Lifetime(), [this] {
      _revealing.Clear();
      Button().SetInteractable(true);
    });
  }
  void OnClick() final {
    // Switched off before anything is revealed, and on again only when the selection changes.
    Button().SetInteractable(false);
    Reveal();
  }
};

class AlliancesMarketingCampaignRevealCardButton : public RevealButton {
  // The card to turn must sit on the same object as the button.
  void Reveal() override { Object()->Require<AlliancesMarketingCampaignCardReveal>().Reveal(); }
};
COMPONENT(AlliancesMarketingCampaignRevealCardButton)

class AlliancesMarketingCampaignRevealAllCardsButton : public RevealButton {
  using Card = Ref<AlliancesMarketingCampaignCardReveal>;

  std::vector<Card> _cardsReveal;
  FIELDS(AlliancesMarketingCampaignRevealAllCardsButton, BaseButton, _cardsReveal)

  void Reveal() override {
    std::vector<Observable<Card>> turns;
    for (const Card& card : _cardsReveal) {
      // Cards already turned and places hidden for want of a reward get no turn, and so cause no
      // pause.
      if (card->IsRevealed() || !card->Object()->Active()) continue;
      // The delay grows with the turns handed out, not with the place in the list. If the first
      // and third of three cards are left, they wait 0 and 1 times the constant, without a gap for
      // the second.
      const auto seconds = std::ssize(turns) * AlliancesConstants::AutomaticMarketingCampaignRevealCardsDelayInSecond;
      turns.push_back(Timer(Seconds(static_cast<double>(seconds))) | Map([card] { return card; }));
    }
    // Kept in _revealing so that the pending turns end with the reward. If no card is left to
    // turn, the list is empty and nothing happens.
    _revealing.Set(Merge(turns) | Take(AlliancesConstants::MaxMarketingCampaignCardReward) |
                   Subscribe(Lifetime(), [](const Card& card) { card->Reveal(); }));
  }
};
COMPONENT(AlliancesMarketingCampaignRevealAllCardsButton)

}  // namespace
