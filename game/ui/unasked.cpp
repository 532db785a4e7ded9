/*
 * Decides whether a window may open by itself. isTaken holds the one turn: TakeTurn and PutOff use
 * it up, BeginAnew gives it back. Which occasion a window has had is kept in Preferences, under a
 * key made from its name.
 */
#include "game/ui/unasked.h"

#include "engine/app/fresh_start.h"
#include "engine/data/preferences.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ui/in_front.h"

static bool isTaken = false;
static const FreshStart fresh(Unasked::BeginAnew);

bool Unasked::IsCalm() {
  bool isOpen = InFront::Top() || Now::Back() || Now::BackMobile();
  bool isBusy =
      Now::Underway() || Now::Combat() || Now::Boarding() || Now::Defeated() || Whereabouts::OnFoot();
  return Now::Settled() && Now::Clear() && !isOpen && !isBusy && !Now::Unsaved();
}

bool Unasked::TakeTurn(const std::string& window, const std::string& occasion, Topic topic) {
  const std::string key = "unasked-" + window;
  // Stored, not just tested: when the voyage or the pointing is over, the turn stays used up until
  // BeginAnew.
  if (Now::Underway() || Now::Pointing()) isTaken = true;
  // Introductions::Tell stands last, so it is not called for a window that is refused for another
  // reason.
  if (isTaken || !Now::Map() || !SavesManager::Profile()->tutorialFinished || !IsCalm() ||
      Preferences::GetText(key) == occasion || !Introductions::Tell(topic))
    return false;
  Preferences::SetText(key, occasion);
  Preferences::Save();
  return isTaken = true;
}

void Unasked::PutOff() { isTaken = true; }
void Unasked::BeginAnew() { isTaken = false; }
