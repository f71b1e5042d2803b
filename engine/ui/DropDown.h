#pragma once

#include <string>
#include <vector>

#include "engine/ui/Selectable.h"

namespace Engine {

// Shows the chosen option, and all of them below or above it while it is open. A tap elsewhere closes it.
class DropDown : public Selectable {
 public:
  const std::vector<std::string>& Options() const { return _options; }
  void SetOptions(std::vector<std::string> options, int value = 0, bool notify = false);
  int Value() const { return _value; }  // -1, or beyond the options: none
  void SetValue(int value, bool notify = true);
  std::string Caption() const;
  void SetCaption(Label* caption) { _caption = caption; }
  Signal<int>& Changed() { return _changed; }

  bool IsOpen() const { return static_cast<bool>(_list); }
  void Open();
  void Close();

  void OnTap(PointerEvent& event) override;

  FIELDS(DropDown, Selectable, _options, _value, _caption, _visibleRows, (_changed, "onChange"))
  OPERATIONS(DropDown, Open, Close)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowCaption();
  void AddRows(Engine::Object& column);

  std::vector<std::string> _options;
  int _value = 0;
  Ref<Label> _caption;
  int _visibleRows = 5;
  Ref<Engine::Object> _list;
  Signal<int> _changed;
};

}  // namespace Engine
