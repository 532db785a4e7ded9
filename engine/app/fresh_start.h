#pragma once

// Puts what lives as long as the program back to its first value, so that one test leaves nothing to the next.
// Components list such values as shared fields; everybody else says it in a .cpp file:
//
//   static const FreshStart fresh([] { history.clear(); });
class FreshStart {
 public:
  explicit FreshStart(void (*forget)()) : forget(forget), next(first) { first = this; }

  // For Engine::Reset, when the scenes have ended.
  static void RunAll() {
    for (const FreshStart* one = first; one; one = one->next) one->forget();
  }

 private:
  static inline const FreshStart* first = nullptr;

  void (*forget)();
  const FreshStart* next;
};
