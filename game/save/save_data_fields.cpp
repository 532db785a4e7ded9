// What the files hold, member by member and in this order. Saved games depend on every name here.

#include "game/core/int_z_field.h"
#include "game/save/cloud_data_container.h"
#include "game/save/save_data_events.h"
#include "game/save/save_data_profile.h"
#include "game/save/save_data_settings.h"

// Passes the record's own field list to MendRecord, so a limit is written once, in Fields, and
// holds for mending as well. A number that gets a new limit there needs no further code here.
template <class Record>
void SaveDataBase<Record>::CheckValues() {
  // The cast is valid because a record derives from SaveDataBase of itself. Deriving from the base
  // of another record would compile and then treat the object as the wrong type.
  MendRecord(RecordFields<Record>(), static_cast<Record*>(this));
}

// ---- settings.bsf

void SaveDataSettings::Fields(FieldList& f) {
  using R = SaveDataSettings;
  f.Game("version", &R::version);
  f.Game("language", &R::language);
  // Limits are inclusive bounds for mending: a file with a difficulty of 5 comes back within 0.6
  // and 1.4. Narrowing them also changes what players have already chosen.
  f.Game("difficulty", &R::difficulty).Within(0.6f, 1.4f);
  f.Game("mainCameraSensitivity", &R::mainCameraSensitivity).Within(0, 1);
  f.Game("cinematicCameraDuration", &R::cinematicCameraDuration).Within(0, 100);
  f.Game("mapTimeSpeed", &R::mapTimeSpeed).Within(0, 1);
  f.Game("musicVolume", &R::musicVolume).Within(0, 1);
  f.Game("soundVolume", &R::soundVolume).Within(0, 1);
  f.Game("lockCursorInWindow", &R::lockCursorInWindow);
  f.Game("autoshoot", &R::autoshoot);
  f.Game("cameraFollow", &R::cameraFollow);
  f.Game("clickToSwim", &R::clickToSwim);
  f.Game("invertedX", &R::invertedX);
  f.Game("invertedY", &R::invertedY);
  f.Game("invertedZoom", &R::invertedZoom);
  f.Game("touchControls", &R::touchControls);
  f.Game("wheelEnabled", &R::wheelEnabled);
  f.Game("lightnings", &R::lightnings);
  f.Game("shadowsOnLand", &R::shadowsOnLand);
  f.Game("TV3DRender", &R::TV3DRender);
  // The lower limit lies above 0, so a mended distance cannot be zero.
  f.Game("eyeDistance", &R::eyeDistance).Within(0.005f, 0.03f);
  f.Game("addDepth", &R::addDepth).Within(0, 0.9f);
  f.Game("waterQuality", &R::waterQuality).Within(0, 4);
  // Both limits are negative and the smaller stands first; 0 and positive numbers are out of
  // range.
  f.Game("UISize", &R::UISize).Within(-1300, -150);
  f.Game("antiAliasing", &R::antiAliasing);
  f.Game("keys", &R::keys);
  f.Game("gamepadMap", &R::gamepadMap);
  f.Game("networkAutofind", &R::networkAutofind);
  f.Game("networkOpenGame", &R::networkOpenGame);
  f.Game("networkAllAlly", &R::networkAllAlly);
  f.Game("networkRegion", &R::networkRegion);
  f.Game("timeInGame", &R::timeInGame);
  // Goes through a getter and a setter instead of a pointer to a member, so a value that is read
  // passes through SetGraphicsQuality.
  f.Property("GraphicsQuality", &R::GraphicsQuality, &R::SetGraphicsQuality);
}

// ---- profile.bsf

