#include "game/tutorials/help/BugReporting.h"

#include <utility>

#include "engine/base/Url.h"
#include "engine/device/Device.h"
#include "engine/device/WebRequest.h"
#include "engine/draw/FramePicture.h"
#include "engine/reflect/Json.h"
#include "engine/scene/Waiting.h"
#include "game/api/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/text/Secrets.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/utils/TextureScale.h"
#include "game/ui/Doors.h"
#include "game/ui/home/PlayerPages.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/LoadingContainer.h"

namespace BugReporting {
namespace {

using Engine::Picture;

constexpr int UploadedHeight = 600;   // in dots
constexpr double LongestUpload = 18;  // seconds
constexpr const char* UploadAction = "upload image for support";

struct SupportRequestResult {
  int status = 0;
  std::string link;
  FIELDS(SupportRequestResult, void, status, link)
};

// ---------------------------------------------------------------- The picture

// They show again when this ends, whatever ends it.
class HiddenPanels {
 public:
  explicit HiddenPanels(const Panels& panels) {
    for (const Ref<Engine::Group>& panel : panels) {
      _panels.emplace_back(panel, panel->Alpha());
      panel->SetAlpha(0);
    }
  }
  HiddenPanels(const HiddenPanels&) = delete;
  HiddenPanels& operator=(const HiddenPanels&) = delete;
  ~HiddenPanels() {
    for (const auto& [panel, alpha] : _panels) {
      if (panel) panel->SetAlpha(alpha);
    }
  }

 private:
  std::vector<std::pair<Ref<Engine::Group>, float>> _panels;
};

class HiddenCanvases {
 public:
  explicit HiddenCanvases(const Canvases& canvases) {
    for (const Ref<Engine::UICanvas>& canvas : canvases) {
      if (!canvas->Enabled()) continue;
      _canvases.push_back(canvas);
      canvas->SetEnabled(false);
    }
  }
  HiddenCanvases(const HiddenCanvases&) = delete;
  HiddenCanvases& operator=(const HiddenCanvases&) = delete;
  ~HiddenCanvases() {
    for (const Ref<Engine::UICanvas>& canvas : _canvases) {
      if (canvas) canvas->SetEnabled(true);
    }
  }

