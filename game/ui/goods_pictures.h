#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class Image;
class SpriteRenderer;
struct Sprite;
struct Tovar;

// The one rule by which goods get their picture. In the scene it is a part of ConfigPanel.
class GoodsPictures : public Component {
 public:
  List<Asset<Sprite>> TowarsListSprite;  // for goods that name their picture by a number
  Asset<Sprite> NullSprite;              // of an empty slot

  static Asset<Sprite> GetIconTovar(const Tovar* t);
  // With `SetRot` flags are turned so that they hang. Without goods the image is hidden.
  static void SetIconTovar(const Tovar* t, Ref<Image> where, bool SetRot);
  static void SetIconTovar(const Tovar* t, Ref<SpriteRenderer> where, bool SetRot);
  // In a toast, what has come or gone.
  static void TellOfGoods(const Tovar& goods, int change, float seconds = 5);
  // And how many a full hold has left where they were.
  static void TellOfLeft(const Tovar& goods, int count);

  static void Fields(FieldList& f);
  void OnCreated() override { ofScene = this; }

 private:
  static inline Ref<GoodsPictures> ofScene;
};
