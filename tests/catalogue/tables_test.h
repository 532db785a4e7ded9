#pragma once

#include "tests/content/folder.h"
#include "tests/core/frames_test.h"

// For tests that write the tables they read.
class TablesTest : public FramesTest {
 protected:
  // What the game holds points into the folder's assets.
  void TearDown() override { Engine::Reset(); }

  void Write(const std::string& table, const std::string& text) {
    Assets::Release();
    folder.Write("tables/" + table + ".txt", text);
  }

  template <class Work>
  static std::string MistakeOf(Work work) {
    try {
      work();
    } catch (const FormatError& error) {
      return error.what();
    }
    return "no mistake";
  }

  ContentFolder folder;
};
