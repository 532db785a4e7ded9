/*
 * Asks once for the game's constants and writes them into static members within set limits. The
 * first run draws the test group and starts Ask, which gets its answer from the named server or
 * from this machine; both ways end in Apply. Apply goes through the table `values` first and then
 * through the offers, which write to many of the same members and so have the last word. A request
 * that fails with an IoError changes none of them.
 */
#include "game/services/vandrelok_properties.h"

#include <algorithm>

#include "engine/app/application.h"
#include "engine/base/date.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/core/chance.h"
#include "game/services/local_server.h"
#include "game/services/mvdsdk_server_properties.h"
#include "game/services/services.h"

static const ComponentClass<VandrelokProperties> registered("VandrelokProperties");

namespace {

using Constants = VandrelokProperties;

// Both are below 2^24 = 16777216, up to which a float holds every whole number exactly.
constexpr float MostGold = 1e7f, MostGoods = 1e5f;
// The lower limit for numbers that must stay above zero. For the speed it is added to 1, so the
// least is 1.01 and time never slows down.
constexpr float More = 0.01f;  // than nothing
constexpr float HoursOfYear = 365 * 24;

// Only Apply needs it, to compare it with versionCode. With 0 no build is too old.
int minVersionCode = 0;

// A day alone begins at eight.
bool IsMoment(std::string& text) {
  // The text is completed in place, and the completed one is judged: " 1.5.2030 " becomes
  // "1.5.2030 08:00:00". One that has a colon is only trimmed.
  text = Trim(text);
  if (text.find(':') == std::string::npos) text += " 08:00:00";
  return Date::Parse(text, Constants::momentPattern).has_value();
}

// Each row ties a key of the answer to a member, with its limits or with a check such as IsMoment.
// Apply hands the group's letter along with every row; the rows of offerValues have no star and
// are taken without a letter. A new constant needs a row here to be changed by the server, and is
// then listed by Fields too.
constexpr RemoteValue values[] = {
    {"min_version_code", &minVersionCode, 0, 1e9f},
    {"yoomoney_enabled", &Constants::yoomoneyEnabled},
    {"xsolla_enabled", &Constants::xsollaEnabled},
    {"xsolla_countries", &Constants::xsollaCountries},
    {"xsolla_activation_time", &Constants::xsollaActivationTime, 0, 1e9f},
    {"paysys_*", &Constants::paysys, 0, 1},
    {"ym_prices_notax_*", &Constants::notax, 0, 1e9f},
    {"odeeo_timeout", &Constants::odeeoTimeout, 0, 86400},
    {"odeeo_start_time", &Constants::odeeoStartTime, 0, 1e6f},
    {"liveops_event_type", &Constants::liveopsEventType, 0, 2},
    {"liveops_event_start", &Constants::liveopsEventStart, &IsMoment},
    {"liveops_event_end", &Constants::liveopsEventEnd, &IsMoment},
    {"event_battlegold_rate", &Constants::eventBattlegoldRate, 0, 1000},
    {"new_monster_cd", &Constants::newMonsterTimeout, 0, 60 * HoursOfYear},
    {"sc_rew_cd_*", &Constants::scrollRewardCooldownMinutes, 0, 60 * HoursOfYear},
    {"sc_rew_count_*", &Constants::scrollRewardDailyCount, 0, 100},
    {"sp_time_limit_*", &Constants::starterPackTimeLimitHours, 0, HoursOfYear},
    {"os_count_limit_*", &Constants::oldSaltWeeklyCountLimit, 0, 100},
    {"sc_sp_lim_*", &Constants::starterPackScrolls, 0, MostGoods},
    {"gl_sp_lim_*", &Constants::starterPackGold, 0, MostGold},
    {"gl_os_lim_*", &Constants::oldSaltGold, 0, MostGold},
    {"gl_os2_lim_*", &Constants::oldSaltGold2, 0, MostGold},
    {"sh_b1_lim_*", &Constants::offer1Silk, 0, MostGoods},
    {"sc_b1_lim_*", &Constants::offer1Scrolls, 0, MostGoods},
    {"gl_b1_lim_*", &Constants::offer1Gold, 0, MostGold},
    {"sh_b2_lim_*", &Constants::offer2Silk, 0, MostGoods},
    {"sc_b2_lim_*", &Constants::offer2Scrolls, 0, MostGoods},
    {"gl_b2_lim_*", &Constants::offer2Gold, 0, MostGold},
    {"sh_b3_lim_*", &Constants::offer3Silk, 0, MostGoods},
    {"sc_b3_lim_*", &Constants::offer3Scrolls, 0, MostGoods},
    {"gl_b3_lim_*", &Constants::offer3Gold, 0, MostGold},
    {"sh_b4_lim_*", &Constants::offer4Silk, 0, MostGoods},
    {"sc_b4_lim_*", &Constants::offer4Scrolls, 0, MostGoods},
    {"gl_b4_lim_*", &Constants::offer4Gold, 0, MostGold},
    {"speed_up", &Constants::speedUpMinutes, 1, 1e6f},
    {"speed_up_scale", &Constants::speedUpTimeScale, 1 + More, 1e6f},
    {"gr_interval_start", &Constants::goldRushIntervalHours, More, HoursOfYear},
    {"gr_duration", &Constants::goldRushDurationMinutes, More, 60 * HoursOfYear},
};

// ---- the table of offers
//
// {"offers": [{"offer_id": "starter_2", "rewards": [{"type": "gold", "amount": 1}]}]}

constexpr RemoteValue offerValues[] = {
    {"starter_2 gold", &Constants::starterPackGold, 0, MostGold},
    {"starter_2 scroll", &Constants::starterPackScrolls, 0, MostGoods},
    {"oldsalt gold", &Constants::oldSaltGold, 0, MostGold},
    {"oldsalt_2 gold", &Constants::oldSaltGold2, 0, MostGold},
    {"temporaryoffer1 gold", &Constants::offer1Gold, 0, MostGold},
    {"temporaryoffer1 scroll", &Constants::offer1Scrolls, 0, MostGoods},
    {"temporaryoffer1 silk", &Constants::offer1Silk, 0, MostGoods},
    {"temporaryoffer2 gold", &Constants::offer2Gold, 0, MostGold},
    {"temporaryoffer2 scroll", &Constants::offer2Scrolls, 0, MostGoods},
    {"temporaryoffer2 silk", &Constants::offer2Silk, 0, MostGoods},
    {"temporaryoffer3 gold", &Constants::offer3Gold, 0, MostGold},
    {"temporaryoffer3 scroll", &Constants::offer3Scrolls, 0, MostGoods},
    {"temporaryoffer3 silk", &Constants::offer3Silk, 0, MostGoods},
    {"temporaryoffer4 gold", &Constants::offer4Gold, 0, MostGold},
    {"temporaryoffer4 scroll", &Constants::offer4Scrolls, 0, MostGoods},
    {"temporaryoffer4 silk", &Constants::offer4Silk, 0, MostGoods},
    {"regularoffer1 gold", &Constants::regOffer1Gold, 0, MostGold},
    {"regularoffer1 scroll", &Constants::regOffer1Scrolls, 0, MostGoods},
    {"regularoffer2 gold", &Constants::regOffer2Gold, 0, MostGold},
    {"regularoffer2 scroll", &Constants::regOffer2Scrolls, 0, MostGoods},
    {"regularoffer2 silk", &Constants::regOffer2Silk, 0, MostGoods},
    {"regularoffer3 gold", &Constants::regOffer3Gold, 0, MostGold},
    {"regularoffer3 scroll", &Constants::regOffer3Scrolls, 0, MostGoods},
    {"regularoffer3 silk", &Constants::regOffer3Silk, 0, MostGoods},
    {"regularoffer4 gold", &Constants::regOffer4Gold, 0, MostGold},
    {"regularoffer4 scroll", &Constants::regOffer4Scrolls, 0, MostGoods},
    {"regularoffer4 silk", &Constants::regOffer4Silk, 0, MostGoods},
};

// Where an offer lacks a reward, another one tells.
constexpr std::pair<const char*, const char*> offerNames[] = {
    {"starter_2", "starter_2_2"},
    {"oldsalt", "oldsalt_2_1"},
    {"oldsalt_2", "oldsalt_2_2"},
    {"temporaryoffer1", "temporaryoffer1_2"},
    {"temporaryoffer2", "temporaryoffer2_2"},
    {"temporaryoffer3", "temporaryoffer3_2"},
    {"temporaryoffer4", "temporaryoffer4_2"},
    {"regularoffer1", "regularoffer1_2"},
    {"regularoffer2", "regularoffer2_2"},
    {"regularoffer3", "regularoffer3_2"},
    {"regularoffer4", "regularoffer4_2"},
};

// Flattens the table into the keys that offerValues knows: the offer starter_2 with a reward of
// type gold and amount 1 becomes "starter_2 gold" with the text "1". Offers that offerNames
// doesn't mention are left out.
RemoteAnswer ReadOffers(const std::string& table) {
  std::map<std::string, RemoteAnswer, std::less<>> offers;
  const Json read = Json::Parse(table);
  for (const Json& offer : read["offers"].Items()) {
    // If an id comes twice, the later offer replaces the earlier one with all its rewards. Within
    // one offer it is the other way round: emplace keeps the first reward of a type.
    RemoteAnswer& rewards = offers[std::string(Trim(offer["offer_id"].AsText()))] = {};
    for (const Json& reward : offer["rewards"].Items())
      rewards.emplace(Trim(reward["type"].AsText()), reward["amount"].Print());
  }
  RemoteAnswer amounts;
  // The main name goes first, and emplace doesn't overwrite, so the second name only fills gaps.
  // If starter_2 has gold 5, and starter_2_2 has gold 9 and scroll 7, the result is gold 5 and
  // scroll 7, both under starter_2. An offer that is missing gives an empty entry and adds
  // nothing.
  for (auto [name, otherName] : offerNames)
    for (const char* told : {name, otherName})
      for (const auto& [reward, amount] : offers[told]) amounts.emplace(name + (" " + reward), amount);
  return amounts;
}

void TakeOffers(const RemoteAnswer& answer, const char* key) {
  auto table = answer.find(key);
  // Without a table the offers keep what the single keys have just set, or their defaults.
  if (table == answer.end() || table->second.empty()) return;
  try {
    // The whole table is read before the first member is written, so one that cannot be parsed
    // changes no offer at all.
    RemoteAnswer amounts = ReadOffers(table->second);
    for (const RemoteValue& value : offerValues) value.Take(amounts);
  } catch (const FormatError& error) {
    EngineLog::Warning("ParseShopOffers: failed to parse '" + std::string(key) + "': " + error.what());
  }
}

}  // namespace

