/*
 * Makes what a local TLS server needs: an authority certificate, a server certificate signed by
 * it, and the server's key. The constructor does the work and leaves three PEM files in the
 * folder, or keeps those there if the server certificate has enough time left. A certificate goes
 * through MakeCertificate, Extend and Sign in that order, because the signature covers the
 * extensions. OpenSSL objects are held in unique_ptrs, so they are freed when a Check throws
 * halfway.
 */
#include "server/Authority.h"
#include "base/Error.h"
#include "platform/files/Files.h"
#include <cstdio>
#include <ctime>
#include <memory>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>
#include <sys/stat.h>

namespace Quillmont::Server {

using Platform::Files;

namespace {

constexpr long DAY = 24 * 60 * 60, VALID_FOR = 365 * DAY, RENEWED_BEFORE = 30 * DAY;

// Turns a C free function into a deleter type; unique_ptr doesn't call it for null.
template<auto FREE>
struct Freed {
    void operator()(auto* object) const { FREE(object); }
};
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Freed<X509_free>>;

void Check(bool done, const char* what) {
    if (!done) throw Base::Error(std::string("can't make the certificate: ") + what);
}

Key MakeKey() {
    Key key(EVP_EC_gen("P-256"));
    Check(key != nullptr, "key");
    return key;
}

void Extend(X509& certificate, X509& issuer, int kind, const char* value) {
    X509V3_CTX context;
    X509V3_set_ctx(&context, &issuer, &certificate, nullptr, nullptr, 0);
    const std::unique_ptr<X509_EXTENSION, Freed<X509_EXTENSION_free>> extension(
        X509V3_EXT_conf_nid(nullptr, &context, kind, value));
    // X509_add_ext stores a copy, so the extension made here is still ours to free.
    Check(extension && X509_add_ext(&certificate, extension.get(), -1) == 1, value);
}

Certificate MakeCertificate(const char* name, EVP_PKEY& key) {
    Certificate certificate(X509_new());
    unsigned char serial[8];
    Check(certificate && RAND_bytes(serial, sizeof serial) == 1, "serial number");
    // Clears the top bit, which keeps the number within 63 bits: a first byte of 0xC3 becomes
    // 0x43.
    serial[0] &= 0x7F;
    X509_set_version(certificate.get(), X509_VERSION_3);
    std::uint64_t number = 0;
    for (const unsigned char byte : serial) number = number << 8 | byte;
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), number);
    // Starts a day early, so that a client whose clock runs behind accepts it too.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -DAY);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), VALID_FOR);
    X509_set_pubkey(certificate.get(), &key);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate.get()), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
    return certificate;
}

void Sign(X509& certificate, X509& issuer, EVP_PKEY& key) {
    X509_set_issuer_name(&certificate, X509_get_subject_name(&issuer));
    Check(X509_sign(&certificate, &key, EVP_sha256()) > 0, "signature");
}

template<class Write>
void WriteFile(const std::string& path, Write write) {
    const std::unique_ptr<std::FILE, Freed<std::fclose>> file(std::fopen(path.c_str(), "w"));
    Check(file && write(file.get()) == 1, path.c_str());
}

bool IsGoodForAWhile(const std::string& path) {
    const std::unique_ptr<std::FILE, Freed<std::fclose>> file(std::fopen(path.c_str(), "r"));
    const Certificate certificate(file ? PEM_read_X509(file.get(), nullptr, nullptr, nullptr) : nullptr);
    // With 40 days left the certificate is good, with 20 it is not. A missing or unreadable file,
    // or a time that can't be compared, counts as not good.
    std::time_t then = std::time(nullptr) + RENEWED_BEFORE;
    return certificate && X509_cmp_time(X509_get0_notAfter(certificate.get()), &then) > 0;
}

} // namespace

/// The authority's own key is forgotten: nobody can ever vouch for anything else in its name.
Authority::Authority(const std::string& folder)
    : authorityFile(folder + "/authority.pem"),
      certificateFile(folder + "/server.pem"),
      keyFile(folder + "/server.key") {
    if (Files::Exists(authorityFile) && Files::Exists(keyFile) && IsGoodForAWhile(certificateFile)) return;
    Files::CreateFolder(folder);
    // The old authority's key was not kept, so a renewal can't reuse it: both certificates and the
    // server's key are replaced, and clients need the new authority.pem.
    const Key authorityKey = MakeKey(), key = MakeKey();
    const Certificate authority = MakeCertificate("Maple Grove test authority", *authorityKey);
    Extend(*authority, *authority, NID_basic_constraints, "critical,CA:TRUE");
    Extend(*authority, *authority, NID_key_usage, "critical,keyCertSign");
    Sign(*authority, *authority, *authorityKey);
    const Certificate certificate = MakeCertificate("localhost", *key);
    Extend(*certificate, *authority, NID_basic_constraints, "CA:FALSE");
    // Clients match the host against these names rather than CN, so another host or address would
    // need an entry here.
    Extend(*certificate, *authority, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    Sign(*certificate, *authority, *authorityKey);

    // A file created under this mask gets mode 600, for the owner alone.
    const mode_t before = ::umask(077); // the key is nobody else's business
    WriteFile(keyFile, [&](std::FILE* file) {
        return PEM_write_PrivateKey(file, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    });
    ::umask(before);
    WriteFile(authorityFile, [&](std::FILE* file) { return PEM_write_X509(file, authority.get()); });
    WriteFile(certificateFile, [&](std::FILE* file) { return PEM_write_X509(file, certificate.get()); });
}

} // namespace Quillmont::Server
