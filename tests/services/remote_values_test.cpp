/*
 * Feeds settings, server constants, calendar dates and news to the code that reads them and checks
 * what is taken over. A value that does not fit leaves the earlier one in place, while the others
 * in the same answer still count. The values are static fields, shared by the whole program, so
 * the fixture resets the engine after each test.
 */
#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/date.h"
#include "engine/data/preferences.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/services/live_event.h"
#include "game/services/local_server.h"
#include "game/services/mvdsdk_promo.h"
#include "game/services/mvdsdk_server_properties.h"
#include "game/services/vandrelok_properties.h"

using Settings = NimbusRemoteSettings;
using Constants = VandrelokProperties;

namespace {

class RemoteValues : public testing::Test {
 protected:
  ~RemoteValues() override { Engine::Reset(); }
};

std::string Record(const std::string& text) {
  // The length in two bytes, the high one first, then the text: 15 letters give 0 and 15, 300
  // would give 1 and 44. The braces matter, since in parentheses the two would be read as a count
  // and a letter.
  return std::string{static_cast<char>(text.size() >> 8), static_cast<char>(text.size())} + text;
}

}  // namespace

TEST_F(RemoteValues, WhatDoesNotFitChangesNothing) {
  Settings::ApplyRemoteSettings(
      {{"rateMe_Reward", "-5"},
       {"maxNetworkPlayers", "1000000"},
       {"freeGoldAdsReward", "many"},
       {"notificationDelaySec", "nan"},
       {"fbWebUrl", "file:///usr/bin/xterm"},
       {"useAlternativeMonetization", "perhaps"},
       {"useNewADsSDK", "maybe"},
       {"useSalesInShopExt", "DateInstall_From,2030,2,30;DaysAfterInstall_From,x;;"},
       {"freeGoldAdsCount", "0"}});
  // These are the values that hold before an answer has come. Note that "nan" is a number to
  // functions such as strtod, so it is not enough that a text can be read as one.
  EXPECT_EQ(Settings::rateMe_Reward, 20000);
  EXPECT_EQ(Settings::maxNetworkPlayers, 4);
  EXPECT_EQ(Settings::freeGoldAdsReward, 1000);
  EXPECT_EQ(Settings::notificationDelaySec, 7200);
  EXPECT_EQ(Settings::fbWebUrl, "");
  EXPECT_EQ(Settings::useAlternativeMonetization, "force_enable");
  EXPECT_TRUE(Settings::useNewADsSDK);
  // 30 February does not exist and "x" is no number, so both limits stay unset.
  EXPECT_EQ(Settings::useSaleInShop_DateInstall_From, Date());
  EXPECT_EQ(Settings::useSaleInShop_DaysAfterInstall_From, -1);
  EXPECT_EQ(Settings::freeGoldAdsCount, 0) << "the others count";
}

TEST_F(RemoteValues, ASaleSaysToWhom) {
  // Parts are divided by semicolons, and a limit is divided from its name by the first comma: the
  // date has commas of its own.
  Settings::ApplyRemoteSettings(
      {{"useSalesInShopExt",
        "gold1:gold2:50%;DateInstall_To,2031,3,9;DaysAfterInstall_To,30;ForVersionApp,1.0.0-2.0.0"}});
  EXPECT_EQ(Settings::useSaleInShop_DateInstall_To, Date(2031, 3, 9));
  EXPECT_EQ(Settings::useSaleInShop_DaysAfterInstall_To, 30);
  EXPECT_EQ(Settings::UseSalesInShopForVersion, "1.0.0-2.0.0");
}

