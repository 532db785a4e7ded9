#include "game/town/town_crier.h"

#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/time.h"
#include "engine/scene/later.h"
#include "engine/scene/object.h"
#include "engine/sound/sound.h"
#include "game/control/v_camera.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/town/town_panel.h"
#include "game/ui/in_front.h"
#include "game/ui/v_notify.h"

// What is told here stands on the sign over the quay.
static List<const NewEvent*> NewsFromElsewhere() {
  List<const NewEvent*> news;
  int sea = SavesManager::Profile()->map.currentMapNumber;
  for (const auto& script : Events::NewEventsList()) {
    std::shared_ptr<NewEvent> town = TownPanel::TownInNews(*script);
    if (town && town != Events::Town_Event && town->SCR[0].param_int[0] == sea) news.push_back(script.get());
  }
  return news;
}

// Asked in each frame of a stay.
bool TownCrier::IsQuiet() const {
  constexpr double needed = 12, frame = 1;
  double now = Time::Real();
  bool wasAsked = now - std::exchange(lastAsked, now) < frame;
  if (!wasAsked || InFront::Top()) quietSince = now;
  return now - quietSince > needed;
}

bool TownCrier::IsReady() const {
  if (!IsQuiet()) return false;
  if (!NewsFromElsewhere().empty()) return true;
  quietSince = Time::Real();  // there may be some a little later
  return false;
}

void TownCrier::Play(std::function<void()> told) {
  constexpr float seconds = 9, secondStroke = 0.8f;
  over = std::move(told);
  auto ring = [] {
    V_Sound_Music::PlayClipAt(Assets::Load<Sound>("bell"), V_camera::CurCamera->Owner().Position(), 0.5f, 20,
                              40);
  };
  ring();
  Later::After(secondStroke, {Events::Singletone, ring});
  List<const NewEvent*> news = NewsFromElsewhere();
  const NewEvent& piece = *news[Chance::show.Range(0, news.Count())];
  std::string town = V_Localization::GetTextLang(TownPanel::TownInNews(piece)->NAME);
  V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/sound"),
                       .HideTime = seconds,
                       .text = NamedValue(town, V_Localization::GetTextLang(piece.NAME))});
  Later::After(seconds, {Events::Singletone, [this] {
                           if (over) std::exchange(over, {})();
                         }});
}
