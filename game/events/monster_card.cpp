/*
 * Shows one beast of the hunt on a card and lets the captain set out for it. WindowUpdate fills in
 * the whole card and notes in wasResting whether the beast rests. While it does, OnFrame writes
 * the time left where the button's text stood, and at the end it calls WindowUpdate again, which
 * frees the button. A click hands the category to the dialog of the hunt.
 */
#include "game/events/monster_card.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/events/deep_sea_event_dialog_new.h"
#include "game/events/event_deep_sea.h"
#include "game/loc/v_localization.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/ui1717.h"

// The words for the beasts by which category is matched in a card's content. It has to stand
// before the first use of EnumNames for this type, and Unknow has no word.
template <>
struct EnumNames<Quarry::Monster> {
  static constexpr std::pair<const char*, Quarry::Monster> values[] = {{"kraken", Quarry::Monster::Kraken},
                                                                       {"dragon", Quarry::Monster::Dragon},
                                                                       {"serpent", Quarry::Monster::Serpent}};
};

static const ComponentClass<MonsterCard, BundleWindow> registered("MonsterCard");

void MonsterCard::Fields(FieldList& f) {
  BundleWindow::Fields(f);
  f.Content("category", &MonsterCard::category);
  f.Content("Name", &MonsterCard::Name);
  f.Content("Sea", &MonsterCard::Sea);
  f.Content("Beaten", &MonsterCard::Beaten);
  f.Content("EventLootCount1", &MonsterCard::EventLootCount1);
  f.Content("EventLootCount2", &MonsterCard::EventLootCount2);
  f.Content("EventLootCount3", &MonsterCard::EventLootCount3);
  f.Content("MonsterLootImage", &MonsterCard::MonsterLootImage);
  f.Content("Clock", &MonsterCard::Clock);
  f.Content("Rests", &MonsterCard::Rests);
}

std::string MonsterCard::Story() const {
  const Quarry& beast = Beast();
  // WindowUpdate has to set wasResting before it asks for this text.
  if (wasResting)
    return V_Localization::GetTextLines({beast.HasWon() ? "EventDeepSea_desc3" : "EventDeepSea_desc2"});
  const Tovar* ship = EventDeepSea::singletone->ship;
  std::string text =
      V_Localization::GetTextLines({std::string("EventDeepSea_") + beast.name, "EventDeepSea_fit"});
  // Without a ship the gap in the sentence is filled with nothing.
  return FillPlaceholder(text, 0, ship ? V_Localization::GetTextLang(ship->_ID) : "");
}

void MonsterCard::WindowUpdate() {
  const Quarry& beast = Beast();
  auto textOf = [](const std::string& key) { return V_Localization::GetTextLang(key); };
  wasResting = beast.RestLeft() > TimeSpan();
  // No count of seconds left is -1, so the next OnFrame surely writes the time over the text that
  // is put into price below.
  shown = -1;
  Name->SetText(textOf(std::string("class_") + beast.name));
  std::string sea = textOf("mapname_" + ToText(beast.Sea()));
  Sea->SetText(beast.IsHere() ? FillPlaceholder(textOf("EventDeepSea_here"), 0, sea) : sea);
  Beaten->SetText(FillPlaceholder(textOf("EventDeepSea_kill_number"), 0, ToText(beast.Kills())));
  bundleText->SetText(TextFormatting::InInk(Story()));
  EventLootCount1->SetText(Int32Extensions::ToStringWithThousands(beast.Next(beast.gold)));
  EventLootCount2->SetText(ToText(beast.Next(beast.points)));
  EventLootCount3->SetText(ToText(beast.Next(beast.trophies)));
  GoodsPictures::SetIconTovar(FindTovar(TowarListLoad::singletone->Tovars, beast.trophy), MonsterLootImage,
                              false);
  price->SetText(textOf("EventDeepSea_find_monster"));
  BtnBuy->interactable = !wasResting;
  for (const Ref<Object>& sign : {Clock, Rests}) sign->SetActive(wasResting);
}

void MonsterCard::OnFrame() {
  if (!wasResting) return;
  TimeSpan left = Beast().RestLeft();
  // The rest is over, and WindowUpdate reads it afresh and clears wasResting, which ends the
  // countdown.
  if (left <= TimeSpan()) return WindowUpdate();
  // Cut to whole seconds: 59.9 and 59.1 both give 59, so the label is written once a second and
  // not in each frame.
  if (int seconds = static_cast<int>(left.TotalSeconds()); std::exchange(shown, seconds) != seconds)
    price->SetText(Ui1717::FormatLeft(left));
}

void MonsterCard::OnButtonBuyClick() {
  if (BtnBuy->interactable) World::First<DeepSeaEventDialogNew>()->OnClick(category);
}
