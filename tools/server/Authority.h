#pragma once
#include <string>

namespace Quillmont::Server {

/// Who vouches for the server's certificate. Made in the folder when there is none yet, or when it has run out.
struct Authority {
    explicit Authority(const std::string& folder);

    std::string authorityFile;   ///< for those who are to trust the server
    std::string certificateFile; ///< for localhost and 127.0.0.1
    std::string keyFile;
};

} // namespace Quillmont::Server
