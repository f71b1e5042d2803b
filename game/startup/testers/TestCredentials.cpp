/*
 * Remembers the accounts that a tester has logged in with and offers them in a dropdown on the
 * landing page. The list holds plain passwords in memory; Save enciphers a copy into the player
 * prefs and Init deciphers it again, so both depend on the same pass phrase. On start the dropdown
 * reads the stored list, adds the default accounts, and from then on follows the list's count to
 * refresh its options and the login's fields. A login that finishes goes back to the front of the
 * list. Two doors let other code store or remove an account without knowing the list.
 */
#include "game/startup/testers/TestCredentials.h"

#include "engine/base/Ciphers.h"
#include "engine/reflect/Json.h"
#include "game/api/Doors.h"
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/foundation/utils/PlayerPref.h"
#include "game/ui/Doors.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/AirlineInfo.h"

FIELDS_DEFINED(CredentialDebug, void, Email, Password, ID, UserID)

CredentialDebug CredentialDebug::OnThisServer(std::string email, std::string password, int id) {
  return {std::move(email), std::move(password), id, Format("#{0}{1}", API_CV_Info::IsSpeed() ? 'M' : 'P', id)};
}

// ---------------------------------------------------------------- The list

ASSET(CredentialsStorageDebugScriptable)

namespace {

using Credentials = std::vector<CredentialDebug>;

PlayerPrefString StoredCredentials() { return {CredentialsStorageDebugScriptable::PlayerPrefsKey, ""}; }
const std::string& PassPhrase() { return Single<ConnectionSettings>().loginPassPhrase; }

// Empty when it was stored under other settings: the address is still of use.
std::string DecipheredPassword(const std::string& stored) {
  try {
    return StringCipher::Decrypt(stored, PassPhrase());
  } catch (const std::runtime_error&) {
    return "";
  }
}

}  // namespace

void CredentialsStorageDebugScriptable::Init() {
  auto accounts = Engine::TryFromJson<Credentials>(StoredCredentials().Value());
  // Text that can't be read as accounts leaves the list as it is.
  if (!accounts) return;
  for (CredentialDebug& account : *accounts) account.Password = DecipheredPassword(account.Password);
  // The airline's ID is the key, as it is in AddCredential and RemoveCredential.
  ReplaceByKey(_credentialsCollection, std::move(*accounts), [](const CredentialDebug& account) { return account.ID; });
}

void CredentialsStorageDebugScriptable::Save() const {
  // A copy, so that only the stored passwords are enciphered: the dropdown fills the login from
  // the list itself and needs them plain.
  Credentials accounts = _credentialsCollection.All();
  for (CredentialDebug& account : accounts) account.Password = StringCipher::Encrypt(account.Password, PassPhrase());
  StoredCredentials().SetValue(Engine::ToJson(accounts));
}

void CredentialsStorageDebugScriptable::StoreCurrentCredential() {
  if (!IsDevelopmentBuild() || Doors::ImpersonatingThisLogin()) return;
  AddCredential(CredentialDebug::OnThisServer(_emailReactiveVariable->Value(), _passwordReactiveVariable->Value(),
                                              Single<AirlineInfo>().Id()));
}

void CredentialsStorageDebugScriptable::AddCredential(const CredentialDebug& credential) {
  // In at the front first: whoever follows the list sees the same account on top all the time.
  _credentialsCollection.Insert(0, credential);
  const Credentials& all = _credentialsCollection.All();
  // The search starts behind the new entry, or it would find that one. With airlines 7, 5, 9,
  // adding 5 gives 5, 7, 5, 9; the former one is found at index 2, counted from the real
  // beginning, and 5, 7, 9 remain. This keeps one entry for each airline.
  const auto former = std::ranges::find(all.begin() + 1, all.end(), credential.ID, &CredentialDebug::ID);
  if (former != all.end()) _credentialsCollection.RemoveAt(static_cast<std::size_t>(former - all.begin()));
  Save();
}

void CredentialsStorageDebugScriptable::RemoveCredential(int id) {
  // Read first, for the landing page may not have done it yet. Save would then write a list
  // without the stored accounts over them.
  Init();
  const Credentials& all = _credentialsCollection.All();
  const auto found = std::ranges::find(all, id, &CredentialDebug::ID);
  // An unknown id removes nothing, and the list is saved as it was.
  if (found != all.end()) _credentialsCollection.RemoveAt(static_cast<std::size_t>(found - all.begin()));
  Save();
}

