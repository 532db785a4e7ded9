#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What is wrong in content is told in one line: where, and what. The game logs it and goes on with the rest;
// the content check gathers the lines.
namespace Mistakes {

// `place` is a file with its line, "content/ui/tab.xml:12". What a template does wrong is told once, however
// often it is used: `object` names the first place where it happened.
void Report(std::string_view place, std::string_view object, std::string_view what);

// The lines of what goes wrong in this work, which then are not logged.
std::vector<std::string> Gather(const std::function<void()>& work);

}  // namespace Mistakes
