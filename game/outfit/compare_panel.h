#pragma once

#include <optional>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"

class Button;
class EquipSlot_new;
class GoodsList;
class Image;
class Label;
class SmallItemImageSetup;
class Template;
struct Tovar;

// One of the two, with a word on it.
class ComparedGoods : public Component {
 public:
  // None is an empty slot.
  void Show(const Tovar* goods, std::string_view word, Color color) const;

  static void Fields(FieldList& f);

 private:
  Ref<Image> Picture;
  Ref<SmallItemImageSetup> Mark;
  Ref<Label> Title, Word;
};

// A number of both: the better one shines, and an arrow says so to whoever sees no green.
class ComparedNumber : public Component {
 public:
  bool hasRoomForUnits = true;
  Ref<Label> Name, One, Other;
  Ref<Object> OneIsBetter, OtherIsBetter;

  static void Fields(FieldList& f);
};

// Two goods of one kind beside each other, number by number, and what the first would do for the ship in the
// place of the second. The equipment screen and the window of goods have one each. It is seen while there is
// something to compare with, and the player wants it.
class ComparePanel : public UiPart {
 public:
  enum class ItemHolder { Trum, Equipped, Store, Warehouse };  // where the second one is

  const Tovar *item1Tovar = nullptr, *item2Tovar = nullptr;

  static bool CanCompare(const Tovar& one, const Tovar& other);
  // The goods that the player has chosen; none empties it. Beside them comes what they would take the place
  // of (of the wanted slot, if there is a choice), until he wants to see others. What is not aboard yet
  // stands beside the best that he has, in use or not.
  void UpdateComparedItem1(const Tovar* goods, bool isAshore, Ref<const EquipSlot_new> wanted = {});
  // The next one of all that there is to compare with.
  void ShowNextItem2();
  // The slot of the second one, which the first would take as the panel tells. None while nothing tells so.
  Ref<EquipSlot_new> ComparedPlace() const;
  // Opens or closes it.
  void ButtonClick();

  static void Fields(FieldList& f);

 private:
  struct Candidate {
    const Tovar* goods;  // none: a slot is empty
    ItemHolder holder;
    Ref<EquipSlot_new> slot = {};  // in which it is used

    bool operator==(const Candidate&) const = default;
  };
  struct Line;

  static List<Candidate> CandidatesFor(const Tovar& goods, bool isAshore, Ref<const EquipSlot_new> wanted);
  void Refresh();
  void ShowSigns() const;
  void NameButton() const;
  void ShowGoods() const;
  List<Line> Compared() const;
  void ShowNumbers();
  void ShowNumber(const Line& line, const ComparedNumber& where) const;
  void ShowEffect(const Line& line, Label& where) const;

  List<Candidate> candidates;
  int current = 0;
  std::optional<bool> isWanted;  // else it opens by itself for equipment

  Ref<ComparedGoods> First, Second;
  Ref<Button> Next;        // to compare with others
  Ref<Object> CompareBtn;  // opens and closes it
  Ref<GoodsList> Goods;    // where both wear their signs
  Ref<Object> SlotSign;    // that of the second, for its slot
  Ref<UiRect> Lines;       // as many as there is room for
  Asset<Template> row;
  List<Ref<ComparedNumber>> rows;
  List<Ref<Label>> Effects;  // the greatest changes of the ship
  Color better, worse, usual;
};
