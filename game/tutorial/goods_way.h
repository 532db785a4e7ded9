#pragma once

#include "engine/scene/ref.h"
#include "game/outfit/goods_here.h"

class Button;
class Object;
class UI_Hold;

// What is to be pressed next on the way to a deal, from the trade screen on: to the list of a place, to the
// goods in it, to the amount, and to the button of the deal.
struct GoodsWay {
  GoodsPlace place;
  const char* goods;  // an id
  int amount;         // 1 or 10; of what he cannot pay for, 1
  Ref<Button> UI_Hold::*deal;

  Ref<Object> Next() const;
  // What has opened the list that he has before him, if there is one.
  static Ref<Object> ToOpenList();
};
