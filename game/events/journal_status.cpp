/*
 * Ranks the factions by how they stand to the captain and gives one to each row, anew whenever the
 * page is enabled.
 */
#include "engine/base/list.h"
#include "engine/scene/fields.h"
#include "game/events/faction_standing.h"
#include "game/events/relation.h"
#include "game/save/saves_manager.h"

// The journal's page of factions. Who thinks best of the captain comes first.
class JournalStatus : public UiPart {
 public:
  void Status_Refresh() const;

  static void Fields(FieldList& f) { f.Content("Faction", &JournalStatus::Faction); }
  void OnEnabled() override { Status_Refresh(); }

 private:
  List<Ref<FactionStanding>> Faction;
};

static const ComponentClass<JournalStatus, UiPart> registered("JournalStatus");

void JournalStatus::Status_Refresh() const {
  List<int> factions = Relation::FriendsFirst(SavesManager::Fractions().fractionToPlayer);
  // Row i takes rank i, so the ranking must hold at least as many factions as there are rows.
  for (int i = 0; i < Faction.Count(); ++i) Faction[i]->Show(factions[i]);
}
