#include "game/core/utc_time.h"

#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/time.h"
#include "engine/data/network.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/log.h"

// Before all who ask it for the time.
static const ComponentClass<UTCTime> registered("UTCTime", -500);

namespace {

constexpr float Patience = 1;  // seconds
constexpr size_t PacketSize = 48;

// The query that is on its way. There is only ever one, so that a name server that hangs piles up nothing.
Network::Answer query;
double askedAt = 0;  // real time

// By how many seconds the calendar is ahead of the frame's clock. That only changes when somebody sets the
// device's clock, or when the device has slept.
std::optional<double> lead;

double LeadNow() { return (UTCTime::GetTime() - Date()).TotalSeconds() - Time::Real(); }

bool HasClockLeapt() {
  constexpr double slack = 10;
  double before = lead.value_or(LeadNow());
  lead = LeadNow();
  return std::abs(*lead - before) > slack;
}

std::string Request() {
  std::string packet(PacketSize, '\0');
  packet[0] = 0x1B;  // version 3, from a client
  return packet;
}

uint64_t BigEndian(std::string_view bytes) {
  uint64_t number = 0;
  for (unsigned char byte : bytes) number = number << 8 | byte;
  return number;
}

// Milliseconds since 1900; none when the packet is not that of a server which knows the time.
std::optional<double> TimeIn(std::string_view packet) {
  constexpr int FromServer = 4, LastStratum = 15;
  if (packet.size() < PacketSize) return {};
  int mode = packet[0] & 7, stratum = static_cast<unsigned char>(packet[1]);
  uint64_t seconds = BigEndian(packet.substr(40, 4)), fraction = BigEndian(packet.substr(44, 4));
  if (mode != FromServer || stratum < 1 || stratum > LastStratum || seconds + fraction == 0) return {};
  // The count begins anew in 2036, and it has not been this low since 1968.
  if (seconds >> 31 == 0) seconds += 1ull << 32;
  return static_cast<double>(seconds * 1000 + (fraction * 1000 >> 32));
}

void LogTime(const char* kind) {
  if (!Log::needDebugLogged(Log::Lvl::UTCTime)) return;
  Log::OutDebug(Log::Lvl::UTCTime,
                kind + UTCTime::GetTime().Print() + "  localTime: " + Clock::UtcNow().Print());
}

}  // namespace

void UTCTime::Fields(FieldList& f) {
  f.Content("host", &UTCTime::host);
  f.Content("port", &UTCTime::port);
  f.Shared("timeFromNetwork", &timeFromNetwork);
  f.Shared("deltaMillis", &deltaMillis);
  f.Shared("refreshDelay", &refreshDelay);
}

Date UTCTime::GetTime() { return Clock::UtcNow() + TimeSpan::FromSeconds(deltaMillis / 1000); }

double UTCTime::LocalTime() { return (Clock::UtcNow() - Date(1900, 1, 1)).TotalMilliseconds(); }

void UTCTime::Refresh() {
  if (query) return;
  Ref<UTCTime> clock = World::First<UTCTime>();
  if (!clock || !clock->IsRunning()) return Fail("this scene has no time server");
  query = Network::AskUdp(clock->host, clock->port, Request(), Patience);
  askedAt = Time::Real();
}

// Nobody waits for a name server that hangs.
bool UTCTime::IsAsking() { return query && Time::Real() - askedAt < 3 * Patience; }

Date UTCTime::CurrentUTCTime() {
  Refresh();
  // A query that takes longer goes on, and may still put the clock right.
  if (query) query->WaitFor(Patience) ? TakeAnswer() : Fail("no answer in time");
  return timeFromNetwork ? GetTime() : Clock::UtcNow();
}

void UTCTime::TakeAnswer() {
  NetworkReply reply = std::exchange(query, {})->Reply();
  if (!reply.error.empty()) return Fail(reply.error);
  std::optional<double> time = TimeIn(reply.body);
  if (!time) return Fail("the answer tells no time");
  timeFromNetwork = true;
  deltaMillis = *time - LocalTime();
  lead = LeadNow();
  LogTime("fromNetwork: ");
}

void UTCTime::Fail(const std::string& why) {
  timeFromNetwork = false;
  Log::OutDebug(Log::Lvl::UTCTime, "Could not get NTP time\n" + why);
  LogTime("currentTime: ");
}

void UTCTime::OnFrame() {
  if (query && query->IsDone()) TakeAnswer();
  if (HasClockLeapt()) {
    timeFromNetwork = false;
    refreshDelay = 0;
  }
  if (timeFromNetwork) return;
  refreshDelay -= Time::RealFrame();
  if (refreshDelay >= 0) return;
  refreshDelay = refreshTime;
  Log::OutDebug(Log::Lvl::UTCTime, "try get time from ntp");
  Refresh();
}

// An answer that nobody picks up grows old.
void UTCTime::OnDisabled() {
  query.reset();
  lead.reset();
}