void SaveDataProfile::Fields(FieldList& f) {
  using R = SaveDataProfile;
  f.Game("version", &R::version);
  f.Game("saveDate", &R::saveDate);
  f.Game("playerName", &R::playerName);
  f.Game("tutorialAsked", &R::tutorialAsked);
  // The same floor that ChangePiastres keeps when gold is spent.
  f.Game("piastresAmount", &R::piastresAmount).AtLeast(0);
  // Only the floor stands here. The ceiling, AdvCnfg::HighestDeposit, is applied by
  // CalculateDeposit when interest is added.
  f.Game("depositAmount", &R::depositAmount).AtLeast(0);
  f.Game("currentArtefactPower", &R::currentArtefactPower).AtLeast(0);
  f.Game("teamPay", &R::teamPay).AtLeast(0);
  f.Game("morale", &R::morale).AtLeast(0);
  f.Game("respawnPosX", &R::respawnPosX);
  f.Game("respawnPosY", &R::respawnPosY);
  f.Game("respawnRotation", &R::respawnRotation).Within(0, 360);
  // The same range as currentMapNumber in SaveDataMap. Another map needs both limits raised, or
  // the captain's place would be mended to a map he is not on.
  f.Game("respawnMap", &R::respawnMap).Within(0, 3);
  f.Game("lastVisitedTown", &R::lastVisitedTown);
  f.Game("trophyCounter", &R::trophyCounter);
  f.Game("buyedPerkSlots", &R::buyedPerkSlots);
  // This list and shipSailsHP are indexed by the ship's model, not by her stack; ExpectWhole
  // writes both at the same index.
  f.Game("shipCaseHP", &R::shipCaseHP);
  f.Game("shipSailsHP", &R::shipSailsHP);
  // Holds indices of stacks, not of goods: a 3 here means whatever itemProduct[3] names. The item
  // lists must therefore keep their order and their gaps when saved. Closing up free stacks would
  // leave the slots pointing at other goods.
  f.Game("allSlotsEqIndx", &R::allSlotsEqIndx);
  // Indexed by totem; ChangePiastres reads entry 3 for its bonus on gold.
  f.Game("totemBuffs", &R::totemBuffs);
  // The next three lists belong together by index, yet each is a field of its own. If a file gives
  // them 40, 40 and 38 entries, StackCount uses 38. The products are catalogue indices, with -1
  // for a free stack.
  f.Game("itemProduct", &R::itemProduct);
  f.Game("itemCount", &R::itemCount);
  f.Game("itemWhere", &R::itemWhere);
  f.Game("selectedAmunition_index", &R::selectedAmunition_index);
  f.Game("tutorialFinished", &R::tutorialFinished);
  f.Game("isLegendsFixed", &R::isLegendsFixed);
  // From here on several fields are whole records. Their members and limits stand in their own
  // Fields, so a change there alters the profile's file too.
  f.Game("achievements", &R::achievements);
  f.Game("skills", &R::skills);
  f.Game("statistics", &R::statistics);
  f.Game("fractions", &R::fractions);
  f.Game("map", &R::map);
  f.Game("partInShopManager", &R::partInShopManager);
  f.Game("town", &R::town);
  f.Game("purchases", &R::purchases);
  f.Game("analitics", &R::analitics);
  f.Game("advertisements", &R::advertisements);
  f.Game("boosters", &R::boosters);
  f.Game("goldRush", &R::goldRush);
  f.Game("isOldXsollaInventoryCleared", &R::isOldXsollaInventoryCleared);
  f.Game("useAltMonetization", &R::useAltMonetization);
  f.Game("freeGoldAds_FireTime", &R::freeGoldAds_FireTime);
  f.Game("freeGoldAds_Count", &R::freeGoldAds_Count);
  f.Game("numberOfDailyRewardsReceived", &R::numberOfDailyRewardsReceived);
  f.Game("nextDailyRewardTime", &R::nextDailyRewardTime);
  f.Game("lastTimeGhostShipsGenerate", &R::lastTimeGhostShipsGenerate);
  f.Game("nextGhostShipsUpdateTime", &R::nextGhostShipsUpdateTime);
  // Settings and the cloud's text have a field of the same name. Names need to differ only within
  // one record, and these three are separate values.
  f.Game("timeInGame", &R::timeInGame);
  // Kept apart from the item lists, whose products are looked up in the catalogue and must exist
  // there.
  f.Game("unknownGoods", &R::unknownGoods);
  f.Game("topicsTold", &R::topicsTold);
  f.Game("lastTopicTold", &R::lastTopicTold);
  f.Game("hostTown", &R::hostTown);
  f.Game("isPayClaimed", &R::isPayClaimed);
  f.Game("violinCooldown", &R::violinCooldown).AtLeast(0);
  f.Game("healToday", &R::healToday);
  // Differs from the field useAltMonetization above only in the case of its first letter. They are
  // two entries, one a member and one a getter with its setter, so names have to be compared with
  // case.
  f.Property("UseAltMonetization", &R::UseAltMonetization, &R::SetUseAltMonetization);
}

