#include "game/world/place_info.h"

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/interface/bubble.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/events/harbour_terms.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/loc/v_localization.h"
#include "game/ships/forts.h"
#include "game/town/town_info_items.h"
#include "game/town/town_panel.h"
#include "game/ui/hud_panels.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_notify.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

static const ComponentClass<PlaceInfo, UiPart> registered("PlaceInfo");

void PlaceInfo::Fields(FieldList& f) { f.Content("Wares", &PlaceInfo::Wares); }

namespace {

bool IsOwn(const PointOnMap& place) { return place.MyEvent->ID == OurTown::Id; }

bool LetsHimIn(const PointOnMap& place) {
  constexpr int academy = -2;
  int faction = place.Faction();
  if (IsOwn(place) || faction == academy) return true;
  return place.IsFort() ? FactionOfFort(faction) == faction : HarbourTerms::IsOpenTo(faction);
}

std::string NameOf(const PointOnMap& place) { return V_Localization::GetTextLang(place.MyEvent->NAME); }

std::string WordFor(const PointOnMap& place) {
  bool isOpen = LetsHimIn(place);
  return V_Localization::GetTextLang(IsOwn(place)     ? "our_town"
                                     : place.IsFort() ? (isOpen ? "fort_silent" : "fort_fires")
                                                      : (isOpen ? "town_open" : "town_closed"));
}

std::string Coloured(const PointOnMap& place) {
  return std::string("<color=") + (LetsHimIn(place) ? "#6FCF5F" : "#FF6A55") + ">" + WordFor(place) +
         "</color>";
}

// Of a harbour or a fort.
std::string WelcomeAt(const PointOnMap& place) {
  if (!place.IsTown() && !place.IsFort()) return {};
  std::string prices = place.IsTown() ? TownPanel::PriceWords(place.MyEvent->SCR[place.MyCMDindex]) : "";
  std::string news = place.IsTown() ? TownPanel::News(*place.MyEvent) : "";
  return Coloured(place) + (prices.empty() ? "" : "\n" + prices) + (news.empty() ? "" : "\n" + news);
}

}  // namespace

std::string PlaceInfo::InShort(const PointOnMap& place) {
  std::string waits = place.IsBattle() ? V_Localization::GetTextLang("chart_battle") : WelcomeAt(place);
  return "<color=#F3C86A>" + NameOf(place) + "</color>" + (waits.empty() ? "" : "\n" + waits);
}

Ref<PointOnMap> PlaceInfo::PlaceAt(Vec2 onMap, float reach) {
  const Vec2 finger = ChartView::OnScreen({onMap.x, 0, onMap.y});
  auto wayTo = [finger](const Object& sign) {
    return (ChartView::OnScreen(sign.Position()) - finger).Length();
  };
  // Whoever points at the seal of a story's waters does not mean the place beside it.
  for (const auto& story : Events::NewEventsList())
    for (const CMD& step : story->SCR)
      if (step.type == CommandTypes::IfVisitArea && step.visualComponent && step.visualComponent->IsActive())
        reach = std::min(reach, wayTo(*step.visualComponent));
  Ref<PointOnMap> nearest;
  for (PointOnMap& place : World::All<PointOnMap>()) {
    float way = wayTo(place.Owner());
    if (way > reach) continue;
    nearest = place;
    reach = way;
  }
  return nearest;
}

void PlaceInfo::Tell(PointOnMap& place) {
  PlaceInfo& info = *HudPanels::Instance->townInfo->Get<PlaceInfo>();
  info.place = place;
  info.StandBeside();
  info.Owner().SetActive(true);
  Asset<Sprite> sign;
  std::string owner = WelcomeAt(place);
  int faction = place.Faction();
  if (place.IsTown() || place.IsFort()) {
    const Object& flag = *place.Owner().Child(0);
    sign = (flag.IsActive() ? flag : place.Owner()).Get<SpriteRenderer>()->sprite;
  }
  if (faction >= 0) owner = V_Localization::GetTextLang("fracName" + ToText(faction)) + "\n" + owner;
  Ref<UITooltip> bubble = UITooltip::Show(info.Rectangle(), NameOf(place), sign, owner);
  if (!bubble) return;
  if (place.IsTown()) info.AddWares(*bubble);
  // Above it, the finger hides nothing. But at the upper edge are the panels.
  constexpr float panels = 230;
  bool isHigh = info.Rectangle().AnchoredPosition().y > Screen::InterfaceSize().y - panels;
  if (isHigh) bubble->Owner().GetBelow<Bubble>()->side = {0, -1};
}

void PlaceInfo::Welcome(const PointOnMap& place) {
  bool isOpen = LetsHimIn(place);
  V_Notify::AddNotify({.view = place.Get<SpriteRenderer>()->sprite,
                       .HideTime = 8,
                       .text = NameOf(place) + " · " + WordFor(place),
                       .ColorRed = !isOpen,
                       .ColorGreen = isOpen});
}

void PlaceInfo::OnFrame() {
  if (!UITooltip::IsShown()) Owner().SetActive(false);
}

void PlaceInfo::OnLate() {
  if (!place) return Owner().SetActive(false);
  StandBeside();
}

void PlaceInfo::OnDisabled() { UITooltip::Hide(); }

void PlaceInfo::AddWares(const UITooltip& bubble) const {
  Object& body = bubble.Owner().GetBelow<Bubble>()->Owner();
  World::Copy(*Wares, body)->Get<TownInfoItems>()->UpdateItems(*place->MyEvent);
}

// As large as the seal with its flag.
void PlaceInfo::StandBeside() const {
  constexpr float flagTop = 0.65f;
  const Object& marker = place->Owner();
  Vec2 middle = ChartView::OnScreen(marker.Position());
  float half =
      ChartView::OnScreen(marker.Position() + Forward * flagTop * marker.LocalScale().x).y - middle.y;
  Rectangle().SetAnchoredPosition(middle);
  Rectangle().SetSize({2 * half, 2 * half});
}
