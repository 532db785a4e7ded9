/*
 * Keeps a fixed table of deals, each a list of commands that Make hands to TryCommand in one go,
 * while Deals lends the table to whoever wants to choose among them.
 */
#include "tools/drive/deals.h"

#include "tools/drive/commands.h"

// A deal does not own its strings: its initializer_list points to an array that lives as long as
// this static table. Each tap has a pause behind it before the next command; those of the first
// deal come to 1.2 seconds and two frames.
static const Deal known[] = {
    {true,
     {"tap buttonsCONFIG_6", "seconds 0.4", "tap Market/Open", "seconds 0.4", "tap AmountRightBTN",
      "frames 2", "tap SellOneBTN", "seconds 0.4"}},
    {true,
     {"tap buttonsCONFIG_6", "seconds 0.4", "tap Trum/Open", "seconds 0.4", "tap Kinds/Trum_Categories_1",
      "frames 3", "tap SellOneBTN", "frames 3", "tap SellOneBTN", "seconds 0.4"}},
    {true, {"tap buttonsCONFIG_6", "seconds 0.4", "tap UI_RepairServ/Repair", "seconds 0.4"}},
    {true,
     {"tap buttonsCONFIG_4", "seconds 0.6", "tap tavernButton", "seconds 0.4",
      "hold teamHirable_0/actionButton 0.7", "seconds 0.3"}},
    {true,
     {"tap buttonsCONFIG_4", "seconds 0.6", "tap teamCanon_0/actionButton", "seconds 0.4",
      "tap Promotion/Box/Content/Promote", "seconds 0.3"}},
    {true,
     {"tap buttonsCONFIG_4", "seconds 0.6", "tap decksStats_2/Leaders/officerSlots_0", "seconds 0.4",
      "tap Officers/Box/Content/Action", "seconds 0.3"}},
    {true, {"tap buttonsCONFIG_5", "seconds 0.5", "tap EquipBTN", "seconds 0.3"}},
    {true, {"tap buttonsCONFIG_5", "seconds 0.5", "tap UnequipBTN", "seconds 0.3"}},
    {true,
     {"tap buttonsCONFIG_0", "seconds 0.6", "tap Ships/Tiles/Tile_2", "seconds 0.5", "tap BuyButton",
      "seconds 0.4", "tap Yes", "seconds 0.5", "tap ChooseButton", "seconds 0.5"}},
    {true,
     {"tap buttonsCONFIG_0", "seconds 0.6", "tap ToLooks", "seconds 0.6", "tap Looks/Paint", "seconds 0.4",
      "tap Row/Tiles/Tile_3", "seconds 0.4", "tap BuyIt", "seconds 0.4"}},
    {false,
     {"call ConfigPanel.CallHeroXP", "seconds 0.6", "tap ButtonsPos_4", "frames 3", "tap LearnBtn",
      "seconds 0.4"}},
};

// The span stays valid for the whole run, as the table is static.
std::span<const Deal> Deals() { return known; }

void Deal::Make() const { TryCommand(taps); }