void SaveDataAchievements::Fields(FieldList& f) {
  // The position is the meaning: entry n belongs to the Achievement with the number n. Putting an
  // enumerator in between would hand the progress of existing saves to other achievements.
  f.Game("achievementValues", &SaveDataAchievements::achievementValues);
  // Also indexed by number. It may be longer than the nine entries of a new record, since
  // UpdateLandGameplayAchivement lengthens it for higher kinds.
  f.Game("landGameplayTasksTypesCompletedForAchieve",
         &SaveDataAchievements::landGameplayTasksTypesCompletedForAchieve);
}

void SaveDataSkills::Fields(FieldList& f) {
  using R = SaveDataSkills;
  // Levels are stored by name, so their order here is independent of SkillTypes; only Levels in
  // profile_records.cpp has to follow the enumeration. No upper limit is set, so Summ has to cap
  // its result.
  f.Game("repairValue", &R::repairValue).AtLeast(0);
  f.Game("repairLimit", &R::repairLimit).AtLeast(0);
  f.Game("healChance", &R::healChance).AtLeast(0);
  f.Game("healAuto", &R::healAuto).AtLeast(0);
  f.Game("shootDistance", &R::shootDistance).AtLeast(0);
  f.Game("shootPrecision", &R::shootPrecision).AtLeast(0);
  f.Game("artefactEnergy", &R::artefactEnergy).AtLeast(0);
  f.Game("artefactPower", &R::artefactPower).AtLeast(0);
  f.Game("sailsManeurity", &R::sailsManeurity).AtLeast(0);
  f.Game("sailsSpeed", &R::sailsSpeed).AtLeast(0);
  f.Game("abordageDefence", &R::abordageDefence).AtLeast(0);
  f.Game("abordageDamage", &R::abordageDamage).AtLeast(0);
  // Worked out by a method from the levels above. There is no setter, so a Summ in a file cannot
  // change any level.
  f.Computed("Summ", &R::Summ);
}

void SaveDataStatistics::Fields(FieldList& f) {
  using R = SaveDataStatistics;
  f.Game("HAWK_far_shoot", &R::HAWK_far_shoot).AtLeast(0);
  f.Game("RAM_hits", &R::RAM_hits).AtLeast(0);
  f.Game("SPIDER_knipp_canonb", &R::SPIDER_knipp_canonb).AtLeast(0);
  f.Game("SNAKE_pois_canonb", &R::SNAKE_pois_canonb).AtLeast(0);
  f.Game("distancePassed", &R::distancePassed).AtLeast(0);
  f.Game("questsDone", &R::questsDone).AtLeast(0);
  f.Game("legendsDone", &R::legendsDone).AtLeast(0);
  // Grows with gains and is not lowered by spending, so it can be far above piastresAmount. The
  // achievement for gold depends on it.
  f.Game("totalGold", &R::totalGold).AtLeast(0);
  f.Game("totalTrade", &R::totalTrade).AtLeast(0);
  // With shots and misses both at 0 or more, CalculateStatMiss cannot give a negative percentage.
  f.Game("canonballsShoot", &R::canonballsShoot).AtLeast(0);
  f.Game("canonballsMiss", &R::canonballsMiss).AtLeast(0);
  f.Game("kills", &R::kills).AtLeast(0);
  f.Game("lose", &R::lose).AtLeast(0);
  f.Game("abordagesTotal", &R::abordagesTotal).AtLeast(0);
  f.Game("abordagesFailed", &R::abordagesFailed).AtLeast(0);
  // Also goes into GetBattleWinCount, together with battlesStarted and battlesLost from the
  // analytics record. Resetting one of the two records alone would shift the number of wins.
  f.Game("timesEscaped", &R::timesEscaped).AtLeast(0);
  f.Game("towersDestroyed", &R::towersDestroyed).AtLeast(0);
  f.Game("monstersKilled", &R::monstersKilled).AtLeast(0);
  f.Game("deepSeaEventKrakenKilled", &R::deepSeaEventKrakenKilled).AtLeast(0);
  f.Game("deepSeaEventDragonKilled", &R::deepSeaEventDragonKilled).AtLeast(0);
  f.Game("deepSeaEventSerpentKilled", &R::deepSeaEventSerpentKilled).AtLeast(0);
}

