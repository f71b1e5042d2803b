/*
 * Keeps logins, enciphered passwords and tokens as key and value rows of one SQLite table, with a
 * second copy of logins and passwords in the preferences. The kind of server, as a bool, picks the
 * row of key names, and API_CV_Info::IsSpeed() supplies it where the caller gives none. Reading
 * turns to the preferences when the table has no login of that kind. Changes of login or password
 * that await an answer are kept in the same table under the current login, so they have to be read
 * or dropped before that login is replaced.
 */
#include "game/foundation/storage/DatabaseHandler.h"

#include <initializer_list>

#include "engine/base/Ciphers.h"
#include "engine/reflect/Json.h"
#include "game/foundation/Engine.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Secrets.h"

using namespace DatabaseContants;
namespace Backup = AndroidLoginDatabaseBackupHandler;

namespace {

struct OpenDatabase {
  SQLiteAPI api{MainDatabase};
};

// The start scene has one, so that a missing database shows at once.
class MainDatabaseInitializer : public Component {
  void OnStart() override { DatabaseHandler::InitDatabaseIfNeeded(); }
};
COMPONENT(MainDatabaseInitializer)

struct Names {
  const char* login;
  const char* password;
  const char* isEncrypted;
  const char* refreshToken;
};
// Indexed by the speed flag: false takes the first row, true the second, so the order of the rows
// matters.
constexpr Names InTable[] = {{ProLoginKey, ProPasswordKey, UseEncryptPasswordProKey, ProRefreshTokenKey},
                             {SpeedLoginKey, SpeedPasswordKey, UseEncryptPasswordSpeedKey, SpeedRefreshTokenKey}};
// The backup holds no refresh token, hence the null: that member must not be read from here.
constexpr Names InBackup[] = {{"loginProKey", "passwordProKey", "isPasswordEncryptedPro", nullptr},
                              {"loginSpeedKey", "passwordSpeedKey", "isPasswordEncryptedSpeed", nullptr}};

std::string Is(std::string_view column, std::string_view value) {
  // The value becomes an SQL literal, while the column name goes in as it is and has to be a plain
  // name.
  return Format("{0} = {1}", column, SqlLiteral(std::string(value)));
}

// All of them or none.
void Store(std::initializer_list<std::pair<std::string_view, std::string_view>> entries) {
  std::vector<std::string> rows;
  for (const auto& [key, value] : entries) {
    rows.push_back(Format("({0},{1})", SqlLiteral(std::string(key)), SqlLiteral(std::string(value))));
  }
  // One statement carries all the rows, and SQLite applies a statement entirely or not at all. Two
  // entries give VALUES(k1,v1),(k2,v2), so a password can't be stored without its marker.
  DatabaseHandler::Database().ExecuteNonQuery(
      Format("INSERT OR REPLACE INTO {0}({1},{2}) VALUES{3};", ParamsTable, Key, Value, Join(rows, ",")));
}

std::string ChangesKey(std::string_view login) { return Format("changes of {0}", login); }
std::string AirlineKey(std::string_view login) { return Format("airline of {0}", login); }

std::vector<std::string> PackedChanges(std::string_view login) {
  const std::string stored = DatabaseHandler::GetParamValue(ChangesKey(login));
  // A login without changes reads as an empty text, which is no JSON, and so gives an empty list,
  // as does a damaged entry.
  return Engine::TryFromJson<std::vector<std::string>>(stored).value_or(std::vector<std::string>());
}

// An unreadable one is as good as none: the player types it again.
std::string Deciphered(const std::string& storedPassword) {
  try {
    return CVTools::GetDecryptedLoginData(storedPassword).second;
  } catch (const Engine::CipherError& error) {
    LogWarning(Format("The stored password can't be read: {0}", error.what()));
    return {};
  }
}

bool LoginExists(bool speed) {
  return DatabaseHandler::ParamKeyExists(InTable[speed].login) || Backup::HasLoginKey(speed);
}

DatabaseHandler::Credentials CredentialsOf(bool speed) {
  const char* const key = InTable[speed].login;
  // Login and password come from the same store: once the table has the login, the backup's
  // password isn't asked, even if the table's is empty.
  if (!DatabaseHandler::ParamKeyExists(key)) return Backup::GetLoginInfo(speed);
  return {DatabaseHandler::GetParamValue(key), DatabaseHandler::GetPassword(speed)};
}

}  // namespace

