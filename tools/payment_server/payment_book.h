#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"

// All payments that were ever begun with a payment server. In a file they outlast its program, and several
// programs may use them in turn.
class PaymentBook {
 public:
  struct Payment {
    std::string id;  // no other one ever has the same
    std::string way, user, item;
    std::string question;  // that has asked for it
    std::string status;    // "PENDING", "SUCCESS" or "CANCELED"
    std::string created;
    bool isConsumed = false;
  };

  // Without a file it ends with the program.
  explicit PaymentBook(std::string file = "");

  // Known to the server and to the player's services.txt.
  const std::string& Salt() const { return salt; }
  // Reads what others have written meanwhile.
  void Refresh();
  void Save() const;

  // None when there is none.
  Payment* Find(std::string_view id);
  // The same question always gets the same payment, as long as that is open.
  Payment& Begin(const Payment& wanted);

  List<Payment> payments;

 private:
  std::string file, salt;
};
