/*
 * Runs the relay's own code inside this process, with queues in memory in place of a network. One
 * Strait at a time holds the Relay, and each wire opens a numbered line on it. What a captain says
 * goes straight into the relay; what the relay sends waits in the queue of its line until that
 * wire polls. If the relay is closed or a line cut, the wire notices at its next Poll and tells
 * its listener.
 */
#include "game/online/practice_relay.h"

#include <deque>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "game/loc/v_localization.h"
#include "relay/relay.h"

namespace {

struct Strait final : Relay::Lines {
  // The keys come from a counter, so each new Strait deals out the same series and a test can be
  // repeated.
  Relay relay{*this, [this] { return ++keys * 0x9E3779B97F4A7C15; }};
  uint64_t keys = 0;
  std::map<int, std::deque<std::string>> heard;  // by each open line, until it polls
  int lastLine = 0;

  int OpenLine() {
    // The queue comes first, since the relay may speak as soon as it hears of the line. An entry
    // here also means that the line is open.
    heard[++lastLine];
    relay.OnOpened(lastLine, Time::Real());
    return lastLine;
  }
  void Send(const std::vector<int>& lines, std::string_view message, bool) override {
    for (int line : lines) heard[line].emplace_back(message);
  }
  void Cut(int line) override { heard.erase(line); }
};

std::shared_ptr<Strait> strait;
const FreshStart fresh([] { strait.reset(); });

class StraitWire : public RelayWire {
 public:
  ~StraitWire() override { Close(); }

  void Open(int, const std::string&, const std::string&) override {
    // The answer waits for Poll, as it would with a real network.
    isAsked = true;
    if (IsOpen()) return;
    Close();
    way = strait;
    if (way) line = way->OpenLine();
  }

  void Close() override {
    // After a cut, `way` stays set, which lets Poll report the loss.
    if (!IsOpen()) return;
    way->relay.OnClosed(line, Time::Real());
    way->heard.erase(line);
    way.reset();
  }

  void Say(std::string_view message, RoomService::Delivery delivery) override {
    if (IsOpen()) way->relay.OnHeard(line, message, delivery == RoomService::Delivery::Certain, Time::Real());
  }

  void Poll(Listener& listener) override {
    // Reported once, as `way` is empty afterwards. A pending question is answered by this too.
    if (way && !IsOpen()) {
      way.reset();
      isAsked = false;
      return listener.OnClosed();
    }
    if (way) way->relay.OnTime(Time::Real());
    // `way` is empty here if no relay was open when Open was called.
    if (std::exchange(isAsked, false)) way ? listener.OnOpened() : listener.OnClosed();
    if (!IsOpen()) return;
    // What he hears may let him leave.
    while (IsOpen() && !way->heard[line].empty()) {
      std::string message = std::move(way->heard[line].front());
      // Taken out before the listener hears it, because he may close the wire, and that erases the
      // queue.
      way->heard[line].pop_front();
      listener.OnHeard(message);
    }
  }

  std::string RegionName() const override { return V_Localization::GetTextLang("network_at_home"); }

 private:
  // Somebody may have closed the relay, or it may have cut us off.
  bool IsOpen() const { return way && way == strait && way->heard.contains(line); }

  // Keeps a closed Strait in memory, so a new one can't get its address and pass for it in IsOpen.
  std::shared_ptr<Strait> way;
  int line = 0;
  bool isAsked = false;
};

}  // namespace

std::unique_ptr<RelayWire> PracticeRelay::NewWire() { return std::make_unique<StraitWire>(); }

bool PracticeRelay::Open() {
  if (!strait) strait = std::make_shared<Strait>();
  return true;
}

void PracticeRelay::Close() {
  // Wires that still hold the old Strait drop it when they next poll, open or close.
  strait.reset();
  router = Router::NotAsked;
}

bool PracticeRelay::IsOpen() const { return strait != nullptr; }
int PracticeRelay::Port() const { return RelayPort; }
