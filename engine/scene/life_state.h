#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/base/log.h"
#include "engine/scene/object.h"
#include "engine/scene/registry.h"
#include "engine/scene/type.h"

// What the bodies of Life share. Nobody else includes this.

struct LateDestroy {
  Ref<Object> object;
  double time;
};

struct LifeState {
  uint64_t created = 0;  // objects and components so far
  Registry<Component> hooks[ComponentType::HookCount];
  std::vector<Scene*> scenes;
  Scene* active = nullptr;
  Scene* kept = nullptr;  // holds what stays when scenes are replaced

  std::vector<Ref<Object>> leavingObjects;
  std::vector<Ref<Component>> leavingComponents;
  std::vector<LateDestroy> lateDestroys;
  // Ended, but their code may still be running in this frame.
  std::vector<std::unique_ptr<Living>> graveyard;
  std::vector<Registry<Component>*> untidyComponents;
  std::vector<Registry<Object>*> untidyObjects;
  uint32_t copying = 0;
};
extern LifeState life;

inline void Leave(Registry<Component>& list, uint64_t key) {
  if (list.Remove(key)) life.untidyComponents.push_back(&list);
}

inline void Leave(Registry<Object>& list, uint64_t key) {
  if (list.Remove(key)) life.untidyObjects.push_back(&list);
}

// Reports what the exception that is being caught has broken.
void ReportHook(const Component& component, const char* hook);

template <class Call>
void RunHook(Component& component, const char* hook, Call call) {
  try {
    call(component);
  } catch (...) {
    ReportHook(component, hook);
  }
}
