/*
 * Checks that a character is dressed rightly, goes to the right owner and answers every request,
 * whatever order her bundles come in. Wardrobe builds the libraries in memory, SlowGame queues
 * each bundle asked for until the test delivers it or lets it fail, and a Screen borrows a
 * character from NpcsStorage and notes when she is taken and returned. Tests ask for skins or
 * loans, deliver, and then look at the character's children and her parent. The last test mixes
 * all of it at random, seed by seed, and counts scene objects to see that none are left behind.
 */
#include "base/Random.h"
#include "base/Text.h"
#include "game/RegisterComponents.h"
#include "game/people/IPeopleGame.h"
#include "game/people/NpcsStorage.h"
#include "game/player/library/HomeLibraries.h"
#include "ui/UiFixture.h"
#include <set>

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Parts = NpcBodyPartLibrary;

/// Hazel's wardrobe as the game's library has it.
struct Wardrobe final : Core::BaseLibrariesData {
    // Each list has to be emplaced before anything is added to it, which is why the constructor
    // does so step by step.
    List<NpcLibItem> npc;
    List<NpcSkinLibItem> npcSkins;
    List<NpcBodyPartLibItem> npcBodyPart;
    List<Core::BundleLibItem> bundle;
    List<LocationLibItem> location;

    Wardrobe() {
        Member("npc", npc);
        Member("npcSkins", npcSkins);
        Member("npcBodyPart", npcBodyPart);
        Member("bundle", bundle);
        Member("location", location);
        for (auto* list : {&npcBodyPart}) list->emplace();
        // The names have to match those of the character's child objects, by which ExpectDressed
        // finds them.
        const std::pair<int, const char*> parts[] = {{Parts::TSHORT, "tshirt"},
                                                     {Parts::TROUSERS, "trousers"},
                                                     {Parts::DRESS, "dress"},
                                                     {Parts::SHOES, "shoes"},
                                                     {Parts::HAIR, "hair"},
                                                     {Parts::LIPS, "lips"},
                                                     {Parts::EARRINGS, "earrings"},
                                                     {Parts::NECKLACE, "necklace"},
                                                     {Parts::BRACELET, "bracelet"},
                                                     {Parts::COAT, "coat"},
                                                     {Parts::HAIR_COLOR, "hair_color"},
                                                     {Parts::EYESHADOW, "eyeshadow"},
                                                     {Parts::EXTRA1, "extra1"},
                                                     {Parts::BEARD, "beard"}};
        for (const auto& [id, name] : parts) {
            NpcBodyPartLibItem& part = npcBodyPart->emplace_back();
            part.id = id;
            part.name = name;
            // The conflict is written down on both sides, because SlowGame::SelectSkin looks only
            // at the list of the part being put on. Shirt and trousers do not rule each other out.
            if (id == Parts::DRESS) part.conflictsWith = {Parts::TSHORT, Parts::TROUSERS};
            if (id == Parts::TSHORT || id == Parts::TROUSERS) part.conflictsWith = {Parts::DRESS};
        }
        const std::pair<const char*, int> quests[] = {{"c1-shoes", Parts::SHOES},       {"c1-coat", Parts::COAT},
                                                      {"c1-scarf", Parts::EXTRA1},      {"c2-dress", Parts::DRESS},
                                                      {"c2-bracelet", Parts::BRACELET}, {"c3-shoes", Parts::SHOES},
                                                      {"c3-hair", Parts::HAIR},         {"c3-lips", Parts::LIPS}};
        npcSkins.emplace();
        bundle.emplace();
        AddPerson(1, "npc-hazel");
        AddPerson(2, "npc-rowan");
        for (const auto& [quest, part] : quests)
            for (int i = 1; i <= 3; ++i) {
                // Three skins for each of the eight pairs, each with its own bundle, such as
                // "skin-c1-shoes-1" for the first.
                const std::string name = Base::Format("{0}-{1}", quest, i);
                NpcSkinLibItem& skin = npcSkins->emplace_back();
                // The size is read after adding, so the ids run from 101 to 124 and stay clear of
                // the 900s below.
                skin.id = static_cast<int>(npcSkins->size()) + 100;
                skin.npc = 1;
                skin.npcBodyPart = part;
                skin.bundle = AddBundle("skin-" + name);
            }
        // A beard, which Hazel has no place for, and a dress whose bundle has none.
        for (const int part : {Parts::BEARD, Parts::DRESS}) {
            NpcSkinLibItem& skin = npcSkins->emplace_back();
            skin.id = 900 + part;
            skin.npcBodyPart = part;
            // The first bundle is Hazel's own, which has neither thing as a skin. These two stay
            // last in the list, as the random test leaves out the last two.
            skin.bundle = npc->front().bundle;
        }
        LocationLibItem& garden = location.emplace().emplace_back();
        // The one location, with person 2 as its own; the location test relies on both numbers.
        garden.id = 1;
        garden.npc = 2;
    }

private:
    int AddBundle(const std::string& title) {
        Core::BundleLibItem& item = bundle->emplace_back();
        item.id = static_cast<int>(bundle->size());
        item.title = title;
        // The count serves as the id, so the first bundle gets 1; this holds as long as nothing is
        // taken out of the list.
        return item.id;
    }
    void AddPerson(int id, const std::string& title) {
        // Only the first person makes the list; emplacing it again would throw away whoever was
        // added before.
        if (!npc) npc.emplace();
        NpcLibItem& person = npc->emplace_back();
        person.id = id;
        person.bundle = AddBundle(title);
    }
};

