/*
 * Plays one account on two devices that share a cloud folder, and breaks saves between the runs.
 * Each run goes from Begin() to Close() or Kill(); Buy() pays on the page as soon as it is open,
 * and TakeOtherDevice() swaps the data folders while no game runs. The payment server lives
 * through all of it, so the gold that a profile should hold can be reckoned from its book.
 */
#include "engine/base/random.h"
#include "engine/data/network.h"
#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "game/save/cloud_data_container.h"
#include "game/save/save_text_format.h"
#include "game/services/services.h"
#include "game/store/purchaser.h"
#include "tests/crash-saves/failing_disk.h"
#include "tests/save/cloud_test.h"
#include "tools/payment_server/payment_page.h"
#include "tools/payment_server/payment_server.h"

// What was paid with money comes once into the game that the player goes on with, whichever that is.

namespace {

// The second is the gold of both packs in BuyBoth(): 300 000 from the cash bundle and 35 000 from
// the starter pack.
constexpr int Newcomers = SaveDataProfile::STARTING_PIASTRES, Bought = 300'000 + 35'000;

class Paying : public CloudTest {
 protected:
  void Begin() {
    const std::string address = "https://till.example";
    Network::Script(address + "/*", [this](const NetworkRequest& request) { return server.Answer(request); });
    Files::Write(data.Path() + Services::File, server.Lines(address, "payments"));
    Start();
    SignIn();
    Profile().tutorialAsked = true;
    Purchaser::BeginVisit();
    V_Core::Pause = true;
    Wait(35);
  }
  static void Kill() {
    // With writes refused, the end of the engine leaves the disk as it was.
    FailingDisk::Plan(FailingDisk::Fault::NoRights, 0);
    Engine::Reset();
    FailingDisk::Repair();
  }
  // By any of the two devices; the first time, it is new.
  void TakeOtherDevice() {
    // The engine ends before its folder moves. The folder in use waits as "leaving" until the name
    // "other" is free, so two calls lead back to the first device. On the first call there is no
    // "other", and the new folder begins with the account file alone.
    Engine::Reset();
    const std::string other = devices.Path() + "other", leaving = devices.Path() + "leaving";
    Files::Rename(data.Path(), leaving);
    if (Files::Exists(other)) Files::Rename(other, data.Path());
    Files::Write(data.Path() + GamesService::AccountFile, cloud.Path());
    Files::Rename(leaving, other);
  }
  static void Wait(double seconds) { Frames(static_cast<int>(seconds * 2), 0.5); }
  void Buy(const char* id) {
    Purchaser::Instance->BuyProduct(*Pack::Find(id));
    if (Ref<Object> none = World::Find("UI_email_cancle_btn")) none->Get<Button>()->Click();
    Wait(2);
    server.Answer({.address = Application::OpenedAddress(), .body = PaymentPage::Press(PaymentPage::Pay)});
  }
  void BuyBoth() {
    for (const char* id : {"cash_bundle_300k", "bundle_starter_pack"}) Buy(id);
    Wait(5);
    EXPECT_EQ(Profile().piastresAmount, Newcomers + Bought);
  }
  void PlayFor(double hours) {
    Settings().timeInGame += TimeSpan::FromHours(hours);
    now = now + TimeSpan::FromHours(hours);
    Clock::Set(now);
  }
  void LoseNewestSave() const {
    List<std::string> folders = SaveFolder(data.Path()).Backups();
    // The folder stays, but its profile can no longer be read; without a backup nothing happens.
    if (!folders.empty()) Files::Write(data.Path() + folders[0] + "/profile.bsf", "torn");
  }
  void LoseAllSaves() const {
    for (const std::string& folder : SaveFolder(data.Path()).Backups()) Files::Delete(data.Path() + folder);
  }
  // By somebody who has bought nothing.
  void FindLongerGameInCloud() const {
    // 99 hours is far more than a test here plays, so this game is the longer one.
    CloudDataContainer game{.profile = SavesManager::CreateProfile(), .timeInGame = TimeSpan::FromHours(99)};
    game.profile.isLegendsFixed = true;
    PutInCloud(SaveTextFormat::Wrap(ToJson(game), SaveTextFormat::Hash::Checked), 99);
  }