TEST_F(RemoteValues, ConstantsKeepTheirRules) {
  Constants::Apply({{"speed_up_scale", "8"},
                    {"gr_interval_start", "0"},
                    {"gr_duration", "2,5"},
                    {"liveops_event_start", "1.5.2030"},
                    {"liveops_event_end", "31.6.2030 8:00:00"},
                    {"min_version_code", "107170"}});
  EXPECT_EQ(Constants::speedUpTimeScale, 5);
  EXPECT_EQ(Constants::goldRushIntervalHours, 3);
  // A comma is taken as the decimal point.
  EXPECT_EQ(Constants::goldRushDurationMinutes, 2.5f);
  // Days are written day.month.year, and a day without a time begins at 8 in the morning.
  EXPECT_EQ(Constants::liveopsEventStart, "1.5.2030 08:00:00");
  EXPECT_EQ(Constants::liveopsEventEnd, "") << "no such day";
  EXPECT_FALSE(Constants::needUpdating);
  // One more than the number above, which did not yet ask for an update. The empty answer after it
  // must not take the demand back.
  Constants::Apply({{"min_version_code", "107171"}});
  Constants::Apply({});
  EXPECT_TRUE(Constants::needUpdating);
}

TEST_F(RemoteValues, EachGroupHasItsOwnNumbersAndTheTableOfOffersGoesFirst) {
  // Group 1 reads the keys that end in _b. Of the scrolls just the _a key is given, so their
  // number stays at 200.
  Preferences::SetInt("TestGroup", 1);
  Constants::Apply(
      {{"gl_sp_lim_a", "250000"},
       {"gl_sp_lim_b", "350000"},
       {"sc_sp_lim_a", "1"},
       {"shop_offers_a", "{}"},
       {"shop_offers_b",
        R"({"offers":[{"offer_id":"oldsalt","rewards":[{"type":"gold","amount":-7}]},)"
        R"({"offer_id":" regularoffer1 ","rewards":[{"type":"gold","amount":60000}]},)"
        R"({"offer_id":"regularoffer1_2","rewards":[{"type":"gold","amount":1},{"type":"scroll","amount":30}]}]})"}});
  EXPECT_EQ(Constants::starterPackGold, 350000);
  EXPECT_EQ(Constants::starterPackScrolls, 200) << "the other group's";
  // The amount of -7 is refused.
  EXPECT_EQ(Constants::oldSaltGold, 200000);
  // The blanks around the offer's name do not matter, and the gold of 1 in regularoffer1_2 does
  // not replace the 60000. That entry does supply the scrolls below.
  EXPECT_EQ(Constants::regOffer1Gold, 60000);
  EXPECT_EQ(Constants::regOffer1Scrolls, 30);
  // A table that breaks off changes nothing.
  Constants::Apply({{"shop_offers_b", R"({"offers":[{"offer_id":)"}});
  EXPECT_EQ(Constants::regOffer1Gold, 60000);
}

TEST_F(RemoteValues, AnAnswerCountsAsFarAsItIsWhole) {
  // A name ends at a colon with a blank after it, and a record must have exactly one of these. So
  // the second and third are dropped, while "8:00" keeps its colon and loses the blanks around it.
  std::string whole =
      Record("gr_duration: 20") + Record("no blank:1") + Record("a: b: c") + Record(" at: 8:00 ");
  const RemoteAnswer told = {{"gr_duration", "20"}, {"at", "8:00"}};
  for (const std::string& rest : {std::string(), std::string(1, '\0'), Record("speed_up: 5").substr(0, 9),
                                  std::string("<!DOCTYPE html><p>Sign in: here</p>")})
    EXPECT_EQ(MVDSDK::ReadServerProperties(whole + rest), told) << rest;
  // The empty user_id is left out, and é is written as its two bytes in UTF-8.
  EXPECT_EQ(MVDSDK::BuildPostBody({{"game_id", "a b&é"}, {"user_id", ""}, {"lang", "en"}}),
            "game_id=a%20b%26%C3%A9&lang=en");
}

