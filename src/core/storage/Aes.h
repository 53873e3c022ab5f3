#pragma once
#include "core/storage/Storage.h"
#include "platform/crypto/Crypto.h"

namespace Quillmont::Core {

/// Turns texts into Base64 texts that only the same password, salt and number of iterations turn back. Equal texts
/// give equal results; stored saves rely on it.
class Aes final : public ICrypter {
public:
    struct AesConfig {
        std::string password;
        std::string salt; ///< bytes
        int iterations = 1;
    };

    /// Derives the key, which takes a while; encrypting is quick.
    explicit Aes(const AesConfig& config);

    std::string Encrypt(std::string_view text) const override;
    std::string Decrypt(std::string_view text) const override;

private:
    Platform::Crypto::AesKey _key;
};

} // namespace Quillmont::Core
