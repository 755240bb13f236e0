/*
 * Checks the codecs by round trips, by known results and by input that has to be refused. Packed
 * data and archives are also cut short and changed on purpose, since reading them must end in the
 * right content or in an exception.
 */
#include "engine/core/codec.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {
std::string Hex(std::string_view data) {
  std::string text;
  for (unsigned char byte : data) text += std::string{"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
  return text;
}
}  // namespace

TEST(Codecs, PackAndUnpackWithinALimit) {
  std::string data(200'000, 'x');
  for (std::size_t i = 0; i < data.size(); i += 3) data[i] = static_cast<char>(i * i);
  // The limit is exactly the size, even 0 for the empty text: only more than that is refused, as
  // the call with one byte less shows.
  for (auto& text : {std::string(), std::string("a\0b", 3), data}) EXPECT_EQ(Gunzip(Gzip(text), text.size()), text);
  std::string packed = Gzip(data);
  EXPECT_LT(packed.size(), data.size());
  EXPECT_THROW(Gunzip(packed, data.size() - 1), std::length_error);
  EXPECT_THROW(Gunzip(packed.substr(0, packed.size() - 1)), std::runtime_error);
  // One changed bit either breaks the packed stream or leads to content that doesn't match its
  // checksum.
  packed[packed.size() / 2] ^= 1;
  EXPECT_THROW(Gunzip(packed), std::runtime_error);
  EXPECT_THROW(Gunzip(""), std::runtime_error);
  EXPECT_THROW(Gunzip("plain text"), std::runtime_error);
}

TEST(Codecs, ArchivesAreReadOrRefused) {
  std::string archive = FromBase64(
      "UEsDBBQAAAAIAHgrmF2sdDboCgAAAMgAAAAMAAAAdGVhL2N1cHMudHh0Sy4tKFZIHvoEAFBLAwQUAAAAAAAAACEAbK1UlgUAAAAFAAAA"
      "CgAAAHNwb29ucy50eHRzZXZlblBLAQIUAxQAAAAIAHgrmF2sdDboCgAAAMgAAAAMAAAAAAAAAAAAAACAAQAAAAB0ZWEvY3Vwcy50eHRQ"
      "SwECFAMUAAAAAAAAACEAbK1UlgUAAAAFAAAACgAAAAAAAAAAAAAAgAE0AAAAc3Bvb25zLnR4dFBLBQYAAAAAAgACAHIAAABhAAAAAAA=");
  auto files = Unzip(archive);
  EXPECT_EQ(files.size(), 2u);
  EXPECT_EQ(files["spoons.txt"], "seven");
  EXPECT_EQ(files["cups.txt"].size(), 200u);
  // 200 and 5 bytes are 205, so each file fits and both together don't.
  EXPECT_THROW(Unzip(archive, 204), std::length_error);
  // Each of these lacks the closing record of at least 22 bytes, which Unzip looks for first.
  for (std::size_t size = 0; size < archive.size() - 22; ++size) EXPECT_ANY_THROW(Unzip(archive.substr(0, size)));
  // A change may go unnoticed in a name or an unused field, so not each one must throw. But the
  // checksum guards the content: what is returned has to be one of the two originals.
  for (std::size_t i = 0; i < archive.size(); ++i) {
    auto damaged = archive;
    damaged[i] = static_cast<char>(damaged[i] ^ 0x41);
    try {
      for (auto& [name, content] : Unzip(damaged)) EXPECT_TRUE(content == "seven" || content.size() == 200);
    } catch (const std::exception&) {}
  }
}

TEST(Codecs, Base64) {
  for (auto [data, text] :
       {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFB\xFF\xBF", "+/+/"}}) {
    EXPECT_EQ(ToBase64(data), text);
    EXPECT_EQ(FromBase64(text), data);
  }
  EXPECT_EQ(ToBase64(std::string(300, 'a')).find('\n'), std::string::npos);
  // Wrong lengths, padding too long or in the middle, a foreign sign, and spaces.
  for (auto text : {"Zg=", "Zg", "Z===", "====", "Zg==Zg==", "Zm9*", "Zm 9", " Zm9", "=m9v"})
    EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
}

TEST(Codecs, HashesAndIds) {
  EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Hex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(Hex(HmacSha1("Jefe", "what do ya want for nothing?")), "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
  std::set<std::string> ids;
  for (int i = 0; i < 100; ++i) {
    std::string id = NewGuid();
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef-"), id.npos);
    EXPECT_TRUE(id.size() == 36 && id[8] == '-' && id[13] == '-' && id[14] == '4' && id[18] == '-' && id[23] == '-');
    ids.insert(id);
  }
  EXPECT_EQ(ids.size(), 100u);
}
