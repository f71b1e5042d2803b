/*
 * Implements two popups of the airline profiles and the accessors that fetch them from factories
 * on one scene-wide manager. The map popup collects routes in its lines handler over several
 * frames and draws them at the end; opening and closing both stop that routine first. The report
 * popup ties its send button to the ticked reasons, and after a successful call it runs the
 * callback and then closes.
 */
#include "game/progression/profiles/ProfilePopups.h"

#include "game/api/AirlineCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/Wording.h"

COMPONENT(BigMapPopup)
COMPONENT(ReportPlayer)
COMPONENT(ProfilePopupManager)

BigMapPopup* ProfilePopupManager::BigMap() { return Instance()._bigMapFactory.PopupInstance(*Instance().Object()); }
ReportPlayer* ProfilePopupManager::Report() { return Instance()._reportFactory.PopupInstance(*Instance().Object()); }

// ---------------------------------------------------------------- The big map

void BigMapPopup::OnCreated() {
  MicroPopup::OnCreated();
  CloseAtLogout();
}

void BigMapPopup::Open(std::vector<Route> routes, int hubCount) {
  MicroPopup::Open();
  // A routine left from an earlier opening would go on adding its routes among the new ones.
  _drawing.Stop();
  _drawing = Start(Draw(std::move(routes), hubCount));
}

void BigMapPopup::Close() {
  // Stopped before the reset, or the routine could put lines back into the emptied handler.
  _drawing.Stop();
  _linesHandler->ResetData();
  MicroPopup::Close();
}

Routine BigMapPopup::Draw(std::vector<Route> routes, int hubCount) {
  constexpr std::size_t routesAFrame = 200;
  _linesHandler->ResetData();
  co_await Frames(1);
  for (std::size_t i = 0; i < routes.size(); ++i) {
    const auto& [from, to] = routes[i];
    _linesHandler->AddRoute(from, to, from->coord, to->coord, Precision, FlightRouteColors::Normal);
    // Pauses after indices 199, 399 and so on, so 450 routes go in as batches of 200, 200 and 50.
    if (i % routesAFrame == routesAFrame - 1) co_await Frames(1);
  }
  _linesHandler->DrawSavedRoutes(hubCount, PlanisphereProperties::WIDTH_PX / std::max(_earthMap->Width(), 1.f));
}

// ---------------------------------------------------------------- The report

class ReportPlayer::ReportReason : public Component {
 public:
  void Init(const APIJSON::AIRLINE::Options& options) { _label->SetText(options.label); }
  void Check() {
    isChecked = !isChecked;
    _checkedSprite->SetActive(isChecked);
    // Raised after the flag has changed, because the listener, AllowSending, reads isChecked.
    Checked();
  }
  bool isChecked = false;
  Signal<> Checked;

  FIELDS(ReportReason, Component, _label, _checkedSprite)
  OPERATIONS(ReportReason, Check)

 private:
  Ref<Engine::Label> _label;
  Ref<Engine::Object> _checkedSprite;
};
FIELDS_DEFINED(ReportPlayer, ConfirmationPopup, _reportReasonsList, _send)

namespace {
using ReportReason = ReportPlayer::ReportReason;
COMPONENT(ReportReason)
}  // namespace

void ReportPlayer::Prepare(const APIJSON::AIRLINE::Profile& airline, std::function<void(int)> onReported) {
  _companyId = airline.id;
  _onReported = std::move(onReported);
  SetAction1([this] { ConfirmReport(); });
  SetAction2([this] { Close(); });
  UpdatePopupButtonLabelsWithKeys("Profile/Report/Send", "BaseTranslation/Cancel");
  const auto& options = airline.reporting.options;
  for (std::size_t i = 0; i < _reportReasonsList.size(); ++i) {
    if (i < options.size()) _reportReasonsList[i]->Init(options[i]);
    _reportReasonsList[i]->Checked.Add(Lifetime(), [this] { AllowSending(); });
  }
  AllowSending();
  UpdateTitleTranslationKey(Wording::Sentence("MicroPopup/ReportPlayer/Desc", {{"#COMPANY", AsTyped(airline.name)}}));
}

void ReportPlayer::AllowSending() {
  _send->SetInteractable(std::ranges::any_of(_reportReasonsList, [](const auto& reason) { return reason->isChecked; }));
}

void ReportPlayer::ConfirmReport() {
  // A reason's place in the list decides which argument of Report it fills, so the order of the
  // rows matters. A place past the end of the list counts as unticked.
  const auto isChecked = [this](std::size_t reason) {
    return reason < _reportReasonsList.size() && _reportReasonsList[reason]->isChecked;
  };
  Api::AirlineCalls::Report(_companyId, isChecked(0), isChecked(1), isChecked(2)) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
        _onReported(_companyId);
        Close();
      });
}
