/*
 * Founds airlines, opens the accounts of their players, hashes and checks passwords, and tells
 * whether a game is open. An account takes the id of its airline, so the airline has to be founded
 * first, and one number then finds both. Founding books the starting capital and sets the first
 * midnight due; from there each midnight sets the one after it. Recipes can switch off the
 * tutorial for newcomers and set the status of games.
 */
#include "localserver/accounts/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "engine/base/Ciphers.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "localserver/Recipes.h"
#include "localserver/ground/Dues.h"

namespace Local {

FIELDS_DEFINED(Airline, Party, name, director, avatar, stars, hasCargo, isInTutorial, foundedAt)
FIELDS_DEFINED(Account, Row, email, passwordHash, locale, country, wordFilter, isPremium)
FIELDS_DEFINED(StartingCapital, void, dollars, researchDollars, zuRedod, travelCards)

// ---------------------------------------------------------------- Airlines

namespace {

const Category Capital{"capital", "finance", "Starting capital"};

// Declared ahead, because Midnights needs its address and its body needs Midnights.
void BeginDay(State& state, const Due& due);
const DueKind Midnights{"midnight", &BeginDay};

void BeginDay(State& state, const Due& due) {
  const Airline& airline = state.Get<Airline>(due.subject);
  // Reckoned from the due date and not from the current time, so a midnight that is handled late
  // doesn't shift those after it.
  Midnights.AtGameTime(state, airline, airline.id, due.date + Day);
  DayBegins(state, airline, due.date);
  DayHasBegun(state, airline, due.date);
}

}  // namespace

const Airline& FoundAirline(State& state, Airline wanted, const StartingCapital& capital) {
  if (wanted.id == 0) wanted.id = state.NewId();
  if (wanted.name.empty()) wanted.name = Format("Airline {0}", wanted.id);
  if (wanted.director.empty()) wanted.director = Format("Director {0}", wanted.id);
  wanted.foundedAt = state.Now();
  const Airline& airline = state.Add(wanted, wanted);
  // Capital and first midnight come before the hook, so whoever listens to AirlineFounded finds an
  // airline that has both.
  PayCapital(state, airline, capital);
  Midnights.AtGameTime(state, airline, airline.id, state.Today(airline) + Day);
  AirlineFounded(state, airline);
  return airline;
}

void PayCapital(State& state, const Airline& airline, const StartingCapital& capital) {
  for (const auto& [currency, amount] : {std::pair{CurrencyType::Dollars, capital.dollars},
                                         {CurrencyType::ResearchDollars, capital.researchDollars},
                                         {CurrencyType::ZURedod, capital.zuRedod},
                                         {CurrencyType::TravelCards, capital.travelCards}}) {
    Book(state, airline, Capital, amount, {.label = airline.name, .currency = currency});
  }
}

// ---------------------------------------------------------------- Newcomers

namespace {

struct Newcomers : Row {
  bool areTaught = true;

  FIELDS(Newcomers, Row, areTaught)
};
constexpr int TheNewcomers = 1;

RECIPE("tutorial", Stage::Hubs, TeachNewcomers)

}  // namespace

void TeachNewcomers(State& state, const bool& areTaught) { state.Put(Newcomers{{TheNewcomers}, areTaught}); }

bool AreNewcomersTaught(const State& state) { return state.About<Newcomers>({TheNewcomers}).areTaught; }

const Airline& FoundFirstAirline(State& state, Airline airline) {
  if (!AreNewcomersTaught(state)) return FoundAirline(state, airline);
  airline.isInTutorial = true;
  airline.stars = 0;
  // Zeros have to be given, since leaving the capital out would mean 50,000,000 dollars and the
  // other defaults.
  return FoundAirline(state, airline, {0, 0, 0, 0});
}

// ---------------------------------------------------------------- Accounts

const Account& OpenAccount(State& state, const Airline& airline, Account account, std::string_view password) {
  // FindAccount ignores case, so two spellings of one address can't both get an account.
  if (FindAccount(state, account.email)) throw Refusal("This e-mail has an account already");
  account.id = airline.id;
  account.passwordHash = HashPassword(password);
  return state.Add(airline, std::move(account));
}

const Account* FindAccount(const State& state, std::string_view email) {
  for (const Account& account : state.All<Account>()) {
    if (EqualsIgnoringCase(account.email, email)) return &account;
  }
  return nullptr;
}

namespace {

constexpr std::size_t SaltLength = 16;
// A stored password is the salt and then the hash: 16 + 32 = 48 bytes, which make 64 characters of
// Base64.
constexpr std::size_t HashLength = 32;

std::string Derive(std::string_view password, std::string_view salt) {
  // The number isn't kept with the hash. Changing it, or the digest below, would make the
  // passwords stored so far fail.
  constexpr int rounds = 100'000;
  std::string hash(HashLength, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), rounds,
                    EVP_sha256(), static_cast<int>(hash.size()), reinterpret_cast<unsigned char*>(hash.data()));
  return hash;
}

}  // namespace

std::string HashPassword(std::string_view password) {
  // A fresh salt gives the same password another hash each time, so two results can't be compared;
  // IsPassword has to derive again with the stored salt.
  const std::string salt = Engine::SecretBytes(SaltLength);
  return Engine::ToBase64(salt + Derive(password, salt));
}

bool IsPassword(std::string_view password, std::string_view hash) {
  const std::string stored = Engine::FromBase64(hash);
  // The reads below take 48 bytes for granted.
  if (stored.size() != SaltLength + HashLength) return false;
  const std::string derived = Derive(password, stored.substr(0, SaltLength));
  // Takes as long for a near miss as for a far one, so the time doesn't tell how many bytes agree.
  return CRYPTO_memcmp(derived.data(), stored.data() + SaltLength, HashLength) == 0;
}

// ---------------------------------------------------------------- Whether a game is open

namespace {

// It has the id of its game.
struct GameStatus : Row {
  int status = 0;

  FIELDS(GameStatus, Row, status)
};

void SetStatusOfGames(State& state, const std::vector<GameStatus>& games) {
  for (const GameStatus& game : games) state.Put(GameStatus{{GameModeOf(game.id).id}, game.status});
}
RECIPE("servers", Stage::Present, SetStatusOfGames)

}  // namespace

int StatusOfGame(const State& state, int game) { return state.About<GameStatus>({game}).status; }

void RefuseInMaintenance(const State& state, const Airline& airline) {
  // A closed game, status 1, still lets its players in here.
  if (StatusOfGame(state, airline.game) == ServerConstants::ServerMaintenance) {
    throw Refusal(InMaintenance, "The server is in maintenance");
  }
}

}  // namespace Local
