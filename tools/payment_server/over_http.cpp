/*
 * Takes one whole HTTP request apart, lets the PaymentServer answer it and writes the reply as
 * HTTP text.
 */
#include "tools/payment_server/over_http.h"

#include "engine/base/text.h"
#include "tools/payment_server/payment_server.h"

std::string AnswerOverHttp(PaymentServer& server, const std::string& request) {
  // Without a blank line the whole request counts as head, and the body is empty.
  size_t head = std::min(request.find("\r\n\r\n"), request.size());
  List<std::string> lines = SplitLines(request.substr(0, head)), words = Split(lines[0], ' ');
  std::string host, body = request.substr(std::min(head + 4, request.size()));
  for (const std::string& line : lines)
    if (line.starts_with("Host: ")) host = line.substr(6);
  if (words.Count() != 3 || host.empty()) return "HTTP/1.1 400 Bad Request\r\n\r\n";
  // The header lines are handed on uncut, because the server looks for its signature as a complete
  // line.
  NetworkReply reply =
      server.Answer({.address = "http://" + host + words[1], .body = body, .headers = lines});
  // Silence is a closed connection.
  if (!reply.error.empty()) return "";
  // Pages begin with '<'. All other answers go out as JSON, even the plain ones.
  const char* kind = reply.body.starts_with('<') ? "text/html; charset=utf-8" : "application/json";
  return "HTTP/1.1 " + ToText(reply.status) + " -\r\nContent-Type: " + kind +
         "\r\nContent-Length: " + ToText(static_cast<long long>(reply.body.size())) +
         "\r\nConnection: close\r\n\r\n" + reply.body;
}
