#pragma once

#include <cstdint>

#include "game/alliances/state/Selections.h"
#include "game/ui/recycler/TypedAdapters.h"

// The rows of a paged list of alliances: they follow the records that its pages collect, once the configuration is
// known. A record that is replaced there changes its row.
//
//   <list><AlliancesLeaderboardListAdapter dataList="alliances/state/rankingList"
//   itemViewHolder="alliances/profile/row"/>
class AllianceProfileAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<Models::Alliance::AllianceProfile>> {
 public:
  FIELDS(AllianceProfileAdapter, SingleViewTypeAdapter, _dataList)

 protected:
  virtual std::int64_t PlayerAllianceId() const = 0;
  void OnCreated() override;

  Ref<AllianceProfileCollectionScriptable> _dataList;
};
