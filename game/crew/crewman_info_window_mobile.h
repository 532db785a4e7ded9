#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/catalogue/slot_type.h"
#include "game/core/singleton.h"

class CrewPost;
class CrewmanShipMobile;
class GoodsDescription;
class Image;
class Label;
class Template;

// What the men of a card are good for, and where one of them can be sent: to another deck, or ashore. It
// shows what that does to the ship, and closes when none of them is left.
class CrewmanInfoWindowMobile : public SingletonBehaviour<CrewmanInfoWindowMobile> {
 public:
  void Show(const CrewmanShipMobile& crewman);

  static void Fields(FieldList& f);

 private:
  void ShowCounts() const;
  void Send(int post);
  void Dismiss();

  Ref<GoodsDescription> Description;
  Ref<Image> Picture;
  Asset<Template> FlyTemplate;
  Ref<Label> countText;
  Ref<Object> Posts;
  List<Ref<CrewPost>> Post;  // the decks, and then the tavern
  Ref<Object> WayOut;        // for those who are dismissed

  KOR_global::SlotType kind = KOR_global::SlotType::Team_Parus;
  int rank = 1;
  bool mayDismiss = false;  // the captain has been asked
};
