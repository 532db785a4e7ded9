#pragma once

#include <string>

#include "tools/payment_server/payment_book.h"

// What the player sees in his browser when he pays.
namespace PaymentPage {

inline constexpr const char* Pay = "Pay";
inline constexpr const char* Leave = "Leave it";

std::string Draw(const PaymentBook::Payment& payment, const std::string& name, const std::string& price);
// For an address that leads nowhere.
std::string Unknown();
// What the browser sends when a button of the page is pressed, and what comes of it.
std::string Press(const std::string& button);
void Take(PaymentBook::Payment& payment, const std::string& body);

}  // namespace PaymentPage
