#pragma once

#include <functional>
#include <string>

struct PushMessage {
  std::string title, body;
};

// Brings news to devices that have subscribed to a topic. This one is a desktop's, where nobody does so.
class PushService {
 public:
  enum class Status { Available, UnavailableOther };

  virtual ~PushService() = default;
  virtual void CheckDependencies(std::function<void(Status)> answer) { answer(Status::UnavailableOther); }

  // Once it is available.
  virtual void Listen(std::function<void(const PushMessage&)> /*onMessage*/) {}
  virtual void Subscribe(const std::string& /*topic*/) {}
  virtual void Unsubscribe(const std::string& /*topic*/) {}
};
