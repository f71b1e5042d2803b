#pragma once

#include <optional>

#include "game/foundation/Engine.h"
#include "game/world/models/AllianceLists.h"

// The controls of the join screen make one record a list: first the footer, then the country, then the list's order.

// Its latest record; none before the first. Each new one is told, also an equal one.
template <class Result>
class JoinFilterGroupController : public Component {
 public:
  const ReadOnlyProperty<std::optional<Result>>& FilterResultProperty() const { return _filterResult; }

 protected:
  virtual void OnFilterResultChanges(const Result& result) { _filterResult.ForceSet(result); }

 private:
  Property<std::optional<Result>> _filterResult;
};

class AlliancesJoinAllianceListFilterGroupController
    : public JoinFilterGroupController<AlliancesJoinAllianceListFilterResult> {
  void OnStart() override;
};

class AlliancesJoinAlliancePropositionListFilterGroupController
    : public JoinFilterGroupController<AlliancesJoinAlliancePropositionListFilterResult> {
  void OnStart() override;
};
