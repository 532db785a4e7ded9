#pragma once

// The window of the shop will live here.
class ShopDialogNew {
 public:
  static bool IsShopActive() { return false; }
  // Opens it at what costs nothing.
  static void ActivateOnFreeCategory() {}
};
