// What the player has said in services.txt of those who take money.

#include "engine/base/text.h"
#include "game/core/device_id_util.h"
#include "game/services/services.h"
#include "game/store/partners/payment_by_page.h"
#include "game/store/partners/web_shop_client.h"

namespace {

// No address when nobody is to be asked.
PaymentServerApi::Settings ReadServer(const std::string& line) {
  PaymentServerApi::Settings settings{.bases = Services::Addresses(line),
                                      .gameId = ParseInt(Services::Setting(line + "-game")).value_or(0),
                                      .salt = Services::Setting("payments-salt")};
  // Two devices without an id would share what they buy.
  DeviceIdUtil::GetDeviceID(settings.userId);
  if (settings.userId.empty()) settings.bases.clear();
  return settings;
}

template <class Client>
std::unique_ptr<Client> Connect(PaymentServerApi::Settings settings) {
  if (settings.bases.empty()) return nullptr;
  return std::make_unique<Client>(std::move(settings), Services::Addresses("payments-country"));
}

}  // namespace

std::unique_ptr<PaymentChannel> PaymentChannel::YMoneyCore() {
  PaymentServerApi::Settings settings = ReadServer("payments");
  settings.name = "YMoney";
  settings.providerId = ParseInt(Services::Setting("payments-provider")).value_or(0);
  settings.timeOut = 5;
  return Connect<PaymentByPage>(std::move(settings));
}

std::unique_ptr<PaymentChannel> PaymentChannel::YandexPaySDK() {
  PaymentServerApi::Settings settings = ReadServer("pay-form");
  settings.name = "YandexPay";
  settings.isSandbox = true;
  return Connect<PaymentByPage>(std::move(settings));
}

std::unique_ptr<WebShop> WebShop::Find() {
  PaymentServerApi::Settings settings = ReadServer("web-shop");
  settings.name = "Web shop";
  return Connect<WebShopClient>(std::move(settings));
}
