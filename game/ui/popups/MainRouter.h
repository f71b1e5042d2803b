/*
 * Declares the result banner and the router through which screens reach it. Callers name a Type,
 * or pass a ready text to Notify, and the banner handles its own sliding and leaving.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// The banner that says how an action has ended, slides in and leaves after two seconds:
//   MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::SELLHUB);
class InGameNotifHandler : public Component {
 public:
  // The values are positions in the text table of the .cpp file, so they must stay without gaps
  // and in its order.
  enum class Type {
    PLANNING_ADD_FLIGHT = 0,
    PLANNING_MOVE_FLIGHT = 1,
    PLANNING_DELETE_FLIGHT = 2,
    PLANNING_AUTOPLANNING = 3,
    PLANNING_DELETE_PLANNING = 4,
    SPONSORSHIP_SHARE_CEO_CODE = 5,
    BUDGET = 6,
    GAZETTE = 7,
    SELLHUB = 8,
    SELLROUTE = 9,
    LEASING = 10,
    MESSAGERIE1 = 11,
    MESSAGERIE2 = 12,
    MESSAGERIE3 = 13,
    ALLIANCE = 14,
    APPLYSKIN = 15,
    APPLYSKINNOTENOUGHZUREDOD = 16,
    COUPON = 17,
  };

  virtual void NotifySuccess(Type type);
  virtual void NotifyFailed(Type type);
  // Takes the text as it is, without translating it; isSuccess picks which of the two looks is
  // active.
  virtual void Notify(const std::string& message, bool isSuccess);

  FIELDS(InGameNotifHandler, Component, _banner, (SuccessObject, "success"), (FailObject, "fail"),
         (SuccessLabel, "successLabel"), (FailLabel, "failLabel"))

 private:
  void Slide(bool isIn);
  Routine LeaveLater();

  Ref<Engine::Object> _banner;
  Ref<Engine::Object> SuccessObject;
  Ref<Engine::Object> FailObject;
  Ref<Engine::Label> SuccessLabel;
  Ref<Engine::Label> FailLabel;
  // Empty until the first slide, which stores the position set by the layout.
  std::optional<Vector2> _place;  // where it is read
  Engine::Tween _slide;
  // Lets a new message stop the countdown of the one before.
  RoutineHandle _leaving;
};

// What the screens of all scenes share.
class MainRouter : public Component {
 public:
  // The leading :: is needed, because inside MainRouter the plain name means this method and not
  // the class.
  static ::InGameNotifHandler& InGameNotifHandler();

  FIELDS(MainRouter, Component, _inGameNotifHandler)

 protected:
  void OnCreated() override;

 private:
  Ref<::InGameNotifHandler> _inGameNotifHandler;
};
