#pragma once
#include "core/collections/SerializeDictionary.h"

namespace Quillmont::Game {

using StringStringDict = Core::SerializeDictionary<std::string, std::string>;

/// Texts by key that come as an asset of their own, beside those of the library.
class LocalizationLibrary {
public:
    LocalizationLibrary() = default;
    LocalizationLibrary(const LocalizationLibrary&) = delete;
    LocalizationLibrary& operator=(const LocalizationLibrary&) = delete;
    ~LocalizationLibrary() {
        if (_instance == this) Clear();
    }

    /// Null until one was chosen.
    static LocalizationLibrary* Instance() { return _instance; }
    void Init() { _instance = this; }
    static void Clear() { _instance = nullptr; }

    int version = 0;
    StringStringDict dict;
    void Fields(Base::JsonFields& fields) { fields("version", version)("dict", dict); }

private:
    inline static LocalizationLibrary* _instance = nullptr;
};

} // namespace Quillmont::Game
