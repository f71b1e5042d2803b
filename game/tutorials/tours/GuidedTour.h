#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"

// What the guide says at a step. Words of it may be texts of their own: the name of a button, say.
struct GuidedStep {
  struct StringParams {
    std::string TranslationKey;
    std::string ReplacedValue;  // by the text of that key
    FIELDS(StringParams, void, (TranslationKey, "translationKey"), (ReplacedValue, "replacedValue"))
  };

  std::string ExplanationKey;
  std::vector<StringParams> _stringParams;

  std::string GetTranslatedString() const;

  FIELDS(GuidedStep, void, (ExplanationKey, "explanationKey"), _stringParams)
};

// The way to one objective of the agenda. What a step points at is set on the screens: GuidedTourScreen.
struct GuidedTour {
  std::string ObjectiveId;  // the objective's app name
  std::vector<GuidedStep> Steps;
  FIELDS(GuidedTour, void, (ObjectiveId, "objectiveId"), (Steps, "steps"))
};

class GuidedTourInfo : public Engine::Asset {
 public:
  const std::vector<GuidedTour>& GuidedTours() const { return _guidedTours; }
  FIELDS(GuidedTourInfo, Engine::Asset, _guidedTours)

 private:
  std::vector<GuidedTour> _guidedTours;
};

// Objectives that are reached by the way to another one.
class GuidedTourAlias : public Engine::Asset {
 public:
  struct GuidedTourAliasElement {
    std::string OriginalGuidedTourId;
    std::string EquivalentGuidedTourId;
    FIELDS(GuidedTourAliasElement, void, (OriginalGuidedTourId, "originalGuidedTourId"),
           (EquivalentGuidedTourId, "equivalentGuidedTourId"))
  };

  const std::string& Resolve(const std::string& id) const;  // the same one when it has a way of its own

  FIELDS(GuidedTourAlias, Engine::Asset, _guidedTourAliases)

 private:
  std::vector<GuidedTourAliasElement> _guidedTourAliases;
};
