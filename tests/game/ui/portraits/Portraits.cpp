/*
 * Checks which sprites a player's portrait shows for a given avatar name, number of stars and
 * wings. The images below a portrait are read into one string, so a whole portrait can be compared
 * at once, including the order of its layers. The same values go in by a direct call and through a
 * model, and both ways must look alike. Further tests log in two players in turn on the home page
 * and compare the pictures in the avatar library.
 */
#include "game/ui/portraits/Portraits.h"

#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/world/AirlineInfo.h"
#include "game/world/records/Airline.h"
#include "tests/support/GameTest.h"

namespace {

struct Member {
  std::string AvatarName;
  int Stars = 0;
  bool UserProfileWings = false;
  FIELDS(Member, void, AvatarName, Stars, UserProfileWings)
};

// The sprites that can be seen, lowest first; a star by the first letter of its metal.
std::string Seen(const Object& portrait) {
  std::string seen;
  for (const Engine::Image* image : portrait.GetAllDownward<Engine::Image>()) {
    if (image->Object()->Name() == "Band") continue;  // only the ground of the stars
    // The sprite's name is read before Enabled is asked, so a disabled image needs a sprite as
    // well.
    const std::string& name = image->Sprite()->Name();
    // "Portrait_Star_" has 14 characters, so the character at index 14 begins the metal: five
    // bronze stars become "bbbbb". Other sprites give their full name and a space.
    if (image->Enabled()) seen += name.starts_with("Portrait_Star_") ? name.substr(14, 1) : name + " ";
  }
  return seen;
}

TEST(Portraits, ShowAPlayerFromCodeAndFromAModel) {
  GameTest game;
  Object& root = game.ShowWritten(R"(<object><ModelHolder/>
      <object template="ui/portraits/portrait" name="Set"/><object template="ui/portraits/bound" name="Bound"/></object>)");
  game.Frames(1);
  // A metal has five stars: 5 gives five bronze ones, 6 the first silver one, 12 the second gold
  // one, and 17 stays at five gold ones. No stars still leave the bronze circle. "pilot" gets the
  // picture that avatar1 has below, while avatar12 and a number too large for 32 bits get
  // Avatar_None.
  for (const auto& [member, seen] : std::initializer_list<std::pair<Member, std::string>>{
           {{"avatar07", 5, true}, "Portrait_Wings selection_perso08 OuterCircle_bronze bbbbb"},
           {{"pilot", 6}, "selection_perso04 OuterCircle_silver s"},
           {{"avatar11", 12}, "selection_perso05 OuterCircle_gold gg"},
           {{"avatar12", 0}, "Avatar_None OuterCircle_bronze "},
           {{"avatar99999999999", 17}, "Avatar_None OuterCircle_gold ggggg"},
       }) {
    root.RequireDownward<UserProfilePicture>().Set(member.AvatarName, member.Stars, member.UserProfileWings);
    root.Require<ModelHolder>().SetModel(AnyModel::Of(member));
    EXPECT_EQ(Seen(*root.FindBelow("Set")), seen);
    EXPECT_EQ(Seen(*root.FindBelow("Bound")), seen);
  }
  // An empty name shows no picture at all, not even Avatar_None; circle and star remain.
  root.Require<ModelHolder>().SetModel(AnyModel::Of(Member{"", 1}));
  EXPECT_EQ(Seen(*root.FindBelow("Bound")), "OuterCircle_bronze b");
}

TEST(Portraits, TheHomePageNeverShowsTheFormerPlayer) {
  GameTest game;
  const Object& page = game.ShowWritten(R"(<object template="ui/home/page"/>)");
  const auto logIn = [&game](const std::string& picture) {
    APIJSON::AIRLINE::Airline airline;
    airline.profile = Make<APIJSON::AIRLINE::Profile>();
    airline.profile->picture = picture;
    // The former player's data is cleared before the new one's comes in. Only one frame follows,
    // so a picture that lags behind would be noticed.
    Single<AirlineInfo>().Clear();
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
    game.Frames(1);
  };
  logIn("avatar3");
  EXPECT_EQ(Seen(*page.FindBelow("Avatar")), "selection_perso02 ");
  logIn("avatar1");
  EXPECT_EQ(Seen(*page.FindBelow("Avatar")), "selection_perso04 ");
}

TEST(Portraits, AreTenDifferentOnes) {
  GameTest game;
  const auto& library = *Engine::FindAsset<AvatarLibrary>("ui/portraits/avatars");
  // With nullptr in the set from the start, an avatar without a sprite fails the insertion just as
  // a duplicate does.
  std::set<Engine::Sprite*> sprites{nullptr};
  for (const Avatar& avatar : Avatars) {
    EXPECT_TRUE(sprites.insert(library.GetAvatarTextureFromWebName(Format("avatar{0}", avatar.IdAvatar))).second);
  }
  game.Show("ui/demo/portraits").Frames(2).SavePicture("portraits");
}

}  // namespace
