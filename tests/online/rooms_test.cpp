// Captains in rooms, by the relay's own rules. Only the way between them is shorter than in play.

#include <gtest/gtest.h>

#include "engine/base/time.h"
#include "game/online/practice_relay.h"
#include "tests/online/captain.h"

namespace {

class Rooms : public testing::Test {
 protected:
  // The captains are locals of the test bodies, so they are gone before the destructor closes the
  // relay.
  Rooms() { relay.Open(); }
  ~Rooms() override { relay.Close(); }

  PracticeRelay relay;
};

}  // namespace

TEST_F(Rooms, FriendsMeetByAName) {
  // The second argument is the version. Version 6 finds the room and is refused, while 7t does not
  // find it at all.
  Captain ann("Ann"), bob("Bob"), late("Late"), old("Old", "6"), fencer("Fencer", "7t");
  EXPECT_EQ(ann.Join("Sunny Bay"), "no such room");
  EXPECT_EQ(ann.Create("Sunny Bay", 2), "in Sunny Bay as 1");
  EXPECT_EQ(old.Join("Sunny Bay"), "other version");
  // Creating a room whose name is taken means joining it, in whatever case it is written. Bob is
  // the second of two, so the room is full for Late.
  EXPECT_EQ(bob.Create("sunny bay"), "in Sunny Bay as 2") << "he has begun at the same time";
  EXPECT_EQ(late.Join("SUNNY BAY"), "full");
  EXPECT_EQ(fencer.Join("Sunny Bay"), "no such room") << "a tournament has rooms of its own";
  EXPECT_EQ(ann.Hear(), "+Bob");

  bob.rooms.Send("ahoy", RoomService::Delivery::Certain);
  // The sender's number stands before the words, and he does not hear them himself. What has been
  // heard once, such as Bob's coming, is not told again.
  EXPECT_EQ(ann.Hear(), "2: ahoy");
  EXPECT_EQ(bob.Hear(), "");
  bob.rooms.LeaveRoom();
  EXPECT_EQ(bob.Hear(), "out");
  EXPECT_EQ(ann.Hear(), "-Bob");
  EXPECT_EQ(late.Join("Sunny Bay"), "in Sunny Bay as 3") << "nobody else may be taken for Bob";
}

TEST_F(Rooms, WhoeverLooksForAnyRoomComesToTheOthers) {
  Captain ann("Ann"), bob("Bob"), cid("Cid"), old("Old", "6");
  EXPECT_EQ(ann.Create("Secret"), "in Secret as 1");
  EXPECT_EQ(bob.JoinAny(), "no such room");
  // A room made by name stays hidden from JoinAny until this is called.
  ann.rooms.SetVisible(true);
  EXPECT_EQ(old.JoinAny(), "no such room");
  EXPECT_EQ(bob.JoinAny(), "in Secret as 2");
  // Nobody waits alone beside others.
  EXPECT_EQ(cid.Create("", 4, true), "in Secret as 3");
  EXPECT_TRUE(old.Create("", 4, true).ends_with(" as 1")) << "it has no name that anybody could guess";
}

TEST(Names, NoneLooksLikeAnotherOneOrColoursATextOfOurs) {
  struct Case {
    const char *name, *plain;
  };
  // Signs that have no shape or turn the text round are dropped, and so are angle and curly
  // brackets: "<color=#00000000>" and "{0}" close up to "color=#00000000" and "0". Other scripts
  // and the # stay.
  for (auto [name, plain] :
       {Case{"Ruth\u200B", "Ruth"}, Case{"\u202Ehtu\u00A0R", "htuR"}, Case{"\u3164\u2060", ""},
        Case{"<color=#00000000>{0}", "color=#000000000"}, Case{"Ёлка 海賊 #1", "Ёлка 海賊 #1"}})
    EXPECT_EQ(PlainName(name), plain);
}

