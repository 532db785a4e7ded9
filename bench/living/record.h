#pragma once

#include <cstdio>
#include <map>
#include <string>

class Career;

// What has become of one captain.
struct Record {
  using Sums = std::map<std::string, float>;

  Sums numbers;                // "earned", "defeats", "wait" and "first ship"
  Sums gold;                   // by source
  Sums paid, timeFor;          // by the title of the script
  Sums ships, seas;            // when he has bought each of them, and come there
  Sums spent, brought, times;  // seconds, gold and how often, by kind of work
  Sums wishes;                 // how much there still is that he could want

  static Record Of(const Career& career);
  void Write(std::FILE* out) const;
  static Record Read(std::FILE* in);
};
