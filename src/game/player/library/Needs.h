#pragma once
#include "base/Json.h"
#include <span>

namespace Quillmont::Game {

/// What has to be done first, in the words of the library.
struct NeedData {
    static constexpr int QUEST_CHAIN_ID_NEED = 1;
    struct Chain {
        int index = 0;
        void Fields(Base::JsonFields& f);
    };
    struct Data {
        std::vector<Chain> questChain;
        void Fields(Base::JsonFields& f);
    };
    int _id = 0;
    Data data;
    void Fields(Base::JsonFields& f);
};

struct Needs {
    explicit Needs(std::span<const NeedData> needs);
    bool IsEmptyNeeds() const { return questChainIDs.empty(); }
    std::vector<int> questChainIDs;
};

} // namespace Quillmont::Game
