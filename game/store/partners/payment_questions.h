/*
 * Lists the paths and members from which PaymentServerApi builds its records.
 */
#pragma once

#include "game/store/partners/payment_server_api.h"

// What payment servers are asked. The server of a payment channel:
namespace PaymentQuestions {

// Write splits the members at the blanks and keeps their order, so changing it changes the signed
// text. A listed member for which the caller gives no value, like payment_token, is sent as empty
// text; a value whose name is not listed is not sent at all.
inline constexpr PaymentQuestion
    ShopItems = {"/shop_items", "request_id game_id provider_id lang currency"},
    NewPayment = {"/payment/new",
                  "request_id game_id provider_id lang currency user_id user_email item_id payment_token "
                  "payment_method"},
    Status = {"/payment/status", "request_id game_id provider_id user_id payment_id"},
    Inventory = {"/payment/my_nonconsumed", "request_id game_id provider_id user_id"},
    Consume = {"/payment/mark_consumed", "request_id game_id user_id provider_id payment_id"};

}  // namespace PaymentQuestions

// The web shop; `token` is what signing in has given.
namespace WebShopQuestions {

// Only SignIn names the user; the five others carry the token in his place.
inline constexpr PaymentQuestion SignIn = {"/sign_in", "request_id game_id user_id"},
                                 Catalog = {"/catalog", "request_id game_id token country limit offset"},
                                 NewOrder = {"/order/new", "request_id game_id token sku"},
                                 OrderStatus = {"/order/status", "request_id game_id token order_id"},
                                 Inventory = {"/inventory", "request_id game_id token limit offset"},
                                 Consume = {"/consume", "request_id game_id token sku quantity instance_id"};

}  // namespace WebShopQuestions
