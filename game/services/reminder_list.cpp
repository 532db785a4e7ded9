#include "game/services/reminder_list.h"

#include <algorithm>

#include "engine/base/text.h"

// "2030-05-01T14:00:00Z", title and text, with tabs in between.
std::string ReminderList::Print(const List<Reminder>& reminders) {
  std::string list;
  for (const Reminder& reminder : reminders) {
    std::string words = reminder.title + '\t' + ReplaceAll(reminder.text, "\n", " ");
    list += reminder.time.Print() + '\t' + words + '\n';
  }
  return list;
}

List<Reminder> ReminderList::Parse(std::string_view list) {
  List<Reminder> reminders;
  for (const std::string& line : Split(list, '\n')) {
    List<std::string> parts = Split(line, '\t');
    auto time = parts.Count() == 3 ? Date::Parse(parts[0]) : std::nullopt;
    if (time) reminders.push_back({time->ToUtc(), parts[1], parts[2]});
  }
  std::ranges::stable_sort(reminders, {}, &Reminder::time);
  return reminders;
}
