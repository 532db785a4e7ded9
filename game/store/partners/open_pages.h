#pragma once

#include <map>
#include <string>

// Pages in the player's browser on which he can still pay, one for each thing. They are remembered over the
// end of the game, but for a day only: nobody pays on a page of yesterday, and its server may have forgotten
// it.
class OpenPages {
 public:
  struct Page {
    std::string payment;  // by which the server knows it
    std::string address;  // or what leads there
    long long begun = 0;  // in ticks of the calendar
  };

  // Each seller has his own.
  explicit OpenPages(const std::string& seller);

  // None when it is not open, as far as is known.
  const Page* Find(const std::string& item) const;
  // By the item that is paid there.
  std::map<std::string, Page> All() const;
  void Add(const std::string& item, const std::string& payment, const std::string& address);
  void Forget(const std::string& payment);

 private:
  void Read();
  void Keep() const;

  const std::string key;
  std::map<std::string, Page> pages;
};
