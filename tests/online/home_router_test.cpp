// A router of the house, which speaks as such routers do, and writes down what it is asked for.

#include <gtest/gtest.h>

#include <chrono>
#include <mutex>
#include <thread>

#include "game/online/home_router.h"
#include "tests/data/server.h"

namespace {

// Answers a GET with a description that names one service, controlled at /control, and tells other
// requests apart by the action written in them. The public fields set its temper; a test sets them
// before Ask, since the mutex guards only what was asked.
class RouterOfTheHouse {
 public:
  std::string outside = "203.0.113.7";
  int mostLease = 1 << 30;  // seconds
  bool isKind = true;

  std::string Description() const { return server.Address("/description.xml"); }
  std::string Asked() {
    std::lock_guard lock(mutex);
    return asked;
  }

 private:
  static std::string Page(const std::string& body, const char* status = "200 OK") {
    return std::string("HTTP/1.1 ") + status +
           "\r\nContent-Type: text/xml\r\nContent-Length: " + ToText(static_cast<int>(body.size())) +
           "\r\nConnection: close\r\n\r\n" + body;
  }
  static std::string Value(const std::string& request, const std::string& name) {
    // The 2 is for the angle brackets: <NewProtocol> is 11 + 2 characters long, and the value runs
    // from there to the next '<'. The element must be in the request, and its tag without
    // attributes.
    size_t start = request.find("<" + name + ">") + name.size() + 2;
    return request.substr(start, request.find('<', start) - start);
  }
  static std::string Fault(int number) {
    return Page("<s:Envelope><s:Body><s:Fault><detail><UPnPError><errorCode>" + ToText(number) +
                    "</errorCode></UPnPError></detail></s:Fault></s:Body></s:Envelope>",
                "500 Internal Server Error");
  }

  std::string Answer(const std::string& request) {
    if (request.starts_with("GET"))
      return Page(
          "<root><device><deviceType>urn:schemas-upnp-org:device:InternetGatewayDevice:1</"
          "deviceType><serviceList>"
          "<service><serviceType>urn:schemas-upnp-org:service:WANIPConnection:1</serviceType>"
          "<controlURL>/control</controlURL><eventSubURL>/events</eventSubURL><SCPDURL>/service.xml</SCPDURL>"
          "</service></serviceList></device></root>");
    if (request.find("#GetExternalIPAddress") != std::string::npos)
      return Page("<s:Envelope><s:Body><u:GetExternalIPAddressResponse><NewExternalIPAddress>" + outside +
                  "</NewExternalIPAddress></u:GetExternalIPAddressResponse></s:Body></s:Envelope>");
    bool isOpening = request.find("#AddPortMapping") != std::string::npos;
    std::string port = Value(request, "NewProtocol") + " " + Value(request, "NewExternalPort");
    // Both refusals return before anything is written down, so Asked() tells only of what was
    // granted. In UPnP, 725 says that only leases without end are supported.
    if (isOpening && !isKind) return Fault(606);
    if (isOpening && std::stoi(Value(request, "NewLeaseDuration")) > mostLease) return Fault(725);
    std::lock_guard lock(mutex);
    asked += (isOpening ? "open " : "close ") + port + "; ";
    return Page("<s:Envelope><s:Body><u:Response></u:Response></s:Body></s:Envelope>");
  }

  std::mutex mutex;
  std::string asked;
  // Declared last, so that the mutex and the record its answers use are made before it and outlive
  // it.
  Server server{[this](const std::string& request) { return Answer(request); }};
};

// Waits at least five seconds, 500 times 10 ms, for the router's verdict, and stops as soon as it
// is no longer Asked. The HomeRouter ends with this function; that is why the test finds the
// "close" already written down when it looks afterwards.
OwnRelay::Router Ask(RouterOfTheHouse& house, std::string& address) {
  HomeRouter router(24816, "Brisvel", house.Description());
  for (int i = 0; i < 500 && router.Says() == OwnRelay::Router::Asked; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  address = router.Address();
  return router.Says();
}

}  // namespace

TEST(HomeRouter, HasItsPortBack) {
  std::string address;
  RouterOfTheHouse kind;
  EXPECT_EQ(Ask(kind, address), OwnRelay::Router::LetsFriendsIn);
  EXPECT_EQ(address, "203.0.113.7");
  EXPECT_EQ(kind.Asked(), "open UDP 24816; close UDP 24816; ");

  // With 0 as the longest lease, any request for a limited time gets fault 725. Success here means
  // that the port was asked for with a lease of 0, which has no end.
  RouterOfTheHouse knowsNoHours;
  knowsNoHours.mostLease = 0;
  EXPECT_EQ(Ask(knowsNoHours, address), OwnRelay::Router::LetsFriendsIn);

  RouterOfTheHouse unkind;
  unkind.isKind = false;
  EXPECT_EQ(Ask(unkind, address), OwnRelay::Router::Refuses);
  EXPECT_EQ(address, "203.0.113.7") << "with the port opened by hand, friends come by it";
  EXPECT_EQ(unkind.Asked(), "");

  // This outside address is from the range that carriers share among customers behind their own
  // translation. A port opened in the house is not reached from the internet then, so no address
  // is offered.
  RouterOfTheHouse behindAnother;
  behindAnother.outside = "100.64.3.2";
  EXPECT_EQ(Ask(behindAnother, address), OwnRelay::Router::IsNoHelp);
  EXPECT_EQ(address, "");
}
