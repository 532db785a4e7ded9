/*
 * Shows the men of one card and sends them away one by one. Show copies kind and rank from the
 * card, so later steps no longer need it. Send leaves the move itself to Crew, and then either
 * closes the window or counts anew and lets the picture fly to the new post. Dismiss ends in Send
 * too, once the captain has agreed.
 */
#include "game/crew/crewman_info_window_mobile.h"

#include <iterator>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/core/v_delegate.h"
#include "game/crew/crew.h"
#include "game/crew/crew_post.h"
#include "game/crew/crewman_ship_mobile.h"
#include "game/crew/man_worth.h"
#include "game/loc/v_localization.h"
#include "game/outfit/goods_description.h"
#include "game/outfit/goods_numbers.h"
#include "game/ui/fly_anim.h"

using enum KOR_global::SlotType;

static const ComponentClass<CrewmanInfoWindowMobile> registered("CrewmanInfoWindowMobile");

namespace {

// In the order of the posts; the tavern follows.
constexpr Crew::SlotType Decks[] = {Team_Parus, Team_Abordage, Team_Canon};
// As an index into Post this is 3, right behind the decks 0 to 2, so the scene has to fill four
// posts in this order.
constexpr int Tavern = std::size(Decks);

// Boarders are as good as they are many.
int HowWell(Crew::SlotType deck) {
  return deck == Team_Abordage ? Crew::Aboard(deck) : Crew::Efficiency(deck);
}

List<GoodsLine> LinesOf(const CrewmanShipMobile& crewman) {
  List<GoodsLine> lines;
  for (const ManWorth& worth : ManWorth::All())
    if (worth.kind == crewman.Kind())
      lines.push_back({V_Localization::GetTextLang(worth.name),
                       "+" + ToText(worth.of(crewman.Man())) + Culture::device.Unit(worth.unit)});
  bool isEverHired = crewman.rank < Crew::MaxRank && crewman.Kind() != Team_wunded;
  // No price line for the wounded, for rank 5, or for men who cost 0 here.
  if (int price = isEverHired ? Crew::PriceOf(crewman.rank) : 0; price > 0)
    lines.push_back(
        {V_Localization::GetTextLang("_PriceBuy"), Int32Extensions::ToStringWithThousands(price)});
  return lines;
}

}  // namespace

void CrewmanInfoWindowMobile::Fields(FieldList& f) {
  f.Content("Description", &CrewmanInfoWindowMobile::Description);
  f.Content("Picture", &CrewmanInfoWindowMobile::Picture);
  f.Content("FlyTemplate", &CrewmanInfoWindowMobile::FlyTemplate);
  f.Content("countText", &CrewmanInfoWindowMobile::countText);
  f.Content("Posts", &CrewmanInfoWindowMobile::Posts);
  f.Content("Post", &CrewmanInfoWindowMobile::Post);
  f.Content("WayOut", &CrewmanInfoWindowMobile::WayOut);
  f.Operation("Send", &CrewmanInfoWindowMobile::Send);
  f.Operation("Dismiss", &CrewmanInfoWindowMobile::Dismiss);
}

void CrewmanInfoWindowMobile::Show(const CrewmanShipMobile& crewman) {
  Owner().SetActive(true);
  kind = crewman.Kind();
  rank = crewman.rank;
  // Consent lasts as long as the window shows the same card: after one yes, more men go without a
  // question, but each Show asks afresh.
  mayDismiss = false;
  Description->Show(crewman.Man(), LinesOf(crewman));
  Posts->SetActive(kind != Team_wunded);
  // Nobody of the first rank would wait in the tavern.
  Post[Tavern]->Owner().SetActive(Crew::HasTavern() && rank > 1);
  WayOut->SetActive(Crew::HasTavern() && rank == 1);
  ShowCounts();
}

void CrewmanInfoWindowMobile::ShowCounts() const {
  int men = Crew::Aboard(kind, rank);
  countText->SetText("×" + ToText(men));
  countText->Owner().SetActive(men > 1);
  for (int i = 0; i < Tavern; ++i) Post[i]->Show(HowWell(Decks[i]), Decks[i] == kind);
  Post[Tavern]->Show(Crew::Ashore(rank), false);
}

void CrewmanInfoWindowMobile::Send(int post) {
  // A refused move leaves the window as it was, with no flight and no new numbers.
  if (post == Tavern ? !Crew::LeaveAshore(kind, rank) : !Crew::Retrain(kind, rank, Decks[post])) return;
  // With the last man gone there is nothing left to send, so the window closes before any picture
  // flies.
  if (Crew::Aboard(kind, rank) == 0) return Owner().SetActive(false);
  ShowCounts();
  // First-rank men have no visible tavern post, so theirs flies to the way out.
  const Object& goal = WayOut->IsActive() && post == Tavern ? *WayOut : Post[post]->Owner();
  flyAnim::Launch(*FlyTemplate, Owner(), Picture->GetSprite(), Picture->Rectangle(), *UiRect::Of(goal));
}

void CrewmanInfoWindowMobile::Dismiss() {
  if (mayDismiss) return Send(Tavern);
  Crew::AskToDismiss({this, [this] {
                        mayDismiss = true;
                        Send(Tavern);
                      }});
}