void SaveDataFractions::Fields(FieldList& f) {
  // ChangeFrac2Player tests faction numbers against count, and CheckValues fills the list up to
  // it. ReadOnly keeps a file from replacing the game's own number and with it both of these
  // bounds.
  f.Game("count", &SaveDataFractions::count).ReadOnly();
  // Entry n is what faction n thinks. No limits are given for the entries here; ChangeFrac2Player
  // holds a reputation between -1000 and 1000 whenever it changes one.
  f.Game("fractionToPlayer", &SaveDataFractions::fractionToPlayer);
}

void SaveDataMap::Fields(FieldList& f) {
  using R = SaveDataMap;
  // Has a floor but no ceiling; IncreaseDate caps the year when it turns.
  f.Game("year", &R::year).AtLeast(1700);
  // 0 is let through. IncreaseDate treats it as January and goes on to month 1 after its last day.
  f.Game("month", &R::month).Within(0, 12);
  // The limit knows nothing of the month, so 31 February passes. The next IncreaseDate counts 32,
  // finds it past the end of the month and goes to 1 March.
  f.Game("day", &R::day).Within(0, 31);
  // Both ends are allowed. At 24, as at 0, IsNightTime is true, because day lasts from 8 to 20.
  f.Game("time", &R::time).Within(0, 24);
  f.Game("currentMapNumber", &R::currentMapNumber).Within(0, 3);
}

void SaveDataPartInShopManager::Fields(FieldList& f) {
  // A list of records: each shop is described by Shop::Fields below.
  f.Game("ShopsList", &SaveDataPartInShopManager::ShopsList);
}

void SaveDataPartInShopManager::Shop::Fields(FieldList& f) {
  using R = SaveDataPartInShopManager::Shop;
  // Shop does not derive from SaveDataBase, so it has no CheckValues of its own and no line among
  // the instantiations at the end.
  f.Game("city", &R::city);
  f.Game("fraction", &R::fraction);
  f.Game("levelOfCity", &R::levelOfCity);
  f.Game("hoursTillPayment", &R::hoursTillPayment);
  f.Game("ammountOfPayment", &R::ammountOfPayment);
}

void SaveDataOurTown::Fields(FieldList& f) {
  f.Game("TownLevel", &SaveDataOurTown::TownLevel).Within(0, 3);
  // An empty list is filled by SaveDataOurTown::CheckValues with ten quests not yet done.
  f.Game("QuestsDone", &SaveDataOurTown::QuestsDone);
}

