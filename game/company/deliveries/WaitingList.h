#pragma once

#include <deque>
#include <set>
#include <string>
#include <vector>

#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/home/SideOverlay.h"
#include "game/world/Deliveries.h"

class ConfirmationPopup;

// The page of the left panel with all that the player waits for. It works while the panel is closed, too. Before the
// home page is there, nothing of this does anything.
class WaitingList : public SideOverlay {
 public:
  class Delivery;         // a row
  class DeliveryOverlay;  // the small popup after a purchase
  using Event = APIJSON::EVENT::Event;

  static WaitingList* Instance() { return SceneSingle<WaitingList>::Registered(); }
  static void Open();

  // The events are in the DataContainer already. The title may be a key or ready.
  static void OpenDeliveryOverlayWithEvent(const Event& event, const DateTime& serverTime, const std::string& titleKey);
  static void OpenDeliveryOverlayWithEvents(const std::vector<Event>& events, const DateTime& serverTime,
                                            const std::string& titleKey);

  // Collects them now, whatever that costs: the caller has asked the player.
  static void ValidateTaskSingle(int id) { ValidateMultipleTasks({id}); }
  static void ValidateMultipleTasks(const std::vector<int>& ids);
  static ConfirmationPopup& OpenConfirmationPopup(const std::string& title, const std::string& content, Action action);
  static void RefreshDeliverAllSystem();  // once, at the end of the frame

  // For the tutorial.
  static void DisableWaitingListRefreshOnDisplay();
  static void EnableWaitingListRefreshOnDisplay(bool refreshWaitingList);
  static void EnableUI(bool enable, bool showDeliveryButtons);

  void Display() override;
  void Close() override;
  void StartRefreshWaitingListRequest();
  void ValidateAllTasks();
  bool IsThereAnyFinishedDelivery() const;

  FIELDS_DECLARED(WaitingList)
  OPERATIONS(WaitingList, ValidateAllTasks)

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;
  Delivery* FindRow(int id) const;
  void MakeRow(std::size_t index, const SingleDeliveryData& delivery);
  void OnDeliveryInserted(std::size_t index, const SingleDeliveryData& delivery);
  void OnDeliveryRemoved(const SingleDeliveryData& delivery);
  void OnDeliveryReplaced(const SingleDeliveryData& delivery);
  void OnDeliveriesAllFinished();
  void OnDeliveriesModificationsFinished();
  void SortRows();
  void RefreshButtons();
  void ScheduleNotificationForGroupedMaintenances() const;
  void StartValidateAll();
  void ValidateAll();
  void ClosePanelIfShown() const;

  Ref<Engine::Object> _rowTemplate;
  Ref<Engine::Object> _grid;
  Ref<Engine::ScrollView> _scrollView;
  Ref<Engine::Object> _noDeliveryLabel;
  Ref<UIElementToggler> _finishedEventsDeliveryButtonToggler;
  Ref<UIElementToggler> _deliverAllButtonToggler;
  std::string _deliveryChanel;

  std::vector<Ref<Delivery>> _deliveries;
  std::deque<SingleDeliveryData> _waitingForRow;  // many at once get theirs over several frames
  int _rowsMadeInFrame = 0;
  std::set<int> _idsOfDeliveriesToHighlight;
  bool _isIgnoringHighlightForInitialisation = true;
  Ref<ConfirmationPopup> _confirmationPopup;
  Subject<Unit> _pricesChanged;
  LifetimeSlot _renewingAdverts;
};

// After a purchase the player is back on the home page, whichever way he came.
void CloseAllScreensAndPopups();
