#pragma once

#include <string>

#include "game/foundation/reactive/ReactiveVariables.h"

// An account that a tester has used on this device.
struct CredentialDebug {
  std::string Email;
  std::string Password;
  int ID = 0;          // of its airline
  std::string UserID;  // "#M1234" on a Magnate server, "#P1234" on a Pro one

  static CredentialDebug OnThisServer(std::string email, std::string password, int id);

  FIELDS_DECLARED(CredentialDebug)
};

// Those accounts, the latest first: "startup/testers/credentials". Only development builds add to it.
class CredentialsStorageDebugScriptable : public Engine::Asset {
 public:
  static constexpr const char* PlayerPrefsKey = "CredentialsDebug";

  const ReadOnlyCollection<CredentialDebug>& CredentialsCollection() const { return _credentialsCollection; }

  void Init();                    // reads what is stored
  void StoreCurrentCredential();  // what the login's e-mail and password hold, unless it is somebody else's
  void AddCredential(const CredentialDebug& credential);
  void RemoveCredential(int id);

  FIELDS(CredentialsStorageDebugScriptable, Engine::Asset, _emailReactiveVariable, _passwordReactiveVariable)

 private:
  void Save() const;

  Ref<StringReactiveVariable> _emailReactiveVariable;
  Ref<StringReactiveVariable> _passwordReactiveVariable;
  Collection<CredentialDebug> _credentialsCollection;
};