void SaveDataPurchases::Fields(FieldList& f) {
  using R = SaveDataPurchases;
  f.Game("rateMeTimeToShow", &R::rateMeTimeToShow);
  f.Game("rateMeResult", &R::rateMeResult);
  f.Game("rateMeDate", &R::rateMeDate);
  f.Game("rateMeShowCount", &R::rateMeShowCount);
  f.Game("rateMeStarClickCount", &R::rateMeStarClickCount);
  f.Game("rateMeBtnClickCount", &R::rateMeBtnClickCount);
  f.Game("wasGoldPurchased", &R::wasGoldPurchased);
  // The purchases kept as int_z are flags, and the limit holds them to 0 or 1. wasGoldPurchased is
  // a bool and needs none.
  f.Game("noAdsPurchased", &R::noAdsPurchased).Within(0, 1);
  // OnResetProgress clears this one and leaves starterPackPurchased. A pack with purchased 1 and
  // apply 0 is paid for and still has to be handed over.
  f.Game("starterPackApply", &R::starterPackApply).Within(0, 1);
  f.Game("starterPackPurchased", &R::starterPackPurchased).Within(0, 1);
  f.Game("starterPackTimeStamp", &R::starterPackTimeStamp);
  f.Game("starterPackLastChance", &R::starterPackLastChance).Within(0, 1);
  f.Game("newStarterPackExpireTime", &R::newStarterPackExpireTime);
  f.Game("newStarterPackPurchased", &R::newStarterPackPurchased).Within(0, 1);
  f.Game("oldSaltV1Purchased", &R::oldSaltV1Purchased).Within(0, 1);
  f.Game("oldSaltWeeklyCount", &R::oldSaltWeeklyCount);
  f.Game("oldSaltWeeklyResetTicks", &R::oldSaltWeeklyResetTicks);
  f.Game("temporaryOffer1Purchased", &R::temporaryOffer1Purchased).Within(0, 1);
  f.Game("temporaryOffer2Purchased", &R::temporaryOffer2Purchased).Within(0, 1);
  f.Game("temporaryOffer3Purchased", &R::temporaryOffer3Purchased).Within(0, 1);
  f.Game("temporaryOffer4Purchased", &R::temporaryOffer4Purchased).Within(0, 1);
  f.Game("regularOffer1Purchased", &R::regularOffer1Purchased).Within(0, 1);
  f.Game("regularOffer2Purchased", &R::regularOffer2Purchased).Within(0, 1);
  f.Game("regularOffer3Purchased", &R::regularOffer3Purchased).Within(0, 1);
  f.Game("regularOffer4Purchased", &R::regularOffer4Purchased).Within(0, 1);
  f.Game("freeScrollAds_Count", &R::freeScrollAds_Count);
  f.Game("freeScrollAds_FireTime", &R::freeScrollAds_FireTime);
  f.Game("freeScrollAds_DayResetTicks", &R::freeScrollAds_DayResetTicks);
  f.Game("doublePiastresTimeRemains", &R::doublePiastresTimeRemains);
  // Optional, so a missing list is possible and means the same to IsTransactionProcessed as an
  // empty one. The ids have to be saved: once they are lost, a transaction that was already
  // handled would look new.
  f.Game("processedTransactions", &R::processedTransactions);
  // Goods that are paid for or won but not yet in the hold. This list is their record until then,
  // so an entry should leave it only when the goods have arrived.
  f.Game("pendingGoods", &R::pendingGoods);
}

void UnknownGoods::Fields(FieldList& f) {
  // Product, count and where repeat what the three item lists hold for one stack, so the stack can
  // be put back from this record.
  f.Game("product", &UnknownGoods::product);
  f.Game("count", &UnknownGoods::count);
  f.Game("where", &UnknownGoods::where);
  // The reverse of allSlotsEqIndx: there a slot names its stack, here the stack names its slots. A
  // stack index would be of no use, since the stack may be taken by other goods.
  f.Game("slots", &UnknownGoods::slots);
}

void PendingGood::Fields(FieldList& f) {
  // Text, unlike the catalogue index in itemProduct, so it does not depend on the order of the
  // catalogue.
  f.Game("itemId", &PendingGood::itemId);
  f.Game("count", &PendingGood::count);
  f.Game("unique", &PendingGood::unique);
  f.Game("isGift", &PendingGood::isGift);
}

