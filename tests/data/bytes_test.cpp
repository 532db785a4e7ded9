/*
 * Holds the byte writer and reader, the digests and Base64 to fixed values, so that a change of
 * format shows at once.
 */
#include "engine/data/bytes.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/data/digest.h"

TEST(Bytes, NumbersBeginWithTheLowestByte) {
  ByteWriter writer;
  writer.Write<int>(-2);
  writer.Write<float>(1);
  writer.Write<unsigned char>(200);
  writer.Write<long long>(1LL << 40);
  writer.WriteBytes("fog");
  // -2 is FE FF FF FF and 1.0f is 00 00 80 3F. 1 << 40 has five zero bytes before its 1. The
  // length, 4 + 4 + 1 + 8 + 3 = 20, is given because the text holds zero bytes.
  EXPECT_EQ(writer.Bytes(), std::string("\xFE\xFF\xFF\xFF\0\0\x80\x3F\xC8\0\0\0\0\0\1\0\0fog", 20));

  ByteReader reader(writer.Bytes());
  EXPECT_EQ(reader.Read<int>(), -2);
  EXPECT_EQ(reader.Read<float>(), 1);
  EXPECT_EQ(reader.Read<unsigned char>(), 200);
  EXPECT_EQ(reader.Read<long long>(), 1LL << 40);
  // Three bytes are left and an int needs four.
  EXPECT_THROW(reader.Read<int>(), FormatError);
  EXPECT_THROW(reader.ReadBytes(-1), FormatError);
  EXPECT_EQ(reader.ReadBytes(3), "fog") << "what failed took nothing";
  EXPECT_TRUE(reader.IsAtEnd());
}

TEST(Digest, AgreesWithTheWorld) {
  EXPECT_EQ(Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(ToUpper(Md5("abc")), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(Base64, IsReadStrictly) {
  const std::pair<std::string_view, const char*> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {{"\0\xFF\xFE\0", 4}, "AP/+AA=="}};
  for (auto& [bytes, text] : cases) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // White space around the text is allowed, but inside it is an error, as "Zm 9v" shows.
  EXPECT_EQ(FromBase64(" Zg==\n"), "f");
  for (const char* bad : {"Zg", "Zg=", "Z===", "====", "Zg==Zg==", "Zm 9v", "Zm9*"})
    EXPECT_THROW(FromBase64(bad), FormatError) << bad;
}