TEST_F(Rooms, OfTwoWithTheSameNameOneGetsANumber) {
  std::string longest(RelayLimits::Name, 'x');
  Captain ann("Ann"), other("Ann"), third(" <Ann\u200B>\n"), longOne(longest + "yz"), longOther(longest);
  ann.Create("Sunny Bay", 5);
  for (Captain* captain : {&other, &third, &longOne, &longOther}) captain->Join("Sunny Bay");
  EXPECT_EQ(other.rooms.MyName(), "Ann 2");
  EXPECT_EQ(longOne.rooms.MyName(), longest);
  // Names are compared after they have been made plain and cut to the limit. The last one gives up
  // three letters for " 2", so it ends one below RelayLimits::Name instead of two above it.
  EXPECT_EQ(ann.Hear(), "+Ann 2, +Ann 3, +" + longest + ", +" + longest.substr(3) + " 2");
}

TEST_F(Rooms, WhoeverIsCutOffHasHisPlaceAgainForAMinute) {
  Captain ann("Ann"), bob("Bob"), cid("Cid");
  ann.Create("Sunny Bay", 2);
  bob.Join("Sunny Bay");
  ann.Hear();
  std::string tooMuch(RelayLimits::Message, 'x');
  // No message is longer than allowed. It is forty of them at one moment that make the relay cut
  // the captain off.
  auto cutOff = [&](Captain& captain) {
    for (int i = 0; i < 40; ++i)
      captain.rooms.Send(tooMuch.substr(0, RoomService::LongestMessage), RoomService::Delivery::Latest);
  };

  cutOff(ann);
  EXPECT_EQ(ann.Hear(), "out, disconnected");
  EXPECT_TRUE(bob.Hear().ends_with("-Ann"));
  EXPECT_EQ(cid.Join("Sunny Bay"), "full") << "her place is kept";
  // 50 seconds are within the minute, so Ann gets her number 1 back. The 70 after Bob's fall are
  // not: Cid takes his place, and the room of two is full when he returns.
  FrameClock::BeginFrame(50);
  ann.rooms.Connect(0, "7", "Ann");
  EXPECT_EQ(ann.Hear(), "connected");
  EXPECT_EQ(ann.Join("Sunny Bay"), "in Sunny Bay as 1");
  EXPECT_EQ(bob.Hear(), "+Ann");

  cutOff(bob);
  bob.Hear();
  FrameClock::BeginFrame(70);
  EXPECT_EQ(cid.Join("Sunny Bay"), "in Sunny Bay as 3");
  bob.rooms.Connect(0, "7", "Bob");
  bob.Hear();
  EXPECT_EQ(bob.Join("Sunny Bay"), "full");
}

TEST_F(Rooms, NobodyClosesARoomByComingAndGoing) {
  Captain ann("Ann"), bob("Bob"), hasty("Hasty");
  ann.Create("Sunny Bay");
  EXPECT_EQ(bob.Join("Sunny Bay"), "in Sunny Bay as 2");
  std::string heard;
  // No time passes between these attempts, and such haste must get him cut off within 20 of them.
  for (int times = 0; times < 20 && heard.find("disconnected") == std::string::npos; ++times)
    heard = hasty.Create("Sunny Bay");
  EXPECT_EQ(heard, "out, disconnected");

  Captain patient("Patient");
  // With 0.2 seconds before each attempt he is patient enough to stay connected. However many
  // numbers are given out, the 1 that Ann still holds must not come round again.
  for (int times = 0; times < 70'000; ++times) {
    FrameClock::BeginFrame(0.2);
    patient.Create("Sunny Bay");
  }
  patient.rooms.LeaveRoom();
  EXPECT_NE(patient.rooms.MyNumber(), 1) << "that one is Ann's";
  // The room must have been neither closed nor filled by those who came and went.
  EXPECT_TRUE(Captain("Cid").Join("Sunny Bay").starts_with("in Sunny Bay"));
}
