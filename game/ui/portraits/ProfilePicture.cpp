/*
 * Fills the older portrait from a picture key and a raw star count. Initialize cuts the avatar's
 * number from the key and passes it to the avatar view, and the count to ring and stars. The home
 * page's variant calls it whenever the airline's data arrives with a profile.
 */
#include "game/ui/portraits/ProfilePicture.h"

#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/utils/CustomException.h"
#include "game/world/AirlineInfo.h"

COMPONENT(ProfilePicture)

namespace {

constexpr std::size_t LettersOfKey = 6;

struct AvatarCustomException : CustomException {
  using CustomException::CustomException;
};

void ReportShortKey(std::string_view key) {
  Doors::ReportException(AvatarCustomException(
      Format("The profile picture value <{0}> is too short and can't be Substring", key), nullptr, ""));
  Logs::Exception.Warning().Write(Format("profile picture is too short ! value: {0}", key));
}

// The home page's picture of the player himself.
class HomePageProfilePicture : public ProfilePicture {
 public:
  FIELDS(HomePageProfilePicture, ProfilePicture)

 private:
  void OnCreated() override {
    Single<AirlineInfo>().AirlineInfoProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AirlineInfo::Airline>& airline) {
          if (airline->profile) Initialize(airline->profile->stars, airline->profile->picture);
        });
  }
};
COMPONENT(HomePageProfilePicture)

}  // namespace

void ProfilePicture::Initialize(int rawStars, std::string_view profilePicture) {
  if (profilePicture.size() < LettersOfKey) ReportShortKey(profilePicture);
  // substr throws for a start beyond the end, so the start is capped; a short key leaves an empty
  // number.
  const std::string_view number = profilePicture.substr(std::min(profilePicture.size(), LettersOfKey));
  // "avatar3" gives "3". A rest that doesn't parse falls back on "1".
  _avatar->Set(Engine::ParseInt32(number) ? number : "1");
  _ring->Set(rawStars);
  _stars->Set(rawStars);
}
