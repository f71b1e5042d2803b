// The pages of "Services": the airline's totals, and the services of one category.
#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "game/company/FixedRows.h"
#include "game/company/ServerPicture.h"
#include "game/company/services/ServiceActivation.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/popups/CVPopupWithCat.h"

namespace ServicePages {
namespace {

using namespace APIJSON::SERVICES_3_0;

// ---------------------------------------------------------------- Home

class ServicesHomeCat : public CVPopupCat {
  FIELDS(ServicesHomeCat, CVPopupCat, _rows)

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& params, bool withLoading) override {
    // ServicesPopup::GoToSubMenu passes the dashboard's totals under this key.
    for (const auto& carac : params.Get<APIJSON::SERVICES::TotalBonuses>("totalBonus").caracList) {
      const CaractTotalRow* row = CaractTotalRow::Find(*_rows, carac.name);
      // A characteristic that the layout has no row for is left out.
      if (!row) continue;
      row->maxValueLabel->SetText("");  // services have no caps
      row->maxLabel->SetActive(false);
      ServicesConstants::ApplyCaractValueLabel(*row->valueLabel, carac.value, carac.name);
      if (row->descriptionLabel) row->descriptionLabel->SetText(carac.description);
    }
    return CVPopupCat::Display(parent, params, withLoading);
  }

  Ref<Engine::Object> _rows;
};
COMPONENT(ServicesHomeCat)

// ---------------------------------------------------------------- A service

class ServicesBonusElement : public Component {
 public:
  // Takes the offer by value and keeps it, because ShowDetailPopup has to pass it on when the card
  // is pressed, long after the list was filled.
  void Init(ServiceBonusOffer offer) {
    constexpr float alphaOutsideOfTour = 0.5f;
    _offer = std::move(offer);
    _title->SetText(_offer.bonus.label);
    _picture->SetTexture(nullptr);  // that of another category
    ShowServerPicture(_offer.bonus.picture, *_picture, ImageStorageExtensions::LifecycleEvent::Disabled);
    _locked->SetActive(!_offer.bonus.unlocked);
    _selected->SetActive(_offer.IsActive());
    _offer.ShowCaracs(_bonusElements);
    _noEffect->SetActive(_offer.caracs.empty());

    // Outside a guided tour each card answers, even a locked or active one, because the detail
    // popup explains its state. During a tour a card answers if its bonus can be activated; the
    // others are dimmed to half alpha.
    const bool answers = !Doors::GuidedTourInProgress() || _offer.CanBeActivated();
    Object()->Require<Engine::Button>().SetInteractable(answers);
    Object()->GetOrAdd<Engine::Group>()->SetAlpha(answers ? 1 : alphaOutsideOfTour);
  }

  // Climbs to the enclosing CVPopup and searches down from there, so the detail popup has to sit
  // somewhere below that same CVPopup.
  void ShowDetailPopup() {
    Object()->RequireUpward<CVPopup>().Object()->RequireDownward<ActivationServicesPopup>().Display(_offer,
                                                                                                    _serviceLevel);
  }

  FIELDS(ServicesBonusElement, Component, _serviceLevel, _title, _locked, _selected, _picture, _bonusElements,
         _noEffect)
  OPERATIONS(ServicesBonusElement, ShowDetailPopup)

 private:
  // Init does not touch it: the level belongs to the slot and not to the bonus that is put there.
  ServicesConstants::ServiceLevel _serviceLevel = ServicesConstants::ServiceLevel::Neutral;
  Ref<Engine::Label> _title;
  Ref<Engine::Object> _locked;
  Ref<Engine::Object> _selected;
  Ref<Engine::RawImage> _picture;
  std::vector<Ref<ServicesCaractBonusElement>> _bonusElements;
  Ref<Engine::Object> _noEffect;
  ServiceBonusOffer _offer;
};
COMPONENT(ServicesBonusElement)

class ServicesListElement : public Component {
 public:
  void Init(const Service& service, const std::vector<Carac>& serviceCaracList, int categoryId) {
    _titleLabel->SetText(service.label);
    FillFixedRows(_servicesBonusElements, service.bonusList.size(), [&](ServicesBonusElement& slot, std::size_t i) {
      // Each slot gets its own copy of the whole service, which CanBeActivated needs for the
      // active bonus and the cooldown.
      ServiceBonusOffer offer{service.bonusList[i], service, {}, categoryId};
      // A result may be empty while the offer holds plain values, so the empty ones are skipped;
      // if none is left, the card shows _noEffect.
      for (const std::optional<CaracFull>& carac : Utils::GetCaracFull(offer.bonus.caracList, serviceCaracList)) {
        if (carac) offer.caracs.push_back(*carac);
      }
      slot.Init(std::move(offer));
    });
  }

  void Show(bool show) { _rootWidget->SetShown(show); }

  FIELDS(ServicesListElement, Component, _titleLabel, _servicesBonusElements, _rootWidget)

