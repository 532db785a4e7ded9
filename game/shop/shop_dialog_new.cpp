/*
 * Runs the shop: a strip of slots turned by a carousel, under tabs for the categories. Fill() lets
 * the cards decide whether they can be shown and gathers the slots that have one; ShowAt() then
 * brings one of them up, and currentIndex counts within that list. Activate() does both on
 * opening, and Refresh() does so again in a frame after the offers or the language have changed.
 * To spare work only the current slot and its neighbours are kept active, and the neighbours come
 * on one per frame.
 */
#include "game/shop/shop_dialog_new.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/shop/pack_card.h"
#include "game/shop/shop_offer_expand_view.h"
#include "game/store/purchaser.h"
#include "game/ui/carousel.h"
#include "game/ui/over_window.h"
#include "game/ui/v_message.h"

static const ComponentClass<ShopDialogNew, BaseWindow> registered("ShopDialogNew");

void ShopDialogNew::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("carousel", &ShopDialogNew::carousel);
  f.Content("Strip", &ShopDialogNew::Strip);
  f.Content("categories", &ShopDialogNew::categories);
  f.Content("Tab", &ShopDialogNew::Tab);
  f.Content("Earlier", &ShopDialogNew::Earlier);
  f.Content("Next", &ShopDialogNew::Next);
  f.Content("Note", &ShopDialogNew::Note);
  f.Content("view", &ShopDialogNew::view);
  f.Operation("ShowCategory", &ShopDialogNew::ShowCategory);
  f.Operation("OnTurned", &ShopDialogNew::OnTurned);
  f.Operation("Turn", &ShopDialogNew::Turn);
}

void ShopDialogNew::OnCreated() {
  // Only a mark: OnFrame() does the work while the shop is open, so several changes in one frame
  // cost a single refill.
  Purchaser::OffersChanged.Add(this, [this] { shouldRefreshButtons = true; });
  V_Localization::LanguageChanged.Add(this, [this] { shouldRefreshButtons = true; });
}

bool ShopDialogNew::IsShopActive() {
  Ref<ShopDialogNew> shop = World::First<ShopDialogNew>();
  return shop && shop->IsOpened();
}

// ---- opening and closing

void ShopDialogNew::Expect() {
  if (Ref<ShopDialogNew> shop = World::First<ShopDialogNew>())
    shop->Strip->GetBelow<PackCard>(Among::All)->Expect();
}

void ShopDialogNew::Activate(ECategory category, bool isLed) {
  if (IsShopActive()) return;
  // What is bought where nothing is saved would be lost.
  if (const char* whyClosed = Purchaser::WhyClosed()) return V_Message::ShowMessage(whyClosed);
  ShopDialogNew& shop = *World::First<ShopDialogNew>();
  Purchaser::BeginVisit();
  // Kept for the whole visit, so that a later Refresh() keeps to the same category.
  shop.ledTo = isLed ? std::optional(category) : std::nullopt;
  shop.ComeUp();
  shop.Fill();
  // FirstOf() gives -1 for a category without cards, and the shop then begins with its first slot.
  // ShowAt() needs at least one slot in the list.
  shop.ShowAt(std::max(shop.FirstOf(category), 0));
}

void ShopDialogNew::Close() {
  // One layer goes at a time: first an explanation in front, then the enlarged card, and only then
  // the shop and the visit.
  if (Ref<OverWindow> explanation = InFront::Top()->Get<OverWindow>()) return explanation->Close();
  if (view->TryCollapse()) return;
  Purchaser::EndVisit();
  BaseWindow::Close();
}

void ShopDialogNew::LookClosely(PackCard& card) { view->Expand(card.Rectangle()); }

// ---- the cards

// What is no pack is free.
static ECategory CategoryOf(const Object& slot) {
  Ref<PackCard> pack = slot.GetBelow<PackCard>(Among::All);
  return pack ? pack->GetCategory() : ECategory::FreeGold;
}

void ShopDialogNew::Fill() {
  shouldRefreshButtons = false;
  slots.clear();
  for (Object* slot : Strip->Children()) {
    slot->SetActive(true);
    // WindowUpdate() hides a card that is not on offer, so a slot counts if at least one of its
    // cards is still active afterwards.
    bool hasCard = false;
    for (const Ref<BundleWindow>& card : slot->GetAllBelow<BundleWindow>(Among::All)) {
      card->WindowUpdate();
      hasCard |= card->Owner().IsActive();
    }
    slot->SetActive(hasCard);
    if (hasCard) slots.push_back(slot);
  }
  // Only where nothing has a price does the shop keep to the category it was opened for. If that
  // one has no card, the whole strip stays, as KeepOnly() would leave the list empty.
  if (ledTo && !Purchaser::Charges() && FirstOf(*ledTo) >= 0) KeepOnly(*ledTo);
  // Comes after KeepOnly(), so that the tabs of what it has dropped go too. The value of a tab is
  // the number of its category.
  for (const Ref<Toggle>& tab : Tab) tab->Owner().SetActive(FirstOf(static_cast<ECategory>(tab->value)) >= 0);
  // A purchase whose page is still open goes before the other notes, and is noted even where the
  // shop charges. Whether the note is seen depends on the current card, which OnFrame() checks.
  bool isWaiting = std::ranges::any_of(Pack::All(), Purchaser::IsPageOpen);
  const char* other = Purchaser::IsSilent() ? "store_silent" : "shop_test";
  V_Localization::ChangeLocaHolder(*Note, isWaiting ? "purchase_waits" : other);
  isNoted = isWaiting || !Purchaser::Charges();
}

