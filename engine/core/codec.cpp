/*
 * Wraps zlib and OpenSSL for bytes held in strings, and reads zip archives by itself. Gunzip and
 * Unzip share Unpack, which inflates piece by piece and stops once a limit is passed. The hashes
 * share Digest, which gives raw bytes, and Hex turns those into text where a caller wants it.
 * Failures leave as exceptions, so a returned value is a whole result.
 */
#include "engine/core/codec.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <stdexcept>

namespace engine {
namespace {

constexpr int GzipFormat = 15 + 16;  // the widest window, with gzip's own header
constexpr int BareFormat = -15;      // without any

const unsigned char* Bytes(std::string_view data) { return reinterpret_cast<const unsigned char*>(data.data()); }
unsigned char* Bytes(std::string& data) { return reinterpret_cast<unsigned char*>(data.data()); }

std::string Digest(std::string_view data, const EVP_MD* kind) {
  std::string digest(EVP_MD_get_size(kind), '\0');
  if (!EVP_Digest(data.data(), data.size(), Bytes(digest), nullptr, kind, nullptr))
    throw std::runtime_error("This system has no such hash");
  return digest;
}

std::string Hex(std::string_view data) {
  std::string text;
  for (unsigned char byte : data) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

}  // namespace

std::string Gzip(std::string_view data) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  // The bound is the largest size the result can have, so one call with Z_FINISH gets to the end
  // without a loop. What was not needed is cut off afterwards.
  std::string packed(deflateBound(&stream, data.size()), '\0');
  stream.next_in = const_cast<unsigned char*>(Bytes(data));
  stream.avail_in = static_cast<uInt>(data.size());
  stream.next_out = Bytes(packed);
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

// Input that ends too early, even an empty one, makes inflate report that it can't go on, which is
// neither of the two accepted states and throws. The limit is checked after each piece, so the
// text grows at most 32 KiB beyond it. Bytes behind the end of the stream are not looked at.
static std::string Unpack(std::string_view packed, int format, std::size_t most) {
  z_stream stream{};
  if (inflateInit2(&stream, format) != Z_OK) throw std::bad_alloc();
  // Frees zlib's memory on the throwing paths, too.
  std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
  stream.next_in = const_cast<unsigned char*>(Bytes(packed));
  stream.avail_in = static_cast<uInt>(packed.size());
  std::string data;
  for (int state = Z_OK; state != Z_STREAM_END;) {
    char part[1 << 15];
    stream.next_out = reinterpret_cast<unsigned char*>(part);
    stream.avail_out = sizeof part;
    state = inflate(&stream, Z_NO_FLUSH);
    if (state != Z_OK && state != Z_STREAM_END) throw std::runtime_error("Packed data is damaged");
    data.append(part, sizeof part - stream.avail_out);
    if (data.size() > most) throw std::length_error("Packed data is larger than " + std::to_string(most) + " bytes");
  }
  return data;
}

std::string Gunzip(std::string_view packed, std::size_t most) { return Unpack(packed, GzipFormat, most); }

std::map<std::string, std::string> Unzip(std::string_view archive, std::size_t most) {
  // Reads a number with its lowest byte first: 34 12 becomes 0x1234. Comparing at with the size
  // first keeps the subtraction from wrapping around, so offsets taken from the archive can be
  // passed in as they are.
  auto number = [&](std::size_t at, int bytes) {
    if (at > archive.size() || archive.size() - at < std::size_t(bytes))
      throw std::runtime_error("The archive is cut off");
    std::size_t value = 0;
    while (bytes-- > 0) value = value << 8 | static_cast<unsigned char>(archive[at + bytes]);
    return value;
  };
  std::map<std::string, std::string> files;
  auto end = archive.rfind("PK\5\6");  // behind the list of all files
  if (end == archive.npos) throw std::runtime_error("This is no archive");
  auto at = number(end + 16, 4);
  for (auto left = number(end + 10, 2); left > 0; --left) {
    auto method = number(at + 10, 2), sum = number(at + 16, 4), size = number(at + 20, 4),
         nameSize = number(at + 28, 2), start = number(at + 42, 4);
    if (number(at, 4) != 0x02014b50 || at + 46 + nameSize > archive.size())
      throw std::runtime_error("The archive is damaged");
    std::string name(archive.substr(at + 46, nameSize));
    // Moves on to the next entry before a folder is skipped; start still belongs to this one.
    at += 46 + nameSize + number(at + 30, 2) + number(at + 32, 2);
    if (name.ends_with('/')) continue;
    // The file's own header repeats name and extra field with lengths that may differ from those
    // in the list, so they are read here again to find where the content begins.
    start += 30 + number(start + 26, 2) + number(start + 28, 2);
    if (start > archive.size() || archive.size() - start < size) throw std::runtime_error("The archive is cut off");
    auto packed = archive.substr(start, size);
    if (method != 0 && method != 8) throw std::runtime_error(name + " is packed in an unknown way");
    auto content = method == 0 ? std::string(packed) : Unpack(packed, BareFormat, most);
    if (content.size() > most) throw std::length_error("The archive holds too much");
    if (crc32_z(0, Bytes(std::string_view(content)), content.size()) != sum)
      throw std::runtime_error(name + " is damaged");
    // The limit is for all files together: with 205 allowed, a file of 200 bytes leaves 5 for the
    // rest.
    most -= content.size();
    // Without a slash, npos + 1 is 0 and nothing is erased. Files of the same name in two folders
    // collide from here on and are refused.
    name.erase(0, name.rfind('/') + 1);
    if (!files.emplace(name, std::move(content)).second) throw std::runtime_error("The archive has two files " + name);
  }
  return files;
}

std::string ToBase64(std::string_view data) {
  std::string text((data.size() + 2) / 3 * 4 + 1, '\0');  // a zero is written behind the text
  text.resize(EVP_EncodeBlock(Bytes(text), Bytes(data), static_cast<int>(data.size())));
  return text;
}

std::string ToUrl(std::string_view text) {
  constexpr std::string_view Plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
  constexpr char Digits[] = "0123456789ABCDEF";
  std::string address;
  // Unsigned, so that a byte above 127 gives digits from 0 to 15. Letters of several bytes are
  // written byte by byte.
  for (unsigned char letter : text) {
    if (Plain.find(static_cast<char>(letter)) != Plain.npos) address += static_cast<char>(letter);
    else address += {'%', Digits[letter >> 4], Digits[letter & 15]};
  }
  return address;
}

// The decoder counts padding as zero bytes, so it must return exactly three for each four letters,
// and the padding is taken off afterwards: "Zg==" gives 3 bytes, less 2, "f". A '=' before the
// padding is refused, while npos, when there is none, is never smaller. Spaces at the ends, which
// the decoder would skip, make its count too small.
std::string FromBase64(std::string_view text) {
  std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  std::string data(text.size() / 4 * 3, '\0');
  if (text.size() % 4 != 0 || text.find('=') < text.size() - padding ||
      EVP_DecodeBlock(Bytes(data), Bytes(text), static_cast<int>(text.size())) != static_cast<int>(data.size()))
    throw std::invalid_argument("This is no Base64");
  data.resize(data.size() - padding);
  return data;
}

std::string Md5(std::string_view data) { return Hex(Digest(data, EVP_md5())); }
std::string Sha256(std::string_view data) { return Digest(data, EVP_sha256()); }

std::string HmacSha1(std::string_view key, std::string_view message) {
  std::string digest(20, '\0');
  if (!HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()), Bytes(message), message.size(), Bytes(digest),
            nullptr))
    throw std::runtime_error("This system has no such hash");
  return digest;
}

std::string NewGuid() {
  std::string bytes(16, '\0');
  if (RAND_bytes(Bytes(bytes), 16) != 1) throw std::runtime_error("This system gives no random bytes");
  bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);  // the mark of a random id
  bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
  std::string text = Hex(bytes);
  // The places are those in the finished text, so the dashes must go in from left to right: 32
  // digits and 4 dashes make 36.
  for (int at : {8, 13, 18, 23}) text.insert(at, 1, '-');
  return text;
}

}  // namespace engine
