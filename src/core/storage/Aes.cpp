/*
 * Derives one key and IV from the configuration and uses that pair for each text.
 */
#include "core/storage/Aes.h"

namespace Quillmont::Core {

namespace Crypto = Platform::Crypto;

Aes::Aes(const AesConfig& config) {
    const std::string material = Crypto::DeriveKey(Crypto::Sha256(config.password), config.salt, config.iterations,
                                                   _key.key.size() + _key.iv.size());
    // One derivation yields both, first the key and then the IV; another order or size would make
    // stored texts unreadable.
    std::copy_n(material.begin(), _key.key.size(), _key.key.begin());
    std::copy_n(material.begin() + _key.key.size(), _key.iv.size(), _key.iv.begin());
}

std::string Aes::Encrypt(std::string_view text) const { return Crypto::ToBase64(Crypto::AesEncrypt(_key, text)); }
std::string Aes::Decrypt(std::string_view text) const { return Crypto::AesDecrypt(_key, Crypto::FromBase64(text)); }

} // namespace Quillmont::Core
