#pragma once
#include "core/collections/JsonUtility.h"
#include "core/server/RequestError.h"
#include <memory>

namespace Quillmont::Core {

/// What every answer of the game's server may hold beside its data. What is missing is empty.
struct Response {
    struct ErrorData {
        int code = 0;
        std::string type, message, meta;
        std::vector<std::string> stack;
        void Fields(Base::JsonFields& f);
        bool operator==(const ErrorData&) const = default;
    };
    struct RedirectData {
        std::string project, host, pid;
        void Fields(Base::JsonFields& f);
        bool operator==(const RedirectData&) const = default;
    };
    struct SystemData {
        std::string host;
        int pid = 0;
        std::uint64_t time = 0; ///< the server's, in milliseconds; 0 when it did not tell
        float generation = 0;   ///< seconds that it took
        std::string origin;
        void Fields(Base::JsonFields& f);
    };

    bool HasError() const { return error != ErrorData(); }
    bool HasRedirect() const { return redirect != RedirectData(); }

    ErrorData error;
    RedirectData redirect;
    SystemData system;
    std::shared_ptr<const void> data; ///< of the type that the request is answered with

    /// Throws when the text is no answer. May be called on a worker.
    template<class T>
    static Response Read(std::string_view text);

private:
    template<class T>
    struct Document {
        Response* response;
        T data{};
        void Fields(Base::JsonFields& f) { response->ReadParts(f)("response", data); }
    };
    static void CheckIsObject(std::string_view text);
    Base::JsonFields& ReadParts(Base::JsonFields& f);
};

/// An answer that tells nothing but that it came.
struct StatResponse {
    void Fields(Base::JsonFields&) {}
};

template<class T>
Response Response::Read(std::string_view text) {
    CheckIsObject(text);
    Response response;
    Document<T> document{&response};
    JsonUtility::FromJsonInto(text, document);
    response.data = std::make_shared<const T>(std::move(document.data));
    return response;
}

/// How a request ended.
template<class T>
struct RequestResult {
    std::shared_ptr<const T> data; ///< none after a failure
    RequestError error;            ///< empty after a success
    Response::SystemData system;   ///< empty after a failure
    bool isSuccess = false;
};

} // namespace Quillmont::Core
