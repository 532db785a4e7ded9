/*
 * Checks what the game makes of answers from web services: numbers, an archive of captains and a
 * country. A services file in the data folder gives each service a name and an address, and a
 * scripted reply or a local server stands behind that address. The tests write the file first,
 * then add the asking component by its name, run frames and read the static numbers, the client or
 * the list of sent requests. The Archive tests also collect the client's two events as words in
 * one string.
 */
#include <atomic>
#include <chrono>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/network.h"
#include "engine/data/temporary_folder.h"
#include "engine/scene/world.h"
#include "game/core/analytics.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/services/services.h"
#include "game/services/vandrelok_properties.h"
#include "game/services/vds_client.h"
#include "tests/core/frames_test.h"
#include "tests/data/server.h"
#include "tests/data/zipped.h"

namespace {

// Read by the server's handler while the test goes on running frames, hence atomic. While it is
// true a request for /silent gets no answer.
std::atomic<bool> isSilent;
std::atomic<int> asked;

class Servers : public FramesTest {
 protected:
  static void Name(const std::string& lines) {
    Files::Write(Application::DataFolder() + Services::File, lines);
  }
  // A component by its name in content, whose class may be hidden.
  static Component& Add(std::string_view component) {
    // Makes a new object per call, so a second call with the same name gives a second asker.
    // Find's result is dereferenced at once, so the name must be a known one.
    return *Object::Create("Asks")->Add(*ComponentType::Find(component));
  }
};

class Archive : public Servers {
 protected:
  Archive() {
    Name("captains https://captains.example/all.zip");
    // Each event adds its word and a blank, so one comparison checks kind, number and order: two
    // successes read "complete complete ".
    VDSClient::OnActionTaskComplete.Add(witness, [this] { heard += "complete "; });
    VDSClient::OnActionUserDataFail.Add(witness, [this](const std::string&) { heard += "failed "; });
  }

  static void Answer(NetworkReply reply) { Network::Script("https://captains.example/*", std::move(reply)); }
  static VDSClient& Client() { return static_cast<VDSClient&>(Add("VDSClient")); }
  static bool HasFile() { return Files::Exists(Application::DataFolder() + "seremudat.zip"); }

  Ref<Object> witness = Object::Create("Witness");
  std::string heard;
};

}  // namespace

TEST_F(Servers, ASilentOrBrokenOneLeavesTheNumbersAsTheyAre) {
  Name("constants https://a.example/constants\nsettings https://a.example/settings");
  // A lost connection, an error page with good JSON, JSON cut short, JSON of the wrong shape and
  // an empty body. Where a body holds a number it is 1, so accepting it would show as 1 instead of
  // 20000.
  const NetworkReply replies[] = {{.error = "nobody"},
                                  {.status = 404, .body = R"({"rateMe_Reward": 1})"},
                                  {.status = 200, .body = R"({"rateMe_Reward": 1)"},
                                  {.status = 200, .body = "[1]"},
                                  {.status = 200, .body = ""}};
  for (const NetworkReply& reply : replies) {
    Network::Script("https://a.example/*", reply, 1);
    Add("NimbusRemoteSettings");
    Add("VandrelokProperties");
    Seconds(2);
    EXPECT_EQ(NimbusRemoteSettings::rateMe_Reward, 20000) << reply.body;
    EXPECT_EQ(VandrelokProperties::liveopsEventType, 0);
  }
  // The settings component is added first, so entry 0 is its request and entry 1 belongs to the
  // constants, with the query that the client appends to the address.
  EXPECT_EQ(Network::Sent()[1].address, "https://a.example/constants?game_id=brisvel&prov_id=desktop");
}

