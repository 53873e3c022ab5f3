/*
 * Writes two small bundles to a temporary folder and checks how assets are found, shared,
 * prepared, unloaded and released. Templates in one bundle name sprites and templates of the
 * other, so tests that follow such references open both. Weak pointers show when an asset is
 * really gone, and files cut to nothing show whether something is read again. Loads in the
 * background need Settle, which alternates between the workers and the frames.
 */
#include "base/Random.h"
#include "platform/SceneFixture.h"
#include "platform/assets/Assets.h"
#include "platform/assets/DataAsset.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Material.h"
#include "platform/draw/RenderTexture.h"
#include "platform/draw/Sprite.h"
#include "platform/loop/Workers.h"
#include "platform/scene/FieldCodecs.h"
#include <fstream>

namespace Quillmont::Platform {
namespace {

namespace fs = std::filesystem;

class Shown final : public Component {
    COMPONENT(Shown)
public:
    std::shared_ptr<const Sprite> sprite;
    std::shared_ptr<const Template> other;
};
DECLARE_COMPONENT(Shown, Component) { type.Field("sprite", &Shown::sprite).Field("other", &Shown::other); }

std::span<const std::uint8_t> Bytes(std::string_view text) {
    // Only a view: the text has to outlive it, as the literals below do.
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

class BundleTests : public SceneTest {
protected:
    BundleTests() {
        ComponentTypes::Add(Shown::StaticType());
        fs::create_directories(folder);
        BundleWriter ui;
        Pixels page(4, 4);
        std::ranges::fill(page.bytes, 255);
        ui.Add("Ui-0.png", page.ToPng());
        // The set lists "coin-2" before "coin", so a set that was sorted by name would be noticed.
        ui.Add("Ui.atlas.json", Bytes(R"({"pixelsPerUnit": 100, "pages": ["Ui-0.png"], "sprites": {
            "coin": {"page": 0, "rect": [0, 0, 2, 2], "pivot": [0.5, 0.5]},
            "coin-2": {"page": 0, "rect": [2, 0, 2, 2], "pivot": [0.5, 0.5]}}, "sets": {"spin": ["coin-2", "coin"]}})"));
        ui.Add("views/Coin.template.json", Bytes(R"({"components": {"Shown": {"sprite": "coin"}}})"));
        ui.Write(folder / "Ui.bundle");
        BundleWriter game;
        game.Add("Prize.template.json",
                 Bytes(R"({"components": {"Shown": {"sprite": "coin", "other": "views/Coin"}}})"));
        // Refers to itself, a ring that no loading could finish.
        game.Add("Ring.template.json", Bytes(R"({"components": {"Shown": {"other": "Ring"}}})"));
        game.Add("Level.scene.json", Bytes(R"({"roots": [{"name": "A"}, {"name": "B"}]})"));
        game.Add("Step.2.json", Bytes("{}"));
        game.Add("Prices.json", Bytes(R"({"coin": 5})"));
        // The half pixel is meant to be there: a texture has whole pixels, and 960 is expected.
        game.Add("MaskRT.target.json", Bytes(R"({"size": [540, 960.5], "samples": 2})"));
        game.Add("Distort.material.json", Bytes(R"({"shader": "BackgroundMask", "_BackTex": "MaskRT"})"));
        game.Add("Mirror.template.json", Bytes(R"({"components": {"Camera": {"target": "MaskRT"}}})"));
        game.Write(folder / "Game.bundle");
    }
    ~BundleTests() override { fs::remove_all(folder); }

    /// Until the workers and what they posted are done.
    static void Settle() {
        // A frame runs what the workers posted, and that may give them new work, so one turn is
        // not enough. Chains longer than five turns would need more.
        for (int i = 0; i < 5; ++i) {
            Workers::Finish();
            Frames(1);
        }
    }

    // The process number keeps tests that run at the same time out of each other's files. It is
    // set before the constructor's body writes there.
    const fs::path folder = fs::temp_directory_path() / ("bundles-" + std::to_string(getpid()));
};

TEST_F(BundleTests, ReferencesReachOtherBundles) {
    const auto ui = Bundle::Open(folder / "Ui.bundle"), game = Bundle::Open(folder / "Game.bundle");
    // Asking a bundle looks only into that bundle, yet the references inside its templates reach
    // others that are open.
    EXPECT_EQ(game->Find<Sprite>("coin"), nullptr);
    auto& prize = game->Get<Template>("prize.json")->Instantiate<Shown>();
    EXPECT_EQ(prize.sprite, ui->Find<Sprite>("coin"));
    // The same object, not an equal one: case and ending lead to one shared sprite.
    EXPECT_EQ(prize.sprite, ui->Find<Sprite>("Coin.png"));
    EXPECT_EQ(prize.other->Name(), "Coin");
    for (const char* name : {"spin", "Spin.png"}) EXPECT_EQ(ui->FindSet(name).at(0)->Name(), "coin-2");
    // The name of a single sprite gives a set of one.
    EXPECT_EQ(ui->FindSet("coin").size(), 1u);
    EXPECT_EQ(Assets::Get<DataAsset>("Prices")->json["coin"].AsInt(), 5);
    // The name exists, but as data; a find of another kind does not return it.
    EXPECT_EQ(Assets::Find<Template>("Prices"), nullptr);
    EXPECT_EQ(Assets::Get<DataAsset>("step.2")->Name(), "Step.2");
    EXPECT_THROW(game->Find<Template>("Ring"), Base::Error);
}

TEST_F(BundleTests, WhatACameraDrawsIntoIsAlsoATexture) {
    ComponentTypes::Add(Camera::StaticType());
    const auto game = Bundle::Open(folder / "Game.bundle");
    const auto target = game->Get<RenderTexture>("MaskRT");
    EXPECT_EQ(target->Size(), Vec2(540, 960));
    EXPECT_EQ(target->Samples(), 2);
    // One object under both kinds, so what the camera draws is what the material shows.
    EXPECT_EQ(game->Find<Texture>("MaskRT"), target);
    EXPECT_EQ(game->Get<Material>("Distort")->GetTexture("_BackTex"), target);
    EXPECT_EQ(game->Get<Template>("Mirror")->Instantiate<Camera>().Target(), target);
}

TEST_F(BundleTests, UnloadingWithAndWithoutObjects) {
    for (const bool withObjects : {false, true}) {
        auto ui = Bundle::Open(folder / "Ui.bundle");
        // The instance belongs to the scene and keeps its sprite, so it can still be asked after
        // the bundle is gone.
        const auto& shown = ui->Get<Template>("Coin")->Instantiate<Shown>();
        ui->Unload(withObjects);
        EXPECT_EQ(ui->Find<Template>("Coin"), nullptr);
        EXPECT_TRUE(ui->FindSet("spin").empty());
        ui.reset();
        // Without the objects, what is in use stays whole. With them it is marked as unloaded
        // along with its texture, but the memory lives as long as somebody holds it.
        EXPECT_EQ(shown.sprite->IsUnloaded(), withObjects);
        EXPECT_EQ(shown.sprite->GetTexture()->IsUnloaded(), withObjects);
        EXPECT_EQ(shown.sprite->Name(), "coin");
    }
}

TEST_F(BundleTests, WhatOnlyUnusedAssetsUsedIsReleasedWithThem) {
    const auto ui = Bundle::Open(folder / "Ui.bundle"), game = Bundle::Open(folder / "Game.bundle");
    auto& prize = game->Get<Template>("Prize")->Instantiate<Shown>();
    // Weak, so that watching these does not itself keep them alive.
    const std::weak_ptr<const Template> coin = prize.other;
    const std::weak_ptr<const Texture> texture = prize.sprite->GetTexture();
    EXPECT_TRUE(Assets::ReleaseUnused()->IsDone());
    EXPECT_FALSE(coin.expired() || texture.expired());
    prize.Owner().Destroy();
    // Destroying takes effect with the frame; before it the component would still hold its
    // references.
    Frames(1);
    Assets::ReleaseUnused();
    // One call has to follow the whole chain over both bundles: the prize frees the coin's
    // template, the template its sprite and the sprite its texture.
    EXPECT_TRUE(coin.expired() && texture.expired());
}

TEST_F(BundleTests, WhatWasPreparedIsNotReadAgainUnlessItIsDropped) {
    const auto ui = Bundle::Open(folder / "Ui.bundle");
    const auto game = Bundle::Open(folder / "Game.bundle");
    for (const auto& bundle : {ui, game}) bundle->PrepareAll();
    Settle();
    // Drops the finished assets, so the find below has to build the template again from what was
    // prepared.
    Assets::ReleaseUnused();
    // With the files empty, anything that is still read from them fails.
    for (const char* file : {"Ui.bundle", "Game.bundle"}) fs::resize_file(folder / file, 0);
    EXPECT_TRUE(ui->Find<Template>("Coin"));
    game->DropPrepared();
    EXPECT_THROW(game->Find<DataAsset>("Prices"), Base::Error);
}

TEST_F(BundleTests, AsynchronousLoadsEndOnceOrNotAtAll) {
    const auto opening = Bundle::OpenAsync(folder / "Ui.bundle");
    Settle();
    // Takes the bundle out of the operation, so that only the variable here holds it.
    const auto ui = std::exchange(opening->result, nullptr);
    int ended = 0;
    const auto sprite = ui->FindAsync(EAssetKind::Sprite, "coin");
    const auto missing = ui->FindAsync(EAssetKind::Clip, "coin");
    const auto all = ui->LoadAll();
    for (const auto& operation : std::initializer_list<std::shared_ptr<AsyncOperation>>{sprite, missing, all})
        operation->WhenDone([&ended] { ++ended; });
    // There is no clip of that name, which is known at once without a worker, and WhenDone on a
    // finished operation calls right away. The other two wait.
    EXPECT_EQ(ended, 1);
    Settle();
    EXPECT_EQ(ended, 3);
    EXPECT_EQ(sprite->result, ui->Find<Sprite>("coin"));
    EXPECT_EQ(ui->Loaded(EAssetKind::Template).size(), 1u);

    const auto late = Bundle::Open(folder / "Game.bundle");
    late->LoadAll()->WhenDone([&ended] { ++ended; });
    // Unloaded before any frame could report the end, so the function must never be called and the
    // count stays at 3.
    late->Unload(true);
    Settle();
    EXPECT_EQ(ended, 3);
}

TEST_F(BundleTests, WhatWaitsForABundleMayCallItWhenItIsUnloaded) {
    const auto ui = Bundle::Open(folder / "Ui.bundle");
    const auto coin = ui->Get<Sprite>("coin");
    const std::weak_ptr<const Texture> page = coin->GetTexture();
    // Owns nothing: its deleter calls the bundle when the last copy goes. The bundle therefore has
    // to outlive it.
    std::shared_ptr<Bundle> loan(ui.get(), [](Bundle* bundle) { bundle->ReleaseUnused(); });
    // Moved into the waiting function, so dropping that function during the unloading calls back
    // into a bundle that is half cleared.
    ui->FindAsync(EAssetKind::Template, "Coin")->WhenDone([loan = std::move(loan)] {});
    ui->Unload(false);
    EXPECT_FALSE(page.expired()) << "the coin is still shown";
}

TEST_F(BundleTests, DamagedFilesAreRefusedAndNeverReadPastTheirEnd) {
    std::ifstream in(folder / "Ui.bundle", std::ios::binary);
    const std::string sound(std::istreambuf_iterator<char>(in), {});
    Base::Random random(3);
    int refused = 0;
    for (int round = 0; round < 400; ++round) {
        std::string broken = sound;
        // Every fourth round cuts the file short, down to nothing at the least; the others flip a
        // single bit.
        if (round % 4 == 0) broken.resize(random.Next() % sound.size());
        else broken[random.Next() % broken.size()] ^= static_cast<char>(1 << random.Range(0, 8));
        // The stream is a temporary and closes at the end of this statement, so the file is
        // complete before it is opened.
        std::ofstream(folder / "Broken.bundle", std::ios::binary) << broken;
        try {
            const auto bundle = Bundle::Open(folder / "Broken.bundle");
            // Opening may not touch the damaged part, so the contents are asked for too. An
            // exception of another type would fail the test.
            bundle->Find<Sprite>("coin");
            bundle->Find<Template>("Coin");
        } catch (const Base::Error&) {
            ++refused;
        }
    }
    EXPECT_GE(refused, 390); // a few bits of the compressed form mean nothing; the checks hold for what they unpack to
}

TEST_F(BundleTests, ScenesAreLoadedByTheirName) {
    const auto game = Bundle::Open(folder / "Game.bundle");
    const auto loading = Scenes::LoadAdditive("Level");
    EXPECT_FALSE(Scenes::IsLoaded("Level"));
    Settle();
    EXPECT_TRUE(loading->IsDone() && Scenes::IsLoaded("Level"));
    EXPECT_EQ(Scenes::Find("Level")->Roots().size(), 2u);
    Transform& freed = SceneObject::Create("C", &Scenes::FindObject("B")->GetTransform()).GetTransform();
    // Without a parent it becomes a root, placed last, of the scene in which its parent stood.
    freed.SetParent(nullptr);
    EXPECT_EQ(Scenes::Find("Level")->Roots().back(), &freed.Owner()); // it stays in its scene
    // Takes the object out of its scene, which is why the unloading below passes it by.
    Scenes::KeepForever(*Scenes::FindObject("A"));
    Scenes::Unload("Level");
    EXPECT_FALSE(Scenes::IsLoaded("Level"));
    EXPECT_TRUE(Scenes::FindObject("A"));
    EXPECT_FALSE(Scenes::FindObject("B") || Scenes::FindObject("C"));
    // An unknown scene does not throw; the operation itself carries the fault, and without waiting
    // for a frame.
    EXPECT_FALSE(Scenes::LoadAdditive("Nowhere")->Fault().empty());
}

} // namespace
} // namespace Quillmont::Platform
