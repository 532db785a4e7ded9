#pragma once

#include <memory>
#include <string>

#include "game/store/partners/open_pages.h"
#include "game/store/partners/payer_country.h"
#include "game/store/partners/payment_channel.h"
#include "game/store/partners/payment_server_api.h"

// A payment channel whose player pays on a page of the server, while the game asks now and then whether he
// has.
class PaymentByPage final : public PaymentChannel {
 public:
  PaymentByPage(PaymentServerApi::Settings settings, List<std::string> countryLookups);

  std::string Country() const override { return country.Code(); }
  void GetShopItems(const std::string& currency, std::function<void(const List<ShopItem>&)> answer,
                    Failure failure) override;
  void GetInventory(std::function<void(const List<InventoryItem>&)> answer, Failure failure) override;
  void ConsumeItem(const std::string& paymentId, std::function<void()> answer, Failure failure) override;
  void Pay(const Purchase& purchase, std::function<void()> answer, PaymentFailure failure) override;
  bool IsOpen(const std::string& itemId) const override { return pages.Find(itemId); }
  bool IsPageComing() const override { return paying && paying->isOld; }
  void Poll() override;

 private:
  // A call of Pay.
  struct Paying {
    Purchase purchase;
    std::function<void()> answer;
    PaymentFailure failure;
    std::string paymentId;
    int looks = 0;
    bool isOld = false;  // an earlier call has begun it, and its page is not open again yet
  };
  using Call = std::shared_ptr<Paying>;

  void NewPayment(const Call& call);
  void TakePayment(const Call& call, const Json& answer);
  void ShowPage(const Call& call);
  void CheckPaymentStatus(const Call& call, double delay);
  void TakeStatus(const Call& call, const std::string& status);
  void Fail(const Call& call, const std::string& why);
  std::string StatusText(const std::string& status) const;

  // The country, in the server's word for it.
  std::string Language() const { return country.Code().empty() ? "RU" : country.Code(); }
  void LookAfterOpenPages(const List<InventoryItem>& told);

  const std::string name;
  PaymentServerApi api;
  PayerCountry country;
  Call paying;  // the last one, until it was answered
  OpenPages pages;
};