/// Hands bundles over when the test says so, in any order; some never come.
class SlowGame final : public IPeopleGame {
public:
    void LoadBundle(const Core::BundleLibItem& item, OnBundle done) override { waiting.emplace_back(item.title, done); }
    // Zero means that nothing is saved for this part, the same number WornSkin gives for the
    // default.
    int SelectedSkin(int npc, int bodyPart) const override {
        const auto found = saved.find({npc, bodyPart});
        return found == saved.end() ? 0 : found->second;
    }
    void SelectSkin(int npc, const NpcSkinLibItem& skin) override {
        // Saving a dress first forgets the shirt and the trousers, so the saved look never holds
        // two things that rule each other out.
        for (const int other : skin.NpcBodyPartLibItem()->conflictsWith) saved.erase({npc, other});
        saved[{npc, skin.npcBodyPart}] = skin.id;
    }
    bool IsQuestCompleted(int) const override { return false; }

    void Deliver(std::size_t index, bool comes = true) {
        // Copied out and erased before the callback runs, since that may ask for more bundles and
        // so change `waiting` under it.
        const auto [title, done] = waiting[index];
        waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(index));
        auto& bundle = bundles[title];
        // Each bundle is opened once and kept for later requests. One that failed to come leaves
        // an empty entry, so a later delivery can still open it.
        if (comes && !bundle) bundle = Bundle::Open(Files::ShippedFolder() + "/bundles/" + title + ".bundle");
        done(comes ? bundle : nullptr);
    }
    // Takes the oldest first and goes on until the queue is empty, so it also serves requests made
    // by the callbacks on the way.
    void DeliverAll() {
        while (!waiting.empty()) Deliver(0);
    }

    std::vector<std::pair<std::string, OnBundle>> waiting;
    std::map<std::string, std::shared_ptr<Bundle>> bundles;
    std::map<std::pair<int, int>, int> saved;
};

class Screen final : public IHandlingNpcOwner {
public:
    explicit Screen(UiRect& canvas) : place(&SceneObject::Create("Place", &canvas).GetTransform()) {}
    ~Screen() override {
        // The place may already have gone with the canvas, so the reference is asked first.
        if (place) place->Owner().Destroy();
    }
    void OnNpcTaken(int) override { ++taken; }
    void OnNpcReturned(int) override { ++returned; }

    Ref<Transform> place;
    // Empty until the storage hands it over through the callback in Borrow.
    NpcsStorage::HandlerRef handler;
    int taken = 0, returned = 0;
};

class CharacterTest : public Ui::FrameworkTest {
protected:
    static void SetUpTestSuite() {
        // The component types outlive a test suite, so they are registered only if no one has done
        // so before.
        if (!ComponentTypes::Find("SceneCharacter")) RegisterComponents();
    }
    CharacterTest() {
        for (Core::BaseLibrary* library :
             std::initializer_list<Core::BaseLibrary*>{&_bundles, &_people, &_parts, &_skins, &_places})
            library->Load(_wardrobe);
    }

