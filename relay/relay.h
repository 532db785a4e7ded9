#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "relay/talk.h"

// Where captains meet: it keeps rooms, and passes on what they tell each other there. It knows nothing of
// their game, and nothing of how bytes reach it. Each captain has a line of his own, whose number the caller
// chooses. Times are seconds of any clock that never goes back.
//
// A captain has a number in his room, which no other one ever had there. The relay writes it on all that he
// says. When he is cut off, his place, his name and his number are kept for a minute, for whoever has his
// key.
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
  Relay(Lines& lines, std::function<uint64_t()> draw);

  void OnOpened(int line, double now);
  // Who says what no game would say, or too much, is cut off.
  void OnHeard(int line, std::string_view message, bool isCertain, double now);
  void OnClosed(int line, double now);
  // About once a second: forgets who has not come back, and cuts off who wants nothing.
  void OnTime(double now);

  // For those who look for a relay: whether somebody who plays this version could enter that room now.
  enum class Welcome : uint8_t { Open, NoSuchRoom, Full, OtherVersion };
  Welcome Find(std::string_view version, std::string_view room) const;

  int RoomCount() const { return static_cast<int>(rooms.size()); }
  int CaptainCount() const;

 private:
  struct Place {
    uint16_t number;
    std::string name;
    uint64_t key;
    int line;             // or NoLine
    double keptTill = 0;  // without a line
  };
  struct Room {
    std::string name, version;
    bool isVisible;
    int playersMax;
    std::vector<Place> places{};  // in the order of coming
    int lastNumber = 0;

    bool HasRoom() const;
  };
  struct Guest {
    Room* room = nullptr;
    double idleSince;   // in no room
    double weight = 0;  // of what he has said in the last second
    double weighed;
  };
  static constexpr int NoLine = -1;

  void Obey(int line, Guest& guest, std::string_view message, bool isCertain, double now);
  void Enter(int line, Guest& guest, const EnterRequest& request, double now);
  Room* Return(const EnterRequest& request, int line, double now);
  Room* FindAny(const EnterRequest& request);
  Room* Make(const EnterRequest& request);
  const Room* Named(std::string_view version, std::string_view name) const;
  void TakePlace(Room& room, const EnterRequest& request, int line);
  // `keptTill` 0: he does not come back.
  void Leave(int line, Guest& guest, double now, double keptTill);
  void TellOthers(const Room& room, int line, std::string_view message, bool isCertain);
  void Cut(int line, double now);

  Lines& lines;
  std::function<uint64_t()> draw;
  std::list<Room> rooms;
  std::unordered_map<int, Guest> guests;
  std::vector<int> receivers;  // kept for its memory
  int roomsMade = 0;
};
