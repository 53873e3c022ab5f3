#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Platform {

/// A space becomes "+"; letters, digits and "-_.!*()" stay, every other byte becomes a percent code.
std::string EscapeUrl(std::string_view text);

/// The fields of a form, in their order.
class WebForm {
public:
    void AddField(std::string name, std::string value);
    void AddBinaryData(std::string name, std::string bytes, std::string fileName = {},
                       std::string contentType = "application/octet-stream");
    bool IsEmpty() const { return _fields.empty(); }

    /// How it travels: URL-encoded, or in parts when it holds binary data.
    struct Body {
        std::string contentType, bytes;
    };
    Body Encode() const;

private:
    struct Field {
        std::string name, value;
        std::string fileName, contentType; ///< of binary data
    };
    Body EncodeInParts() const;

    std::vector<Field> _fields;
};

} // namespace Quillmont::Platform
