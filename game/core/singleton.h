#pragma once

#include "engine/scene/world.h"

// A component that a scene has once: the first one made is the Instance, and a later one removes itself. A
// class that has a created hook of its own calls the base's first.
template <class T>
class SingletonBehaviour : public Component {
 public:
  static inline Ref<T> Instance;

  void OnCreated() override {
    if (Instance)
      World::Destroy(Ref<Component>(this));
    else
      Instance = static_cast<T*>(this);
  }
};

// A component that the whole process has once: made when it is first asked for, and kept when scenes are
// replaced.
template <class T>
class Singleton : public Component {
 public:
  static Ref<T> Instance() {
    if (!instance) instance = World::First<T>();
    if (!instance)
      instance = Object::Create(std::string(TypeOf<T>().Name()) + "Singleton")->template Add<T>();
    instance->Owner().KeepAcrossScenes();
    return instance;
  }

  void OnCreated() override {
    // An earlier created hook of the same scene may have asked for this very one.
    if (instance && instance.Get() != this) {
      World::Destroy(Ref<Component>(this));
      return;
    }
    instance = static_cast<T*>(this);
    Owner().KeepAcrossScenes();
  }

 private:
  static inline Ref<T> instance;
};
