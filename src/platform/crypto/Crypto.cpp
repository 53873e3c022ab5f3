/*
 * Turns strings of bytes into digests, keys, ciphertext, Base64 text and unpacked gzip data with
 * OpenSSL and zlib. The helpers in the unnamed namespace do the shared work: they cast to the
 * unsigned pointers that the libraries take, check lengths, and run digests and AES for the public
 * functions. Most results are built the same way: a string is made large enough, the library
 * writes into it, and it is cut to the length that was really written. What a library refuses
 * reaches the caller as a CryptoError.
 */
#include "platform/crypto/Crypto.h"
#include <algorithm>
#include <cstring>
#include <limits>
#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

namespace Quillmont::Platform::Crypto {
namespace {

const unsigned char* Data(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* Data(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

/// The libraries count in int.
int Length(std::string_view bytes) {
    // Half the range of int leaves room for results that outgrow their input, as those are counted
    // in int too: Base64 adds a third, and AES up to one block.
    if (bytes.size() > std::numeric_limits<int>::max() / 2) throw CryptoError("too much data at once");
    return static_cast<int>(bytes.size());
}

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    // Room for the longest digest the library makes; the resize below cuts it to the real length,
    // 32 bytes for SHA-256 and 16 for MD5.
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), Data(digest), &length, kind, nullptr))
        throw CryptoError("can't make a digest");
    digest.resize(length);
    return digest;
}

std::string ToHex(std::string_view bytes) {
    constexpr char DIGITS[] = "0123456789abcdef";
    std::string text;
    for (const char c : bytes) {
        // A char may be signed: without the cast a byte such as 0xAF could be negative and index
        // before the table. As 175 it gives 10 and 15, so "af".
        const auto byte = static_cast<unsigned char>(c);
        text += DIGITS[byte >> 4];
        text += DIGITS[byte & 15];
    }
    return text;
}

// Both directions share this path, since the EVP_Cipher calls take the direction as a flag. The
// context is freed on every way out, also when Length throws.
std::string RunCipher(const AesKey& key, std::string_view bytes, bool encrypt) {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // The iv is as long as a block, and padding adds 1 to 16 bytes, so this is always enough: 16
    // bytes encrypt to 32.
    std::string out(bytes.size() + key.iv.size(), '\0');
    int body = 0, rest = 0;
    // Each step runs only if the one before it worked, beginning with the context itself. The
    // final call writes behind what the update wrote: encrypting, it adds the last padded block;
    // decrypting, it checks the padding and takes it off, which is where a wrong key usually
    // shows.
    const bool worked =
        context &&
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.key.data(), key.iv.data(), encrypt) &&
        EVP_CipherUpdate(context.get(), Data(out), &body, Data(bytes), Length(bytes)) &&
        EVP_CipherFinal_ex(context.get(), Data(out) + body, &rest);
    if (!worked)
        throw CryptoError(encrypt ? "can't encrypt" : "can't decrypt: the key is another one or the data is damaged");
    out.resize(static_cast<std::size_t>(body + rest));
    return out;
}

} // namespace

std::string Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }
std::string Md5Hex(std::string_view bytes) { return ToHex(Digest(EVP_md5(), bytes)); }

// Starting from 0 begins a new checksum, and Crc32("b", Crc32("a")) equals Crc32("ab"). This zlib
// call counts in size_t, so Length is not needed.
std::uint32_t Crc32(std::string_view bytes, std::uint32_t before) {
    return static_cast<std::uint32_t>(crc32_z(before, Data(bytes), bytes.size()));
}

// The same key comes out only for the same password, salt, iteration count and length.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, std::size_t length) {
    std::string derived(length, '\0');
    if (!PKCS5_PBKDF2_HMAC_SHA1(password.data(), Length(password), Data(salt), Length(salt), iterations,
                                static_cast<int>(length), Data(derived)))
        throw CryptoError("can't derive a key");
    return derived;
}

