/*
 * Gathers reminders in memory; nothing leaves the process until HandOver writes the list to a file
 * and, on a desktop, starts the program that is given its path. HandOver keeps the list, so a
 * later call writes the earlier reminders again together with the new ones. CancelAllNotification
 * takes back list, program and file.
 */
#include "game/services/local_notification.h"

#include "engine/app/application.h"
#include "engine/app/background_program.h"
#include "engine/app/fresh_start.h"
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "game/core/log.h"
#include "game/services/reminder_list.h"

namespace {

constexpr const char* AllowedKey = "reminders";

List<Reminder> planned;
BackgroundProgram watch;
const FreshStart fresh([] { planned.clear(); });

std::string ListPath() { return Application::DataFolder() + "reminders.txt"; }

}  // namespace

bool LocalNotification::IsAllowed() { return Preferences::GetInt(AllowedKey) != 0; }
void LocalNotification::Allow(bool on) { Preferences::SetInt(AllowedKey, on); }

const List<Reminder>& LocalNotification::Planned() { return planned; }

// Whatever goes wrong with a reminder, the game goes on without it.
template <class Work>
static void Try(Work work) {
  try {
    work();
  } catch (const GameError& error) {
    Log::OutError(Log::Lvl::Notification, error.what());
  }
}

void LocalNotification::SendNotification(TimeSpan delay, std::string title, std::string message) {
  if (!IsAllowed()) return;
  Try([&] {
    // Fixed now, not at HandOver: two hours asked for at 10:00 mean 12:00, even if HandOver comes
    // at 10:30.
    Date time = Clock::UtcNow() + delay;
    if (Log::needDebugLogged(Log::Lvl::Notification))
      Log::OutDebug(Log::Lvl::Notification,
                    "Notification: " + time.ToLocal().Print() + " ->" + title + " : " + message);
    // Comes after the log line, which still needs both texts; they are moved away here.
    planned.push_back({time, std::move(title), std::move(message)});
  });
}

void LocalNotification::HandOver() {
  if (planned.empty()) return;
  Try([] {
    // The file has to be complete before the program that is given its path starts.
    Files::Replace(ListPath(), ReminderList::Print(planned));
    if (Application::IsOnDesktop()) watch.Start("brisvel-remind", {Application::Name(), ListPath()});
  });
}

void LocalNotification::CancelAllNotification() {
  planned.clear();
  watch.End();
  Try([] { Files::Delete(ListPath()); });
  Log::OutDebug(Log::Lvl::Notification, "CancelAllNotifications...");
}
