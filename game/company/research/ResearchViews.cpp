/*
 * Draws the parts that several research pages share: a picture that loads itself, and the lines
 * that tell what a step gives. The picture remembers its path and loads only while it is active,
 * so Show and OnEnabled both lead to Download. InitList turns a step into services or effects and
 * spreads them over the lines already present below an object.
 */
#include "game/company/research/ResearchViews.h"

#include "game/company/services/Characteristics.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Wording.h"

COMPONENT(ResearchPicture)
COMPONENT(ResearchCenterCaractBonusElement)

std::string InResearchDollars(double amount) { return CVTools::AddCurrencyAndFormat(amount, ":rdollars:"); }

// ---------------------------------------------------------------- The picture

void ResearchPicture::Show(const std::string& picturePath, ResearchCategory category) {
  const UISpriteStyleData& style = category == ResearchCategory::Cheap       ? *_cheapResearchStyle
                                   : category == ResearchCategory::Expensive ? *_expensiveResearchStyle
                                                                             : *_genericResearchStyle;
  _background->SetGradient(style.gradTop, style.gradBottom);
  // The old download goes first, so that a late picture of the previous research cannot land here.
  // The texture is then emptied because Download takes an existing one as a sign that its work is
  // done.
  _download.Clear();
  _researchTexture->SetTexture(nullptr);
  _picturePath = picturePath;
  // While inactive, only the path is kept; OnEnabled starts the download later.
  if (ActiveAndEnabled()) Download();
}

// One that was cut short by another page starts again.
void ResearchPicture::Download() {
  if (_picturePath.empty() || _researchTexture->Texture()) return;
  auto& container = Tilemint::ToTextureContainer(*_researchTexture, ImageStorageExtensions::LifecycleEvent::Destroyed);
  _download.Set(ImageStorageExtensions::DisplayImageFromUrlDisposable(_picturePath, container));
}

// ---------------------------------------------------------------- What a step gives

namespace {

// Effects with these slugs are written without a plus, even when their value is positive.
constexpr std::string_view UnsignedValueSlugs[] = {"IncidentFrom"};

}  // namespace

// Lines are only filled or hidden, not created: with 5 lines and 3 effects, the first 3 are filled
// and 2 are hidden, while entries beyond the last line are not shown.
void ResearchCenterCaractBonusElement::InitList(const Engine::Object& bonusTable, const APIJSON::RESEARCH::Step& step,
                                                const ResearchRecords& records) {
  namespace Utils = ResearchCenterConstants::Utils;
  const bool isService = Utils::IsServiceStep(step);
  const auto caracs = Utils::GetServicesCaracList(step, *records.servicesFullTree);
  const auto effects = Utils::GetResearchStepEffects(step, *records.effects);
  for (std::size_t i = 0; auto* line : bonusTable.GetAllDownward<ResearchCenterCaractBonusElement>(true)) {
    line->Object()->SetActive(i < (isService ? caracs.size() : effects.size()));
    // The test keeps the index in range, since a line is active only when its entry exists.
    if (line->Object()->Active()) isService ? line->InitService(caracs[i]) : line->InitNotAService(effects[i]);
    ++i;
  }
}

void ResearchCenterCaractBonusElement::InitService(const APIJSON::SERVICES_3_0::CaracFull& carac) {
  // The same line may have shown an effect before, and InitNotAService hides the icon.
  _icon->Object()->SetActive(true);
  CVTools::ApplySprite(*_icon, ServicesConstants::Caract::GetPictoFromCaract(carac.name));
  _nameLabel->SetText(carac.label);
  ServicesConstants::ApplyCaractValueLabel(*_valueLabel, carac.value, carac.name);
}

void ResearchCenterCaractBonusElement::InitNotAService(const APIJSON::RESEARCH::ResearchEffectFull& effect) {
  // Only the plus is added by hand: a value of 5 of type "%" becomes "+5%", and one with an
  // unsigned slug starts with the number itself.
  const bool hasPlus = effect.value > 0 && std::ranges::count(UnsignedValueSlugs, effect.slug) == 0;
  const std::string value = effect.value >= 1000 ? Wording::Count(effect.value) : WriteNumber(effect.value);
  _icon->Object()->SetActive(false);
  _nameLabel->SetText(effect.type == "R$max" ? ":dollars:: " : effect.name);
  _valueLabel->SetText((hasPlus ? "+" : "") + value + (effect.type == "%" ? "%" : ""));
  // The colour does not depend on the sign here, unlike in InitService, where
  // ApplyCaractValueLabel chooses it.
  _valueLabel->SetColor(CVColors::PositiveNumberColor);
}