    void Borrow(Screen& screen, int npc = 1, bool delayed = false) {
        // The callback keeps a reference to the screen, so the screen has to live until it has
        // been called.
        storage->GetSceneCharacter(
            npc, NpcsStorage::NpcType::Scene, *screen.place, screen,
            [&screen](NpcsStorage::HandlerRef handler) { screen.handler = handler; }, delayed);
    }
    // Delivers everything that waits, not only her own bundle, so call it before queueing loads
    // that a test wants to hold back.
    SceneCharacter& Hazel(Screen& screen) {
        Borrow(screen);
        people->DeliverAll();
        return *screen.handler->Character();
    }
    // Finds the skin by way of its bundle: "c2-dress" and 1 give "skin-c2-dress-1". The two odd
    // skins share Hazel's bundle and are fetched by id instead.
    const NpcSkinLibItem& Skin(const std::string& quest, int number) {
        const std::string title = Base::Format("skin-{0}-{1}", quest, number);
        return *_skins.GetItemByBundle(*_bundles.GetBundleByName(title));
    }
    static int CountObjects() {
        int count = 0;
        for (const auto& scene : Scenes::All())
            for (SceneObject* root : scene->Roots())
                root->Walk(true, [&count](const SceneObject&) { return ++count == 0; });
        return count;
    }

    /// One thing for each part of the body: what is worn, or else the default, unless something rules it out.
    void ExpectDressed(const SceneCharacter& character) {
        // All conflicts are gathered before any part is judged. With a dress on, shirt and
        // trousers are ruled out, so they must show no active child and the dress just one. Two
        // active children of one name would mean that the old thing was not put away.
        std::set<int> ruledOut;
        for (const NpcBodyPartLibItem& part : _parts.EnumerateItems())
            if (character.WornSkin(part.id)) ruledOut.insert(part.conflictsWith.begin(), part.conflictsWith.end());
        for (const NpcBodyPartLibItem& part : _parts.EnumerateItems()) {
            int seen = 0;
            for (const Transform* child : character.GetTransform().Children())
                if (child->Owner().Name() == part.name && child->Owner().IsActive()) ++seen;
            // A part without any child of its name, such as a beard on Hazel, is expected to show
            // nothing.
            const bool isThere = character.Owner().FindChild(part.name) && !ruledOut.contains(part.id);
            EXPECT_EQ(seen, isThere ? 1 : 0) << part.name << " " << character.WornSkin(part.id);
        }
    }

    Wardrobe _wardrobe;
    Core::BundleLibrary _bundles;
    NpcLibrary _people;
    NpcBodyPartLibrary _parts;
    NpcSkinLibrary _skins;
    LocationLibrary _places;
    std::unique_ptr<SlowGame> people = std::make_unique<SlowGame>();
    // Declared last and so destroyed first, while the game, the libraries and the wardrobe it may
    // use are still there.
    std::unique_ptr<NpcsStorage> storage = std::make_unique<NpcsStorage>();
};

TEST_F(CharacterTest, ADressTakesThePlaceOfShirtAndTrousersAndGivesItBack) {
    Screen screen(*canvas);
    SceneCharacter& hazel = Hazel(screen);
    int done = 0;
    hazel.TryOnSkin(Skin("c2-dress", 1), [&done] { ++done; });
    EXPECT_EQ(done, 0);
    people->DeliverAll();
    EXPECT_EQ(done, 1);
    ExpectDressed(hazel);
    EXPECT_FALSE(hazel.Owner().FindChild("tshirt")->IsActive());
    EXPECT_FALSE(hazel.IsChanged()) << "the saved look of that part is the default";
    // Nothing was saved, so going back to the saved look needs no bundle: the shirt must be there
    // at once, without a delivery.
    hazel.Reload(nullptr);
    EXPECT_TRUE(hazel.Owner().FindChild("tshirt")->IsActive());
    ExpectDressed(hazel);
}

TEST_F(CharacterTest, HeelsRaiseWhoeverWearsThem) {
    Screen screen(*canvas);
    SceneCharacter& hazel = Hazel(screen);
    EXPECT_EQ(hazel.ShoesHeight(), 0);
    hazel.TryOnSkin(Skin("c3-shoes", 1), nullptr);
    people->DeliverAll();
    EXPECT_NEAR(hazel.ShoesHeight(), 0.02f, 0.01f);
}

