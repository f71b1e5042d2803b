#pragma once

#include "game/company/research/ResearchRecords.h"
#include "game/ui/controls/SpriteStyles.h"

// What several pages of the research centre show in the same way.

// A research's picture, on the colours of its category: "company/research/picture".
class ResearchPicture : public Component {
 public:
  void Show(const std::string& picturePath, ResearchCategory category);

  FIELDS(ResearchPicture, Component, _researchTexture, _background, _cheapResearchStyle, _expensiveResearchStyle,
         _genericResearchStyle)

 protected:
  void OnEnabled() override { Download(); }
  void OnDisabled() override { _download.Clear(); }

 private:
  void Download();

  Ref<Engine::RawImage> _researchTexture;
  Ref<Engine::Graphic> _background;
  Ref<UISpriteStyleData> _cheapResearchStyle;
  Ref<UISpriteStyleData> _expensiveResearchStyle;
  Ref<UISpriteStyleData> _genericResearchStyle;
  std::string _picturePath;
  LifetimeSlot _download;
};

// One line of what a step gives.
class ResearchCenterCaractBonusElement : public Component {
 public:
  // Fills the lines below that object, and hides those that are left over.
  static void InitList(const Engine::Object& bonusTable, const APIJSON::RESEARCH::Step& step,
                       const ResearchRecords& records);

  FIELDS(ResearchCenterCaractBonusElement, Component, _icon, _nameLabel, _valueLabel)

 private:
  void InitService(const APIJSON::SERVICES_3_0::CaracFull& carac);
  void InitNotAService(const APIJSON::RESEARCH::ResearchEffectFull& effect);

  Ref<Engine::Image> _icon;
  Ref<Engine::Label> _nameLabel;
  Ref<Engine::Label> _valueLabel;
};

std::string InResearchDollars(double amount);
