#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"

class Image;
class Label;
struct Sprite;

// Says on a button, before it is pressed, what the deal brings and costs, and whether it can be paid.
class DealButton : public Component {
 public:
  struct Deal {
    const char* name = "";  // a key
    int count = 1;
    int gold = 0;           // that he gains; below 0: that he pays
    int weight = 0;         // that comes aboard, in hundredths
    bool isStowed = true;   // there is room for it
    bool hasBarter = true;  // he has the goods that it costs besides
    bool isWaste = false;   // nobody gets it
  };
  void Show(const Deal& next);

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  static void ShowNumber(Label& label, int number, const std::string& text, Color color);

  Deal deal;
  Ref<Label> Name;
  Ref<Label> Gold, Weight;  // each beside its sign
  Color gain, cost, lacking;
  Ref<Image> Plate;
  Asset<Sprite> fair, closed, waste;  // the plate's pictures; one that is closed only says why not
};
