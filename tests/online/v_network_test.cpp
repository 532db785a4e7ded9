// How a captain comes into a room, stays there, and what he reads. The others are there without a game.

#include "game/online/v_network.h"

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "game/loc/v_localization.h"
#include "game/online/room_chat.h"
#include "game/online/room_messages.h"
#include "game/online/tournament.h"
#include "game/save/saves_manager.h"
#include "game/save/v_achieves.h"
#include "game/session/save_load_utils.h"
#include "game/ui/v_message.h"
#include "game/ui/v_profile.h"
#include "tests/game_test.h"
#include "tests/online/captain.h"

namespace {

class Friends : public GameTest {
 protected:
  // The name has to be in the profile before SendName passes it on. Others then hear of him as
  // Ruth.
  Friends() {
    Start();
    SavesManager::Profile()->playerName = "Ruth";
    V_profile::SendName();
  }

  static V_Network& Mine() { return *V_Network::singletone; }
  // Turns a time into whole frames and hands their length on: 0.7 seconds at 1/7 are 4.9 and
  // become 5 frames, 7 seconds at 1/60 are 420.
  static void Seconds(double seconds, double frame = 1 / 30.0) {
    Frames(static_cast<int>(std::lround(seconds / frame)), frame);
  }
  void Enter(const std::string& room) {
    relay.Open();
    Mine().JoinOrCreate(room);
    Seconds(1);
  }

  // Not opened by the fixture. A test does that itself or through Enter, so that it can also begin
  // without an answer.
  PracticeRelay relay;
};

}  // namespace

TEST_F(Friends, HeAsksEveryFourSecondsHoweverFastTheFramesAre) {
  for (double frame : {1 / 60.0, 1 / 7.0}) {
    relay.Close();
    Mine().JoinOrCreate("Nassau");
    // He asks at 0, 4 and 8 seconds. The relay opens at 7, so he is still outside at about 7.7 and
    // must be in at 8.7, with slow frames as with fast ones.
    Seconds(7, frame);
    EXPECT_TRUE(Mine().IsUnanswered());
    relay.Open();
    Seconds(0.7, frame);
    EXPECT_FALSE(V_Network::InRoom) << frame;
    Seconds(1, frame);
    EXPECT_TRUE(V_Network::InRoom) << frame;
    Mine().LeaveRoom();
    // Longer than the half minute after which an idle captain is disconnected, so the second round
    // begins as the first did.
    Seconds(40, frame);
  }
  // Nobody is asked for ever.
  relay.Close();
  Mine().JoinOrCreate("Nassau");
  // He must have given up by now. If he went on every four seconds, his questions at 12 and 16
  // would find the relay open.
  Seconds(10);
  relay.Open();
  Seconds(10);
  EXPECT_FALSE(V_Network::InRoom);
}

TEST_F(Friends, OnlyWhoeverIsInNoRoomIsIdle) {
  Enter("Nassau");
  Mine().LeaveRoom();
  // These 20 seconds and the 40 below are more than half a minute together. A clock that ran on
  // from the first leaving would cut him off in the room.
  Seconds(20);
  Mine().JoinOrCreate("Nassau");
  Seconds(40);
  EXPECT_TRUE(V_Network::InRoom) << "he had come back before half a minute was over";
  Mine().LeaveRoom();
  // The limit lies between 29 and 31 seconds after the last leaving.
  Seconds(29);
  EXPECT_TRUE(RoomService::Current().IsConnected());
  Seconds(2);
  EXPECT_FALSE(RoomService::Current().IsConnected());
}

TEST_F(Friends, HeIsToldWhyHeDoesNotMeetHisFriends) {
  relay.Open();
  Captain ann("Ann", Mine().Version()), old("Old", "0_mob");
  ann.Create("Small bay", 1);
  old.Create("Old port");
  // Ann fills her room of one herself, and Old's room is of another version. Nobody has a Nassau,
  // so it is created and there is no trouble, which is the one case that ends in a room.
  const std::pair<const char*, const char*> rooms[] = {
      {"Small bay", "network_fail_join_game_full"},
      {"Old port", "network_other_version"},
      {"Nassau", ""},
  };
  for (auto [room, trouble] : rooms) {
    Mine().JoinOrCreate(room);
    Seconds(1);
    EXPECT_EQ(Mine().Trouble(), trouble) << room;
    EXPECT_EQ(V_Network::InRoom, *trouble == '\0') << room;
  }
}

