#pragma once
#include "base/Error.h"
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

/// Hashes, ciphers and packings. Bytes travel in strings.
namespace Quillmont::Platform::Crypto {

/// Damaged or foreign input.
class CryptoError : public Base::Error {
public:
    using Error::Error;
};

std::string Sha256(std::string_view bytes); ///< 32 bytes
std::string Md5Hex(std::string_view bytes); ///< 32 lower-case digits
/// The checksum of gzip and PNG; a text in pieces goes on from the last result.
std::uint32_t Crc32(std::string_view bytes, std::uint32_t before = 0);

/// Key material from a password: PBKDF2 with HMAC-SHA1. Slow by design: keep the result.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, std::size_t length);

/// AES with a 256-bit key in CBC mode and PKCS#7 padding.
struct AesKey {
    std::array<unsigned char, 32> key{};
    std::array<unsigned char, 16> iv{};
};
std::string AesEncrypt(const AesKey& key, std::string_view bytes);
std::string AesDecrypt(const AesKey& key, std::string_view bytes);

std::string ToBase64(std::string_view bytes); ///< padded, in one line
std::string FromBase64(std::string_view text);

constexpr std::size_t MAX_UNPACKED_SIZE = 256u << 20;
/// Unpacks gzip data; damaged data and data that grows beyond the limit throw.
std::string Gunzip(std::string_view packed, std::size_t maxSize = MAX_UNPACKED_SIZE);

/// A random identity in the usual form, 8-4-4-4-12 hexadecimal digits.
std::string NewGuid();

} // namespace Quillmont::Platform::Crypto