TEST_F(RemoteValues, TheCalendarBringsItsFeasts) {
  const struct {
    Date day;
    const char* feast;
  } days[] = {{{2026, 10, 23}, ""},
              {{2026, 10, 24}, "halloweenIsActive"},
              {{2026, 11, 7, 23}, "halloweenIsActive"},
              {{2026, 11, 8}, ""},
              // New year was on 22 January 2023, 10 February 2024, 29 January 2025, 17 February 2026 and 19
              // February 2034.
              {{2023, 1, 22, 12}, "IsActiveChineseNewYear"},
              {{2023, 1, 19}, ""},
              {{2024, 2, 10, 12}, "IsActiveChineseNewYear"},
              {{2024, 1, 28}, ""},
              {{2025, 1, 29, 12}, "IsActiveChineseNewYear"},
              {{2026, 2, 17, 12}, "IsActiveChineseNewYear"},
              {{2026, 3, 6}, ""},
              {{2034, 2, 19, 12}, "IsActiveChineseNewYear"}};
  for (const auto& [day, feast] : days) {
    RemoteAnswer answer = LocalServer::Settings(day);
    // Both feasts are asked for on each day, so one must be off while the other is on. at() throws
    // if a key is absent, so "false" has to be told too.
    for (const char* each : {"halloweenIsActive", "IsActiveChineseNewYear"})
      EXPECT_EQ(answer.at(each), feast == std::string(each) ? "true" : "false") << day.Print() << each;
  }
}

TEST_F(RemoteValues, SomethingGoesOnAtSeaFromThursdayToMonday) {
  // 2 May 2030 is a Thursday.
  for (Date asked : {Date(2030, 4, 29, 8), Date(2030, 5, 2, 7), Date(2030, 5, 6, 7, 59)}) {
    RemoteAnswer answer = LocalServer::Constants(asked);
    EXPECT_EQ(answer.at("liveops_event_start"), "2.5.2030 8:0:0") << asked.Print();
    EXPECT_EQ(answer.at("liveops_event_end"), "6.5.2030 8:0:0") << asked.Print();
  }
  EXPECT_NE(LocalServer::Constants(Date(2030, 5, 2)).at("liveops_event_type"),
            LocalServer::Constants(Date(2030, 5, 9)).at("liveops_event_type"));
}

TEST_F(RemoteValues, AnEventGoesOnBetweenItsTimesAlone) {
  using enum LiveEvent::Kind;
  const RemoteAnswer hunt = {{"liveops_event_type", "2"},
                             {"liveops_event_start", "2.5.2030"},
                             {"liveops_event_end", "6.5.2030 08:30:00"}};
  Clock::Set(Date(2030, 5, 6, 8));
  EXPECT_FALSE(LiveEvent::IsOn(DeepSea)) << "none is announced";
  Constants::Apply(hunt);
  // From 8:00 to the end at 8:30.
  EXPECT_EQ(LiveEvent::TimeLeft(DeepSea), TimeSpan::FromMinutes(30));
  EXPECT_FALSE(LiveEvent::IsOn(SeaRobbery));
  // The exact moments of start and end both lie outside the event.
  for (Date silent : {Date(2030, 5, 2, 8), Date(2030, 5, 6, 8, 30)}) {
    Clock::Set(silent);
    EXPECT_FALSE(LiveEvent::IsOn(DeepSea)) << silent.Print();
  }
}

TEST_F(RemoteValues, NewsAreReadWithWhatBelongsToThem) {
  // The x outside a sale is no news, the tags within the text are dropped but their words kept,
  // and an empty sale still counts as one.
  auto news = MVDSDK::Promo::Parse(
      R"(<all>x<sale id="7">Half <b>price</b><resources><r url="https://a.example/1" cache="yes"/></resources></sale><sale/></all>)");
  ASSERT_EQ(news.Count(), 2);
  EXPECT_EQ(news[0].id, "7");
  EXPECT_EQ(news[0].text, "Half price");
  EXPECT_EQ(news[0].resources[0].url, "https://a.example/1");
  EXPECT_EQ(news[0].resources[0].resID, "");
  EXPECT_EQ(news[1].resources.Count(), 0);
  EXPECT_TRUE(MVDSDK::Promo::Parse("<all><sale>").empty());
  // A reader that called itself for each level could run out of stack at a depth of 100,000. The
  // outermost b stands right under the root, where a sale would, and is read as news.
  std::string deep = "<all>";
  for (int i = 0; i < 100'000; ++i) deep += "<b>";
  deep += "Half price";
  for (int i = 0; i < 100'000; ++i) deep += "</b>";
  EXPECT_EQ(MVDSDK::Promo::Parse(deep + "</all>")[0].text, "Half price");
}
