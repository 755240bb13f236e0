#pragma once
#include <map>
#include <string>
#include <string_view>

// Packing, hashes and ids. Bytes travel as std::string. What can't be read is refused with an exception.
namespace engine {

std::string Gzip(std::string_view data);
std::string Gunzip(std::string_view packed, std::size_t most = 64 << 20);  // more bytes than that are refused, too

// The files of a zip archive by their names, without their folders.
std::map<std::string, std::string> Unzip(std::string_view archive, std::size_t most = 64 << 20);

std::string ToBase64(std::string_view data);  // in one line
std::string FromBase64(std::string_view text);

std::string ToUrl(std::string_view text);  // as a part of an address: "50%25%20off"

std::string Md5(std::string_view data);                                // 32 hexadecimal digits
std::string Sha256(std::string_view data);                             // 32 bytes
std::string HmacSha1(std::string_view key, std::string_view message);  // 20 bytes

std::string NewGuid();  // "0f8fad5b-d9cb-469f-a165-70867728950e", random

}  // namespace engine