std::string DatabaseContants::LoginKey() { return InTable[API_CV_Info::IsSpeed()].login; }
std::string DatabaseContants::PasswordKey() { return InTable[API_CV_Info::IsSpeed()].password; }
std::string DatabaseContants::UseEncryptPasswordKey() { return InTable[API_CV_Info::IsSpeed()].isEncrypted; }
std::string DatabaseContants::RefreshTokenKey() { return InTable[API_CV_Info::IsSpeed()].refreshToken; }

namespace DatabaseHandler {

void InitDatabaseIfNeeded() { Database(); }
SQLiteAPI& Database() { return Single<OpenDatabase>().api; }

bool ParamKeyExists(std::string_view key) { return KeyExists(ParamsTable, Key, key); }

bool KeyExists(std::string_view table, std::string_view columnName, std::string_view key) {
  return Database().CountLinesFromTable(table, columnName, Is(columnName, key)) > 0;
}

std::string GetParamValue(std::string_view valueName) {
  const auto rows = Database().SelectAllFromTable(ParamsTable, Is(Key, valueName));
  // A missing row and an empty value look alike here; ParamKeyExists tells them apart.
  return rows.empty() ? "" : ToText(rows[0].FindData(Value));
}

void UpdateOrAddEntryInParametersTable(std::string_view key, std::string_view value) { Store({{key, value}}); }
void DeleteParam(std::string_view param) { Database().DeleteFromWhere(ParamsTable, Is(Key, param)); }

bool ProLoginKeyExists() { return LoginExists(false); }
bool SpeedLoginKeyExists() { return LoginExists(true); }
bool ProAndMagnateAccountExist() { return ProLoginKeyExists() && SpeedLoginKeyExists(); }
bool IsPasswordEncrypted(bool speed) { return ParamKeyExists(InTable[speed].isEncrypted); }

std::string GetCurrentLogin() {
  if (ParamKeyExists(LoginKey())) return GetParamValue(LoginKey());
  return StoredPreferences().GetText(InBackup[API_CV_Info::IsSpeed()].login);
}
std::string GetCurrentPassword() { return GetPassword(API_CV_Info::IsSpeed()); }

Credentials GetCredentials() {
  const bool current = API_CV_Info::IsSpeed();
  // With a Magnate login alone and the player on a Pro server, the first round finds nothing and
  // the second returns the Magnate credentials.
  for (const bool speed : {current, !current}) {
    if (LoginExists(speed)) return CredentialsOf(speed);
  }
  return {};
}

std::string GetPassword(bool speed) {
  const std::string stored = GetParamValue(InTable[speed].password);
  // The marker counts by its presence, not by its value: the "0" that SavePasswordIntoLocalDB
  // writes still means enciphered. A password without a marker is returned as it was stored.
  return !stored.empty() && IsPasswordEncrypted(speed) ? Deciphered(stored) : stored;
}

Credentials GetSpeedCredentials() { return CredentialsOf(true); }
Credentials GetProCredentials() { return CredentialsOf(false); }

void SaveLoginIntoLocalDB(std::string_view login) {
  Backup::SaveLogin(login, API_CV_Info::IsSpeed());
  Store({{LoginKey(), login}});
}

void SavePasswordIntoLocalDB(std::string_view login, std::string_view password) {
  Backup::SavePassword(login, password, API_CV_Info::IsSpeed());
  SavePasswordIntoLocalDB(login, password, API_CV_Info::IsSpeed());
}

// Writes to the table alone; the overload without the flag also updates the backup.
void SavePasswordIntoLocalDB(std::string_view login, std::string_view password, bool isSpeed) {
  const std::string stored = CVTools::GetEncryptedLoginData(login, password);
  Store({{InTable[isSpeed].password, stored}, {InTable[isSpeed].isEncrypted, "0"}});
}

void SaveCredentialsIntoLocalDB(std::string_view login, std::string_view password) {
  // Read before saving, since the changes are filed under the old login and GetCurrentLogin would
  // give the new one afterwards.
  const std::string before = GetCurrentLogin();
  SaveLoginIntoLocalDB(login);
  SavePasswordIntoLocalDB(login, password);
  ForgetChanges(before);
}

void DeleteLoginAndPassword() {
  // Has to come first: the login that names the changes is deleted below. The encryption marker
  // stays, but GetPassword doesn't look at it when there is no password.
  ForgetChanges(GetCurrentLogin());
  for (const std::string& key : {LoginKey(), PasswordKey(), RefreshTokenKey(), std::string(AccessToken)}) {
    DeleteParam(key);
  }
  Backup::DeleteLoginInfo(API_CV_Info::IsSpeed());
}

void RememberChange(const Credentials& changed) {
  const std::string login = GetCurrentLogin();
  std::vector<std::string> changes = PackedChanges(login);
  const std::string packed = CVTools::GetEncryptedLoginData(changed.first, changed.second);
  // Erasing before inserting moves a repeated change to the front instead of listing it twice: [A,
  // B] becomes [B, A] when B comes again. This relies on equal credentials giving equal enciphered
  // texts.
  std::erase(changes, packed);
  changes.insert(changes.begin(), packed);
  Store({{ChangesKey(login), Engine::ToJson(changes)},
         {AirlineKey(login), WriteNumber(Single<API_CV_Info>()._id_player)}});
}

std::vector<Credentials> UnansweredChanges(const Credentials& stored) {
  std::vector<Credentials> changes;
  // The pair has to match what is stored for one of the two kinds, password included; otherwise
  // knowing just a login would bring up its changes.
  if (stored != GetProCredentials() && stored != GetSpeedCredentials()) return changes;
  for (const std::string& packed : PackedChanges(stored.first)) {
    // The login stands in front of the last ";", so it may contain that character itself:
    // "a;b;xyz" gives "a;b". An entry that can't be deciphered still appears, with an empty
    // password.
    changes.emplace_back(packed.substr(0, packed.rfind(';')), Deciphered(packed));
  }
  return changes;
}

std::optional<int> AirlineWithChanges(std::string_view login) {
  return Engine::ParseInt32(GetParamValue(AirlineKey(login)));
}

void ForgetRefusedChange(const Credentials& changed) {
  const std::string login = GetCurrentLogin();
  std::vector<std::string> changes = PackedChanges(login);
  std::erase(changes, CVTools::GetEncryptedLoginData(changed.first, changed.second));
  // The other changes keep their order. The row stays even when the list is empty, and so does the
  // airline's id, until ForgetChanges.
  Store({{ChangesKey(login), Engine::ToJson(changes)}});
}

void ForgetChanges(std::string_view login) {
  DeleteParam(ChangesKey(login));
  DeleteParam(AirlineKey(login));
}

std::vector<SQLiteAPIRow> GetTokens() { return Database().SelectAllFromTable(ParamsTable, Is(Key, AccessToken)); }
std::string GetRefreshToken() { return GetParamValue(RefreshTokenKey()); }
void SetRefreshToken(std::string_view token) { Store({{RefreshTokenKey(), token}}); }
void SetAccessToken(std::string_view token) { Store({{AccessToken, token}}); }

}  // namespace DatabaseHandler

