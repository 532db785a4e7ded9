/*
 * Writes reminders as lines of three columns and reads them back, skipping lines of another shape
 * and sorting the rest by time.
 */
#include "game/services/reminder_list.h"

#include <algorithm>

#include "engine/base/text.h"

// A tab or line break inside a text would add a column or a line, and Parse would then pass the
// reminder over.
static std::string InOneColumn(std::string words) {
  std::ranges::replace_if(
      words, [](char c) { return c == '\t' || c == '\n'; }, ' ');
  return words;
}

// "2030-05-01T14:00:00Z", title and text, with tabs in between.
std::string ReminderList::Print(const List<Reminder>& reminders) {
  std::string list;
  for (const auto& [time, title, text] : reminders)
    list += time.Print() + '\t' + InOneColumn(title) + '\t' + InOneColumn(text) + '\n';
  return list;
}

List<Reminder> ReminderList::Parse(std::string_view list) {
  List<Reminder> reminders;
  for (const std::string& line : Split(list, '\n')) {
    List<std::string> parts = Split(line, '\t');
    auto time = parts.Count() == 3 ? Date::Parse(parts[0]) : std::nullopt;
    if (time) reminders.push_back({time->ToUtc(), parts[1], parts[2]});
  }
  // Stable, so reminders for the same moment keep the order of their lines.
  std::ranges::stable_sort(reminders, {}, &Reminder::time);
  return reminders;
}
