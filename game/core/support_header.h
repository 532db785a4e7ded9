#pragma once

#include <string>

// What stands above the log in a report: whom to send it to, who plays, and on what. It is asked for when
// things have gone wrong, so it needs nothing: what cannot be found out is "unknown".
std::string SupportHeader();