namespace AndroidLoginDatabaseBackupHandler {

bool HasLoginKey(bool isSpeed) { return StoredPreferences().Has(InBackup[isSpeed].login); }
bool IsPasswordEncrypted(bool isSpeed) { return StoredPreferences().Has(InBackup[isSpeed].isEncrypted); }

void SaveLogin(std::string_view login, bool isSpeed) { StoredPreferences().SetText(InBackup[isSpeed].login, login); }

void SavePassword(std::string_view login, std::string_view password, bool isSpeed) {
  // The marker goes first, so that an enciphered text never stands without it: GetLoginInfo would
  // hand that out as the password.
  StoredPreferences().SetInt(InBackup[isSpeed].isEncrypted, 1);
  StoredPreferences().SetText(InBackup[isSpeed].password, CVTools::GetEncryptedLoginData(login, password));
}

void SaveLoginInfo(std::string_view login, std::string_view password, bool isSpeed) {
  SaveLogin(login, isSpeed);
  SavePassword(login, password, isSpeed);
}

DatabaseHandler::Credentials GetLoginInfo(bool isSpeed) {
  const std::string password = StoredPreferences().GetText(InBackup[isSpeed].password);
  return {StoredPreferences().GetText(InBackup[isSpeed].login),
          !password.empty() && IsPasswordEncrypted(isSpeed) ? Deciphered(password) : password};
}

// Leaves the marker, which GetLoginInfo ignores while the password is empty.
void DeleteLoginInfo(bool isSpeed) {
  StoredPreferences().Delete(InBackup[isSpeed].login);
  StoredPreferences().Delete(InBackup[isSpeed].password);
}

}  // namespace AndroidLoginDatabaseBackupHandler