TEST_F(Friends, NobodySpeaksForAnotherOrInColours) {
  Enter("Nassau");
  Captain ann("Ann", Mine().Version());
  ann.Join("Nassau");
  auto reads = [&](const ChatLine& line) {
    ann.rooms.Send(RoomMessages::Write(line), RoomService::Delivery::Certain);
    Frames(1);
    const RoomChat& chat = *RoomChat::singletone;
    // With colour tags off, a tag in a name or a line is shown as it was written and changes
    // nothing around it.
    EXPECT_FALSE(chat.ChatName[1]->Format().colorTags || chat.ChatWords[1]->Format().colorTags);
    return chat.ChatName[1]->Text() + ": " + chat.ChatWords[1]->Text();
  };
  EXPECT_EQ(reads({.text = "phrase_help", .isKey = true}), "Ann: Help!");
  V_Localization::SetLang(GameLanguage::German);
  // The line was sent as a key, so one that is shown already must follow a change of language.
  EXPECT_EQ(RoomChat::singletone->ChatWords[1]->Text(), "Hilfe!");
  V_Localization::SetLang(GameLanguage::English);
  EXPECT_EQ(reads({.text = "</color>[Ruth] I give up"}), "Ann: </color>[Ruth] I give up");
  // A text of the game that is no phrase for the chat is dropped, so the row still shows the line
  // before it.
  EXPECT_EQ(reads({.text = "credits", .isKey = true}), "Ann: </color>[Ruth] I give up") << "it fills the sea";
}

TEST_F(Friends, WhoeverWishesItFindsCompanyAtEachStart) {
  relay.Open();
  Captain ann("Ann", Mine().Version());
  ann.Create("Sunny Bay", 4, true);
  // Has to be set before Play, since the search belongs to the start. Nothing in this test asks
  // for a room by name.
  SavesManager::Instance->Settings().networkAutofind = true;
  Play();
  Seconds(3);
  EXPECT_TRUE(V_Network::InRoom);
  EXPECT_EQ(ann.Hear().substr(0, 5), "+Ruth");
}

TEST_F(Friends, TenCaptainsWhomHeHasMetAreAnAchievement) {
  Enter("Nassau");
  for (int i = 0; i < 10; ++i) {
    EXPECT_FALSE(V_Achieves::IsAchUnlocked(Achievement::MeetDev)) << i;
    // The second visit must not count. If it did, five captains would make ten meetings, and the
    // check above would fail at i = 5.
    for (int meetings = 0; meetings < 2; ++meetings) {
      Captain captain("Ann " + ToText(i), Mine().Version());
      captain.Join("Nassau");
      Seconds(1.1);
      captain.rooms.LeaveRoom();
      Seconds(0.1);
    }
  }
  EXPECT_TRUE(V_Achieves::IsAchUnlocked(Achievement::MeetDev));
}

TEST_F(Friends, WhatHeAchievesInATournamentStays) {
  auto sink = [](int captains) {
    Tournament::Begin();
    // Lets the change of mode go through, so that the money and the achievement are written during
    // the tournament.
    Seconds(2);
    SavesManager::Profile()->piastresAmount = 5;
    SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::Multiplayer),
                                                            captains);
    Seconds(2);
  };
  SavesManager::Profile()->piastresAmount = 321;
  sink(3);
  Restart();  // he has closed the game in its midst
  EXPECT_EQ(V_Achieves::GetAchValue(Achievement::Multiplayer), 3);
  sink(4);
  Tournament::End();
  Seconds(2);
  // 3 from the tournament that the restart broke off and 4 from the one that was ended.
  // Achievements outlast both, while the 5 piastres give way to the 321 from before.
  EXPECT_EQ(V_Achieves::GetAchValue(Achievement::Multiplayer), 7);
  EXPECT_EQ(SavesManager::Profile()->piastresAmount, 321);
}

TEST_F(Friends, ATournamentNeedsASavedGameAndBringsItBack) {
  SaveDataSettings& settings = SavesManager::Instance->Settings();
  auto changeMode = [](void (*how)()) {
    how();
    Seconds(2);
    return V_Network::TournamentMode;
  };
  // A tournament has to give the saved game back, so without saving it must not begin. The window
  // that says so is closed again before the next attempt.
  SaveLoadUtils::isDisabledSave = true;
  EXPECT_FALSE(changeMode(Tournament::Begin));
  EXPECT_TRUE(V_Message::singletone->IsOpened()) << "he is told";
  V_Message::singletone->Close();
  SaveLoadUtils::isDisabledSave = false;

  SavesManager::Profile()->piastresAmount = 321;
  ASSERT_TRUE(changeMode(Tournament::Begin));
  EXPECT_FALSE(settings.networkAllAlly) << "flags are teams";
  SavesManager::Profile()->piastresAmount = 5;
  // Saves in the midst of the tournament, with 5 piastres in the profile. That must not replace
  // the game from before, which is why 321 is checked after End and once more after a restart.
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  EXPECT_FALSE(changeMode(Tournament::End));
  EXPECT_EQ(SavesManager::Profile()->piastresAmount, 321);
  EXPECT_TRUE(settings.networkAllAlly);
  Restart();
  EXPECT_EQ(SavesManager::Profile()->piastresAmount, 321);
}
