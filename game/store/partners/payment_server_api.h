#pragma once

#include <functional>
#include <list>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/data/json.h"
#include "engine/data/network.h"

// Something that a payment server can be asked: where, and by which members, in the order in which they are
// written and signed.
struct PaymentQuestion {
  std::string_view path;
  std::string_view members;
};

// Asks a payment server: signed records there, records back that repeat the question's id. What one address
// does not answer, or only by nonsense, the next one is asked word for word; the server knows by the id that
// it is the same question.
//
// Neither the log nor a failure tells a value of services.txt, or who pays what.
class PaymentServerApi {
 public:
  struct Settings {
    std::string name;         // in the log
    List<std::string> bases;  // addresses of the same server
    int gameId = 0;
    std::optional<int> providerId;  // not every server asks for one
    std::string salt;               // a secret that we share with the server
    std::string userId;
    float timeOut = 8;       // seconds; the player may be waiting, and that for no more than two questions
    bool isSandbox = false;  // nobody is charged
  };

  using Values = std::map<std::string_view, std::string>;
  using Answer = std::function<void(const Json&)>;
  using Failure = std::function<void(const std::string& why)>;

  explicit PaymentServerApi(Settings settings) : settings(std::move(settings)) {}

  // One of the two functions is called, in a later frame. `delay` is in seconds; each pass tries all
  // addresses.
  void Ask(const PaymentQuestion& question, const Values& values, Answer answer, Failure failure,
           double delay = 0, int passes = 1);
  // Once a frame.
  void Poll();

  static std::string RandomRequesId();
  static std::string GetSign(const std::string& jsonBody, int gameId, const std::string& salt);

 private:
  struct Asked {
    std::string path, id, body;
    Answer answer;
    Failure failure;
    int passes;
    double due;
    int base = 0, tried = 0;
    Network::Answer reply;
  };

  std::string Write(const PaymentQuestion& question, const Values& values, const std::string& id) const;
  void Send(Asked& asked);
  // Nothing as long as it goes on; then why there is no record, or an empty text when there is.
  std::optional<std::string> Hear(Asked& asked, Json& record);
  // `reason` is for the log, if that shall say more.
  std::optional<std::string> TryElsewhere(Asked& asked, const std::string& why,
                                          const std::string& reason = "");

  Settings settings;
  int currentURL = 0;  // the address that has answered last
  std::list<Asked> questions;
};

// The text of a failure, without the address that it may name.
std::string WithoutAddress(std::string text, std::string_view address);
