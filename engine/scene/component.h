#pragma once

#include <cstdint>

#include "engine/scene/ref.h"

class ComponentType;
class FieldList;
class Object;
class PoseSource;
class Routine;
class RoutineHandle;
struct Contact;

// A piece of behaviour or data on a scene object. A class registers itself in its .cpp file (see type.h).
//
// Order of hooks: created (at once when the object is active in the hierarchy, else at its first activation),
// enabled, first run (at the start of a later frame, never inside the call that made it), then steps, frames and
// late hooks while it runs; disabled and destroyed at the end.
class Component : public Living {
 public:
  ~Component() override;

  Object& Owner() const { return *owner; }
  const ComponentType& Type() const { return *type; }

  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool on);
  // Enabled, on an object that is active in the hierarchy, and not about to be removed.
  bool IsRunning() const { return running && !leaving; }

  // The part up to the first wait runs in this call. A routine ends with its component, and when the object is
  // switched off.
  RoutineHandle Start(Routine routine);
  void StopRoutines();

  // A component of the same object; none when there is none.
  template <class T>
  Ref<T> Get() const;

  // Lists the fields and operations that content, saves and `drive` know by name.
  static void Fields(FieldList&) {}

  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnFirstRun() {}
  virtual void OnStep() {}
  virtual void OnFrame() {}
  virtual void OnLate() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnContact(const Contact&) {}
  virtual void OnPause(bool) {}
  virtual void OnFocus(bool) {}
  virtual void OnQuit() {}
  // `drive` or another tool has written fields of this live component.
  virtual void OnFieldsSet() {}

  // The component itself, when it computes its object's position.
  virtual PoseSource* AsPoseSource() { return nullptr; }

 private:
  friend class Life;
  friend class Object;
  friend class Routines;
  friend struct WorldAccess;

  Object* owner = nullptr;
  const ComponentType* type = nullptr;
  uint64_t number = 0;  // counts all creations
  mutable Component* copy = nullptr;  // of this one, while its object is being copied
  bool enabled = true;
  bool running = false;
  bool created = false;
  bool begun = false;     // had its first run
  bool leaving = false;   // destroyed, but not yet removed
  bool hasRoutines = false;
};
