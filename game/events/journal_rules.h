#pragma once

#include <memory>
#include <string>

#include "engine/base/list.h"

struct CMD;
struct NewEvent;

// What the journal says of the scripts.
namespace JournalRules {

using Script = std::shared_ptr<NewEvent>;

// A quest that the captain follows, and behind it the ways that he has taken in it: scripts of their own, of
// which the last one says what is to be done now.
struct Task {
  List<Script> parts;

  const NewEvent& Quest() const { return *parts.front(); }
  bool IsNew() const;
  // Keys of texts, the oldest first.
  List<std::string> Notes() const;
  // The place that has to calm down before he lands there again; none where nothing keeps him.
  const CMD* RestingPlace() const;
  // None when something else comes first.
  const CMD* NextFight() const;
  // His ship, as she is now, would hardly win that.
  bool IsTooHard() const;
  // The steps of its promises that nobody has kept yet.
  List<const CMD*> Pay() const;
  // It leads to another sea.
  bool IsFarAway() const;
};
List<Task> TasksAmong(const List<Script>& scripts);
// The one of whose news he has heard last, and else any that he has not read, if there is one that he can
// win; the end where he has read all.
List<Task>::const_iterator NewestAmong(const List<Task>& tasks);
void HearOf(const NewEvent& part);
// The fight that comes next, or goes on, is won by boarding.
bool HasToBoard(const NewEvent& quest);
// He has promised nobody anything that he could do now.
bool IsFree(const List<Script>& scripts);

// Whose seal a quest bears; -1 is nobody's.
int FactionOf(const NewEvent& quest);

// A legend of which he has read a page, or the end.
bool IsHeard(const NewEvent& legend);
// The legend's pages, and those of the ways that he has taken in it, with the days on which he has read
// them; the newest first, in the player's language.
std::string TextOf(const NewEvent& legend);

}  // namespace JournalRules