void VandrelokProperties::Fields(FieldList& f) {
  f.Shared("needUpdating", &needUpdating);
  for (const RemoteValue& value : values) value.List(f);
  // The regular offers have rows only in this second table, so without this loop they would not be
  // listed.
  for (const RemoteValue& value : offerValues) value.List(f);
}

// The first call draws the group, and later calls, also in later runs, read it back.
int VandrelokProperties::TestGroup() {
  constexpr const char* key = "TestGroup";
  if (!Preferences::Has(key)) {
    Preferences::SetInt(key, Chance::servers.Range(0, 2));
    // Saved at once, so that a run that ends badly doesn't lead to another draw and move the
    // player to the other group.
    Preferences::Save();
  }
  // Whatever is stored, the result is 0 or 1; any number but 1 counts as group A.
  return Preferences::GetInt(key) == 1 ? 1 : 0;
}

void VandrelokProperties::Apply(const RemoteAnswer& serverProperties) {
  bool isInB = TestGroup() == 1;
  for (const RemoteValue& value : values) value.Take(serverProperties, isInB ? 'b' : 'a');
  // The table lets this go up to a million, so a server's 8 arrives here and is lowered to 5.
  speedUpTimeScale = std::min(speedUpTimeScale, 5.0f);
  // Once set it stays set, whatever a later answer says. With versionCode 107170 a minimum of
  // 107171 sets it, and 107170 does not.
  needUpdating = needUpdating || minVersionCode > versionCode;
  // What it says of an offer goes before the keys of that offer.
  TakeOffers(serverProperties, isInB ? "shop_offers_b" : "shop_offers_a");
}

void VandrelokProperties::OnFirstRun() {
  // Called for the draw alone, so the group is settled even if no server ever answers.
  TestGroup();
  Start(Ask());
}

Routine VandrelokProperties::Ask() {
  std::string address = Services::Address("constants");
  if (address.empty()) {
    // The answer of this machine comes a frame late as well, so nobody can count on having it at
    // the start.
    co_await NextFrame();
    Apply(LocalServer::Constants(Clock::UtcNow()));
    co_return;
  }
  // The pairs travel as the query of the address. The request is a Post all the same, with an
  // empty body.
  std::string game = MVDSDK::BuildPostBody({{"game_id", Application::Identifier()}, {"prov_id", "desktop"}});
  Network::Answer answer = Network::Post(Services::Request(address + "?" + game));
  while (!answer->IsDone()) co_await NextFrame();
  try {
    // Body throws before Apply is reached, so half an answer never gets into the constants.
    Apply(MVDSDK::ReadServerProperties(Services::Body(*answer)));
  } catch (const IoError& error) {
    EngineLog::Warning(std::string("The constants stay as they are: ") + error.what());
  }
}
