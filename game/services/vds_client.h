#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/base/list.h"
#include "engine/data/zip.h"
#include "engine/scene/signal.h"
#include "game/core/singleton.h"

// Finds other captains, whose ships can then be met at sea: their ids, and the text of each one's ship. They
// come from an archive, which the server of the line `captains` in services.txt is asked for once; it stays
// in the data folder. Its entries are called like the captains. Whoever reads such a text has to check it.
class VDSClient : public SingletonBehaviour<VDSClient> {
 public:
  using Captains = std::map<std::string, std::string>;

  // Makes so many on this machine. Until somebody can, there are none without a server.
  static inline std::function<Captains(int count)> MakeCaptains;

  // The request has ended. Listeners take what they have asked for from GetUsrDataDict.
  static inline Signal<> OnActionTaskComplete;
  static inline Signal<std::string> OnActionUserDataFail;  // why

  // There is somebody to be asked.
  bool IsServerEmuInitialized() const { return archive || isAnsweredHere; }

  // Asks for so many captains, at least one, or for all if there are fewer. The answer takes some seconds.
  // False while an earlier request is under way, whose end everybody hears.
  bool GetRandomUserIds(int count);
  const Captains& GetUsrDataDict() const { return usrDatDict; }

  static void Fields(FieldList& f);
  void OnFirstRun() override;

 private:
  Routine Prepare();
  Routine Gather(int count);
  // One of these entries, which is then gone from the list. Says what has failed.
  std::string ReadOne(List<int>& left);

  std::optional<ZipArchive> archive;
  bool isAnsweredHere = false;
  Captains usrDatDict;
  bool isAsked = false;
};
