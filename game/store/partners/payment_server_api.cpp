/*
 * Queues questions, sends them signed, and moves from one address of the server to the next until
 * one gives a usable answer. Ask only writes the record and puts it in the list; Poll sends what
 * is due and lets Hear judge the replies. Hear either ends a question or passes it to
 * TryElsewhere, which sets it up for another try. All questions share currentURL, so a new one
 * starts at the address that has answered last.
 */
#include "game/store/partners/payment_server_api.h"

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/digest.h"
#include "game/core/chance.h"
#include "game/services/services.h"
#include "game/store/partners/payment_record.h"

namespace {

constexpr double SHOP_ITEMS_RETRY_DELAY_SEC = 2;
constexpr size_t LargestAnswer = 1 << 20;

// The server counts each character as one byte.
std::string ToAscii(std::string_view text) {
  std::string ascii;
  while (!text.empty()) {
    char32_t character = NextCharacter(text);
    ascii += character < 128 ? static_cast<char>(character) : '?';
  }
  return ascii;
}

std::string CreateMD5(std::string_view input) { return ToUpper(Md5(ToAscii(input))); }

Json Parse(const std::string& text) {
  try {
    return Json::Parse(text);
  } catch (const FormatError&) {
    // An empty Json is no record, so Hear reports that the answer cannot be read.
    return {};
  }
}

std::string ReadError(const Json& record) {
  const Json& error = record["error"];
  std::string text = error.IsText() ? std::string(TextPrefix(error.AsText(), 200)) : error.Print();
  return text + " (" + record["error_id"].Print() + ")";
}

}  // namespace

std::string WithoutAddress(std::string text, std::string_view address) {
  // The whole address goes first; were the host replaced before it, the address would no longer be
  // found in the text. The host is then looked for alone, since an error may name just that.
  text = ReplaceAll(std::move(text), address, "the server");
  std::string_view host = address.substr(std::min(address.find("://") + 3, address.size()));
  host = host.substr(0, host.find_first_of(":/?#"));
  return host.empty() ? text : ReplaceAll(std::move(text), host, "the server");
}

std::string PaymentServerApi::RandomRequesId() {
  constexpr std::string_view signs = "abcdefghijklmnopqrstuvwxyz0123456789";
  std::string id(static_cast<size_t>(Chance::payments.Range(5, 10)), ' ');
  for (char& sign : id) sign = signs[static_cast<size_t>(Chance::payments.Range(0, int{signs.size()}))];
  return id;
}

std::string PaymentServerApi::GetSign(const std::string& jsonBody, int gameId, const std::string& salt) {
  // The two digests are in upper case and are made lower before they are hashed again; the result
  // is in upper case. With game 7 and salt "abc" the second digest is that of "7abc".
  return CreateMD5(ToLower(CreateMD5(jsonBody) + CreateMD5(ToText(gameId) + salt)));
}

std::string PaymentServerApi::Write(const PaymentQuestion& question, const Values& values,
                                    const std::string& id) const {
  Json record = Json::NewRecord();
  // Walks through the question's members, not through the values, so the order is that of the
  // question. provider_id is left out altogether when the settings have none.
  for (const std::string& name : Split(question.members, ' ')) {
    if (name == "request_id")
      record.Set(name, id);
    else if (name == "game_id")
      record.Set(name, settings.gameId);
    else if (name == "user_id")
      record.Set(name, settings.userId);
    else if (name != "provider_id")
      record.Set(name, values.contains(name) ? values.at(name) : "");
    else if (settings.providerId)
      record.Set(name, *settings.providerId);
  }
  return record.Print();
}

void PaymentServerApi::Ask(const PaymentQuestion& question, const Values& values, Answer answer,
                           Failure failure, double delay, int passes) {
  std::string id = RandomRequesId();
  // The body is written once, with its id, and each later try sends this same text. Nothing goes
  // out before Poll finds it due.
  questions.push_back({.path = std::string(question.path),
                       .id = id,
                       .body = Write(question, values, id),
                       .answer = std::move(answer),
                       .failure = std::move(failure),
                       .passes = passes,
                       .due = Time::Real() + delay});
}

void PaymentServerApi::Send(Asked& asked) {
  // Only the first try of a pass starts at the shared address; later ones keep the base that
  // TryElsewhere has chosen.
  if (asked.tried == 0) asked.base = currentURL;
  std::string address = settings.bases[asked.base] + asked.path + (settings.isSandbox ? "?sandbox=true" : "");
  NetworkRequest request = Services::Request(address, asked.body, settings.timeOut, LargestAnswer);
  // The signature is made from the very body that is sent, so nothing may change the body after
  // this.
  request.headers = {"Content-Type: application/json",
                     "VD_SIGN: " + GetSign(asked.body, settings.gameId, settings.salt)};
  asked.reply = Network::Post(std::move(request));
}

void PaymentServerApi::Poll() {
  for (auto next = questions.begin(); next != questions.end();) {
    // `next` moves on before `asked` can be erased. Questions that a callback adds go to the end
    // of the list, which leaves its iterators valid.
    auto asked = next++;
    if (!asked->reply && asked->due <= Time::Real()) Send(*asked);
    if (!asked->reply || !asked->reply->IsDone()) continue;
    Json record;
    std::optional<std::string> failure = Hear(*asked, record);
    if (!failure) continue;
    // Whoever hears it may ask the next question.
    Asked over = std::move(*asked);
    questions.erase(asked);
    failure->empty() ? over.answer(record) : over.failure(*failure);
  }
}

std::optional<std::string> PaymentServerApi::Hear(Asked& asked, Json& record) {
  // A reference into asked.reply, which TryElsewhere drops, so only texts built anew are handed to
  // it.
  const NetworkReply& reply = asked.reply->Reply();
  if (!reply.error.empty())
    return TryElsewhere(asked, WithoutAddress(reply.error, settings.bases[asked.base]));
  EngineLog::Message("Received: " + asked.path + ", status " + ToText(reply.status) + ", " +
                     ToText(static_cast<long long>(reply.body.size())) + " bytes");
  // Some other page, say of a proxy, lacks this member and counts as no answer. The HTTP status is
  // logged but decides nothing.
  if (reply.body.find("\"request_id\"") == std::string::npos)
    return TryElsewhere(asked, "Service Unavailable!", "invalid response");
  // From here on the server itself is taken to have spoken, so even an error ends the question and
  // no other address is tried.
  currentURL = asked.base;
  record = Parse(reply.body);
  if (!record.IsRecord()) return "The answer cannot be read";
  const Json& id = record["request_id"];
  if (!id.IsText() || id.AsText() != asked.id) return "Request IDs are different!";
  return record.Find("error") ? ReadError(record) : "";
}

std::optional<std::string> PaymentServerApi::TryElsewhere(Asked& asked, const std::string& why,
                                                          const std::string& reason) {
  int count = settings.bases.Count(), next = (asked.base + 1) % count;
  asked.reply = nullptr;
  // With two addresses and three passes there are at most six requests: both addresses, 2 seconds
  // of waiting, both again, and so on.
  if (++asked.tried < count) {
    EngineLog::Message(settings.name + " API " + ToText(asked.base) + " failed (" +
                       (reason.empty() ? why : reason) + "), trying " + ToText(next));
    asked.base = next;
    return {};
  }
  // `passes` has to start at 1 or more, or the count never meets 0.
  if (--asked.passes == 0) return why;
  asked.tried = 0;
  asked.due = Time::Real() + SHOP_ITEMS_RETRY_DELAY_SEC;
  return {};
}
