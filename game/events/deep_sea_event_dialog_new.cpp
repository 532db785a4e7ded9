/*
 * Shows the beasts of the hunt as a row of cards with tabs. Open renews the cards and picks the
 * one to begin with; a tap on a card closes the window and hands the beast to EventDeepSea, which
 * leads the ship there.
 */
#include "game/events/deep_sea_event_dialog_new.h"

#include <algorithm>

#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/events/event_deep_sea.h"
#include "game/events/monster_card.h"
#include "game/ui/carousel.h"

static const ComponentClass<DeepSeaEventDialogNew, BaseWindow> registered("DeepSeaEventDialogNew");

void DeepSeaEventDialogNew::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("carousel", &DeepSeaEventDialogNew::carousel);
  f.Content("categories", &DeepSeaEventDialogNew::categories);
  f.Content("Card", &DeepSeaEventDialogNew::Card);
  f.Operation("ShowCategory", &DeepSeaEventDialogNew::ShowCategory);
}

void DeepSeaEventDialogNew::Activate() {
  Ref<DeepSeaEventDialogNew> window = World::First<DeepSeaEventDialogNew>();
  if (!window->IsOpened()) window->ComeUp();
}

// On the beast of this sea, or else on the first that does not rest.
void DeepSeaEventDialogNew::Open() {
  BaseWindow::Open();
  for (const Ref<MonsterCard>& card : Card) card->WindowUpdate();
  auto effort = [](const Ref<MonsterCard>& card) {
    const Quarry& beast = card->Beast();
    // The lowest number wins: 0 is awake and here, 1 awake elsewhere, 2 resting here, 3 resting
    // elsewhere. Rest weighs more than distance, and among equals the earlier card is taken.
    return (beast.RestLeft() > TimeSpan() ? 2 : 0) + (beast.IsHere() ? 0 : 1);
  };
  int first = static_cast<int>(std::ranges::min_element(Card, {}, effort) - Card.begin());
  carousel->Begin(first);
}

void DeepSeaEventDialogNew::ShowCategory(int card) { categories->ChooseSilently(static_cast<float>(card)); }

void DeepSeaEventDialogNew::OnClick(Quarry::Monster category) {
  Close();
  EventDeepSea::singletone->LocateMonster(category);
}
