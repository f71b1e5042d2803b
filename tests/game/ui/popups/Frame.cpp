// What stands around the full-screen popups.
#include "engine/ui/Reading.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/popups/HeaderInfo.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/popups/PopupBackgroundHandler.h"
#include "game/ui/popups/UISpecialAnchor.h"
#include "tests/game/ui/popups/PopupScreen.h"

namespace {

struct PopupFrame : PopupScreen {
  // The name must exist below the manager's object, because the result is dereferenced at once.
  Engine::Object& Part(std::string_view name) const { return *manager->Object()->FindBelow(name); }
};

TEST_F(PopupFrame, HelpsWithTheScreenInFront) {
  if (auto* lock = Part("Help").Get<NotInCLE>()) lock->Destroy();  // as the help does when it is there
  std::string helped;
  // Each opening of the help adds its keys, joined by commas, and a space, so the string shows
  // both how often the help was opened and in which order.
  Doors::ShowHelp.Open(manager->Lifetime(), [&](const std::vector<std::string>& keys, const std::string&) {
    helped += Join(keys, ",") + " ";
  });
  Open("Bank");
  game.Tap("Help");
  Open("Services");
  // Back takes Services away again and the second lets that finish, so the third tap must give the
  // help of Bank, which has come to the front without being opened anew.
  game.Tap("Help").Tap("Back").Seconds(1);
  game.Tap("Help").Frames(1);
  EXPECT_EQ(helped, "Help/Bank Help/Services Help/Bank ");

  helped.clear();
  API_CV_Info::SetIsSpeed(true);
  manager->OpenPopupWithParams("Bank", {});  // it has other texts in the fast mode
  game.Tap("Help").Frames(1);
  Open("Services");  // it has none
  game.Tap("Help").Frames(1);
  // The layout of Bank in PopupScreen.cpp carries helpInMagnate="Help/FastBank", while Services
  // has only its ordinary help key, which stays in use in the fast mode.
  EXPECT_EQ(helped, "Help/FastBank Help/Services ");
}

TEST_F(PopupFrame, FindsTheChoicesOfAFooterAgain) {
  Footer::LoadFooter("default");
  const Footer::Choices choices = Footer::CurrentChoices();
  Footer::LoadFooter("default");
  // Loading the same footer twice must replace the first one; stacked footers would give two
  // children here.
  EXPECT_EQ(Part("Buttons").ChildCount(), 1);
  // The choices were taken before the second load and still have to be accepted after it. Empty
  // choices are answered with an error, which has to be announced before the call that logs it.
  Footer::ReloadFooter(choices);
  game.ExpectError("Cannot reload the footer");
  Footer::ReloadFooter({});

  // With keepBack the way back can still be pressed while the footer is disabled. Without it that
  // button is disabled too, until ResetFooterButtons brings it back.
  Footer::Enable(false, {.keepBack = true});
  EXPECT_TRUE(Part("FooterBack").Get<Engine::Button>()->Interactable());
  Footer::Enable(false);
  EXPECT_FALSE(Part("FooterBack").Get<Engine::Button>()->Interactable());
  Footer::ResetFooterButtons();
  EXPECT_TRUE(Part("FooterBack").Get<Engine::Button>()->Interactable());

  game.ExpectError("There is no footer \"nowhere\"");
  Footer::LoadFooter("nowhere");
  // An unknown name leaves no buttons at all, not those of the footer loaded before.
  EXPECT_TRUE(Footer::CurrentFooterButtons().empty());
}

TEST_F(PopupFrame, HasTheWayBackInItsHeaderAndNoFooterForItAlone) {
  Open("Bank");
  EXPECT_FALSE(Part("Footer").Active());
  // With the footer hidden the popup reaches down to the lower edge of the screen, at y = 0.
  EXPECT_NEAR(Engine::Rect::Of(Part("Bank")).Bounds().Min().y, 0, 0.5);
  // A footer with a height but no buttons: it is shown once loaded, yet without a place for the
  // way back.
  game.AddAsset("footers/filters", R"(<FooterData height="112"/>)");
  Footer::LoadFooter("filters");
  EXPECT_TRUE(Part("Footer").Active());
  EXPECT_FALSE(Part("BackPlace").Active());
  EXPECT_EQ(Footer::UnusedHeight(), 0);
}

TEST_F(PopupFrame, ShowsTheLatestIllustration) {
  PopupBackgroundHandler& background = *PopupBackgroundHandler::Instance();
  const auto* picture = Part("Illustration").Get<Engine::Image>();
  background.FadeIn("Picto_Banque");
  background.FadeIn("Picto_Agenda");
  // No frame passes between the three calls. The second picture replaces the first, and the empty
  // name leaves the picture as it is, whereas "none" below takes the sprite away.
  background.FadeIn("");
  EXPECT_EQ(picture->Sprite(), Engine::FindSprite("Picto_Agenda"));
  background.FadeIn("none");
  EXPECT_EQ(picture->Sprite(), nullptr);
  background.FadeIn("Picto_Agenda");
  EXPECT_EQ(picture->Sprite(), Engine::FindSprite("Picto_Agenda"));
}

TEST_F(PopupFrame, SaysHowAnActionHasEnded) {
  MainRouter::InGameNotifHandler().NotifyFailed(InGameNotifHandler::Type::COUPON);
  game.Seconds(1);
  game.WaitFor(Translation("MenuRoot/PanelNotification/Coupon/Fail"));
  // "Done" is sent one second into the first message. It must still be readable about 1.5 seconds
  // later, when two seconds counted from the first message would be over, and be gone after
  // another 1.5.
  MainRouter::InGameNotifHandler().Notify("Done", true);
  game.Seconds(1.5);
  game.WaitFor("Done");  // it has its own two seconds
  game.Seconds(1.5);
  EXPECT_FALSE(Part("Banner").FindChild("Card")->Active());
}

TEST_F(PopupFrame, LetsPopupsHangOnHeaderAndFooter) {
  AnchoringRule rule;
  rule.RuleCondition = AnchoringRule::Condition::LessOrEqualThan;
  rule.ScreenAspect = 1.5f;
  // The limit itself belongs to the condition: 4:3 is about 1.33 and holds, 1.5 holds, 16:9 is
  // about 1.78 and doesn't. With true as the second argument even 4:3 fails.
  EXPECT_TRUE(rule.Holds(4 / 3.f, false));
  EXPECT_TRUE(rule.Holds(1.5f, false));
  EXPECT_FALSE(rule.Holds(16 / 9.f, false));
  EXPECT_FALSE(rule.Holds(4 / 3.f, true));

  game.AddAsset("anchored", R"(<object name="Anchored" size="300 100"><UISpecialAnchor>
    <rules><item condition="MoreThan" aspect="1">
      <top link="Header"/><bottom link="Footer" relative="1" fixedAbsolute="10"/></item></rules>
    </UISpecialAnchor></object>)");
  const Engine::Object* object = Engine::ShowLayout("anchored", &Part("Content"));
  game.Frames(2);
  const Engine::Rect& anchored = Engine::Rect::Of(*const_cast<Engine::Object*>(object));
  // y counts upwards on a screen 1080 high. The top edge hangs under the header at 1080 - 112 =
  // 968, the bottom edge stands 10 above the footer at 122, and the width stays 300 because the
  // rule links neither side.
  EXPECT_NEAR(anchored.Bounds().Max().y, 1080 - 112, 0.5);
  EXPECT_NEAR(anchored.Bounds().Min().y, 112 + 10, 0.5);
  EXPECT_NEAR(anchored.Width(), 300, 0.5);
}

}  // namespace
