/*
 * Asks once, when the component is created, for the remote settings. Without an address the local
 * server answers in its place; otherwise a routine waits frame by frame for the reply.
 */
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/scene/routine.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/services/local_server.h"
#include "game/services/services.h"

// How the remote settings are asked for: by a plain GET, whose answer is a JSON record.

namespace {

RemoteAnswer ReadSettings(const std::string& text) {
  Json record = Json::Parse(text);
  if (!record.IsRecord()) throw FormatError("the answer is no record");
  RemoteAnswer answer;
  for (const auto& [key, value] : record.Members())
    answer[key] = value.IsText() ? value.AsText() : value.Print();
  return answer;
}

}  // namespace

void NimbusRemoteSettings::OnCreated() { Start(Ask()); }

Routine NimbusRemoteSettings::Ask() {
  std::string address = Services::Address("settings");
  if (address.empty()) {
    // Even the local answer comes a frame later, as one from a server would.
    co_await NextFrame();
    Take(LocalServer::Settings(Clock::Now()));
    co_return;
  }
  Network::Answer answer = Network::Get(Services::Request(address));
  while (!answer->IsDone()) co_await NextFrame();
  try {
    // The whole answer is read before any of it is applied, so a malformed one changes nothing.
    ApplyRemoteSettings(ReadSettings(Services::Body(*answer)));
    EngineLog::Message("New settings loaded this session; update values accordingly.");
  } catch (const GameError& error) {
    EngineLog::Warning(std::string("No settings loaded this session; using default values: ") + error.what());
  }
}
