/*
 * Compares the Crypto functions with what the openssl and gzip command line tools print for the
 * same input. Shell runs a command and returns its output, Hex writes bytes as the digits openssl
 * takes and prints, and KeyFrom cuts derived bytes into key and IV. Other tests feed foreign, cut
 * or damaged input and expect CryptoError. The tools must be installed where the tests run.
 */
#include "platform/crypto/Crypto.h"
#include <array>
#include <cstdio>
#include <gtest/gtest.h>
#include <set>

using namespace Quillmont::Platform;
using Crypto::CryptoError;

namespace {

/// What a shell command prints.
std::string Shell(const std::string& command) {
    std::string out;
    FILE* pipe = ::popen(command.c_str(), "r");
    std::array<char, 4096> piece;
    while (const std::size_t got = std::fread(piece.data(), 1, piece.size(), pipe)) out.append(piece.data(), got);
    // The status is that of the last command in a pipe; an earlier one that fails shows only in
    // the output.
    EXPECT_EQ(::pclose(pipe), 0) << command;
    return out;
}

Crypto::AesKey KeyFrom(std::string_view material) {
    // Needs at least 48 bytes, 32 for the key and 16 for the IV; copy_n checks no length.
    Crypto::AesKey key;
    std::copy_n(material.begin(), 32, key.key.begin());
    std::copy_n(material.begin() + 32, 16, key.iv.begin());
    return key;
}

std::string Hex(std::string_view bytes) {
    std::string text;
    for (const char c : bytes) {
        // Room for two digits and the closing zero. Without the cast a negative char would widen
        // to ffffff80 and lose its own digits.
        char two[3];
        std::snprintf(two, sizeof two, "%02x", static_cast<unsigned char>(c));
        text += two;
    }
    return text;
}

} // namespace

TEST(Crypto, AgreesWithTheOpensslTool) {
    const std::string material = Crypto::DeriveKey("a password", "saltsalt", 4, 48);
    EXPECT_EQ(Shell("openssl kdf -keylen 48 -kdfopt digest:SHA1 -kdfopt 'pass:a password' -kdfopt salt:saltsalt "
                    "-kdfopt iter:4 PBKDF2 | tr -d ':\\n' | tr A-F a-f"),
              Hex(material));
    const std::string options = " -K " + Hex(material.substr(0, 32)) + " -iv " + Hex(material.substr(32));
    // Empty, one full block and many blocks: sixteen letters get a whole block of padding, so they
    // pack to 32 bytes.
    for (const std::string& text : {std::string(), std::string("sixteen letters!"), std::string(1000, 'm')}) {
        const std::string packed = Crypto::AesEncrypt(KeyFrom(material), text);
        EXPECT_EQ(Crypto::ToBase64(packed),
                  Shell("printf %s '" + text + "' | openssl enc -aes-256-cbc -a -A" + options));
        EXPECT_EQ(Crypto::AesDecrypt(KeyFrom(material), packed), text);
    }
    EXPECT_EQ(Hex(Crypto::Sha256("maple")) + "\n", Shell("printf maple | openssl dgst -sha256 -r | cut -d' ' -f1"));
    EXPECT_EQ(Crypto::Md5Hex("maple") + "\n", Shell("printf maple | openssl dgst -md5 -r | cut -d' ' -f1"));
    EXPECT_EQ(Crypto::Crc32("123456789"), 0xCBF43926u);
    // Going on from the first part's result must give the value of the whole.
    EXPECT_EQ(Crypto::Crc32("6789", Crypto::Crc32("12345")), 0xCBF43926u);
}

TEST(Crypto, ForeignAndDamagedDataIsRefused) {
    const Crypto::AesKey key = KeyFrom(std::string(48, 'k')), other = KeyFrom(std::string(48, 'o'));
    const std::string packed = Crypto::AesEncrypt(key, "some text that takes more than one block");
    EXPECT_THROW(Crypto::AesDecrypt(other, packed), CryptoError);
    // The 40 letters pack to 48 bytes, and 47 are no whole number of blocks.
    EXPECT_THROW(Crypto::AesDecrypt(key, packed.substr(1)), CryptoError);
    EXPECT_THROW(Crypto::AesDecrypt(key, ""), CryptoError);
    for (const char* text : {"", "TQ==", "TWE=", "TWFw"}) EXPECT_EQ(Crypto::ToBase64(Crypto::FromBase64(text)), text);
    for (const char* text : {"T", "TQ=", "TQ==TQ==", "T===", "TW\nw", "TWF-", "=TQ="})
        EXPECT_THROW(Crypto::FromBase64(text), CryptoError) << text;
}

TEST(Crypto, UnpacksGzipAndReportsDamage) {
    const std::string packed = Shell("seq 1 900000 | gzip -c"), text = Shell("seq 1 900000");
    EXPECT_TRUE(Crypto::Gunzip(packed) == text);
    EXPECT_TRUE(Crypto::Gunzip(packed, text.size()) == text);
    // The size given is a limit: the exact size passes above, one byte less throws.
    EXPECT_THROW(Crypto::Gunzip(packed, text.size() - 1), CryptoError);
    EXPECT_THROW(Crypto::Gunzip(packed.substr(0, packed.size() / 2)), CryptoError);
    EXPECT_THROW(Crypto::Gunzip("no gzip at all"), CryptoError);
    std::string damaged = packed;
    damaged[damaged.size() / 2] ^= 0x10;
    EXPECT_THROW(Crypto::Gunzip(damaged), CryptoError);
    EXPECT_EQ(Crypto::Gunzip(Shell("printf '' | gzip -c")), "");
}

TEST(Crypto, GuidsDiffer) {
    std::set<std::string> made;
    for (int i = 0; i < 1000; ++i) made.insert(Crypto::NewGuid());
    EXPECT_EQ(made.size(), 1000u);
    EXPECT_EQ(made.begin()->size(), 36u);
}
