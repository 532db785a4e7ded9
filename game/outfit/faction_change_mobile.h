#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class Image;
class Label;
class Template;
struct Tovar;

// The flags of factions that the captain owns, and a place for each of the others. He sails at once under the
// one that he presses.
class FactionChangeMobile : public Component {
 public:
  void Hoist(int stack);

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void FillFactions() const;

  Ref<Object> factionsPanel;
  Asset<Template> factionItemTemplate;
};

// One of them. Who will be his friend and who no longer is stands there before he presses it.
class FactionFlag : public Component {
 public:
  // Without goods it is an empty place. `flown`: under which he sails now, if any.
  void Show(const Tovar* goods, int stack, const Tovar* flown);
  void Hoist();

  static void Fields(FieldList& f);

 private:
  int stack = -1;
  Ref<Image> Icon;
  Ref<Object> Flown, Empty;
  Ref<Label> Name, Friends, Foes;
};
