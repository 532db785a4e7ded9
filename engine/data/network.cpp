/*
 * Hands each request either to a transport that answers from another thread or, off the desktop,
 * to a script kept in this process. Send makes the shared NetworkAnswer, gives it to whichever
 * side answers and returns it at once; that side calls Finish, and the caller polls IsDone or
 * blocks in WaitFor before it reads Reply. A scripted answer is finished before Send returns, so
 * its delay lives in dueTime alone.
 */
#include "engine/data/network.h"

#include <algorithm>

#include "engine/app/application.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/transport.h"

namespace {

struct Line {
  std::string pattern;
  std::function<NetworkReply(const NetworkRequest&)> reply;
  float seconds;
};
std::vector<Line> script;
std::vector<NetworkRequest> sent;
bool isPluggedIn = true;

bool Fits(std::string_view text, std::string_view pattern) {
  size_t star = pattern.find('*');
  if (star == std::string_view::npos) return text == pattern;
  if (!text.starts_with(pattern.substr(0, star))) return false;
  // Tries each tail of the text against the rest of the pattern, the empty tail included, so "a*"
  // fits "a" as well.
  for (size_t from = star; from <= text.size(); ++from)
    if (Fits(text.substr(from), pattern.substr(star + 1))) return true;
  return false;
}

void AnswerByScript(const NetworkRequest& request, NetworkAnswer& answer) {
  // Noted before the search, so requests that nothing answers are in the list too.
  sent.push_back(request);
  auto fits = [&](const Line& line) { return Fits(request.address, line.pattern); };
  // Searched from the back: a newer line wins over an older one that also fits.
  auto found = std::find_if(script.rbegin(), script.rend(), fits);
  if (found == script.rend())
    return answer.Finish({.error = "nothing answers at " + request.address}, Time::Real());
  // The reply may write new lines.
  Line line = *found;
  // With a limit of 2 seconds and a line of 3, the error is due after 2 and the reply function is
  // not called.
  if (request.timeOut > 0 && line.seconds > request.timeOut)
    return answer.Finish({.error = "no answer in time"}, Time::Real() + request.timeOut);
  answer.Finish(line.reply(request), Time::Real() + line.seconds);
}

Network::Answer Send(NetworkRequest request, Transport transport) {
  auto answer = std::make_shared<NetworkAnswer>();
  if (Application::IsOnDesktop())
    transport(std::move(request), answer);
  else
    AnswerByScript(request, *answer);
  return answer;
}

}  // namespace

// Finish sets isFinished last, so reading it first ensures that reply and dueTime are already
// written.
bool NetworkAnswer::IsDone() const { return isFinished && Time::Real() > dueTime; }

const NetworkReply& NetworkAnswer::Reply() const {
  if (!IsDone()) throw GameError("an answer of the network was read before it was there");
  return reply;
}

bool NetworkAnswer::WaitFor(float seconds) const {
  std::unique_lock lock(mutex);
  if (!finished.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return isFinished.load(); }))
    return false;
  // A finished answer may still be due later: one due in 3 seconds fails a wait of 2 at once, one
  // due in 1 passes.
  if (dueTime > Time::Real() + seconds) return false;
  // Lets IsDone and Reply succeed right after the wait, though the clock has not reached the old
  // time.
  dueTime = -1;
  return true;
}

void NetworkAnswer::Finish(NetworkReply answer, double time) {
  std::lock_guard lock(mutex);
  reply = std::move(answer);
  dueTime = time;
  isFinished = true;
  finished.notify_all();
}

Network::Answer Network::Get(NetworkRequest request) { return Send(std::move(request), &SendGet); }
Network::Answer Network::Post(NetworkRequest request) { return Send(std::move(request), &SendPost); }

Network::Answer Network::AskUdp(const std::string& host, int port, std::string packet, float timeOut) {
  std::string address = "udp://" + host + ":" + ToText(port);
  return Send({.address = address, .body = std::move(packet), .timeOut = timeOut}, &SendUdp);
}

Network::Answer Network::Knock(const std::string& host, int port, float timeOut) {
  return Send({.address = "tcp://" + host + ":" + ToText(port), .timeOut = timeOut}, &SendKnock);
}

bool Network::IsPluggedIn() { return Application::IsOnDesktop() ? HasWayOut() : isPluggedIn; }

void Network::ScriptPluggedIn(bool pluggedIn) { isPluggedIn = pluggedIn; }

void Network::Script(std::string pattern, NetworkReply reply, float seconds) {
  auto same = [reply = std::move(reply)](const NetworkRequest&) { return reply; };
  Script(std::move(pattern), std::move(same), seconds);
}

void Network::Script(std::string pattern, std::function<NetworkReply(const NetworkRequest&)> reply,
                     float seconds) {
  script.push_back({std::move(pattern), std::move(reply), seconds});
}

const std::vector<NetworkRequest>& Network::Sent() { return sent; }

void Network::Reset() {
  script.clear();
  sent.clear();
  isPluggedIn = true;
}