 private:
  Ref<Engine::Label> _titleLabel;
  std::vector<Ref<ServicesBonusElement>> _servicesBonusElements;
  Ref<Engine::Group> _rootWidget;
};
COMPONENT(ServicesListElement)

// ---------------------------------------------------------------- A category

class ServicesCaractBonusListDisplay : public Component {
 public:
  void Init(const std::vector<CaracFull>& caracs) {
    // Without this the rows of the previous category would stay beside the new ones.
    _grid.Clear();
    for (const CaracFull& carac : caracs) {
      _grid.AddSceneObject<ServicesCaractBonusElement>(*_template)->Init(carac.name, carac.label, carac.value);
    }
  }

  FIELDS(ServicesCaractBonusListDisplay, Component, _grid, (_template, "row"))

 private:
  Helper::Grid _grid;
  Ref<Engine::Object> _template;
};
COMPONENT(ServicesCaractBonusListDisplay)

std::string TitleKeyOf(int categoryId) {
  using namespace ServicesConstants::CategoryId;
  // A new category needs a case here, and in ServicesPopup a SubMenu value with its entry in
  // Categories.
  switch (categoryId) {
    case Partnership: return "Popup/ServicesPopup/Partnership/Title";
    case Infrastructure: return "Popup/ServicesPopup/Infrastructure/Title";
    case OnBoardServices: return "Popup/ServicesPopup/OnBoardServices/Title";
    case AirportServices: return "Popup/ServicesPopup/AirportServices/Title";
    case InternalManagement: return "Popup/ServicesPopup/InternalManagement/Title";
    case CommercialSupport: return "Popup/ServicesPopup/CommercialSupport/Title";
    default: return "";
  }
}

class ServicesListCat : public CVPopupCat {
  FIELDS(ServicesListCat, CVPopupCat, _listElements, _scrollView, _caractBonusListDisplay)

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& params, bool withLoading) override {
    // ServicesPopup sets this key when it finds the category in its tree; otherwise the empty
    // default gives a page without services.
    _serviceCategory = params.GetOr<ServiceCategory>("serviceCategory", {});
    _servicesCaracList = params.GetOr<std::vector<Carac>>("servicesCaracList", {});
    _serviceIdToScrollOn = params.Get<int>("serviceId");
    HeaderInfo().HeaderTitleTranslationKey = TitleKeyOf(_serviceCategory.id);
    CVPopupCat::Display(parent, params, withLoading);
    // An earlier FillRows may be waiting between two rows. It must end first, or two routines
    // would write to the same rows and the old one would go on with a category that has just been
    // replaced.
    StopFilling();
    Start(FillRows());
    _caractBonusListDisplay->Init(params.GetOr<std::vector<CaracFull>>("totalCaracFullList", {}));
    return this;
  }

  void OnDisabled() override { StopFilling(); }
  void Clean() override {
    StopFilling();
    CVPopupCat::Clean();
  }
  void StopFilling() {
    StopRoutines();
    // A routine stopped halfway does not reach its own Close, so the loader is closed here.
    _loader.CloseAll();
  }

  // A row a frame.
  Routine FillRows() {
    const std::vector<Service>& services = _serviceCategory.serviceList;
    _loader.Open();
    // The rows about to be reused may still show another category, so they are hidden first and
    // come back one by one as they are filled.
    FillFixedRows(_listElements, services.size(), [](ServicesListElement& row, std::size_t) { row.Show(false); });
    // The number of rows is fixed: with 8 rows and 10 services the loop ends after the eighth.
    for (std::size_t i = 0; i < std::min(_listElements.size(), services.size()); ++i) {
      _listElements[i]->Show(true);
      _listElements[i]->Init(services[i], _servicesCaracList, _serviceCategory.id);
      co_await Frames(1);
    }
    _loader.Close();
    co_await Frames(1);
    ScrollToService();
  }

  void ScrollToService() const {
    const std::vector<Service>& services = _serviceCategory.serviceList;
    const auto found = std::ranges::find(services, _serviceIdToScrollOn, &Service::id);
    // Id 0 means no particular service, and like an unknown id it leads to the top.
    const auto index = _serviceIdToScrollOn == 0 || found == services.end() ? 0 : found - services.begin();
    const auto last = std::ssize(_listElements) - 1;
    // Place 1 is the top and 0 the bottom. With 5 rows last is 4, so index 1 gives way 0.25 and
    // place 0.75, and index 4 gives place 0. Index 0 and an index past the rows go to the top,
    // which also keeps a zero last out of the division.
    const float way = index < 1 || index > last ? 0 : static_cast<float>(index) / static_cast<float>(last);
    _scrollView->SetPlace({0, 1 - way});
  }

  std::vector<Ref<ServicesListElement>> _listElements;
  Ref<Engine::ScrollView> _scrollView;
  Ref<ServicesCaractBonusListDisplay> _caractBonusListDisplay;

  ServiceCategory _serviceCategory;
  std::vector<Carac> _servicesCaracList;
  int _serviceIdToScrollOn = 0;
  LoaderScreen _loader;
};
COMPONENT(ServicesListCat)

}  // namespace
}  // namespace ServicePages
