#pragma once

#include <string>

class Words;

// What a script waits for or expects:
//
//   PATH                        there is such an object
//   PATH active                 ... that is active in the hierarchy
//   PATH gone                   there is none
//   PATH Component.field >= 10  also = != < <= >
//
// Empty when it holds, else how things stand.
std::string WhyNot(Words& words);
