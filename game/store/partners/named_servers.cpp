// What the player has said in services.txt of those who take money.

#include "engine/base/text.h"
#include "game/services/services.h"
#include "game/store/partners/payment_by_page.h"
#include "game/store/partners/web_shop_client.h"

namespace {

// No address when nobody is to be asked.
PaymentServerApi::Settings ReadServer(const std::string& line, const Payer& payer) {
  PaymentServerApi::Settings settings{.bases = Services::Addresses(line),
                                      .gameId = ParseInt(Services::Setting(line + "-game")).value_or(0),
                                      .salt = Services::Setting("payments-salt"),
                                      .userId = payer.id};
  // Two players without an id would share what they buy.
  if (payer.id.empty()) settings.bases.clear();
  return settings;
}

template <class Client>
std::unique_ptr<Client> Connect(PaymentServerApi::Settings settings, const Payer& payer) {
  if (settings.bases.empty()) return nullptr;
  if (!payer.isFormer)
    return std::make_unique<Client>(std::move(settings), Services::Addresses("payments-country"));
  // Nothing is sold to somebody of whom nobody knows where he is.
  settings.name += ", before";
  return std::make_unique<Client>(std::move(settings), List<std::string>());
}

}  // namespace

std::unique_ptr<PaymentChannel> PaymentChannel::YMoneyCore(const Payer& payer) {
  PaymentServerApi::Settings settings = ReadServer("payments", payer);
  settings.name = "YMoney";
  settings.providerId = ParseInt(Services::Setting("payments-provider")).value_or(0);
  settings.timeOut = 5;
  return Connect<PaymentByPage>(std::move(settings), payer);
}

std::unique_ptr<PaymentChannel> PaymentChannel::YandexPaySDK(const Payer& payer) {
  PaymentServerApi::Settings settings = ReadServer("pay-form", payer);
  settings.name = "YandexPay";
  settings.isSandbox = true;
  return Connect<PaymentByPage>(std::move(settings), payer);
}

std::unique_ptr<WebShop> WebShop::Find(const Payer& payer) {
  PaymentServerApi::Settings settings = ReadServer("web-shop", payer);
  settings.name = "Web shop";
  return Connect<WebShopClient>(std::move(settings), payer);
}
