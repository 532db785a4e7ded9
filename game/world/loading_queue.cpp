/*
 * Works through a queue of ids from the front: OnFrame asks Load about the first until it is
 * loaded or has failed, then removes it and, on success, raises its callback.
 */
#include "game/world/loading_queue.h"

#include <algorithm>

#include "engine/scene/type.h"
#include "game/core/log.h"

static const ComponentClass<LoadingQueue> registered("LoadingQueue");

void LoadingQueue::Preload(const std::string& id, Ref<Living> owner, Callback callback) {
  if (IsThere(id) || LoadingQueueContainsResource(id)) return;
  LoadingQueueElement& asked = loadingQueue.emplace_back(id);
  if (callback) asked.callback.Add(owner, std::move(callback));
}

bool LoadingQueue::LoadingQueueContainsResource(std::string_view id) const {
  return std::ranges::find(loadingQueue, id, &LoadingQueueElement::id) != loadingQueue.end();
}

void LoadingQueue::OnFrame() {
  if (loadingQueue.empty()) return;
  Ref<Object> loaded;
  Progress progress = Load(loadingQueue.front().id, loaded);
  if (progress == Progress::Loading) return;
  // Moved out and popped first, so a callback that calls Preload finds the queue without this id.
  LoadingQueueElement done = std::move(loadingQueue.front());
  loadingQueue.pop_front();
  if (progress == Progress::Failed) return;
  Log::OutDebug("Asset " + done.id + " was successfully loaded");
  done.callback.Raise(done.id, loaded);
}
