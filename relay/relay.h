#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "relay/talk.h"

// Where captains meet: it keeps rooms, and passes on what they tell each other there. It knows nothing of
// their game, and nothing of how bytes reach it. Each captain has a line of his own, whose number the caller
// chooses. Times are seconds of any clock that never goes back.
//
// A captain has a number in his room, which nobody else gets before 65,000 others have come. The relay writes
// it on all that he says. When he is cut off, his place, his name and his number are kept for a minute, for
// whoever has his key.
class Relay {
 public:
  class Lines {
   public:
    virtual void Send(const std::vector<int>& lines, std::string_view message, bool isCertain) = 0;
    // The relay has forgotten this one.
    virtual void Cut(int line) = 0;

   protected:
    ~Lines() = default;
  };

  // `draw` makes keys: nobody may guess the next one.
  Relay(Lines& lines, std::function<uint64_t()> draw) : lines(lines), draw(std::move(draw)) {}

  void OnOpened(int line, double now);
  // Who says what no game would say, or too much, is cut off.
  void OnHeard(int line, std::string_view message, bool isCertain, double now);
  void OnClosed(int line, double now);
  // As often as you like, once a second at least: forgets who has not come back, and cuts off who wants
  // nothing.
  void OnTime(double now);

  // Without a name: any that those see who look for one.
  Welcome WelcomeTo(std::string_view room, std::string_view version) const;

 private:
  struct Place {
    uint16_t number;
    std::string name;
    uint64_t key;
    int line;             // or Nobody
    double keptTill = 0;  // without a line
  };
  struct Room {
    std::string name, lowerName, version;
    bool isVisible;
    int placesMax;
    std::vector<Place> places{};  // in the order of coming
    uint16_t lastNumber = 0;

    bool HasFreePlace() const;
    uint16_t NextNumber();
    int Present() const;
    Place& PlaceOf(int line);
  };
  struct Guest {
    Room* room = nullptr;
    double idleSince;         // in no room
    double hasHeardAt;        // the last time
    double weightOfSaid = 0;  // in the second before
  };
  static constexpr int Nobody = -1;

  void Enter(int line, Guest& guest, const EnterRoom& request, double now);
  bool TakeBack(int line, Guest& guest, const EnterRoom& request, double now);
  Room* Named(std::string_view lowerName, std::string_view version);
  Room* AnyFor(const EnterRoom& request);
  Room& Make(const EnterRoom& request);
  void Seat(Place& place, Room& room, Guest& guest, uint8_t request);
  void Leave(int line, Guest& guest, double now, bool mayReturn);
  void FreePlaces(double now);
  void TellOthers(const Room& room, int line, const FromRelay& message, bool isCertain = true);
  void Cut(int line, double now);

  Lines& lines;
  std::function<uint64_t()> draw;
  std::list<Room> rooms;
  std::map<int, Guest> guests;
  std::vector<int> listeners;  // kept for its memory
  double nextLook = 0;
};
