#include "game/services/live_event.h"

#include <string>

#include "game/services/vandrelok_properties.h"

namespace {

// Of the constants. Some ask in every frame, so it is read when it has changed.
class Moment {
 public:
  const std::optional<Date>& Read(const std::string& now) {
    if (now != text) date = Date::Parse(text = now, VandrelokProperties::momentPattern);
    return date;
  }

 private:
  std::string text;
  std::optional<Date> date;
};

}  // namespace

TimeSpan LiveEvent::TimeLeft(Kind kind) {
  using Constants = VandrelokProperties;
  static Moment start, end;
  if (kind == Kind::None || Constants::liveopsEventType != static_cast<int>(kind)) return {};
  const auto& from = start.Read(Constants::liveopsEventStart);
  const auto& until = end.Read(Constants::liveopsEventEnd);
  Date now = Clock::UtcNow();
  return from && until && *from < now && now < *until ? *until - now : TimeSpan();
}
