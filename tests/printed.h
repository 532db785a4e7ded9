#pragma once

#include <gtest/gtest.h>

#include <string>

// How failed tests print what most of them compare is compiled once, in printed.cpp. Every test sees this.
extern template std::string testing::PrintToString(const bool&);
extern template std::string testing::PrintToString(const int&);
extern template std::string testing::PrintToString(const unsigned&);
extern template std::string testing::PrintToString(const unsigned long&);
extern template std::string testing::PrintToString(const float&);
extern template std::string testing::PrintToString(const std::string&);
extern template std::string testing::PrintToString(const char* const&);
