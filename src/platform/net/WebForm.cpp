/*
 * Collects fields and encodes them, in the order they were added, as the body of a web request
 * together with its content type. One field with a file name is enough for Encode to write all of
 * them as multipart; otherwise they become one URL-encoded line. Encoding leaves the form
 * unchanged.
 */
#include "platform/net/WebForm.h"
#include "platform/crypto/Crypto.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

std::string Quoted(std::string_view name) {
    std::string text = "\"";
    for (const char c : name) {
        // A bare quote would end the name early, and a line break would end the header line.
        if (c == '"') text += "%22";
        else if (c == '\r') text += "%0D";
        else if (c == '\n') text += "%0A";
        else text += c;
    }
    return text + '"';
}

} // namespace

std::string EscapeUrl(std::string_view text) {
    constexpr std::string_view SAFE = "-_.!*()", DIGITS = "0123456789ABCDEF";
    std::string escaped;
    escaped.reserve(text.size());
    for (const char c : text) {
        // A plain char may be negative, which would spoil the index into DIGITS. The bytes C3 A9
        // become "%C3%A9".
        const auto byte = static_cast<unsigned char>(c);
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
        if (isPlain || SAFE.find(c) != SAFE.npos) escaped += c;
        else if (c == ' ') escaped += '+';
        else escaped.append({'%', DIGITS[byte >> 4], DIGITS[byte & 15]});
    }
    return escaped;
}

void WebForm::AddField(std::string name, std::string value) {
    _fields.push_back({std::move(name), std::move(value), {}, {}});
}

void WebForm::AddBinaryData(std::string name, std::string bytes, std::string fileName, std::string contentType) {
    // Must precede the move of `name`. The file name is never empty afterwards, which is how
    // Encode recognises binary data.
    if (fileName.empty()) fileName = name + ".dat";
    _fields.push_back({std::move(name), std::move(bytes), std::move(fileName), std::move(contentType)});
}

WebForm::Body WebForm::Encode() const {
    if (std::ranges::any_of(_fields, [](const Field& field) { return !field.fileName.empty(); }))
        return EncodeInParts();
    std::string bytes;
    for (const Field& field : _fields) {
        // Each field writes at least "=", so `bytes` is empty only before the first one:
        // a=1&b+c=2.
        if (!bytes.empty()) bytes += '&';
        bytes += EscapeUrl(field.name) + "=" + EscapeUrl(field.value);
    }
    return {"application/x-www-form-urlencoded", std::move(bytes)};
}

WebForm::Body WebForm::EncodeInParts() const {
    // Values go in unescaped, so the boundary must not occur in any of them.
    const std::string boundary = Crypto::NewGuid();
    std::string bytes;
    for (const Field& field : _fields) {
        bytes += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + Quoted(field.name);
        if (!field.fileName.empty())
            bytes += "; filename=" + Quoted(field.fileName) + "\r\nContent-Type: " + field.contentType;
        // The empty line ends the headers; the last line break belongs to the next boundary, not
        // to the value.
        bytes += "\r\n\r\n" + field.value + "\r\n";
    }
    // The two dashes at the end close the whole body.
    bytes += "--" + boundary + "--\r\n";
    return {"multipart/form-data; boundary=" + boundary, std::move(bytes)};
}

} // namespace Quillmont::Platform