void ShopDialogNew::KeepOnly(ECategory category) {
  std::erase_if(slots, [=](const Ref<Object>& slot) {
    // The test itself switches the slot on or off, and those switched off leave the list.
    slot->SetActive(CategoryOf(*slot) == category);
    return !slot->IsActive();
  });
}

int ShopDialogNew::FirstOf(ECategory category) const {
  auto isOfIt = [=](const Ref<Object>& slot) { return CategoryOf(*slot) == category; };
  auto slot = std::ranges::find_if(slots, isOfIt);
  return slot == slots.end() ? -1 : static_cast<int>(slot - slots.begin());
}

void ShopDialogNew::OnFrame() {
  if (!IsOpened()) return;
  // Done before anything below reads the slots, since a refill replaces the list.
  if (shouldRefreshButtons) Refresh();
  // What is free has nothing to do with any store.
  Note->Owner().Parent()->SetActive(isNoted && CategoryOf(*slots[currentIndex]) != ECategory::FreeGold);
  ShowNeighbour();
  // The keys turn the cards only while the shop itself is in front, not under something opened
  // over it.
  if (InFront::Top() != windowBody->Get<InFront>()) return;
  if (Input::WentDown('d') || Input::PadWentDown(Pad::RightTrigger)) Leaf(1);
  if (Input::WentDown('a') || Input::PadWentDown(Pad::LeftTrigger)) Leaf(-1);
}

void ShopDialogNew::ShowAt(int index) {
  // Every slot is on while the carousel begins. After that all but the chosen one go off, and
  // ShowNeighbour() brings back those beside it.
  for (const Ref<Object>& slot : slots) slot->SetActive(true);
  carousel->Begin(index);
  for (const Ref<Object>& slot : slots) slot->SetActive(slot == slots[index]);
}

// One in a frame: what is seen for the first time takes long. The others are out of sight.
void ShopDialogNew::ShowNeighbour() {
  // At index 2 this looks at 1 to 3, and at index 0 only at 0 and 1; the limits keep it inside the
  // list at both ends.
  for (int i = std::max(currentIndex - 1, 0); i < std::min(currentIndex + 2, slots.Count()); ++i)
    if (!slots[i]->IsActive()) return slots[i]->SetActive(true);
}

// In place of a card that has gone, the first of its kind comes.
void ShopDialogNew::Refresh() {
  view->CollapseImmediate();
  // The slot itself is remembered and not its index: if one before it goes, what was 3 is now 2.
  // Its category is read now as well, in case the slot is gone after Fill().
  Ref<Object> shown = slots[currentIndex];
  ECategory category = CategoryOf(*shown);
  Fill();
  int index = slots.IndexOf(shown);
  ShowAt(std::max(index >= 0 ? index : FirstOf(category), 0));
}

// Fill() hides the tab of a category without cards, so a tap on a tab finds a slot here.
void ShopDialogNew::ShowCategory(float category) { ShowAt(FirstOf(static_cast<ECategory>(category))); }

void ShopDialogNew::OnTurned(int index) {
  currentIndex = index;
  for (int i = 0; i < slots.Count(); ++i)
    if (std::abs(i - index) > 1) slots[i]->SetActive(false);
  // Here the tab follows the card. It is chosen silently, so that this does not lead back to the
  // first card of the category.
  categories->ChooseSilently(static_cast<float>(CategoryOf(*slots[index])));
  Earlier->SetActive(index > 0);
  Next->SetActive(index + 1 < slots.Count());
}

// By keys and pad: at once, and the cursor comes along.
void ShopDialogNew::Leaf(int way) {
  int index = currentIndex + way;
  // At either end the key does nothing; the strip does not go round.
  if (index < 0 || index >= slots.Count()) return;
  ShowAt(index);
  World::First<UiCursor>()->BeginAnew();
}

// Scrolls where Leaf() jumps, and does not check the ends itself: OnTurned() hides Earlier on the
// first card and Next on the last.
void ShopDialogNew::Turn(int way) { carousel->ScrollTo(currentIndex + way); }