std::string AesEncrypt(const AesKey& key, std::string_view bytes) { return RunCipher(key, bytes, true); }
std::string AesDecrypt(const AesKey& key, std::string_view bytes) { return RunCipher(key, bytes, false); }

std::string ToBase64(std::string_view bytes) {
    // Each group of 3 bytes, even one just begun, becomes 4 characters: 4 bytes give (4 + 2) / 3 *
    // 4 = 8.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // the library ends it with a zero
    text.resize(static_cast<std::size_t>(EVP_EncodeBlock(Data(text), Data(bytes), Length(bytes))));
    return text;
}

std::string FromBase64(std::string_view text) {
    constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    // Without a '=' find gives npos, which min turns into the end of the text, so padding is 0.
    // For "TWE=" the end is 3 and padding is 1.
    const std::size_t end = std::min(text.find('='), text.size());
    const std::size_t padding = text.size() - end;
    // The library skips blanks and line ends and takes padding anywhere; a stored text has none of that.
    if (text.size() % 4 != 0 || padding > 2 || text.find_first_not_of(ALPHABET) != (padding ? end : text.npos) ||
        text.find_first_not_of('=', end) != text.npos)
        throw CryptoError("not a Base64 text");
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(Data(bytes), Data(text), Length(text)) < 0) throw CryptoError("not a Base64 text");
    // The library decodes padding as zero bytes and gives whole groups of 3, so these are cut off
    // here: "TWE=" decodes to 3 bytes, of which 2 stay.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string Gunzip(std::string_view packed, std::size_t maxSize) {
    z_stream stream{};
    // 15 is zlib's largest window; adding 16 makes it expect the header and trailer of gzip
    // instead of its own.
    constexpr int GZIP_WINDOW = 15 + 16;
    if (inflateInit2(&stream, GZIP_WINDOW) != Z_OK) throw CryptoError("can't unpack");
    // Made only once inflateInit2 has worked; from here on the stream is also ended when something
    // below throws.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    stream.next_in = const_cast<unsigned char*>(Data(packed));
    stream.avail_in = static_cast<unsigned>(Length(packed));
    // The first guess is four times the packed size, within 4096 and maxSize + 1. The one byte
    // beyond the limit tells data that just fits from data that is too large: with a limit of 100,
    // a 101st byte throws.
    std::string out(std::min(std::max<std::size_t>(packed.size() * 4, 4096), maxSize + 1), '\0');
    for (int result = Z_OK; result != Z_STREAM_END;) {
        // A full buffer is still smaller than maxSize + 1 here, or the check below would have
        // thrown, so this always gains room.
        if (stream.total_out == out.size()) out.resize(std::min(out.size() * 2, maxSize + 1));
        // Set anew in each round, because a resize may move the string.
        stream.next_out = Data(out) + stream.total_out;
        stream.avail_out = static_cast<unsigned>(out.size() - stream.total_out);
        result = inflate(&stream, Z_NO_FLUSH);
        if (stream.total_out > maxSize) throw CryptoError("the packed data is too large");
        // Z_OK comes both when the output is full and when the input has run out. Only the second,
        // with room left over, means that the end is missing; a full buffer just goes another
        // round.
        const bool isCutOff =
            result == Z_BUF_ERROR || (result == Z_OK && stream.avail_in == 0 && stream.avail_out != 0);
        if (isCutOff || (result != Z_OK && result != Z_STREAM_END)) throw CryptoError("the packed data is damaged");
    }
    out.resize(stream.total_out);
    return out;
}

std::string NewGuid() {
    std::string bytes(16, '\0');
    if (RAND_bytes(Data(bytes), static_cast<int>(bytes.size())) != 1) throw CryptoError("no random numbers");
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40); // version 4
    // The top two bits become 10, the usual variant, so the fourth group begins with 8, 9, a or b.
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    std::string text = ToHex(bytes);
    // From the back, so that no insertion shifts the places still to come.
    for (const std::size_t at : {20, 16, 12, 8}) text.insert(at, 1, '-');
    return text;
}

} // namespace Quillmont::Platform::Crypto