void SaveDataAnalitics::Fields(FieldList& f) {
  using R = SaveDataAnalitics;
  f.Game("purchaseSum", &R::purchaseSum);
  f.Game("purchaseCurrency", &R::purchaseCurrency);
  f.Game("timesPurchased", &R::timesPurchased);
  f.Game("artefactsCount", &R::artefactsCount);
  // GetBattleWinCount subtracts battlesLost and the escapes from this number. The three have to be
  // saved and restored together to give a sensible count.
  f.Game("battlesStarted", &R::battlesStarted);
  f.Game("battlesAutoCount", &R::battlesAutoCount);
  f.Game("battlesLost", &R::battlesLost);
  f.Game("resetsMade", &R::resetsMade);
  f.Game("sessionNumber", &R::sessionNumber);
  f.Game("mainGameplayTime", &R::mainGameplayTime);
  f.Game("absGameplayTime", &R::absGameplayTime);
  f.Game("battlesWithGhost", &R::battlesWithGhost);
  f.Game("questsCount", &R::questsCount);
  f.Game("questsDoneCount", &R::questsDoneCount);
  f.Game("tutorSkiped", &R::tutorSkiped);
  f.Game("tutorialComplete", &R::tutorialComplete);
  f.Game("isShipOverloaded", &R::isShipOverloaded);
  // This and the next are points on the clock of absGameplayTime, not dates. They mean something
  // only beside the absGameplayTime of the same save.
  f.Game("lastTimeOnAcademyQuest1", &R::lastTimeOnAcademyQuest1);
  f.Game("lastTimeOnAcademyQuest6", &R::lastTimeOnAcademyQuest6);
  f.Game("isReceivedAwardForReturnToGame", &R::isReceivedAwardForReturnToGame);
  f.Game("isPushedEventLongTimeInGame", &R::isPushedEventLongTimeInGame);
  // If this is missing, the Date stays at its default, and the next call of SetFirstGameStartTime
  // counts as the first start.
  f.Game("FirstGameStartTime", &R::FirstGameStartTime);
}

void SaveDataAdvertisements::Fields(FieldList& f) {
  using R = SaveDataAdvertisements;
  f.Game("wasInShop", &R::wasInShop);
  f.Game("messagesSpeedUpLeft", &R::messagesSpeedUpLeft);
  f.Game("messagesPercLeft", &R::messagesPercLeft);
  f.Game("messagesHealLeft", &R::messagesHealLeft);
  f.Game("messagesQuestLeft", &R::messagesQuestLeft);
  f.Game("startTimeStamp", &R::startTimeStamp);
  f.Game("purchaseTimeStamp", &R::purchaseTimeStamp);
  // The constructor fills this and freeUsageTimePercs from the remote settings. A saved value
  // replaces that, so a later change of the setting does not refill a trial that has begun.
  f.Game("freeUsageTimeSpeedUp", &R::freeUsageTimeSpeedUp);
  f.Game("freeUsageTimePercs", &R::freeUsageTimePercs);
  f.Game("lastHandbill", &R::lastHandbill);
  f.Game("handbillsRead", &R::handbillsRead).AtLeast(0);
  // One bit for each Advertising::RewardType. The numbers of that enumeration are thus part of the
  // file, and reordering it would move refusals to other places.
  f.Game("declinedPlaces", &R::declinedPlaces);
}

void SaveDataBoosters::Fields(FieldList& f) {
  f.Game("compassArmed", &SaveDataBoosters::compassArmed);
  f.Game("blackMarkArmed", &SaveDataBoosters::blackMarkArmed);
  // The floor matters because this is time left: mending cannot leave less than nothing.
  f.Game("speedUpSecondsLeft", &SaveDataBoosters::speedUpSecondsLeft).AtLeast(0);
}

void SaveDataGoldRush::Fields(FieldList& f) {
  using R = SaveDataGoldRush;
  f.Game("nextStartTicks", &R::nextStartTicks);
  f.Game("lastSlotTicks", &R::lastSlotTicks);
  f.Game("endTicks", &R::endTicks);
  // The town's event and the goods are saved by id, not by index, so their order in the content
  // may change between saves.
  f.Game("townEventId", &R::townEventId);
  f.Game("goodId", &R::goodId);
  f.Game("sold", &R::sold).AtLeast(0);
  f.Game("stagesReached", &R::stagesReached).AtLeast(0);
  f.Game("trail", &R::trail).AtLeast(0);
  f.Game("nextTrail", &R::nextTrail).AtLeast(0);
  f.Game("pendingRewardStages", &R::pendingRewardStages);
}

