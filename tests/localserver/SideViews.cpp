/*
 * Checks the side pictures of aircraft by decoding the PNGs and looking at size and alpha of
 * single pixels. One test draws directly; the others go through Fetch, which hands a GET to a
 * LocalServer in the same process, without a socket. Only the server that is given a pictures
 * folder is tested for keeping what it drew.
 */
#include "engine/draw/Picture.h"
#include "localserver/LocalServer.h"
#include "localserver/world/World.h"
#include "localserver/world/sideviews/SideView.h"

using Engine::Picture;
using Local::PictureSize;

namespace {

Engine::WebReply Fetch(LocalServer& server, const std::string& path) {
  return server.Answer({Engine::HttpMethod::Get, path, path});
}

TEST(SideViews, EveryModelAndSchemeStaysInsideItsPicture) {
  const auto& models = Local::TheWorld().Models().modelList;
  for (const auto& model : models) {
    // The remainder runs from 0 to SchemeCount(), so models next to each other get different
    // schemes without every pair being drawn.
    const int livery = Local::LiveryId(model->id, model->id % (Local::SchemeCount() + 1));
    const Picture picture = Picture::Decode(Local::DrawSideView(livery, PictureSize::Medium).ToPng()).value();
    // Alpha is never negative, so a sum of 0 means that each pixel of the rim is clear. Corners
    // count twice, which does no harm.
    float rim = 0;
    for (int x = 0; x < picture.Width(); ++x) rim += picture.At(x, 0).a + picture.At(x, picture.Height() - 1).a;
    for (int y = 0; y < picture.Height(); ++y) rim += picture.At(0, y).a + picture.At(picture.Width() - 1, y).a;
    EXPECT_EQ(rim, 0) << model->n;
    // Keeps an empty picture from passing: in one of 384 by 144 this is the pixel (192, 90).
    EXPECT_EQ(picture.At(picture.Width() / 2, picture.Height() * 5 / 8).a, 1) << model->n;
  }
}

TEST(SideViews, AreDrawnAtTheFirstRequestAndKept) {
  const Engine::TemporaryFolder pictures;
  LocalServer server({.pictures = pictures.Path()});
  const APIJSON::GLOBAL::FullPicturePath paths = Local::LiveryPictures(Local::LiveryId(23, 4));
  for (const auto& [path, width] : {std::pair(paths.medium, 384), {paths.big, 768}, {paths.superBig, 1536}}) {
    const Picture picture = Picture::Decode(Fetch(server, path).body).value();
    EXPECT_EQ(std::pair(picture.Width(), picture.Height()), std::pair(width, width * 3 / 8));
  }
  // Livery 423 is model 23 in scheme 4. No drawing yields this text, so the answer can only come
  // from the file.
  Engine::WriteFile(pictures / "liveries/423.png", "kept");
  EXPECT_EQ(Fetch(server, paths.big).body, "kept");
}

TEST(SideViews, EveryModelStandsOnItsWheels) {
  LocalServer server({});
  // Goes from the bottom up and ignores pixels that are at most half opaque, such as soft edges.
  // An empty picture gives -1.
  const auto lowestRow = [](const std::string& png) {
    const Picture picture = Picture::Decode(png).value();
    for (int y = picture.Height() - 1; y >= 0; --y) {
      for (int x = 0; x < picture.Width(); ++x) {
        if (picture.At(x, y).a > 0.5f) return y;
      }
    }
    return -1;
  };
  for (const auto& model : Local::TheWorld().Models().modelList) {
    const int ground = lowestRow(Fetch(server, Local::WheelsPath(model->id)).body);
    EXPECT_GE(ground, lowestRow(Fetch(server, Local::LiveryPath(model->ds)).body)) << model->n;
    EXPECT_LT(ground, 287) << model->n;
  }
  EXPECT_EQ(Fetch(server, Local::WheelsPath(99)).status, 404);
}

TEST(SideViews, WhatIsNoLiveryIsNotFound) {
  LocalServer server({});
  for (const char* name : {"0.png", "99.png", "2501.png", "-1.png", "1-huge.png", "01.png", "1.jpg", "x", ".."}) {
    EXPECT_EQ(Fetch(server, std::string("/images/liveries/") + name).status, 404) << name;
  }
}

}  // namespace
