#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/storage/SQLiteAPI.h"

// The names under which logins and tokens are kept.
namespace DatabaseContants {

inline constexpr const char* MainDatabase = "MainDatabase.db";
inline constexpr const char* ParamsTable = "Parametres";
inline constexpr const char* Key = "key";
inline constexpr const char* Value = "value";

inline constexpr const char* ProLoginKey = "login";
inline constexpr const char* ProPasswordKey = "password";
inline constexpr const char* UseEncryptPasswordProKey = "crypt_pro";
inline constexpr const char* ProRefreshTokenKey = "pro_refresh_token";
inline constexpr const char* SpeedLoginKey = "loginSpeed";
inline constexpr const char* SpeedPasswordKey = "passwordSpeed";
inline constexpr const char* UseEncryptPasswordSpeedKey = "crypt_speed";
inline constexpr const char* SpeedRefreshTokenKey = "speed_refresh_token";
inline constexpr const char* AccessToken = "access_token";  // one for both

// Those of the kind of server that the player is on.
std::string LoginKey();
std::string PasswordKey();
std::string UseEncryptPasswordKey();
std::string RefreshTokenKey();

}  // namespace DatabaseContants

// What the game needs to log in again: a login and a password for each kind of server ("speed" is Magnate), and tokens.
// Whatever is missing reads as an empty text. Passwords are enciphered.
namespace DatabaseHandler {

using Credentials = std::pair<std::string, std::string>;  // login and password

void InitDatabaseIfNeeded();
SQLiteAPI& Database();

bool ParamKeyExists(std::string_view key);
bool KeyExists(std::string_view table, std::string_view columnName, std::string_view key);
std::string GetParamValue(std::string_view valueName);
void UpdateOrAddEntryInParametersTable(std::string_view key, std::string_view value);
void DeleteParam(std::string_view param);

bool ProLoginKeyExists();
bool SpeedLoginKeyExists();
bool ProAndMagnateAccountExist();
bool IsPasswordEncrypted(bool speed);

// Of the current kind of server. GetCredentials takes those of the other kind when there are no others.
std::string GetCurrentLogin();
std::string GetCurrentPassword();
Credentials GetCredentials();

std::string GetPassword(bool speed);
Credentials GetSpeedCredentials();
Credentials GetProCredentials();

void SaveLoginIntoLocalDB(std::string_view login);
void SavePasswordIntoLocalDB(std::string_view login, std::string_view password);
void SavePasswordIntoLocalDB(std::string_view login, std::string_view password, bool isSpeed);
void SaveCredentialsIntoLocalDB(std::string_view login, std::string_view password);
// And the tokens that came with them.
void DeleteLoginAndPassword();

// What a change would make of the current login and password, kept until its answer or another login comes: the server
// may make it and the answer get lost.
void RememberChange(const Credentials& changed);
std::vector<Credentials> UnansweredChanges(const Credentials& stored);  // the latest first; none for what isn't stored
std::optional<int> AirlineWithChanges(std::string_view login);          // its id; earlier versions kept none
void ForgetRefusedChange(const Credentials& changed);
void ForgetChanges(std::string_view login);

std::vector<SQLiteAPIRow> GetTokens();  // their column "value"
std::string GetRefreshToken();
void SetRefreshToken(std::string_view token);
void SetAccessToken(std::string_view token);

}  // namespace DatabaseHandler

// The same logins among the preferences, in case the database is lost.
namespace AndroidLoginDatabaseBackupHandler {

bool HasLoginKey(bool isSpeed);
bool IsPasswordEncrypted(bool isSpeed);
void SaveLogin(std::string_view login, bool isSpeed);
void SavePassword(std::string_view login, std::string_view password, bool isSpeed);
void SaveLoginInfo(std::string_view login, std::string_view password, bool isSpeed);
DatabaseHandler::Credentials GetLoginInfo(bool isSpeed);
void DeleteLoginInfo(bool isSpeed);

}  // namespace AndroidLoginDatabaseBackupHandler
