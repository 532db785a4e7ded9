/*
 * Checks how the services file is read and which addresses may be used. Setting gives the text
 * after a name as it stands, while Address gives it only if it will do as a web address, otherwise
 * an empty string.
 */
#include "game/services/services.h"

#include <gtest/gtest.h>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/data/files.h"

namespace {

class ServicesTest : public testing::Test {
 protected:
  ~ServicesTest() override { Engine::Reset(); }
};

}  // namespace

TEST_F(ServicesTest, AServerIsAskedOnlyIfItHasALine) {
  EXPECT_EQ(Services::Address("constants"), "");
  Files::Write(
      Application::DataFolder() + Services::File,
      "\xEF\xBB\xBF# mine\r\nconstants\t https://example.org/a?b=1 \r\nreports /tmp/a file.txt\r\ncountry\r\n"
      "captains ftp://example.org/");
  // The byte order mark, the comment, the tab, the trailing blank and the CRLF leave no trace in
  // the value.
  EXPECT_EQ(Services::Address("constants"), "https://example.org/a?b=1");
  EXPECT_EQ(Services::Setting("reports"), "/tmp/a file.txt");
  // Part of a name, a comment sign, a name without a value, a wrong scheme and a file path.
  for (const char* name : {"constant", "#", "country", "captains", "reports"})
    EXPECT_EQ(Services::Address(name), "") << name;
}

TEST_F(ServicesTest, OnlyThisMachineIsSpokenToInTheOpen) {
  for (const char* address : {"https://example.org", "https://example.org:8443/a@b", "http://localhost",
                              "http://localhost:80/a@b", "http://127.0.0.1?x", "http://[::1]:80/"})
    EXPECT_TRUE(Services::IsSafe(address)) << address;
  for (const char* address :
       {"", "localhost", "https://", "http://example.org", "http://localhost@example.org",
        "http://localhost:80@example.org/", "http://localhost.example.org", "http://127.0.0.1.example.org",
        "http://[::1].example.org", "http://localhost\\@example.org", "file:///etc/passwd",
        "https://example.org/ --new-window", "https://example.org/\nx"})
    EXPECT_FALSE(Services::IsSafe(address)) << address;
}
