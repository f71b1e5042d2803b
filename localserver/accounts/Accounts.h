#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/ground/Hooks.h"
#include "localserver/ground/Ledger.h"

namespace Local {

// Only what every room needs. The rest is a row of its own room: state.About<Audits>(airline).
struct Airline : Party {
  std::string name;
  std::string director;
  int avatar = 1;
  int stars = 1;
  bool hasCargo = false;
  bool isInTutorial = false;
  Time foundedAt = 0;  // real

  FIELDS_DECLARED(Airline)
};

inline std::string AvatarName(int avatar) { return Format("avatar{0}", avatar); }  // as clients know its picture

// It has the id of its airline.
struct Account : Row {
  std::string email;
  std::string passwordHash;
  std::string locale = "en";
  std::string country = "GB";
  bool wordFilter = true;
  bool isPremium = false;

  FIELDS_DECLARED(Account)
};

struct StartingCapital {
  Money dollars = 50'000'000;
  Money researchDollars = 100'000;
  Money zuRedod = 50;
  Money travelCards = 10;

  FIELDS_DECLARED(StartingCapital)
};

const Airline& FoundAirline(State& state, Airline airline, const StartingCapital& capital = {});
// For a new player: without money and in the tutorial, unless the state says that newcomers know the game.
const Airline& FoundFirstAirline(State& state, Airline airline);
void TeachNewcomers(State& state, const bool& areTaught);
bool AreNewcomersTaught(const State& state);
void PayCapital(State& state, const Airline& airline, const StartingCapital& capital);
// Refuses an e-mail that is taken.
const Account& OpenAccount(State& state, const Airline& airline, Account account, std::string_view password);
const Account* FindAccount(const State& state, std::string_view email);
// Whose live access token it is; refuses any other.
const Account& AccountOfToken(const State& state, std::string_view accessToken);

inline bool IsLongEnough(std::string_view password) { return password.size() >= 4; }
std::string HashPassword(std::string_view password);
bool IsPassword(std::string_view password, std::string_view hash);
// Of a token or a key that the server has drawn: nobody guesses it, so it needs no salt.
std::string HashSecret(std::string_view secret);
// What a client has enciphered for this server; empty when it can't be read.
std::string Decipher(const std::string& enciphered);

int StatusOfGame(const State& state, int game);  // 0 open, 1 closed, 2 in maintenance
void RefuseInMaintenance(const State& state, const Airline& airline);

inline constexpr Money RegistrationGift = 5'000'000;  // for a guest's first own e-mail

inline constinit Hook<State&, const Airline&> AirlineFounded;
// From now on its player finds his own way, with the funnels and the agenda of a beginner.
inline constinit Hook<State&, const Airline&> TutorialEnded;
// Its player begins anew or leaves for good. Its rows go by themselves afterwards.
inline constinit Hook<State&, const Airline&> AirlineEnding;

// What belongs to the player and not to his airline, and so outlives its end:
//   HOOK(BeginningAnew, [](const State& state, const Airline& airline, Keepsakes& kept) {
//     kept.Keep(state.AllOf<Login>(airline));
//   })
class Keepsakes {
 public:
  template <class T>
  void Keep(const Rows<T>& rows) {
    for (const T& row : rows) _back.push_back([row](State& state) { state.Put(row); });
  }
  void PutBack(State& state) const {
    for (const auto& put : _back) put(state);
  }

 private:
  std::vector<std::function<void(State&)>> _back;
};
inline constinit Hook<const State&, const Airline&, Keepsakes&> BeginningAnew;
// At each midnight of the airline's game, which is given.
inline constinit Hook<State&, const Airline&, Time> DayBegins;
// Straight after it, for what reckons with all that it has booked.
inline constinit Hook<State&, const Airline&, Time> DayHasBegun;

}  // namespace Local
