#pragma once

#include <algorithm>

#include "engine/reflect/Json.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/support/Screens.h"

// A drawn game with the frame of the full-screen popups and a scripted server. Pictures never come.
class BenchedPopups : public Engine::BenchedScreen {
 public:
  BenchedPopups() {
    Single<API_CV_Info>().ROOT_URL = "http://game";
    Single<Tilemint::ImageStorage>().Init(_folder / "ImageStorage.db", 5, 1) | Subscribe();
    Server().Hold("/images/");
    Put("ui/popups/frame", 10);
    Put("ui/micro/popups", 70);
  }

  // As a success.
  template <class Reply>
  void Answer(std::string pathPart, Reply reply) {
    reply.status = 1;
    Server().Answer(std::move(pathPart), Engine::ToJson(reply));
  }
  // The longest of them.
  double Frames(int count) {
    double worst = 0;
    while (count-- > 0) worst = std::max(worst, Frame());
    return worst;
  }

 private:
  Engine::TemporaryFolder _folder;
};
