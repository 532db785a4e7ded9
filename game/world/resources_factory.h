#pragma once

#include <vector>

#include "engine/base/list.h"
#include "game/world/loading_queue.h"

// Keeps heavy templates ready to be copied, each as an object below its own that is switched off.
class ResourcesFactory : public LoadingQueue {
 public:
  std::string folder;            // of content/templates
  List<std::string> assetsList;  // what PreloadAll loads

  // At once.
  void PreloadAll();
  Ref<Object> PreloadImmediate(const std::string& id);
  // The object that is kept, or none. With `preload` it is fetched at once when it is not there yet.
  Ref<Object> GetAsset(const std::string& id, bool preload);
  void DestroyAsset(const std::string& id);
  void DestroyAll();

  static void Fields(FieldList& f);

 private:
  struct LoadedAsset {
    std::string id;
    Ref<Object> object;
  };

  Progress Load(const std::string& id, Ref<Object>& loaded) override;
  bool IsThere(std::string_view id) const override;

  std::vector<LoadedAsset> loadedAssets;
};
