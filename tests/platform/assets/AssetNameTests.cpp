/*
 * Checks how names are matched to asset numbers: by kind, without regard to case or a file ending,
 * and with as many whole folders as are given.
 */
#include "base/Error.h"
#include "platform/assets/AssetNames.h"
#include <gtest/gtest.h>

namespace Quillmont::Platform {
namespace {

TEST(AssetNameTests, CaseEndingAndFolders) {
    AssetNames names;
    names.Add(EAssetKind::Template, "windows/Shop", 1);
    names.Add(EAssetKind::Sprite, "icons/Shop", 2);
    names.Add(EAssetKind::Sprite, "icons/tv", 3);
    names.Add(EAssetKind::Sprite, "rooms/tv", 4);
    names.Add(EAssetKind::Sprite, "step.2", 5);
    const std::tuple<EAssetKind, const char*, int> cases[] = {
        {EAssetKind::Template, "shop", 1},      {EAssetKind::Template, "Windows/SHOP.prefab", 1},
        {EAssetKind::Template, "dows/Shop", 0}, {EAssetKind::Template, "old/windows/Shop", 0},
        {EAssetKind::Sprite, "Shop.png", 2},    {EAssetKind::Sprite, "rooms/tv.png", 4},
        {EAssetKind::Clip, "Shop", 0},          {EAssetKind::Sprite, "step.2", 5},
        {EAssetKind::Sprite, "STEP.2.png", 5},
    };
    // Numbers start at 1, so 0 can stand for not found.
    for (const auto& [kind, name, number] : cases)
        EXPECT_EQ(names.Find(kind, name).value_or(0), std::size_t(number)) << name;
    // Two folders hold a "tv": a bare name that fits both is refused, while "rooms/tv" decides.
    EXPECT_THROW(names.Find(EAssetKind::Sprite, "tv"), Base::Error);
}

} // namespace
} // namespace Quillmont::Platform