TEST_F(CharacterTest, WhoeverWaitsIsToldAlsoWhenNothingComes) {
    Screen screen(*canvas);
    SceneCharacter& hazel = Hazel(screen);
    int done = 0;
    const auto count = [&done] { ++done; };
    hazel.TryOnSkin(Skin("c1-shoes", 1), count);
    // The bundle fails to come; the caller must still be told, and the shoes stay at the default.
    people->Deliver(0, false);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(hazel.WornSkin(Parts::SHOES), 0);
    hazel.TryOnSkin(*_skins.GetItem(900 + Parts::BEARD), count); // she has no place for it
    hazel.TryOnSkin(*_skins.GetItem(900 + Parts::DRESS), count); // its bundle holds none
    people->DeliverAll();
    EXPECT_EQ(done, 3);
    // One fault for each of the two odd skins. The bundle that did not come leaves none, although
    // its callback ran as well.
    EXPECT_EQ(TakeFaults().size(), 2u);
    hazel.TryOnSkin(Skin("c1-shoes", 1), count);
    // She is gone before the shoes arrive, and yet the caller has to hear of it, which makes four.
    hazel.Owner().Destroy();
    people->DeliverAll();
    EXPECT_EQ(done, 4);
}

TEST_F(CharacterTest, AnEmotionEndsWhenTheNextBegins) {
    Screen screen(*canvas);
    SceneCharacter& hazel = Hazel(screen);
    std::string heard;
    hazel.PlayEmotion("cheer", "idle", false, [&heard] { heard += "cheer "; });
    hazel.PlayEmotion("sad", "", true, [&heard] { heard += "sad "; });
    // The first callback runs within the second call, with no frame in between; the second one
    // needs the frames below.
    EXPECT_EQ(heard, "cheer ");
    Frames(6);
    EXPECT_EQ(heard, "cheer sad ");
    EXPECT_EQ(hazel.Owner().Get<Figure>().Mood(), "sad");
}

TEST_F(CharacterTest, ThreeOwnersHaveHerInTurn) {
    Screen a(*canvas), b(*canvas), c(*canvas);
    for (Screen* screen : {&a, &b, &c}) Borrow(*screen);
    EXPECT_EQ(people->waiting.size(), 1u) << "one load serves them all";
    people->DeliverAll();
    const SceneCharacter& hazel = *a.handler->Character();
    // All three asked before she was loaded, and the last to ask has her.
    EXPECT_EQ(hazel.GetTransform().Parent(), c.place.TryGet());
    // The second owner gives up a turn it does not have at the moment, so she stays where she is.
    b.handler->Release();
    EXPECT_EQ(hazel.GetTransform().Parent(), c.place.TryGet());
    c.handler->Release();
    // Releasing twice must count once. She then passes over the second owner, who has already let
    // go, and returns to the first.
    c.handler->Release();
    EXPECT_EQ(hazel.GetTransform().Parent(), a.place.TryGet());
    EXPECT_EQ(a.taken, 1);
    EXPECT_EQ(a.returned, 1);
    a.handler->Release();
    // With no owner left she is put away, hidden and without a parent, but not destroyed, since
    // `hazel` is still read here.
    EXPECT_FALSE(hazel.Owner().IsActive());
    EXPECT_EQ(hazel.GetTransform().Parent(), nullptr);
}

TEST_F(CharacterTest, ALocationHasItsOwnPeopleAndNobodyElse) {
    Screen early(*canvas), late(*canvas);
    QuestChapterLibItem chapter;
    chapter.location = 1;
    chapter.guestCharacters = {{2, 5}};
    int loaded = 0;
    storage->LoadCurrentLocationCharacters(1, &chapter, [&loaded] { ++loaded; });
    // Asked for while his bundle is still on its way; the delivery below must serve this loan too.
    Borrow(late, 2);
    EXPECT_EQ(people->waiting.size(), 3u);
    people->DeliverAll();
    EXPECT_EQ(loaded, 1);
    ASSERT_TRUE(late.handler && late.handler->Character());
    storage->LoadCurrentLocationCharacters(7, nullptr, [&loaded] { ++loaded; });
    // Nothing has to be loaded for this place, so the callback comes within the call, without a
    // delivery.
    EXPECT_EQ(loaded, 2);
    EXPECT_FALSE(late.handler->Character()) << "that place is not his";
    // The handler outlives its character, and releasing it must still work.
    late.handler->Release();
    storage->UnloadCurrentLocationCharacters(1, &chapter); // not all of them are there
}

