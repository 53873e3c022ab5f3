/*
 * Checks when a stored texture holds all of its pixels and when it lets them go, and that the
 * picture on the screen stays right through each change. The fixture hangs one two-coloured page
 * on a sprite, counts how often its source is read, and lets time pass in frames of half a second.
 * The tests give the page a permission, change how large it is seen or whether it is seen, and
 * then compare colours, held bytes and readings.
 */
#include "platform/draw/PictureFixture.h"
#include "platform/draw/StoredTexture.h"
#include "platform/draw/TextureStore.h"
#include "platform/loop/Workers.h"

namespace Quillmont::Platform {
namespace {

/// Red on its left, blue on its right.
Pixels Page() {
    Pixels pixels(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            // The column picks the channel: x = 31 fills byte 0, red, and x = 32 fills byte 2,
            // blue. Byte 3, alpha, is filled either way.
            std::uint8_t* pixel = pixels.At(x, y);
            pixel[x < 32 ? 0 : 2] = pixel[3] = 255;
        }
    return pixels;
}

class StoredTextureTest : public PictureTest {
protected:
    StoredTextureTest() {
        page->SetSource([this] { return ++readings, Page(); });
        Show(1);
    }
    /// So many pixels of the screen for each of its own.
    void Show(float scale) {
        if (!object) object = &SceneObject::Create("Page");
        object->GetOrAdd<SpriteRenderer>().SetSprite(std::make_shared<Sprite>(page));
        object->GetTransform().SetLocalScale({scale * 10, scale * 10, 1});
    }
    // The bound is inclusive, so at least one frame runs: Pass(0) runs one, Pass(3) seven and
    // Pass(12) twenty-five. Workers are waited for after each frame, so that the next one can take
    // up what they finished.
    void Pass(float seconds) {
        for (float left = seconds; left >= 0; left -= 0.5f) {
            Loop::RunFrame(0.5f, true);
            Workers::Finish();
        }
        Draw();
    }
    static std::size_t Held(const std::string& name) {
        for (const TextureStore::Held& held : TextureStore::List())
            if (held.name == name) return held.bytes;
        return 0;
    }
    void ExpectBothHalves(float reach) const {
        EXPECT_EQ(At(-reach, 0), "ff0000");
        EXPECT_EQ(At(reach, 0), "0000ff");
    }

    const std::shared_ptr<StoredTexture> page = std::make_shared<StoredTexture>("Page", Page());
    SceneObject* object = nullptr;
    std::atomic<int> readings = 0;
};

TEST_F(StoredTextureTest, WhatIsSeenSmallIsHeldSmallUntilSomebodyComesNear) {
    page->SetMayShrink(true);
    Show(0.25f);
    Draw();
    ExpectBothHalves(0.4f);
    EXPECT_EQ(Held("Page"), 0u) << "all of it was never needed";
    EXPECT_EQ(readings, 0);

    Show(1);
    // No frame has run since the page grew, so the colours must be right at first sight. The full
    // 64 * 64 * 4 = 16384 bytes are asked for only after Pass(0).
    Draw();
    ExpectBothHalves(2);
    Pass(0);
    EXPECT_GE(Held("Page"), 64u * 64 * 4);
    ExpectBothHalves(2);

    Show(0.25f);
    Pass(12);
    EXPECT_EQ(Held("Page"), 0u) << "nobody has been near for a while";
    ExpectBothHalves(0.4f);
    // The count was 0 before the page came near, so both readings belong to the growing and the
    // shrinking after it.
    EXPECT_EQ(readings, 2);
}

TEST_F(StoredTextureTest, WhoSeesItSmallTakesNothingFromWhoNeedsAllOfIt) {
    page->SetMayShrink(true);
    SceneObject& small = SceneObject::Create("Small");
    small.GetTransform().SetPosition({0, 4, -1}); // drawn last
    small.GetTransform().SetLocalScale({2.5f, 2.5f, 1});
    small.Add<SpriteRenderer>().SetSprite(std::make_shared<Sprite>(page));
    Draw();
    ExpectBothHalves(2);
    EXPECT_EQ(At(-0.4f, 4), "ff0000");

    const auto expected = std::make_shared<StoredTexture>("Expected", Page());
    // Page is given directly here, so reading this texture does not raise the counter, which
    // stands for the other page alone.
    expected->SetSource(&Page);
    expected->SetMayShrink(true);
    expected->ExpectLarge();
    small.Get<SpriteRenderer>().SetSprite(std::make_shared<Sprite>(expected));
    Draw();
    EXPECT_GE(Held("Expected"), 64u * 64 * 4) << "it will be shown large soon";
    EXPECT_EQ(readings, 0);
}

TEST_F(StoredTextureTest, WhatMayGoDoesSoUnseenAndComesBack) {
    Pass(0);
    page->SetMayGo(true);
    Pass(3);
    EXPECT_TRUE(page->IsThere()) << "it is seen";
    object->SetActive(false);
    Pass(3);
    EXPECT_FALSE(page->IsThere());
    EXPECT_EQ(Held("Page"), 0u);

    object->SetActive(true);
    Pass(0.5f);
    ExpectBothHalves(2); // whoever draws it has it back
    object->SetActive(false);
    Pass(3);
    // Nobody draws the page now; taking the permission back must be enough to bring it back within
    // one frame.
    page->SetMayGo(false);
    Pass(0);
    EXPECT_TRUE(page->IsThere());
    Pass(3);
    EXPECT_TRUE(page->IsThere());
}

TEST_F(StoredTextureTest, WhatCannotBeReadAgainStays) {
    // Without a source the pixels could not be had again, so neither permission may cost the page
    // its picture.
    page->SetSource(nullptr);
    page->SetMayShrink(true);
    page->SetMayGo(true);
    Show(0.25f);
    Pass(12);
    object->SetActive(false);
    Pass(12);
    object->SetActive(true);
    Draw();
    ExpectBothHalves(0.4f);
}

} // namespace
} // namespace Quillmont::Platform
