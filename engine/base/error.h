#pragma once

#include <exception>
#include <string>

// What goes wrong in the game's own code is thrown as one family, so that recovery code and the crash policy
// can rely on it. An error remembers the stack of the place that threw it.
class GameError : public std::exception {
 public:
  explicit GameError(std::string text);

  const char* what() const noexcept override { return text.c_str(); }
  // The stack at the throw, a line for each call. Names are looked up here, not when the error is made.
  std::string Stack() const;

 private:
  static constexpr int MaxDepth = 48;

  std::string text;
  void* calls[MaxDepth];
  int depth;
};

// A reference that is empty, or whose target is gone, was followed.
class NullReference : public GameError {
 public:
  using GameError::GameError;
};

class IndexOutOfRange : public GameError {
 public:
  using GameError::GameError;
};

// A text that should hold a number, a date, a record or a colour does not.
class FormatError : public GameError {
 public:
  using GameError::GameError;
};

class OverflowError : public GameError {
 public:
  using GameError::GameError;
};

class ArgumentNull : public GameError {
 public:
  using GameError::GameError;
};

class InvalidCast : public GameError {
 public:
  using GameError::GameError;
};

// A file, a folder or a connection failed.
class IoError : public GameError {
 public:
  using GameError::GameError;
};

// Out of line, so that what checks in a header stays small.
[[noreturn]] void ThrowNullReference();
[[noreturn]] void ThrowIndexOutOfRange(long index, long count);

// The calls that lead to here, for errors that are no exceptions.
std::string CurrentStack();
