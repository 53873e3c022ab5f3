#pragma once
#include <map>
#include <mutex>
#include <string>
#include <string_view>

namespace Quillmont::Server {

/// What the server does in place of a proper answer, as long as somebody wants it to.
enum class EMood {
    Good,
    Redirect, ///< to another process of the same server, which answers
    Loop,     ///< to others, for ever
    Error1,   ///< there is no such player
    Error4,   ///< nothing may be sent any more
    Error6,   ///< the session is over
    NoJson,
    Torn,   ///< the connection ends in the middle of the answer
    Cut,    ///< the answer ends in the middle
    Broken, ///< status 500
    Silent,
    Empty,  ///< an answer without anything in it
    Short,  ///< a session, and nothing else that it could tell the game
    TooOld, ///< demands a newer game
};

/// Asked for by the method, or by "*" for all.
class Moods {
public:
    static EMood Find(std::string_view name); ///< throws for one that there is not
    static std::string List();                ///< their names

    void Set(const std::string& method, EMood mood, int times); ///< below 0: until it is set again
    EMood Take(const std::string& method);

private:
    struct Wish {
        EMood mood;
        int times;
    };
    std::mutex _mutex;
    std::map<std::string, Wish> _wishes;
};

} // namespace Quillmont::Server
