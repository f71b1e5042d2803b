/*
 * Turns the link of a news item into the text of its button and the action behind it.
 * FindNewsRedirection tries the cases in order: no link, a keyword from the table, a web address,
 * a coupon code, and last anything else. It opens nothing itself; the caller runs the returned
 * action.
 */
#include "game/startup/greeting/NewsLinks.h"

#include <algorithm>

#include "game/api/LiveryApp.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/PopupOpener.h"

namespace {

struct Keyword {
  const char* link;
  void (*open)();
};

void OpenShopOn(const char* category) {
  Doors::SetShopOrigin("wordOfTheDay");
  Doors::OpenShop(category, -1, false);
}

void OpenCardWallet() {
  Doors::SetShopOrigin("wordOfTheDay");
  PopupOpener::OpenCardWallet();
}

// A link has to equal a keyword in full, capitals included: "liveryShop" is found, "liveryshop"
// isn't. The field is a plain function pointer, so a lambda here can't capture anything.
constexpr Keyword Keywords[] = {
    {"gazette", &PopupOpener::OpenOverlayGazette},
    {"cockpitasous", [] { PopupOpener::OpenSlotCockpit(); }},
    {"shop", [] { OpenShopOn(""); }},
    {"packs", [] { OpenShopOn("Packs"); }},
    {"workshop", [] { OpenShopOn("Workshop"); }},
    {"shoptc", [] { OpenShopOn("TravelCards"); }},
    {"shopcvc", [] { OpenShopOn("ZuRedod"); }},
    {"cardholder", &OpenCardWallet},
    {"carnetmaintenance", [] { PopupOpener::OpenCarnetMaintenance(); }},
    {"gamemaintenance", [] { PopupOpener::OpenVizIntro(); }},
    {"minigame", [] { PopupOpener::OpenTCWheel(); }},
    {"staff", [] { PopupOpener::OpenStaffGeneralInformations(); }},
    {"liveryShop", [] { PopupOpener::OpenLiveryMarket(); }},
    {"storeVazirudoz", &ExternalAppDeepLinkingManager::OpenVazirudoz},
    {"sponsorship", nullptr},
};

constexpr const char* GoThere = "Popup/WordOfTheDay/Button/GoThere";
constexpr const char* GetGift = "Popup/WordOfTheDay/Button/GetGift";
constexpr std::string_view CouponCode = "code=";

// The store's address counts only with our package name directly behind it, so another app's page
// there is left to the browser.
bool IsOurStorePage(const std::string& link) {
  const ConnectionSettings& settings = Single<ConnectionSettings>();
  return Contains(link, settings.shortLink) || Contains(link, settings.storePage + settings.gamePackage);
}

}  // namespace

NewsRedirection FindNewsRedirection(const std::string& link, const ActionOf<std::string>& redeemCoupon) {
  if (link.empty()) return {};
  // Searching for a string_view compares the texts; with two char pointers the addresses would be
  // compared.
  const auto keyword = std::ranges::find(Keywords, std::string_view(link), &Keyword::link);
  if (keyword != std::end(Keywords)) {
    // A keyword without a function, as "sponsorship", gets an empty action but still counts as a
    // redirection.
    return {GoThere, keyword->open ? Action(keyword->open) : Action(), true};
  }
  if (link.starts_with("http")) {
    // Checked before the general case, as our store page is a web address too and would otherwise
    // open in the browser.
    if (IsOurStorePage(link)) return {GoThere, &ExternalAppDeepLinkingManager::OpenPlayStorePage, true, true};
    return {GoThere, [link] { OpenInBrowser(link); }, true};
  }
  if (link.starts_with(CouponCode)) {
    // From "code=ABC12" the first five characters are cut and "ABC12" is redeemed. Code and
    // callback are captured as copies, since the action may run long after this call.
    return {GetGift, [code = link.substr(CouponCode.size()), redeemCoupon] { redeemCoupon(code); }, true};
  }
  // An unknown link still gets a button, but with no action and not marked as a redirection.
  return {GoThere};
}
