// Pictures that players send with their reports. They need no login: it may be what doesn't work.
#include "engine/base/Ciphers.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

// The size is measured before the picture becomes Base64, which makes it a third longer: 4,194,304
// bytes are kept as about 5.6 million characters.
constexpr std::size_t LargestPicture = 4 << 20;  // bytes
// This counts the pictures of all senders together, not those of one player.
constexpr std::size_t KeptPictures = 20;

struct SupportPicture : Row {
  std::string name;  // that nobody guesses
  std::string file;  // Base64
  FIELDS(SupportPicture, Row, name, file)
};

struct TakenPicture : BaseMessage {
  std::string link;
  FIELDS(TakenPicture, BaseMessage, link)
};

TakenPicture TakePicture(Visit& visit) {
  static const std::string signing = ConnectionSettings().requestSigningText;
  const std::string action = visit.Text("action");
  // The expected hash is made of the configured signing text and then the action, in this order.
  if (visit.Text("hash") != CVTools::HashStringArray({signing, action})) throw Refusal("The signature is wrong");
  const auto& files = visit.request.form.files;
  // The count is tested first, because files[0] exists only if a file has come. FF D8 are the two
  // bytes with which a JPEG begins.
  if (files.size() != 1 || files[0].content.size() > LargestPicture || !files[0].content.starts_with("\xFF\xD8")) {
    throw Refusal("This is no picture");
  }
  const Rows<SupportPicture> kept = visit.state.All<SupportPicture>();
  // One picture goes before the next is added, so that the table doesn't grow past its limit.
  if (kept.size() >= KeptPictures) visit.state.Remove(kept.front().get());
  SupportPicture picture;
  // Twelve bytes give 24 hexadecimal digits. ShowPicture finds the row by this name, not by its
  // id.
  picture.name = Engine::ToHex(Engine::SecretBytes(12));
  picture.file = Engine::ToBase64(files[0].content);
  visit.state.Add(Row(), picture);
  TakenPicture reply;
  reply.link = Format("http://{0}/support/{1}.jpg", visit.site.address, picture.name);
  return reply;
}
ANSWER_ANYBODY("POST /cvapi/uploadImageForSupport", TakePicture)

Engine::WebReply ShowPicture(Visit& visit) {
  for (const SupportPicture& picture : visit.state.All<SupportPicture>()) {
    if (picture.name + ".jpg" == visit.words[0]) {
      return Engine::ScriptedWebClient::Reply(Engine::FromBase64(picture.file), 200);
    }
  }
  return Engine::ScriptedWebClient::Reply("", 404);
}
ANSWER_ANYBODY("GET /support/*", ShowPicture)

}  // namespace
}  // namespace Local