/// Try-ons, previews, loans and loads that come in any order, or not at all.
TEST_F(CharacterTest, WhateverHappensSheIsDressedAndWhereSheBelongs) {
    // Taken before the first character is made, to be compared after the last seed.
    const int before = CountObjects();
    for (int seed = 0; seed < 40; ++seed) {
        Base::Random random(static_cast<std::uint32_t>(seed));
        std::vector<std::unique_ptr<Screen>> screens, stack;
        Screen home(*canvas);
        Ref<SceneCharacter> hazel = &Hazel(home);
        // The front is whoever should have her now: new borrowers go in front, and `home` stays at
        // the back.
        std::vector<Screen*> owners{&home};
        // Every request that takes a callback raises the first, every answer the second. They must
        // meet in the end, also for requests that were overtaken or whose bundle never came.
        int asked = 0, answered = 0;
        const auto answer = [&answered] { ++answered; };
        for (int step = 0; step < 60; ++step) {
            const auto all = _skins.EnumerateItems();
            // Range leaves out its upper end, so the 26 skins give places 0 to 23 and the two odd
            // ones at the end are never drawn.
            const NpcSkinLibItem& skin =
                all[static_cast<std::size_t>(random.Range(0, static_cast<int>(all.size()) - 2))];
            switch (random.Range(0, 9)) {
            case 0:
            case 1:
                hazel->TryOnSkin(skin, answer), ++asked;
                break;
            case 2:
                hazel->SetSkin(skin, answer), ++asked;
                break;
            case 3:
                hazel->PreInstantiateSkin(skin, [&answered](SceneObject*) { ++answered; }), ++asked;
                break;
            case 4:
                // Takes no callback, so it is not counted as asked.
                hazel->DeleteTempSkins();
                break;
            case 5:
                hazel->Reload(answer), ++asked;
                break;
            case 6:
                hazel->ReloadDefault(answer), ++asked;
                break;
            case 7:
                screens.push_back(std::make_unique<Screen>(*canvas));
                Borrow(*screens.back());
                owners.insert(owners.begin(), screens.back().get());
                break;
            case 8:
                if (owners.size() > 1) {
                    // The last place is left out of the draw, so `home` is never released and she
                    // always has an owner. The one released may be the front or one further back,
                    // who is only waiting.
                    const int place = random.Range(0, static_cast<int>(owners.size()) - 1);
                    owners[static_cast<std::size_t>(place)]->handler->Release();
                    owners.erase(owners.begin() + place);
                }
                break;
            }
            // Goes on with a chance of two in three, picks any waiting bundle and lets one in
            // eight fail, so loads from several steps overlap and finish out of order.
            while (!people->waiting.empty() && random.Range(0, 3) > 0)
                people->Deliver(static_cast<std::size_t>(random.Range(0, static_cast<int>(people->waiting.size()))),
                                random.Range(0, 8) > 0);
            // Checked after each step, whatever is still loading: where she stands depends on the
            // loans alone.
            EXPECT_EQ(hazel->GetTransform().Parent(), owners.front()->place.TryGet());
            Frames(1, 0.02f);
        }
        people->DeliverAll();
        EXPECT_EQ(answered, asked) << "seed " << seed;
        hazel->DeleteTempSkins();
        ExpectDressed(*hazel);
        hazel->Reload(nullptr);
        // The saved skins may have to be loaded again, so the look is checked only after this.
        people->DeliverAll();
        ExpectDressed(*hazel);
        // After the reload nothing merely tried on may be left: each part wears what is saved, or
        // 0 for the default.
        for (const NpcBodyPartLibItem& part : _parts.EnumerateItems())
            EXPECT_EQ(hazel->WornSkin(part.id), people->SelectedSkin(1, part.id)) << part.name << ", seed " << seed;
        hazel = nullptr;
        // Cleared first so that the old storage is gone before the new one is made; assigning
        // directly would have both alive for a moment.
        storage = nullptr;
        storage = std::make_unique<NpcsStorage>();
        // The next seed starts from the default look; the opened bundles are kept, as they do not
        // change.
        people->saved.clear();
        TakeFaults();
    }
    // Gives destroyed objects a frame to go before they are counted.
    Frames(1);
    EXPECT_EQ(CountObjects(), before);
}

} // namespace
} // namespace Quillmont::Game