  TemporaryFolder devices;
  PaymentServer server{PaymentBook()};
};

TEST_F(Paying, WhatIsBoughtOnOneDeviceIsThereOnTheOtherEvenIfTheNewestSaveIsLost) {
  Begin();
  Close();
  TakeOtherDevice();
  Begin();
  PlayFor(2);
  Close();

  TakeOtherDevice();
  Begin();
  // The purchase is made on the first device, and the second has to get it through the cloud.
  BuyBoth();
  Close();

  TakeOtherDevice();
  now = now + TimeSpan::FromHours(2);
  Begin();
  EXPECT_EQ(Profile().piastresAmount, Newcomers + Bought);
  Close();
  LoseNewestSave();
  Files::Delete(SnapshotFile());
  // Four turns, so each device is started twice and a second gift would show.
  for (int device = 0; device < 4; ++device) {
    SCOPED_TRACE(device);
    Begin();
    EXPECT_EQ(Profile().piastresAmount, Newcomers + Bought);
    EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("ShipS3", SaveDataProfile::Hold), 1);
    Close();
    TakeOtherDevice();
  }
}

TEST_F(Paying, AGameWithoutItGetsItOnce) {
  const std::pair<const char*, std::function<void()>> losses[] = {
      {"a backup", [this] { LoseNewestSave(); }},
      {"a new game", [this] { LoseAllSaves(); }},
      {"a longer game from the cloud", [this] { FindLongerGameInCloud(); }},
  };
  for (auto& [name, lose] : losses) {
    SCOPED_TRACE(name);
    testing::internal::CaptureStderr();
    UseNewDevice();
    Files::Delete(cloud.Path());
    Files::MakeFolder(cloud.Path());
    Begin();
    PlayFor(2);
    BuyBoth();
    Close();
    // Deleted before lose(), since one of the losses puts a game of its own into the cloud.
    Files::Delete(SnapshotFile());
    lose();
    // The first start brings the purchases back, and the second shows that they do not come again.
    for (int start = 0; start < 2; ++start) {
      Begin();
      EXPECT_EQ(Profile().piastresAmount, Newcomers + Bought) << start;
      Close();
    }
    testing::internal::GetCapturedStderr();
  }
}

// Two devices in turn; he is killed, loses saves, and plays on wherever he is.
TEST_F(Paying, WhateverHappensItIsThereOnceInTheEnd) {
  testing::internal::CaptureStderr();
  Random luck("luck");
  auto happens = [&](int percent) { return luck.Range(0, 100) < percent; };
  const char* packs[] = {"cash_bundle_300k", "cash_bundle_500k", "cash_bundle_1m"};
  for (int evening = 0; evening < 30; ++evening) {
    Begin();
    PlayFor(luck.Range(0, 4) * 0.5);
    if (happens(60)) Buy(packs[luck.Range(0, 3)]);
    Wait(luck.Range(0, 8));
    happens(50) ? Kill() : Close();
    if (happens(15)) LoseNewestSave();
    if (happens(5)) LoseAllSaves();
    if (happens(40)) TakeOtherDevice();
  }
  int gold = Newcomers;
  // Only bundles of gold are bought here, so the first item of each is the gold.
  for (const PaymentBook::Payment& payment : server.book.payments)
    if (payment.status == "SUCCESS") gold += Pack::FindItem(payment.item)->items[0].count;
  // Turns 0 and 1 let each device fetch what is its due; 2 and 3 must then agree with the book.
  for (int device = 0; device < 4; ++device) {
    Begin();
    // What he has paid for on the other one may not have been fetched yet.
    EXPECT_TRUE(device < 2 || Profile().piastresAmount == gold) << Profile().piastresAmount - gold;
    Close();
    TakeOtherDevice();
  }
  testing::internal::GetCapturedStderr();
  // About 18 of the 30 evenings buy something; this bound fails the test if next to nothing was
  // bought.
  EXPECT_GT(gold, 3'000'000);
}

}  // namespace
