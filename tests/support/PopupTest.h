#pragma once

#include "engine/reflect/Json.h"
#include "game/api/Doors.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/records/Envelope.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

// A player before the frame of the full-screen popups, with the small popups above it. Pictures never come.
struct PopupTest : testing::Test {
  PopupTest() {
    Single<API_CV_Info>().ROOT_URL = "http://game";
    Single<Tilemint::ImageStorage>().Init(game.Folder() / "ImageStorage.db", 5, 1) | Subscribe();
    game.Server().Hold("/images/");
    Put("ui/popups/frame", 10);
    Put("ui/micro/popups", 70);
  }

  // As a success.
  template <class Reply>
  static std::string Told(Reply reply) {
    reply.status = 1;
    return Engine::ToJson(reply);
  }
  template <class Reply>
  void Answer(std::string pathPart, Reply reply) {
    game.Server().Answer(std::move(pathPart), Told(std::move(reply)));
  }

  // By itself the dialog of a failure closes the popup in front.
  void KeepPopupsAfterFailures() {
    Doors::ClosePopup.Open(_doors, [] {});
  }

  GameTest game;

 private:
  Lifetime _doors;
};
