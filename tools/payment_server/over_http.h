#pragma once

#include <string>

class PaymentServer;

// What a browser or the game is sent back for a whole request.
std::string AnswerOverHttp(PaymentServer& server, const std::string& request);
