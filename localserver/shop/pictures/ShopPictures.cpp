// The shop's pictures, drawn when they are asked for: piles/coins-3.png, bonuses/savings-140.png, gifts/330.png,
// backgrounds/210.png, stickers/disc-350.png.
#include "localserver/Answers.h"
#include "localserver/shop/pictures/Drawing.h"

namespace Local {
namespace {

constexpr int SpecialOfferHue = 268;

int HueOf(std::string_view text) {
  const std::optional<int> hue = Engine::ParseInt32(text);
  if (!hue || *hue < 0 || *hue >= 360) throw std::invalid_argument("No such hue");
  return *hue;
}

Canvas Draw(std::string_view kind, std::string_view name) {
  using namespace ShopPictures;
  const std::size_t dash = name.rfind('-');
  const std::string_view what = name.substr(0, dash), which = dash == name.npos ? name : name.substr(dash + 1);
  if (kind == "piles") return DrawPile(what, Engine::ParseInt32(which).value_or(0));
  if (kind == "bonuses") return DrawMedallion(what, HueOf(which));
  if (kind == "gifts") return DrawGift(HueOf(which));
  if (kind == "backgrounds") return DrawBackground(HueOf(which));
  if (kind == "stickers") return DrawSticker(what, HueOf(which));
  throw std::invalid_argument("No such kind of picture");
}

Engine::WebReply ServeShopPicture(Visit& visit) {
  std::string_view name = visit.words[1];
  if (!name.ends_with(".png")) return Engine::ScriptedWebClient::Reply("", 404);
  name.remove_suffix(4);
  try {
    return Engine::ScriptedWebClient::Reply(Draw(visit.words[0], name).ToPng(), 200);
  } catch (const std::exception&) {  // no such picture, or the font has no such icon
    return Engine::ScriptedWebClient::Reply("", 404);
  }
}
ANSWER_ANYBODY("GET /images/shop/*/*", ServeShopPicture)

// Of the offer that the client itself makes a special one.
Engine::WebReply ServeSpecialBackground(Visit&) {
  return Engine::ScriptedWebClient::Reply(ShopPictures::DrawBackground(SpecialOfferHue).ToPng(), 200);
}
ANSWER_ANYBODY("GET /common/images/shop/style/SP_Background_SpecialOffer_Placeholder-test.png", ServeSpecialBackground)

}  // namespace
}  // namespace Local
