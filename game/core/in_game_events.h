#pragma once

#include <optional>

#include "engine/scene/ref.h"

enum class InGameEvents {
  NoEvent,
  OnProfileLoaded,
  OnBeforeProfileSave,
  OnAfterProfileSave,
  OnSettingsLoaded,
  OnPurchaseResult,     // 1 when it succeeded, 0 when not
  OnItemsCountChanged,  // the goods index
  OnOceanQualityChanged,
  OnSpeedUpToogle,
  OnPlayerShoot,
  OnFracPiratePerkClicked,
  OnResetProgress,
};

// What comes with an event; most bring nothing.
using InGameEventValue = std::optional<int>;

// What hears an event: Hears<&Ship::OnProfile>(this), or Hears<&Function>() for one that needs nobody. Equal
// ones are the same function of the same component; one whose component is gone hears nothing.
class InGameHandler {
 public:
  void operator()(InGameEventValue value) const {
    if (!owned || owner) call(owner.Get(), value);
  }
  bool operator==(const InGameHandler& other) const { return call == other.call && owner == other.owner; }

 private:
  template <auto Function>
  friend InGameHandler Hears();
  template <auto Method, class C>
  friend InGameHandler Hears(C* owner);

  void (*call)(Living*, InGameEventValue) = nullptr;
  Ref<Living> owner;
  bool owned = false;
};

template <auto Function>
InGameHandler Hears() {
  InGameHandler handler;
  handler.call = [](Living*, InGameEventValue value) { Function(value); };
  return handler;
}
template <auto Method, class C>
InGameHandler Hears(C* owner) {
  InGameHandler handler;
  handler.call = [](Living* owner, InGameEventValue value) { (static_cast<C*>(owner)->*Method)(value); };
  handler.owner = owner;
  handler.owned = true;
  return handler;
}

// The bus of the whole process: tells everybody who wants to know that something has happened.
class InGameEventManager {
 public:
  // Who subscribes twice is called twice.
  static void Subsribe(InGameEvents targetEvent, InGameHandler handler);
  // Takes back the latest of equal subscriptions, if there is any.
  static void Unsubsribe(InGameEvents targetEvent, const InGameHandler& handler);
  // In the order of subscription. Changes in between count from the next event on; a handler that throws ends
  // the round, and the sender gets what it threw.
  static void SendEvent(InGameEvents targetEvent, InGameEventValue value = {});
};
