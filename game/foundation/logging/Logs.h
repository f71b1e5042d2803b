#pragma once

#include "game/foundation/logging/LogBuilder.h"

// The game's log channels: Logs::Web has the key "CV.Web".
struct Logs {
  static const LogBuilder AccessToken;
  static const LogBuilder Adjust;
  static const LogBuilder Ads;
  static const LogBuilder Alliance;
  static const LogBuilder Atlas;
  static const LogBuilder Auction;
  static const LogBuilder Audio;
  static const LogBuilder Chat;
  static const LogBuilder Cluster;
  static const LogBuilder Error;
  static const LogBuilder Exception;
  static const LogBuilder Facebook;
  static const LogBuilder Festivities;
  static const LogBuilder Firebase;
  static const LogBuilder Focus;
  static const LogBuilder Funnel;
  static const LogBuilder GuidedUser;
  static const LogBuilder Impersonate;
  static const LogBuilder LoadingStep;
  static const LogBuilder LocalNotification;
  static const LogBuilder Mock;
  static const LogBuilder OneSignal;
  static const LogBuilder Origin;
  static const LogBuilder PostProcessAndroid;
  static const LogBuilder PostProcessIOS;
  static const LogBuilder Scene;
  static const LogBuilder Shop;
  static const LogBuilder Tracking;
  static const LogBuilder View;
  static const LogBuilder Warning;
  static const LogBuilder Web;
  static const LogBuilder WebRelease;
};

namespace Zeduzoda {
// That of the utility library.
struct Logs {
  static const LogBuilder Singleton;
};
}  // namespace Zeduzoda

namespace DirozirizoroRizavuva {
// Those of the reminders.
struct Logs {
  static const LogBuilder Scheduler;
  static const LogBuilder Received;
};
}  // namespace DirozirizoroRizavuva

namespace Verdure {
// Those of the lists.
struct Logs {
  static const LogBuilder AdaptedView;
  static const LogBuilder RecyclerView;
};
}  // namespace Verdure

namespace Vidozezav {
// Those of the log system itself.
struct Logs {
  static const LogBuilder Debug;
  static const LogBuilder FileDownload;
  static const LogBuilder ScriptableCreator;
};
}  // namespace Vidozezav
