#pragma once

#include <string>

#include "engine/base/list.h"

// By whom payment servers know the player again. Whoever has his id gets what he has paid for, so it is
// random and shown nowhere.
struct Payer {
  static constexpr const char* File = "payer-ids";

  std::string id;         // none when the disk does not keep it
  bool isFormer = false;  // buys nothing any more, and still gets what he has paid for

  static Payer Now() { return All()[0]; }
  // The present one comes first.
  static List<Payer> All();
};
