#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/Account.h"

// The player's account on the game server.
namespace Api::AccountCalls {

namespace ACCOUNT = APIJSON::ACCOUNT;
using APIJSON::GLOBAL::BaseMessage;

// An empty facebookId isn't sent.
Observable<ACCOUNT::New_Email> UpdateEmail(const std::string& newMail, const std::string& facebookId);
Observable<ACCOUNT::New_Password> UpdatePassword(const std::string& newPassword);

// clang-format off
inline constexpr ServerCall<ACCOUNT::COUPON_CODE::CouponCode(std::string code, bool shouldDisplayLoading)>
    ValidatePromotionalCode{"ACCOUNT_ValidateCoupon", "POST /account/codeCoupon", "codeCoupon={0}", {.loaderWhen = 1}};
inline constexpr ServerCall<BaseMessage(bool filter)>
    WordFilter{"ACCOUNT_WordFilter", "POST /account/update/word-filter", "wordFilter={0}"};
inline constexpr ServerCall<ACCOUNT::WORDS_FILTERED::WordsFiltered()>
    WordsFiltered{"ACCOUNT_WordsFiltered", "GET /account/words-filtered"};
inline constexpr ServerCall<ACCOUNT::RESET::Reset()>
    Reset{"ACCOUNT_ResetAccount", "POST /account/reset"};
inline constexpr ServerCall<BaseMessage()>
    Delete{"ACCOUNT_Delete", "POST /account/soft_delete"};
inline constexpr ServerCall<BaseMessage(std::string webLocale)>
    ChangeLanguage{"ACCOUNT_ChangeLanguage", "POST /account/update/locale", "locale={0}", {.loader = false}};
inline constexpr ServerCall<ACCOUNT::SPONSORSHIP::Sponsorship()>
    SponsorshipInfo{"ACCOUNT_SponsorshipInfos", "GET /account/sponsorship"};
// clang-format on

// Of a login that the player has left: with the address and token that it had.
Observable<ACCOUNT::DELETE_TOKENS::DeleteTokens> DeleteTokens(int id, const std::string& baseURL,
                                                              const std::string& token);

}  // namespace Api::AccountCalls
