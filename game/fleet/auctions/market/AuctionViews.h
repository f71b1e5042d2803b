#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/ui/Graphic.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/world/records/Auctions.h"

// What the market's items and popups have in common.
namespace AuctionViews {

using Profile = APIJSON::Auction::SimplifiedAuctionProfile;

// By the server's clock, whatever the reply said.
bool HasEnded(const Profile& auction);
DateTime EndOfCountdown(const Profile& auction);  // whole seconds from now

std::string ShortDollars(double amount);  // in millions or billions
std::string MarkText(float mark);         // "3.4/5"
std::string CategoryText(const APIJSON::Auction::AircraftProfile& aircraft);

// The text of that key with "#MIN", "#MAX" and "#STAR" filled in.
std::string PoolText(std::string_view key, const APIJSON::LOADING::AuctionPool& pool);
void ShowAveragePriceTitle(Engine::Label& label, const APIJSON::LOADING::AuctionPool& pool);
void ShowPoolColor(const Component& hammer, const Profile& auction);  // the seller's, on the icon beside it

// "Me" in the colour of importance, or the name.
void ShowWinner(Engine::Label& label, const Profile& auction, const std::string& nobody);

// At most one is shown: who drew the livery, or else that the model is a classic.
void ShowStickers(const APIJSON::Auction::AircraftProfile& aircraft, Object& ridirido, Object& vazirudoz,
                  Object& classic);

}  // namespace AuctionViews

// Shows each model of the nearest holder.
template <class Model>
class AuctionViewOf : public Component {
 protected:
  void OnCreated() override {
    GetModelObservableNotNull<Model>(this) | Subscribe(Lifetime(), [this](const Ptr<Model>& model) {
      _untilNextModel.Clear();
      Show(*model);
    });
  }
  virtual void Show(const Model& model) = 0;

  Engine::Lifetime& UntilNextModel() { return _untilNextModel; }

 private:
  Engine::Lifetime _untilNextModel;
};

// Writes the time that is left into a label.
class AuctionCountdown : public ICountdownDisplayer {
 public:
  void OnCountdownTick(TimeSpan timeLeft) override { CountdownLabel().SetText(Wording::TimeLeft(timeLeft)); }
  void OnCountdownExpires() override { OnCountdownTick({}); }

 protected:
  ~AuctionCountdown() = default;
  virtual Engine::Label& CountdownLabel() const = 0;
};
