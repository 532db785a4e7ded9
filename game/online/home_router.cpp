/*
 * Asks the home router over UPnP to lead a UDP port to this machine, on a thread of its own,
 * because the answers can take seconds. HomeRouter and the thread share one Talk: the thread opens
 * the port, writes down the answer and renews the mapping, until GiveBack clears `isWanted`. Then
 * it closes the port and reports with `isOver`. Says and Address read what is written down and do
 * not wait for the network.
 */
#include "game/online/home_router.h"

#include <arpa/inet.h>
#include <miniupnpc/miniupnpc.h>
#include <miniupnpc/upnpcommands.h>

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/base/text.h"

namespace {

using Router = OwnRelay::Router;
using namespace std::chrono_literals;

// Should the game crash, the port closes after two hours.
constexpr const char* Lease = "7200";
// Half the lease: a renewal comes while the mapping still has an hour to run.
constexpr auto BetweenRenewals = 1h;

// What the router is asked for, by the protocol that home routers share.
class Gateway {
 public:
  explicit Gateway(const std::string& description) {
    if (!description.empty()) {
      // A known description spares the two seconds of looking around.
      isThere = UPNP_GetIGDFromUrl(description.c_str(), &urls, &data, ownAddress, sizeof ownAddress) == 1;
      return;
    }
    constexpr int wait = 2000;  // milliseconds
    int error = 0;
    UPNPDev* devices = upnpDiscover(wait, nullptr, nullptr, UPNP_LOCAL_PORT_ANY, false, 2, &error);
#if MINIUPNPC_API_VERSION >= 18
    // This form of the call wants room for the outside address; it is not used, as OutsideAddress
    // asks for it later.
    char outside[64];
    isThere =
        UPNP_GetValidIGD(devices, &urls, &data, ownAddress, sizeof ownAddress, outside, sizeof outside) > 0;
#else
    isThere = UPNP_GetValidIGD(devices, &urls, &data, ownAddress, sizeof ownAddress) > 0;
#endif
    freeUPNPDevlist(devices);
  }
  ~Gateway() { FreeUPNPUrls(&urls); }
  // A copy would free the same `urls` a second time.
  Gateway(const Gateway&) = delete;

  bool OpenPort(const std::string& port, const std::string& program) {
    constexpr int wantsNoLease = 725;
    int error = Map(port, program, Lease);
    // Some routers refuse a mapping that ends by itself. With a lease of 0 it stays until
    // ClosePort removes it.
    if (error == wantsNoLease) error = Map(port, program, "0");
    return error == UPNPCOMMAND_SUCCESS;
  }
  void ClosePort(const std::string& port) {
    UPNP_DeletePortMapping(urls.controlURL, data.first.servicetype, port.c_str(), "UDP", nullptr);
  }
  std::string OutsideAddress() {
    // Initialised, so that a call which writes nothing still leaves a terminated text.
    char address[64] = "";
    UPNP_GetExternalIPAddress(urls.controlURL, data.first.servicetype, address);
    return address;
  }

  bool isThere = false;

 private:
  int Map(const std::string& port, const std::string& program, const char* lease) {
    return UPNP_AddPortMapping(urls.controlURL, data.first.servicetype, port.c_str(), port.c_str(),
                               ownAddress, program.c_str(), "UDP", nullptr, lease);
  }

  // Zeroed, so that the destructor can free it even if no router was found.
  UPNPUrls urls{};
  IGDdatas data{};
  char ownAddress[64] = "";
};

// Nobody outside can reach an address that many houses have.
bool IsReachable(const std::string& text) {
  in_addr address;
  if (inet_pton(AF_INET, text.c_str(), &address) != 1) return false;
  struct Network {
    uint32_t start;
    int bits;
  };
  constexpr Network ofManyHouses[] = {{0x00000000, 8},  {0x0A000000, 8},  {0x64400000, 10}, {0x7F000000, 8},
                                      {0xA9FE0000, 16}, {0xAC100000, 12}, {0xC0A80000, 16}};
  // Compares the leading bits in host byte order. Against 0xAC100000 with 12 bits, 0xAC1F0000
  // differs by 0x000F0000, which shifted by 20 is 0: not reachable. 0xAC200000 differs by
  // 0x00300000, which gives 3, so this entry lets it pass.
  for (const Network& network : ofManyHouses)
    if ((ntohl(address.s_addr) ^ network.start) >> (32 - network.bits) == 0) return false;
  return true;
}

}  // namespace

// Lives until both the HomeRouter and the thread have let go of it. The mutex guards `says`,
// `address`, `isWanted` and `isOver`; the three texts are set before the thread starts and don't
// change afterwards.
struct HomeRouter::Talk {
  std::string port, program, description;

  std::mutex mutex;
  std::condition_variable change;
  Router says = Router::Asked;
  std::string address;
  bool isWanted = true, isOver = false;

  void Run() {
    // The router is asked without the lock, or Says would wait for it too.
    Gateway gateway(description);
    bool isOpen = gateway.isThere && gateway.OpenPort(port, program);
    std::string outside = gateway.isThere ? gateway.OutsideAddress() : "";
    {
      std::unique_lock lock(mutex);
      // GiveBack may have come meanwhile, and its NotAsked must not be overwritten.
      if (isWanted)
        says = !isOpen ? Router::Refuses : IsReachable(outside) ? Router::LetsFriendsIn : Router::IsNoHelp;
      if (isWanted && IsReachable(outside)) address = outside;
      // The lock is open during a renewal, so `isWanted` is tested again before each wait; a
      // GiveBack in between is not missed.
      while (isWanted)
        if (change.wait_for(lock, BetweenRenewals) == std::cv_status::timeout && isOpen) {
          lock.unlock();
          gateway.OpenPort(port, program);
          lock.lock();
        }
    }
    if (isOpen) gateway.ClosePort(port);
    std::lock_guard lock(mutex);
    isOver = true;
    change.notify_all();
  }
};

HomeRouter::HomeRouter(int port, const std::string& program, const std::string& description)
    : talk(std::make_shared<Talk>()) {
  talk->port = ToText(port);
  talk->program = program;
  talk->description = description;
  // The thread holds its own share of Talk, so it can finish after the HomeRouter has gone.
  std::thread([talk = talk] { talk->Run(); }).detach();
}

void HomeRouter::GiveBack() {
  std::lock_guard lock(talk->mutex);
  talk->isWanted = false;
  talk->says = Router::NotAsked;
  talk->address.clear();
  talk->change.notify_all();
}

HomeRouter::~HomeRouter() {
  GiveBack();
  std::unique_lock lock(talk->mutex);
  // GiveBack has released the mutex by now; it can't be locked twice. After two seconds the thread
  // is left to close the port by itself.
  talk->change.wait_for(lock, 2s, [this] { return talk->isOver; });
}

Router HomeRouter::Says() const {
  std::lock_guard lock(talk->mutex);
  return talk->says;
}

std::string HomeRouter::Address() const {
  std::lock_guard lock(talk->mutex);
  return talk->address;
}