// ---- events.bsf, which leaves out what has its default

void SaveDataEvents::Fields(FieldList& f) {
  // Written even when empty, so the file has its list of events in any case. The floating goods
  // below may be left out when there are none.
  f.Game("events", &SaveDataEvents::events).NoDefault();
  f.Game("floatingLoot", &SaveDataEvents::floatingLoot);
}

void FloatingGoods::Fields(FieldList& f) {
  // Lets -1 and -2 through as well, so not every value here is a catalogue index, and raising the
  // limit to 0 would change such entries.
  f.Game("goods", &FloatingGoods::goods).AtLeast(-2);
  f.Game("count", &FloatingGoods::count).AtLeast(0);
  f.Game("x", &FloatingGoods::x);
  f.Game("z", &FloatingGoods::z);
}

void SaveDataEvent::Fields(FieldList& f) {
  using R = SaveDataEvent;
  // Scripts are matched by this id, so it must not be left out, even if it equals the default of
  // an empty text.
  f.Game("id", &R::id).NoDefault();
  f.Game("enabled", &R::enabled);
  f.Game("EXE", &R::EXE);
  f.Game("toBlock", &R::toBlock);
  f.Game("toUnblock", &R::toUnblock);
  f.Game("newQwest", &R::newQwest);
  // True by default, unlike the other switches of an event. A shown event leaves this out, and a
  // hidden one writes false.
  f.Game("showOnMap", &R::showOnMap);
  f.Game("notedAs", &R::notedAs).AtLeast(0);
  // Steps are matched by position, so the list has to keep entries that hold nothing but defaults;
  // dropping one would give its counters to the step before.
  f.Game("commands", &R::commands);
}

void SaveDataCommand::Fields(FieldList& f) {
  // The member itself starts at 0, but the default in the file is -1. A step without a counter is
  // left out, and a counter that stands at 0 is written; without this line the two would be mixed
  // up.
  f.Game("intP", &SaveDataCommand::intP).Default(-1);
  f.Game("journP", &SaveDataCommand::journP).Default(-1);
  f.Game("boolP", &SaveDataCommand::boolP);
  f.Game("choiceP", &SaveDataCommand::choiceP);
}

// ---- the cloud's text

void CloudDataContainer::Fields(FieldList& f) {
  using R = CloudDataContainer;
  // Difficulty belongs to the settings and not to the profile, so it has to go along separately.
  // No limits are given here, unlike in SaveDataSettings.
  f.Game("difficulty", &R::difficulty);
  // The whole profile with all its nested records, so a field added to any of them reaches the
  // cloud's text too.
  f.Game("profile", &R::profile);
  f.Game("events", &R::events);
  f.Game("mapsIDs", &R::mapsIDs);
  f.Game("maps", &R::maps);
  f.Game("lands", &R::lands);
  f.Game("timeInGame", &R::timeInGame);
}

// CheckValues is defined in this file and not in the header, so other files can link to it only
// for the records instantiated here. A new record that derives from SaveDataBase needs its own
// line. The records of the events and the small list entries have no such base and are not named.
template struct SaveDataBase<CloudDataContainer>;
template struct SaveDataBase<SaveDataSettings>;
template struct SaveDataBase<SaveDataProfile>;
template struct SaveDataBase<SaveDataAchievements>;
template struct SaveDataBase<SaveDataSkills>;
template struct SaveDataBase<SaveDataStatistics>;
template struct SaveDataBase<SaveDataFractions>;
template struct SaveDataBase<SaveDataMap>;
template struct SaveDataBase<SaveDataPartInShopManager>;
template struct SaveDataBase<SaveDataOurTown>;
template struct SaveDataBase<SaveDataPurchases>;
template struct SaveDataBase<SaveDataAnalitics>;
template struct SaveDataBase<SaveDataAdvertisements>;
template struct SaveDataBase<SaveDataBoosters>;
template struct SaveDataBase<SaveDataGoldRush>;
