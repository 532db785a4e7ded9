#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/scene/component.h"
#include "engine/scene/signal.h"

// Loads what it is asked for one thing after the other, at most one in a frame.
class LoadingQueue : public Component {
 public:
  // Hears what was loaded, once it is there.
  using Callback = std::function<void(std::string id, Ref<Object> loaded)>;

  // What is there already, or on its way, is not loaded again, and nobody is called.
  void Preload(const std::string& id) { Preload(id, {}, {}); }
  void Preload(const std::string& id, Ref<Living> owner, Callback callback);
  bool LoadingQueueContainsResource(std::string_view id) const;
  bool LoadingDone() const { return loadingQueue.empty(); }

  void OnFrame() override;

 protected:
  enum class Progress { Loading, Loaded, Failed };
  // Asked in each frame until it is no longer loading. What has failed is passed over.
  virtual Progress Load(const std::string& id, Ref<Object>& loaded) = 0;
  virtual bool IsThere(std::string_view /*id*/) const { return false; }

 private:
  struct LoadingQueueElement {
    std::string id;
    Signal<std::string, Ref<Object>> callback;
  };

  std::deque<LoadingQueueElement> loadingQueue;
};