TEST_F(Servers, NoFrameWaitsForOneThatIsSilentOrCutOff) {
  isSilent = true;
  Server server([](const std::string& request) -> std::string {
    // Counted before the wait below, or the silent requests would never be seen to arrive.
    ++asked;
    while (isSilent && request.find("/silent") != std::string::npos)
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    // Promises 100 bytes and sends 4.
    if (request.find("/half") != std::string::npos)
      return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
    // Promises 3 bytes and sends 4, so a reader that goes by the length gets "fr{", neither a
    // country nor JSON.
    if (request.find("/short") != std::string::npos)
      return "HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nfr{}";
    return "HTTP/1.1 404 Not Found\r\n\r\nno such page";
  });
  TemporaryFolder folder;
  Application::JoinDesktop();
  // Before Name, which writes into whatever data folder is set at that moment.
  Application::SetDataFolder(folder.Path());
  for (const char* path : {"/silent", "/half", "/short", "/none"}) {
    std::string lines;
    for (const char* service : {"constants", "settings", "captains", "country"})
      lines += std::string(service) + " " + server.Address(path) + "\n";
    Name(lines);
    // Set back before the askers exist, so that the loop below counts the four requests of this
    // path alone.
    asked = 0;
    List<Ref<Object>> askers;
    for (const char* component :
         {"VandrelokProperties", "NimbusRemoteSettings", "VDSClient", "CountryLookup"})
      askers.push_back(Ref<Object>(&Add(component).Owner()));
    // The server runs in real time and the game in frames, so each turn gives a little of both. A
    // thousand turns of 5 ms put an end to the wait if a request never comes.
    for (int wait = 0; wait < 1000 && asked < 4; ++wait) {
      Frames(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_EQ(asked, 4);
    // Time for a bad answer to arrive and do its harm before the numbers are checked.
    Frames(60);
    EXPECT_EQ(NimbusRemoteSettings::rateMe_Reward, 20000) << path;
    EXPECT_EQ(VandrelokProperties::liveopsEventType, 0);
    EXPECT_EQ(Analytics::country, "");
    // The askers of one path must not ask again while the next path is being counted.
    for (Ref<Object>& asker : askers) World::DestroyNow(asker);
  }
  // Lets the handlers that still loop on /silent return before the server goes out of scope.
  isSilent = false;
}

TEST_F(Servers, WhereNoneIsNamedThisMachineAnswersLater) {
  Add("NimbusRemoteSettings");
  Add("VandrelokProperties");
  Add("CountryLookup");
  Add("VDSClient");
  // Nothing has changed within Add itself: the local answer, 500, comes in one of the next three
  // frames.
  EXPECT_EQ(NimbusRemoteSettings::rateMe_Reward, 20000);
  Frames(3);
  EXPECT_EQ(NimbusRemoteSettings::rateMe_Reward, 500);
  EXPECT_NE(VandrelokProperties::liveopsEventType, 0);
  EXPECT_TRUE(Network::Sent().empty());
}

TEST_F(Servers, ASignInPageIsNoCountry) {
  Name("country https://where.example/");
  Network::Script("https://where.example/", {.status = 200, .body = "<html>Welcome to our hotel</html>"});
  Add("CountryLookup");
  // The page came with status 200, so its text alone must rule it out. The next try falls between
  // 290 and 310 seconds, which is why the reply is changed here.
  Seconds(290);
  EXPECT_EQ(Analytics::country, "");
  Network::Script("https://where.example/", {.status = 200, .body = "FR\n"});
  Seconds(20);
  EXPECT_EQ(Analytics::country, "fr");
  // A new lookup fills the country in again while the count of requests stays at two, so it has to
  // come from what was kept.
  Analytics::country.clear();
  Add("CountryLookup");
  Seconds(1);
  EXPECT_EQ(Analytics::country, "fr");
  EXPECT_EQ(Network::Sent().size(), 2u);
}

TEST_F(Archive, GivesAsManyCaptainsAsHaveAShip) {
  // The folder in "users/anne" is dropped from the name, and "nobody", whose entry is empty, does
  // not count. That leaves three captains.
  Answer(
      {.status = 200, .body = Zipped({{"users/anne", "a"}, {"bram", "b"}, {"nobody", ""}, {"carla", "c"}})});
  VDSClient& client = Client();
  Frames(5);
  ASSERT_TRUE(client.IsServerEmuInitialized());
  EXPECT_TRUE(client.GetRandomUserIds(2));
  // Refused because the request for two is still running.
  EXPECT_FALSE(client.GetRandomUserIds(1));
  Seconds(13);
  EXPECT_EQ(client.GetUsrDataDict().size(), 2u);
  // More than there are: the request still succeeds, with the three that exist.
  EXPECT_TRUE(client.GetRandomUserIds(50));
  Seconds(13);
  EXPECT_EQ(client.GetUsrDataDict(), (VDSClient::Captains{{"anne", "a"}, {"bram", "b"}, {"carla", "c"}}));
  EXPECT_EQ(heard, "complete complete ");
}

TEST_F(Archive, HalfADownloadIsNotKept) {
  std::string whole = Zipped({{"anne", "a"}});
  // The second and third bodies are whole archives, so the error or the status must be reason
  // enough to turn them down.
  for (const NetworkReply& reply : {NetworkReply{.status = 200, .body = whole.substr(0, whole.size() / 2)},
                                    NetworkReply{.status = 200, .body = whole, .error = "cut off"},
                                    NetworkReply{.status = 404, .body = whole}}) {
    Answer(reply);
    VDSClient& client = Client();
    Frames(5);
    EXPECT_FALSE(client.IsServerEmuInitialized());
    EXPECT_FALSE(HasFile());
    World::DestroyNow(client.Owner());
  }
  // As an older version may have left it.
  Files::Write(Application::DataFolder() + "seremudat.zip", whole.substr(0, 20));
  // The 20 bytes already on disk must not pass for the archive or keep the client from fetching a
  // whole one.
  Answer({.status = 200, .body = whole});
  VDSClient& client = Client();
  Frames(5);
  EXPECT_TRUE(client.IsServerEmuInitialized());
}

TEST_F(Archive, ARequestThatFailsEnds) {
  Answer({.status = 200, .body = Zipped({{"nobody", ""}})});
  VDSClient& client = Client();
  Frames(5);
  // The second turn shows that a failed request leaves the client free to take another.
  for (int time = 0; time < 2; ++time) {
    EXPECT_TRUE(client.GetRandomUserIds(1));
    Seconds(4);
  }
  EXPECT_EQ(heard, "failed failed ");
  EXPECT_TRUE(client.GetUsrDataDict().empty());
}

TEST_F(Archive, WithoutAServerCaptainsAreMadeHere) {
  // Overwrites the line that the fixture's constructor wrote, so captains have no address.
  Name("");
  auto usual = std::exchange(VDSClient::MakeCaptains, [](int count) {
    return VDSClient::Captains{{"anne", std::string(count, 'a')}};
  });
  VDSClient& client = Client();
  Frames(2);
  client.GetRandomUserIds(3);
  EXPECT_TRUE(client.GetUsrDataDict().empty()) << "later than asked";
  Seconds(4);
  EXPECT_EQ(client.GetUsrDataDict().at("anne"), "aaa");
  EXPECT_EQ(heard, "complete ");
  // The function is static and outlives this test, so the usual one must be put back.
  VDSClient::MakeCaptains = usual;
}
