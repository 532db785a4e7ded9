#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/base/list.h"

// Makes up names that sound like those it knows: after every few letters comes one that follows them there
// too. It gives none of them twice, as long as it finds new ones.
class NickNameGenerator {
 public:
  // Like people's.
  static NickNameGenerator CreateDefault();
  // A text may hold several names, with commas in between. So many letters choose the next one.
  NickNameGenerator(const List<std::string>& sampleNames, int order, int minLength);

  std::string GetNextName();
  // All may come again.
  void Reset() { m_used.clear(); }

 private:
  std::string MakeUp() const;

  size_t m_order, m_minLength;
  List<std::string> m_samples;
  std::map<std::string, std::string> m_chains;  // by some letters, all that follow them
  std::set<std::string> m_used;
};
