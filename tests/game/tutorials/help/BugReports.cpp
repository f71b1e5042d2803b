/*
 * Checks that a bug report reaches the player's mail app with the right text, with or without a
 * picture of the screen. A submit hides the given panels, takes the picture, uploads it and then
 * opens a mail that holds the link from the server. The engine's picture door is replaced here, so
 * a test chooses the size and sees how the panel looked at that moment. Other tests break the
 * upload or destroy the host halfway, and look at what the mail and the log contain.
 */
#include <gmock/gmock.h>

#include "engine/draw/FramePicture.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/tutorials/help/BugReporting.h"
#include "game/ui/home/PlayerPages.h"
#include "tests/support/PopupTest.h"

namespace {

using testing::HasSubstr;

struct BugReports : PopupTest {
  BugReports() {
    // Notes the panel's alpha at the very moment of the picture, which is the only way to see that
    // it was hidden then. The -1 it starts with would mean that no picture was taken.
    Engine::Doors::PictureOfFrame.Open(doors, [this] {
      alphaInPicture = panel->Get<Engine::Group>()->Alpha();
      return Engine::Picture(size.width, size.height);
    });
    // A value other than 1 shows that the former alpha is put back, and not simply full opacity.
    panel->Add<Engine::Group>()->SetAlpha(0.8f);
    host->Add<Engine::Group>();
    game.Server().Answer("/cvapi/", R"({"status":1,"link":"http://pictures/1%20a.jpg"})");
  }

  void Submit() {
    BugReporting::SubmitBugWithScreenShot(host->Get<Engine::Group>(), BugReporting::Panels{panel->Get<Engine::Group>()},
                                          "3.7", nullptr);
  }
  const std::string& Mail() { return game.Device().LastHandedOver(); }

  struct {
    int width = 2400;
    int height = 1080;
  } size;
  Lifetime doors;
  Object* panel = Object::New("Panel");
  Object* host = Object::New("Host");
  float alphaInPicture = -1;
};

TEST_F(BugReports, ThePictureIsOfTheScreenBelowAndIsSentScaledAndSigned) {
  // The height becomes 600 and the width follows with its fraction dropped: 2400 * 600 / 1080
  // gives 1333, and 1080 * 600 / 2400 gives 270.
  for (const auto& [width, height, uploaded] : {std::tuple{2400, 1080, 1333}, {1080, 2400, 270}}) {
    size = {width, height};
    Submit();
    game.Seconds(1);
    EXPECT_EQ(alphaInPicture, 0);
    EXPECT_EQ(panel->Get<Engine::Group>()->Alpha(), 0.8f);
    const auto& sent = game.Server().Last("/cvapi/uploadImageForSupport");
    const std::string signing = Single<ConnectionSettings>().requestSigningText;
    // The hash covers the signing text followed by the action, in that order, so it is computed
    // again from the action that was really sent.
    EXPECT_EQ(sent.Field("hash"), CVTools::HashStringArray({signing, sent.Field("action")}));
    ASSERT_EQ(sent.form.files.size(), 1u);
    const auto picture = Engine::Picture::Decode(sent.form.files[0].content);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->Width(), uploaded);
    EXPECT_EQ(picture->Height(), 600);
    EXPECT_THAT(Mail(), HasSubstr("http://pictures/1 a.jpg"));
  }
}

TEST_F(BugReports, TheMailComesWhateverBecomesOfThePicture) {
  // The faults are, in order, a refusal, an answer that is not JSON, a failed connection and an
  // answer that never comes. Each has its own error in the list below.
  const std::function<void()> faults[] = {
      [this] { game.Server().Answer("/cvapi/", R"({"status":0,"link":"http://no"})"); },
      [this] { game.Server().Answer("/cvapi/", "<html>"); },
      [this] { game.Server().Fail("/cvapi/"); },
      [this] { game.Server().Hold("/cvapi/"); },
  };
  for (const char* error : {"refused the picture", "can't be read", "unreachable", "Cancelled"})
    game.ExpectError(error);
  for (const auto& fault : faults) {
    fault();
    const std::size_t mails = game.Device().openedAddresses.size();
    Submit();
    // Long enough for the held upload to be given up, after which the mail opens without a link.
    game.Seconds(20);
    EXPECT_EQ(game.Device().openedAddresses.size(), mails + 1);
    EXPECT_THAT(Mail(), Not(HasSubstr("http")));
  }
}

TEST_F(BugReports, WhatWasHiddenComesBackWhenTheHostGoes) {
  Submit();
  EXPECT_EQ(panel->Get<Engine::Group>()->Alpha(), 0);
  // The host goes while the report is still under way, so the panel has to be restored without it.
  host->Destroy();
  game.Frames(2);
  EXPECT_EQ(panel->Get<Engine::Group>()->Alpha(), 0.8f);

  game.ExpectError("needs a component");
  BugReporting::SubmitBugWithScreenShot(nullptr, BugReporting::Panels(), "3.7", nullptr);
}

TEST_F(BugReports, TheMailSaysWhereThePlayerIsAndIsNeverLogged) {
  // Gathers the log of the whole test. The word "secret" is in both the token and the key, so one
  // search at the end covers both.
  struct Lines : Engine::LogListener {
    bool OnLine(const Engine::LogLine& line) override {
      all += line.text;
      return false;
    }
    std::string all;
  } lines;
  BugReporting::SubmitBugWithoutScreenShot("3.7", nullptr);
  EXPECT_THAT(Mail(), HasSubstr(PlayerPages::Instance().supportAddress));
  EXPECT_THAT(Mail(), HasSubstr("App Version : 3.7\nMode: N/A\n"));
  EXPECT_THAT(Mail(), HasSubstr("Homepage"));
  BugReporting::ImpersonateErrorReport("a@b", "secret token", "secret key");
  EXPECT_THAT(Mail(), HasSubstr("token: secret token\nchangekey: secret key\naction: end_login\n"));
  // The opened address carries the text in escaped form, while Mail() gives it readable.
  EXPECT_THAT(game.Device().openedAddresses.back(), HasSubstr("secret%20token"));
  EXPECT_THAT(lines.all, Not(HasSubstr("secret")));
}

}  // namespace
