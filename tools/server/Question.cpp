/*
 * Takes a request's address apart and checks its signature. Read fills a Question, or gives none
 * when the address has another shape; IsSignedWith, Argument and Identity then work on what it
 * stored. Arguments are kept unescaped, but format and authvars stay as sent, because the
 * signature is computed over them in that form.
 */
#include "server/Question.h"
#include "base/Json.h"
#include "base/Text.h"
#include <algorithm>
#include <openssl/evp.h>

namespace Quillmont::Server {
namespace {

std::string Md5(const std::string& text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(text.data(), text.size(), digest, &size, EVP_md5(), nullptr) != 1)
        throw Base::Error("no MD5 on this machine");
    std::string digits;
    // Two digits for each byte, so 10 becomes "0a". Lower case matters, as the signature is
    // compared as plain text.
    for (unsigned i = 0; i < size; ++i) digits += Base::Format("{0:X2}", static_cast<int>(digest[i]));
    return Base::ToLower(digits);
}

/// Takes the last part that begins with `name` off a text, and answers what stood behind the name.
std::string TakeLast(std::string& text, const std::string& name) {
    const std::size_t at = text.rfind(name);
    if (at == std::string::npos) return {};
    std::string value = text.substr(at + name.size());
    text.resize(at);
    return value;
}

} // namespace

std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string digits(text.substr(std::min(i + 1, text.size()), 2));
        char* end = nullptr;
        const long byte = text[i] == '%' && digits.size() == 2 ? std::strtol(digits.c_str(), &end, 16) : 0;
        // end is set just for a '%' with two characters after it, and reaches their end when both
        // were read. "%41" gives "A", while "%4g" keeps its '%' as it is.
        if (end == digits.c_str() + 2) {
            plain += static_cast<char>(byte);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

std::optional<Question> Question::Read(const std::string& target) {
    const std::size_t mark = target.find('?');
    if (mark == std::string::npos) return std::nullopt;
    std::vector<std::string> path = Base::Split(target.substr(0, mark), '/');
    // Drops the empty piece before the leading slash, so "/grove-web/7/login" leaves three parts:
    // platform "web", pid "7", method "login". With two parts pid stays empty.
    std::erase(path, "");
    if (path.size() < 2 || path.size() > 3) return std::nullopt;
    const std::size_t dash = path.front().rfind('-');
    if (dash == std::string::npos) return std::nullopt;

    Question question;
    question.platform = path.front().substr(dash + 1);
    question.method = path.back();
    if (path.size() == 3) question.pid = path[1];
    std::string query = target.substr(mark + 1);
    // TakeLast cuts off everything from the name to the end, so these go from back to front.
    // Taking origin first would carry authvars and sig away with it.
    question.signature = TakeLast(query, "&sig=");
    if (const std::string vars = TakeLast(query, "&authvars="); !vars.empty()) question.authvars = "authvars=" + vars;
    TakeLast(query, "&origin=");
    const std::vector<std::string> parts = Base::Split(query, '&');
    question.format = parts.front();
    for (std::size_t i = 1; i < parts.size(); ++i) {
        const std::size_t sign = std::min(parts[i].find('='), parts[i].size());
        question.arguments.emplace_back(
            parts[i].substr(0, sign), Unescape(std::string_view(parts[i]).substr(std::min(sign + 1, parts[i].size()))));
    }
    return question;
}

/// Who asks, the format and the arguments as they were meant, sorted; then the key.
bool Question::IsSignedWith(const std::string& key) const {
    std::string plain;
    for (const auto& [name, value] : arguments) {
        if (!plain.empty()) plain += '&';
        plain += name + '=' + value;
    }
    // The three texts are sorted as wholes, while the arguments keep the order of the address:
    // "a=1&b=2", "authvars=...", "format=...". The key goes last, after the sorting.
    std::vector<std::string> texts{plain, format, authvars};
    std::sort(texts.begin(), texts.end());
    texts.push_back(key);
    return Md5(Base::Join(texts, "&")) == signature;
}

const std::string& Question::Argument(const std::string& name) const {
    // Static, so the reference handed back stays valid after the call.
    static const std::string nothing;
    for (const auto& [each, value] : arguments)
        if (each == name) return value;
    return nothing;
}

std::string Question::Identity(std::string_view member) const {
    // Skips the 9 characters of "authvars="; min keeps substr within the text when authvars is
    // empty.
    const auto vars =
        Base::Json::TryParse(std::string_view(authvars).substr(std::min<std::size_t>(9, authvars.size())));
    return vars ? (*vars)[member].AsText() : std::string();
}

} // namespace Quillmont::Server
