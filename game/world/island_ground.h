#pragma once

#include <map>
#include <memory>
#include <string>
#include <tuple>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Material;
class Relief;

// The ground of an island for somebody who walks there. Near the eye it is cut into the very triangles on
// which he stands, and into larger ones farther off.
class IslandGround : public Component {
 public:
  std::string island;  // its name in lands.txt
  Asset<Material> look;

  static void Fields(FieldList& f);
  void OnEnabled() override { eye = {1e9f, 0}; }
  void OnFrame() override;

 private:
  // How coarse it is, and its column and row among those of its size.
  using Square = std::tuple<int, int, int>;

  static float SideOf(int coarse);
  static Vec2 MiddleOf(const Square& square);
  void Divide(const Square& square);
  Ref<Object> Weave(const Square& square) const;

  const Relief* relief = nullptr;
  Vec2 eye;
  std::map<Square, Ref<Object>> squares, former;
};
