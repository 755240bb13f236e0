#include "engine/core/codec.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <stdexcept>

namespace engine {
namespace {

constexpr int GzipFormat = 15 + 16;  // the widest window, with gzip's own header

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

std::string Gunzip(std::string_view packed, std::size_t most) {
  z_stream stream{};
  if (inflateInit2(&stream, GzipFormat) != Z_OK) throw std::bad_alloc();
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

std::string ToBase64(std::string_view data) {
  std::string text((data.size() + 2) / 3 * 4 + 1, '\0');  // a zero is written behind the text
  text.resize(EVP_EncodeBlock(Bytes(text), Bytes(data), static_cast<int>(data.size())));
  return text;
}

std::string ToUrl(std::string_view text) {
  constexpr std::string_view Plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
  constexpr char Digits[] = "0123456789ABCDEF";
  std::string address;
  for (unsigned char letter : text) {
    if (Plain.find(static_cast<char>(letter)) != Plain.npos) address += static_cast<char>(letter);
    else address += {'%', Digits[letter >> 4], Digits[letter & 15]};
  }
  return address;
}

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
  for (int at : {8, 13, 18, 23}) text.insert(at, 1, '-');
  return text;
}

}  // namespace engine
