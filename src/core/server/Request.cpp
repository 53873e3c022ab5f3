#include "core/server/Request.h"
#include "base/Error.h"
#include <algorithm>

namespace Quillmont::Core {
namespace {

bool Has(const Request::Arguments& arguments, const std::string& key) {
    return std::ranges::find(arguments, key, &Request::Arguments::value_type::first) != arguments.end();
}

} // namespace

void Request::AddArgument(const std::string& key, std::string value) {
    if (Has(_args, key)) throw Base::Error("the request " + _method + " has two arguments " + key);
    _args.emplace_back(key, std::move(value));
}

void Request::AddWWWArgument(const std::string& key, const std::string& value) {
    _wwwFormData.AddField(key, value);
    if (_includeLogDetails && !Has(_wwwArgs, key)) _wwwArgs.emplace_back(key, value);
}

void Request::AddBinaryData(std::string name, std::string bytes, std::string fileName, std::string contentType) {
    _wwwFormData.AddBinaryData(std::move(name), std::move(bytes), std::move(fileName), std::move(contentType));
}

} // namespace Quillmont::Core
