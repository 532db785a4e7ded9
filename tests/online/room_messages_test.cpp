/*
 * Writes messages to bytes and reads them back without any room between. Sound messages must
 * return nearly unchanged and small; senseless ones must be mended or refused whole; and random
 * bytes must do no harm. Delivered is for messages that Read has to accept, while tests that
 * expect a refusal call Read themselves. The goods are looked up in the catalogue, so the fixture
 * starts the game first.
 */
#include "game/online/room_messages.h"

#include <cmath>

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "tests/game_test.h"

namespace {

class RoomMessagesTest : public GameTest {
 protected:
  RoomMessagesTest() { Start(); }

  template <class Message>
  static Message Delivered(const Message& message) {
    std::optional<RoomMessage> read = RoomMessages::Read(RoomMessages::Write(message));
    EXPECT_TRUE(read && std::holds_alternative<Message>(*read));
    return std::get<Message>(*read);
  }
};

}  // namespace

TEST_F(RoomMessagesTest, ArriveAsTheyWereSentAndAreSmall) {
  ShipPose pose{.UniqueID = -31'415'926,
                .where = {.sea = 2, .isOnChart = true, .place = {-543.21f, 0, 321.012f}, .heading = 359.4f},
                .Ship_TargetSpeed = 0.5f,
                .case_HP = 1234,
                .parus_HP = 0,
                .team_HP = 77};
  ShipPose read = Delivered(pose);
  EXPECT_EQ(read.UniqueID, pose.UniqueID);
  EXPECT_TRUE(read.where.sea == 2 && read.where.isOnChart);
  // Places and headings may lose a little on the way, within these bounds.
  EXPECT_LT((read.where.place - pose.where.place).Length(), 0.001f);
  EXPECT_NEAR(read.where.heading, 359.4f, 0.05f);
  EXPECT_EQ(read.case_HP, 1234);
  EXPECT_EQ(read.team_HP, 77);
  // Four captains with four ships each have 2.5 kB a second to say all.
  EXPECT_LE(RoomMessages::Write(pose).size(), 26u);
  // By the bound above, sixteen poses take at most 416 bytes, so 2.5 kB carry about six rounds of
  // them.
  EXPECT_LE(RoomMessages::Write(ShipDescription{}).size(), 60u);

  ChatLine line = Delivered(ChatLine{.text = "Ахой, <b>matelot</b>! 帆を上げろ", .isKey = true});
  EXPECT_EQ(line.text, "Ахой, <b>matelot</b>! 帆を上げろ");
  EXPECT_TRUE(line.isKey);
}

TEST_F(RoomMessagesTest, SayNothingThatNoGameCouldMean) {
  ShipPose lost;
  lost.where.place = {NAN, 0, INFINITY};
  EXPECT_TRUE(std::isfinite(Delivered(lost).where.place.LengthSquared()));

  VolleyFired volley{.CanonTovarIndx = TowarListLoad::singletone->GetTypeByID("AmmoB02"),
                     .ZalpCount = 1'000'000};
  // Too many shots are cut down and the message is kept; a hull in place of ammunition, as below,
  // refuses it whole.
  EXPECT_LE(Delivered(volley).ZalpCount, 80);
  volley.CanonTovarIndx = TowarListLoad::singletone->GetTypeByID("Hull02");
  EXPECT_FALSE(RoomMessages::Read(RoomMessages::Write(volley)));

  int cutter = TowarListLoad::singletone->GetTypeByID("ShipCutter");
  for (int goods : {cutter, 999}) {
    // The wrong goods are in the second slot, so a check of the first alone would miss them.
    ShipPose armed{.artefacts = {{-1, goods, -1, -1}}};
    EXPECT_FALSE(RoomMessages::Read(RoomMessages::Write(armed))) << goods;
  }

  std::string shout;
  // 600 characters but 900 bytes, as é takes two in UTF-8; a cut must not split one.
  for (int i = 0; i < 300; ++i) shout += "é\n";
  ChatLine line = Delivered(ChatLine{.text = shout});
  EXPECT_EQ(TextLength(line.text), ChatLine::Longest);
  EXPECT_EQ(line.text.find('\n'), std::string::npos);

  ShipDescription stolen{.UniqueID = 500, .isCaptains = true, .FlagIndex = 10, .CaseColor = 2};
  EXPECT_LT(Delivered(stolen).UniqueID, 0) << "the computer's";
  for (ShipDescription ship :
       {ShipDescription{.hullIndex = 999}, ShipDescription{.isCaptains = true, .FracIndex = 98},
        ShipDescription{.CaseColor = 500}})
    EXPECT_FALSE(RoomMessages::Read(RoomMessages::Write(ship)));
}

TEST_F(RoomMessagesTest, SurviveWhateverALineBrings) {
  Random chance("noise");
  const std::string real = RoomMessages::Write(ShipDescription{.UniqueID = 7});
  for (int i = 0; i < 20'000; ++i) {
    // Up to 69 bytes are asked for; substr gives the whole message if it is shorter. The upper end
    // of Range must be left out, since below the size of the noise bounds an index.
    std::string noise = real.substr(0, static_cast<size_t>(chance.Range(0, 70)));
    for (int flips = chance.Range(0, 9); flips > 0 && !noise.empty(); --flips)
      noise[static_cast<size_t>(chance.Range(0, static_cast<int>(noise.size())))] =
          static_cast<char>(chance.Range(0, 256));
    std::optional<RoomMessage> read = RoomMessages::Read(noise);
    // Most noise need only be survived, but a description that is accepted must also keep within
    // the limits.
    if (auto* ship = read ? std::get_if<ShipDescription>(&*read) : nullptr) {
      EXPECT_TRUE(std::abs(ship->where.place.x) <= 1000 && ship->Max_HP_case >= 1);
    }
  }
}
