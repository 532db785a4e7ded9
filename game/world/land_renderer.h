#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/picture/mesh_renderer.h"

// Land of models/land. Whoever comes near sees more than its model has: that is reckoned on another thread a
// little earlier, and kept only as long as somebody is there.
class LandRenderer : public MeshRenderer {
 public:
  // What whoever stands there sees, reckoned at once.
  Mesh FromNearby() const { return Reckoning()(); }

 protected:
  const Mesh* SeenIn(const View& view) const override;

 private:
  struct Close;

  void ListParts(DrawList& list) const override;

  std::function<Mesh()> Reckoning() const;
  std::shared_ptr<Close> NewClose() const;

  mutable std::shared_ptr<Close> close;
};
