#pragma once
#include "base/Json.h"

namespace Quillmont::Game {

enum class UserGender : std::int32_t { Male = 0, Female = 1 };

/// Somebody as a social network knows them.
struct User {
    std::string Uid, FirstName, LastName;
    std::string PicLink50x50, PicLink128x128; ///< addresses
    std::string Online;                       ///< the network's mark
    UserGender Gender = UserGender::Male;
    std::uint32_t Age = 0;
    std::uint64_t LastOnline = 0;
    bool isAppUser = false; ///< plays the game

    void SetGender(std::string_view text) { Gender = text == "male" ? UserGender::Male : UserGender::Female; }
    /// Numbers that mean nothing change nothing.
    void SetGender(int number) {
        if (number == 0 || number == 2) Gender = UserGender::Male;
        else if (number == 1) Gender = UserGender::Female;
    }
    bool operator==(const User&) const = default;
};

} // namespace Quillmont::Game
