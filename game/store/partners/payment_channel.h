#pragma once

#include <functional>
#include <string>

#include "engine/base/list.h"

// A payment server that sells what the shop has. The player pays on a page in his browser; what he has paid
// is then found in the inventory, and only from there is it handed over.
//
// Each request is answered once, in a later frame, by one of the two functions.
class PaymentChannel {
 public:
  struct ShopItem {
    std::string item_id, name, description;
    std::string price, no_tax_price;  // "149.00"
  };
  // Something that was paid, or is about to be, and was not consumed yet.
  struct InventoryItem {
    std::string payment_id, item_id;
    std::string status;  // has "SUCCESS" in it when it is paid, and "PENDING" before
    std::string created_utc;
  };
  struct Purchase {
    std::string deviceId, itemId, currency;
    std::string email;  // for the receipt; may be empty
  };

  using Failure = std::function<void(const std::string& why)>;

  virtual ~PaymentChannel() = default;

  // Two upper-case letters, once it is known where the player is.
  virtual std::string Country() const = 0;

  virtual void GetShopItems(const std::string& currency, std::function<void(const List<ShopItem>&)> answer,
                            Failure failure) = 0;
  virtual void GetInventory(const std::string& deviceId,
                            std::function<void(const List<InventoryItem>&)> answer, Failure failure) = 0;
  virtual void ConsumeItem(const std::string& deviceId, const std::string& paymentId,
                           std::function<void()> answer, Failure failure) = 0;

  // Opens the page, and answers when it is paid, was refused, or has not been paid for a while; the payment
  // may still be open then.
  virtual void Pay(const Purchase& purchase, std::function<void()> answer, Failure failure) = 0;
  // The page of a payment that was begun and is still open.
  virtual bool IsOpen(const std::string& itemId) const = 0;
  virtual void ShowPageAgain(const std::string& itemId) = 0;

  // Once a frame.
  virtual void Poll() = 0;
};
