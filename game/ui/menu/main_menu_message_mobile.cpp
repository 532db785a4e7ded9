/*
 * Tells the hints of the main menu without end. Shuffle sets their order each time the component
 * is enabled, and Tell goes round that order, writing each hint out letter by letter, resting, and
 * moving on. If the language changes in the midst of a hint, the same hint starts again in the new
 * language.
 */
#include "game/ui/menu/main_menu_message_mobile.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/loc/v_localization.h"

static const ComponentClass<MainMenuMessageMobile> registered("MainMenuMessageMobile");

constexpr double SecondsPerLetter = 0.02;
constexpr float Rest = 2;

void MainMenuMessageMobile::Fields(FieldList& f) {
  f.Content("text", &MainMenuMessageMobile::text);
  f.Game("queue", &MainMenuMessageMobile::queue);
}

void MainMenuMessageMobile::OnEnabled() {
  // Takes away the whole object and not just this component, and neither the order nor the routine
  // is begun.
  if (!NimbusRemoteSettings::enableMainMenuMessages) return World::Destroy(Owner());
  Shuffle();
  Start(Tell());
}

void MainMenuMessageMobile::Shuffle() {
  queue.clear();
  for (int hint = 0; hint < kHintSize; ++hint) {
    queue.push_back(hint);
    // Each new hint changes places with one at random, itself included. The queue holds hint + 1
    // entries at this point, so the place drawn must not go beyond hint.
    std::swap(queue[hint], queue[Chance::show.Range(0, hint + 1)]);
  }
}

Routine MainMenuMessageMobile::Tell() {
  // The languages may be read in this very frame.
  co_await NextFrame();
  for (int next = 0;;) {
    GameLanguage language = V_Localization::Language();
    auto isUnderstood = [language] { return V_Localization::Language() == language; };
    std::string hint =
        TextFormatting::FormatGameText(V_Localization::GetTextLang("lhs" + ToText(queue[next])));
    int length = TextLength(hint);
    double start = Time::Real();
    for (int letters = 0; letters < length && isUnderstood();) {
      // Reckoned from the time gone by and not from frames, so a slow frame catches up: after 0.51
      // seconds it is 1 + 25 = 26 letters.
      letters = std::min(length, 1 + static_cast<int>((Time::Real() - start) / SecondsPerLetter));
      // The rest is there and cannot be seen, so that no word jumps to the next line.
      std::string_view told = TextPrefix(hint, letters);
      text->SetText(std::string(told) + "<color=#00000000>" + hint.substr(told.size()) + "</color>");
      co_await NextFrame();
    }
    // This also gives the frame back when a hint is empty and the loop above has nothing to do.
    for (float rest = 0; rest < Rest && isUnderstood(); rest += Time::RealFrame()) co_await NextFrame();
    // Left as it is after a change of language, which brings the same hint again. After the last
    // one the round begins anew in the same order.
    if (isUnderstood()) next = (next + 1) % kHintSize;
  }
}
