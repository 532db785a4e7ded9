#pragma once

#include <string>
#include <vector>

// A small program from the folder of this one, which goes on when this one has ended.
class BackgroundProgram {
 public:
  // In the place of the former one. An IoError when there is no such program.
  void Start(const std::string& name, const std::vector<std::string>& arguments);
  bool IsRunning() const;
  // Nothing happens when it has ended by itself.
  void End();

 private:
  int process = 0;
};