namespace {

class TestCredentialsDoors : public Component {
  Ref<CredentialsStorageDebugScriptable> _storage;
  FIELDS(TestCredentialsDoors, Component, _storage)

  void OnCreated() override {
    Doors::StoreTestCredential.Open(Lifetime(), [this] { _storage->StoreCurrentCredential(); });
    Doors::RemoveTestCredential.Open(Lifetime(), [this](int airlineId) { _storage->RemoveCredential(airlineId); });
  }
};
COMPONENT(TestCredentialsDoors)

// ---------------------------------------------------------------- On the landing page

struct CredentialsStorageDebugDefaultAccountsScriptable : Engine::Asset {
  Credentials DefaultCredentials;
  FIELDS(CredentialsStorageDebugDefaultAccountsScriptable, Engine::Asset, (DefaultCredentials, "defaultCredentials"))
};
ASSET(CredentialsStorageDebugDefaultAccountsScriptable)

class CredentialsStorageDebug : public BaseDropdown<CredentialDebug> {
 public:
  FIELDS(CredentialsStorageDebug, Component, _credentialsStorageScriptable,
         _credentialsStorageDebugDefaultAccountsScriptable, _loginSetup, _emailReactiveVariable,
         _passwordReactiveVariable, _none)

 protected:
  void OnCreated() override {
    if (StaysOnlyInDevelopment(*this)) BaseDropdown::OnCreated();
  }

  void OnStart() override {
    if (!IsDevelopmentBuild()) return;
    CredentialsStorageDebugScriptable& storage = *_credentialsStorageScriptable;
    // This has to come before the defaults, since AddCredential saves at once and would overwrite
    // stored accounts that haven't been read.
    storage.Init();
    for (const CredentialDebug& account : _credentialsStorageDebugDefaultAccountsScriptable->DefaultCredentials) {
      // Made anew, because the UserID depends on the kind of server in use now. Each goes in at
      // the front, so defaults A and B before a stored S end up as B, A, S.
      storage.AddCredential(CredentialDebug::OnThisServer(account.Email, account.Password, account.ID));
    }
    ShowAccounts();
    // Whoever has put a login there is about to use it.
    if (_emailReactiveVariable->Value().empty()) Fill(GetDataFromId(0));

    // Subscribed after the defaults are in, so that adding them doesn't overwrite a login that is
    // already typed.
    storage.CredentialsCollection().ObserveCountChanged() | Subscribe(Lifetime(), [this] {
      ShowAccounts();
      Fill(GetDataFromId(0));
    });
    // Skips the state that is there at the start: a login that finished earlier isn't stored
    // again, only one that finishes from now on.
    _loginSetup->State() | Skip(1) | Subscribe(Lifetime(), [&storage](LoadingSetup::EState state) {
      if (state == LoadingSetup::EState::Finished) storage.StoreCurrentCredential();
    });
    // The selection at the start is skipped too, for nobody has picked it and it would replace
    // what the fields hold.
    SelectedItemObservable() | Skip(1) | Subscribe(Lifetime(), [this](const CredentialDebug& picked) { Fill(picked); });
  }

 private:
  void ShowAccounts() {
    const Credentials& accounts = _credentialsStorageScriptable->CredentialsCollection().All();
    ClearAndAddOptions(accounts, [](const CredentialDebug& account) { return account.UserID + " | " + account.Email; });
    // With no accounts the dropdown is locked, and the object for the empty list shows instead.
    Dropdown().SetIsInteractable(!accounts.empty());
    _none->SetActive(accounts.empty());
  }
  void Fill(const CredentialDebug& account) {
    _emailReactiveVariable->SetValue(account.Email);
    _passwordReactiveVariable->SetValue(account.Password);
  }

  Ref<CredentialsStorageDebugScriptable> _credentialsStorageScriptable;
  Ref<CredentialsStorageDebugDefaultAccountsScriptable> _credentialsStorageDebugDefaultAccountsScriptable;
  Ref<LoadingSetup> _loginSetup;
  Ref<Engine::Object> _none;
  Ref<StringReactiveVariable> _emailReactiveVariable;
  Ref<StringReactiveVariable> _passwordReactiveVariable;
};
COMPONENT(CredentialsStorageDebug)

}  // namespace
