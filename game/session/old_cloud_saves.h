#pragma once

#include <string_view>

// The text that earlier versions put into the cloud, in parts between semicolons: the play time first, the
// profile third, the quests fifth, and behind them a part for each sea.
namespace OldCloudSaves {

// True when it is the game now. One that is broken or outdated changes nothing.
bool LoadCloudData(std::string_view text);

}  // namespace OldCloudSaves