 private:
  Canvases _canvases;
};

std::string ScaledJpeg(Picture picture) {
  const int width = static_cast<int>(static_cast<double>(picture.Width()) / picture.Height() * UploadedHeight);
  Engine::Texture texture(std::move(picture));
  TextureScale::Bilinear(texture, width, UploadedHeight);
  return texture.Content().ToJpeg();
}

Engine::WebCall UploadOf(std::string jpeg) {
  Engine::WebCall call = Engine::WebCall::Post(Single<API_CV_Info>().ROOT_URL + "/cvapi/uploadImageForSupport");
  call.form.Add("action", UploadAction)
      .Add("hash", CVTools::HashStringArray({API_CV_Info::NOT_YOUR_BUSINESS(), UploadAction}))
      .AddFile({"file", "support.jpg", "image/jpg", std::move(jpeg)});
  return call;
}

// Where the support finds it; empty when the server hasn't taken it.
std::string LinkIn(const Engine::WebRequest& request) {
  if (!request.Succeeded() || request.Body().empty()) {
    Logs::Web.Error().Write("The picture for the support wasn't taken: " +
                            (request.Error().empty() ? WriteNumber(request.Status()) : request.Error()));
    return "";
  }
  try {
    const auto result = Engine::FromJson<SupportRequestResult>(request.Body());
    if (result.status == 1) return result.link;
    Logs::Web.Error().Write("The server has refused the picture for the support");
  } catch (const std::exception& error) {
    Logs::Web.Error().Write(Format("The answer to the picture for the support can't be read: {0}", error.what()));
  }
  return "";
}

// ---------------------------------------------------------------- The way of a report

struct Report {
  std::string appVersion;
  Ref<const ScreenElement> screen;
};

template <class Hidden, class List>
Routine SubmitWithPicture(List toHide, Report report) {
  Picture picture;
  {
    const Hidden hidden(toHide);
    co_await EndOfFrame();
    picture = Engine::Doors::PictureOfFrame();
  }
  std::string link;
  if (!picture.Empty()) {
    Lifetime loading;
    Doors::StartLoading(loading, "");
    const std::string jpeg =
        co_await Engine::First(Engine::OnWorker([picture = std::move(picture)] { return ScaledJpeg(picture); }));
    const auto request = Game::Current().Platform().web.Send(UploadOf(jpeg));
    const Engine::Clock& clock = Game::Current().Clock();
    const double end = clock.UnscaledTime() + LongestUpload;
    co_await Until([&] { return request->IsDone() || clock.UnscaledTime() > end; });
    request->Cancel();
    link = LinkIn(*request);
  }
  OpenMail(link, report.appVersion, report.screen.Get());
}

template <class Hidden, class List>
void Submit(Component* context, const List& toHide, const std::string& appVersion, const ScreenElement* screen) {
  if (!context) return Logs::Error.Error().Write("A report with a screenshot needs a component that carries it");
  context->Start(SubmitWithPicture<Hidden>(toHide, Report{appVersion, screen}));
}

std::string ModeOfGame() {
  if (!Single<LoadingContainer>().Loading1()) return " N/A";  // nobody is logged in
  return API_CV_Info::IsSpeed() ? " Magnate" : " Pro";
}

}  // namespace

void SubmitBugWithScreenShot(Component* context, const Panels& objectsToDisable, const std::string& appVersion,
                             const ScreenElement* screenElement) {
  Submit<HiddenPanels>(context, objectsToDisable, appVersion, screenElement);
}

void SubmitBugWithScreenShot(Component* context, const Canvases& canvasToDisable, const std::string& appVersion,
                             const ScreenElement* screenElement) {
  Submit<HiddenCanvases>(context, canvasToDisable, appVersion, screenElement);
}

void SubmitBugWithoutScreenShot(std::string_view appVersion, const ScreenElement* screenElement) {
  OpenMail("", appVersion, screenElement);
}

// ---------------------------------------------------------------- The mail

std::string GetScreenPositionString(const ScreenElement* screenSource) {
  if (screenSource) return screenSource->Name();
  const CVPopupManager* popups = CVPopupManager::Instance();
  const auto front = popups ? popups->CurrentPopupData() : nullptr;
  return front ? front->name : "Homepage";
}

void OpenMail(std::string_view screenshotUrl, std::string_view appVersion, const ScreenElement* screenSource) {
  const Engine::DeviceFacts& device = Game::Current().Platform().device.facts;
  const auto said = [](int message) { return Translation("BugUI/BackgroundBugButton/Message" + WriteNumber(message)); };
  std::string body = Format("App Version : {0}\nMode:{1}\n", appVersion, ModeOfGame());
  body += said(1) + " " + device.model + "\n";
  body += said(2) + " " + device.operatingSystem + "\n";
  body += said(3) + " " + DatabaseHandler::GetCurrentLogin() + "\n\n";
  body += Translation("BugUI/Languages") + "\n\n";
  body += said(4) + " " + GetScreenPositionString(screenSource) + " \n\n";
  body += said(5) + " \n\n";
  body += said(6);
  if (!screenshotUrl.empty()) body += "\n\n" + Engine::UnescapeUrlPart(screenshotUrl);
  SendMail("Bug Rezuriv", body);
}

void SendMail(std::string_view subject, std::string_view body) {
  Game::Current().Platform().device.WriteMail(PlayerPages::Instance().supportAddress, subject, body);
}

void ImpersonateErrorReport(std::string_view email, std::string_view token, std::string_view changeKey) {
  constexpr const char* line = "--------------------------------------------------\n";
  SendMail("[Impersonate] - Error restoring password",
           Format("{0}Impersonate data\n{0}email: {1}\ntoken: {2}\nchangekey: {3}\naction: end_login\n", line, email,
                  token, changeKey));
}

namespace {

// Errors may lead to the support before there is any screen.
class SupportDoor : public Component {
  void OnCreated() override {
    Doors::ContactSupport.Open(Lifetime(), [] { SubmitBugWithoutScreenShot(ApplicationVersion, nullptr); });
  }
};
COMPONENT(SupportDoor)

}  // namespace
}  // namespace BugReporting
