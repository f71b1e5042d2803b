/*
 * Extends the airline fixture with one model and one livery and gives tests their scripted replies
 * and list gestures. AtNoon stamps a reply, AnswerAtNoon registers it for a path, and Refuse
 * registers a failure there; tests switch a path from one to the other as they go.
 */
#pragma once

#include "engine/ui/ScrollView.h"
#include "game/world/records/Fleet.h"
#include "tests/game/fleet/cabin/AircraftPopups.h"

// The same airline with a model and a livery in its world, and with all that its aircraft's screens open.
struct FleetScreens : AircraftPopups {
  static constexpr int ModelId = 23, LiveryId = 5;

  FleetScreens() {
    APIJSON::DUV_MODEL::ModelsListResult models;
    const auto model = models.modelList.emplace_back(Make<APIJSON::DUV_MODEL::Model>());
    model->id = ModelId;
    model->n = "A320";
    model->r = 6100;
    model->mdr = 60;
    Single<DUVContainer>().UpdateModels(models);
    APIJSON::DUV_SKINS::SkinsListResult skins;
    skins.AddSkin(LiveryId, "/images/5.png");
    Single<DUVContainer>().UpdateSkins(skins);
    Put("company/deliveries/popup", 15);
    Put("ui/rewards/popups", 16);
    Put("company/staff/retirementpopups", 70);
    KeepPopupsAfterFailures();
  }

  // Reply needs both date fields. It is taken by value, so the caller's object stays unstamped.
  template <class Reply>
  static Engine::WebReply AtNoon(Reply reply) {
    reply.inGameDateTime.date = reply.irlDateTime.date = "2026-06-01 12:00:00";
    return Engine::ScriptedWebClient::Reply(Told(std::move(reply)));
  }
  // The body is written here once, so later changes to reply do not reach the server.
  template <class Reply>
  void AnswerAtNoon(std::string path, const Reply& reply) {
    game.Server().Answer(std::move(path), AtNoon(reply).body);
  }
  void Refuse(std::string path, int code) {
    game.Server().Answer(std::move(path), Format(R"({{"status":0,"errorCode":{0},"message":"Not now"}})", code));
  }

  static bool IsOn(const char* button) {
    return Engine::FindTarget(button).object->RequireUpward<Engine::Button>().Interactable();
  }

  // As a player who drags it beyond its end.
  void PullToTheEnd(std::string_view list) {
    auto& view = Engine::FindTarget(list).object->Require<Engine::ScrollView>();
    const bool lies = view.Scrolls(Engine::Axis::Horizontal);
    // A horizontal list ends at x = 1, a vertical one at y = 0; the drag then pulls past that end.
    view.SetPlace(lies ? Vector2{1, 1} : Vector2{0, 0});
    game.Frames(3).Drag(list, lies ? Vector2{-200, 0} : Vector2{0, 200}).Seconds(1).WaitForRest();
  }
};
