/*
 * Turns the nameless row of values of an old save into a profile and the progress of the events.
 * OfFile and OfCloud cut the text into strings and settle how many of them a counter takes; after
 * that each Read takes what stands at the shared position `next` and moves it on. Nothing in the
 * row says what a value means, so ReadProfile and ReadEvents must ask for them in the order in
 * which they were written: one read too many or too few shifts all that follows.
 */
#include "game/session/old_values.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/common_utils.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_events.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"

OldValues OldValues::OfFile(std::string_view text) {
  List<std::string> lines = SplitLines(text);
  // A line break at the very end leaves an empty last line, which Left() would count as one more
  // value.
  if (lines.back().empty()) lines.pop_back();
  return {std::move(lines), LinesOfCounter};
}

// The 1 is the size of a counter here, and it is also what makes IsFile() false.
OldValues OldValues::OfCloud(std::string_view part) { return {Split(part, '/'), 1}; }

// ---- single values

void OldValues::Fail(const char* expected) const {
  throw FormatError("value " + ToText(next + 1) + " of an old save should be " + expected);
}

void OldValues::Read(std::string& text) {
  if (Left() == 0) Fail("there");
  text = values[next++];
}

void OldValues::Read(int& number) {
  // `next` moves only after the number has been understood, so that Fail names this value and not
  // the one behind it.
  std::optional<int> read = Left() > 0 ? ParseInt(values[next]) : std::nullopt;
  if (!read) Fail("a whole number");
  number = *read;
  ++next;
}

void OldValues::Read(float& number) { number = CommonUtils::ParseFloat(Next<std::string>()); }

// Looks without moving on. A missing value and a word of another kind both give nullopt, which
// lets ReadEvents find out whether a flag was saved at all.
std::optional<bool> OldValues::PeekBool() const {
  std::string word = Left() > 0 ? ToLower(Trim(values[next])) : "";
  return word == "true" || word == "false" ? std::optional(word == "true") : std::nullopt;
}

void OldValues::Read(bool& flag) {
  if (!PeekBool()) Fail("True or False");
  flag = *PeekBool();
  ++next;
}

void OldValues::Read(int_z& counter) {
  if (!IsFile()) return counter.Set(Next<int>());
  int first = next;
  counter.Load(values, next);
  // Lines that do not belong together count as 0, and would make a beggar of the captain.
  if (ParseInt(values[first]) != counter.Get()) Fail("behind an intact counter");
}

// ---- the profile

SaveDataProfile OldValues::ReadProfile() {
  SaveDataProfile p = SavesManager::CreateProfile();
  p.tutorialFinished = true;
  ReadAll(p.respawnPosX, p.respawnPosY, p.respawnMap);
  SaveDataSkills& skills = p.skills;
  ReadAll(skills.repairValue, skills.repairLimit, skills.healChance, skills.healAuto, skills.shootDistance,
          skills.shootPrecision, skills.artefactEnergy, skills.artefactPower, skills.sailsManeurity,
          skills.sailsSpeed, skills.abordageDefence, skills.abordageDamage);
  ReadAll(p.currentArtefactPower, p.lastVisitedTown);
  for (int i = 0; i < 10; ++i) Read(p.trophyCounter[i]);
  int_z unused;
  // `unused` has no place in the profile, but it has to be read: in a file it takes eight lines,
  // and without it the amount of piastres would be read from the wrong ones.
  ReadAll(p.map.year, p.map.month, p.map.day, p.depositAmount, p.map.time, p.map.currentMapNumber, unused,
          p.piastresAmount);
  for (int hull = 0; hull < 10; ++hull) ReadAll(p.shipCaseHP[hull], p.shipSailsHP[hull]);
  SaveDataStatistics& s = p.statistics;
  ReadAll(s.HAWK_far_shoot, s.RAM_hits, s.SPIDER_knipp_canonb, s.SNAKE_pois_canonb, s.distancePassed,
          s.questsDone, s.legendsDone, s.totalGold, s.totalTrade, s.canonballsShoot, s.canonballsMiss,
          s.kills, s.lose, s.abordagesTotal, s.abordagesFailed, s.timesEscaped, s.towersDestroyed,
          s.monstersKilled);
  // One of them is the loss of morale; the profile's check moves it to its place.
  for (int i = 0; i < 30; ++i) Read(p.achievements.achievementValues[i]);
  for (int i = 0; i < 9; ++i) Read(p.fractions.fractionToPlayer[i]);
  for (int i = 0; i < 64; ++i) {
    const EquipSlot_new& slot = *ConfigPanel::Singleton->AllSlots_New[i];
    Read(p.allSlotsEqIndx[i]);
    // The row holds this flag just for perk slots that are not an officer's. The condition decides
    // how many values are read, so changing it, or the kinds of the slots, shifts the goods
    // behind.
    if (slot.IsPerkSlot() && !KOR_global::IsOfficer(slot.EquipType)) p.buyedPerkSlots[i] = Next<bool>();
  }
  for (int i = 0; i < 1200; ++i) ReadAll(p.itemCount[i], p.itemProduct[i], p.itemWhere[i]);
  p.CheckValues();
  return p;
}

// ---- the events

// A version that had fewer scripts has saved fewer.
bool OldValues::HasAnotherEvent() const {
  // In the cloud an event begins with a whole number. What is tested is whether there is one, not
  // its value, so a 0 still begins an event.
  if (!IsFile()) return Left() > 0 && ParseInt(values[next]);
  if (Left() > counterSize) return true;
  EngineLog::Message("NO DATA FOR THIS QWEST YET!");
  return false;
}

SaveDataEvents OldValues::ReadEvents() {
  // Only the scripts know which values there are.
  SaveDataEvents progress = SaveLoadUtils::GetEventsSaveData();
  bool hasShowOnMap = true;
  for (SaveDataEvent& event : progress.events) {
    // When the row ends early, this event and those after it keep what GetEventsSaveData gave
    // them.
    if (!HasAnotherEvent()) break;
    event.EXE = Next<int_z>();
    event.enabled = Next<int_z>() == 1;
    event.toBlock = Next<int_z>();
    event.toUnblock = Next<int_z>();
    Read(event.newQwest);
    // A file may lack this flag. The first event without True or False at this place ends the
    // reading of it for the rest of the file, and showOnMap stays as the scripts have it.
    if (IsFile() && !PeekBool()) hasShowOnMap = false;
    if (hasShowOnMap) Read(event.showOnMap);
    for (SaveDataCommand& step : *event.commands) {
      // A -1 in the running scripts means that the row holds nothing for this step, so nothing may
      // be read. The test has to come before the value is overwritten.
      if (step.intP != -1) step.intP = Next<int_z>();
      if (step.journP != -1) step.journP = Next<int_z>();
      if (!step.boolP) continue;
      for (Flag& flag : *step.boolP) Read(flag.on);
    }
  }
  return progress;
}
