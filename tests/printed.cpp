/*
 * Holds the one instantiation behind each extern template of the header; a type declared there but
 * left out here may fail to link.
 */
#include "tests/printed.h"

template std::string testing::PrintToString(const bool&);
template std::string testing::PrintToString(const int&);
template std::string testing::PrintToString(const unsigned&);
template std::string testing::PrintToString(const unsigned long&);
template std::string testing::PrintToString(const float&);
template std::string testing::PrintToString(const std::string&);
template std::string testing::PrintToString(const char* const&);
