#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"

struct TutoData {
  std::string PopupName;  // of its record in assets/popups/
  int _serverStep = 0;    // from which on this one is shown after a restart

  FIELDS(TutoData, void, (PopupName, "popupName"), _serverStep)
};

// The steps of the tutorial, in order: "tutorials/firstrun/steps". Positions count from 1.
class TutoList : public Engine::Asset {
 public:
  const std::vector<TutoData>& List() const { return _tutoList; }
  const TutoData& At(int step) const { return _tutoList.at(static_cast<std::size_t>(step - 1)); }
  int Count() const { return static_cast<int>(_tutoList.size()); }
  int GetPopupStep(std::string_view popupName) const;  // -1 when there is none of that name

  FIELDS(TutoList, Engine::Asset, _tutoList)

 private:
  std::vector<TutoData> _tutoList;
};
