#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/list.h"
#include "game/store/partners/payer.h"

// A payment server that sells what the shop has. The player pays on a page in his browser; what he has paid
// is then found in the inventory, and only from there is it handed over.
//
// Each request is answered once, in a later frame, by one of the two functions.
class PaymentChannel {
 public:
  struct ShopItem {
    std::string item_id, name, description;
    std::string price, no_tax_price;  // "149.00"; the second one may be empty
  };
  // Something that was paid, or is about to be, and was not consumed yet.
  struct InventoryItem {
    std::string payment_id, item_id;
    std::string status;  // has "SUCCESS" in it when it is paid, and "PENDING" before
    std::string created_utc;
  };
  struct Purchase {
    std::string itemId, currency;
    std::string email;  // for the receipt; may be empty
  };

  using Failure = std::function<void(const std::string& why)>;
  // Without an id when there is no payment yet.
  using PaymentFailure = std::function<void(const std::string& why, const std::string& paymentId)>;

  // The two that there may be. None when the player has named no such server in services.txt, or has no id.
  static std::unique_ptr<PaymentChannel> YMoneyCore(const Payer& payer = Payer::Now());
  static std::unique_ptr<PaymentChannel> YandexPaySDK(const Payer& payer = Payer::Now());

  virtual ~PaymentChannel() = default;

  // Two upper-case letters, once it is known where the player is.
  virtual std::string Country() const = 0;

  virtual void GetShopItems(const std::string& currency, std::function<void(const List<ShopItem>&)> answer,
                            Failure failure) = 0;
  virtual void GetInventory(std::function<void(const List<InventoryItem>&)> answer, Failure failure) = 0;
  virtual void ConsumeItem(const std::string& paymentId, std::function<void()> answer, Failure failure) = 0;

  // Opens the page of a new payment, or once more that of one which is still open: nobody pays twice. Answers
  // when it is paid, was refused, or has not been paid for a while; it may be open even then. Takes the place
  // of an earlier call, which gets no answer any more.
  virtual void Pay(const Purchase& purchase, std::function<void()> answer, PaymentFailure failure) = 0;
  // A payment for it was begun, and neither paid nor refused as far as is known.
  virtual bool IsOpen(const std::string& itemId) const = 0;
  // Pay is about to show once more the page of a payment that is still open.
  virtual bool IsPageComing() const = 0;

  // Once a frame.
  virtual void Poll() = 0;
};
