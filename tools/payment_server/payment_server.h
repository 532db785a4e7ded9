#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/data/json.h"
#include "engine/data/network.h"
#include "tools/payment_server/payment_book.h"

// A payment server that takes no money: it sells what the shop has to whoever presses "Pay" on its page. The
// game may come by each of its ways: two payment channels, and a web shop.
//
// It checks every question to the letter, and misbehaves when it is told to.
class PaymentServer {
 public:
  enum class Mood {
    Honest,
    Silent,        // does what it is asked, and says nothing
    Refusing,      // says no, and does nothing
    Half,          // does it, and breaks off in the middle of the answer
    OthersId,      // does it, and answers somebody else
    Repeating,     // does it, and tells what it has told the last time
    WrongQuantity  // does it, and has sold far too much
  };
  // By words such as "silent"; an error names them all.
  static Mood MoodCalled(std::string_view name);

  explicit PaymentServer(PaymentBook book) : book(std::move(book)) {}

  NetworkReply Answer(const NetworkRequest& request);
  // What a player writes into services.txt to buy here. The server is at `address`, and `way` is "payments",
  // "pay-form" or "web-shop".
  std::string Lines(const std::string& address, const std::string& way) const;

  // Asked before each answer to the game.
  std::function<Mood()> mood = [] { return Mood::Honest; };
  std::string country = "RU";  // of all who ask
  PaymentBook book;

 private:
  NetworkReply AnswerGame(const std::string& server, const std::string& path, const NetworkRequest& request);

  std::map<std::string, Json> told;  // the last answer at each address
};
