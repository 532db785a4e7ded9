#pragma once

#include <string>
#include <string_view>

class Words;

// What a script waits for or expects:
//
//   PATH                        there is such an object
//   PATH active                 ... that is active in the hierarchy
//   PATH gone                   there is none any more
//   PATH framed                 keys and pad would press it now, or something on it
//   PATH Component.field >= 10  also = != < <= >
//
// Empty when it holds, else how things stand.
std::string WhyNot(Words& words);

// What a line has named may be gone in the next game of its script.
void RememberNames(std::string_view line);
