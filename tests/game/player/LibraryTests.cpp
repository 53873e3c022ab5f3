/*
 * Checks how a JSON document becomes the libraries of the game: it is parsed into LibrariesData,
 * judged by LibraryList and then served by classes such as LevelLibrary or NpcSkinLibrary. Most
 * tests load a small document, ask the libraries about it and compare the answers, and some also
 * compare the errors left in the log. That log is shared, so a test has to take the faults right
 * after the step it means to judge.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/Needs.h"

using namespace Quillmont;
using namespace Quillmont::Game;

TEST(LibraryListTest, ADocumentIsWrittenBackAsItWas) {
    // The input goes through the parser once before anything is compared, because writing adds
    // what the input left out. Only this full form can be expected to come back unchanged.
    const std::string text = Base::ToJson(
        *LibrariesData::TryParse(DocumentText(R"({"version":"try","level":[{"id":7,"order":3,"file":"a","hardness":2,
        "complexity":[{"logName":"x","targeting":[{"data":{"level":{"min":1,"max":5}}}],"colors":[{"color":2,"value":0.1}]}]}],
        "control":{"client":{"lastLevel":40,"lives":{"max":5}}},"locale":{"windows":{"rate":{"support":{"title":"Hello"}}}},
        "event":[{"id":1,"event":{"type":"gacha"}}],"abTrack":"b","somethingNew":1})")));
    EXPECT_EQ(Base::ToJson(*LibrariesData::TryParse(text)), text);
    const Base::Json json = Base::Json::Parse(text);
    EXPECT_EQ(json.Members().size(), 45u); // 40 libraries, and what tells of the document itself
    EXPECT_EQ(json["level"][0]["complexity"][0]["targeting"][0]["data"]["level"]["max"], Base::Json(5));
    // The input sets two things for the client, lastLevel and lives. The rest of the 120 are
    // written with their defaults, as is the event's iteration of -1 below.
    EXPECT_EQ(json["control"]["client"].Members().size(), 120u);
    EXPECT_EQ(json["locale"]["windows"]["rate"]["support"]["title"].AsText(), "Hello");
    EXPECT_EQ(json["event"][0]["event"]["iteration"], Base::Json(-1));
}

TEST(LibraryListTest, TextsAreFoundByTheirPlace) {
    // Asking for a text before any library is loaded gives an empty string and no error.
    EXPECT_EQ(LocaleLibrary::Text("windows.lives.title"), "");
    LoadedLibraries libraries(R"({"locale":{"windows":{"lives":{"title":"Lives"}}}})");
    EXPECT_EQ(LocaleLibrary::Text("windows.lives.title"), "Lives");
    EXPECT_EQ(LocaleLibrary::Text("shared.sale"), "");
    // This path ends at a group and not at a text, and gets the same empty string as an unknown
    // one.
    EXPECT_EQ(LocaleLibrary::Text("windows.lives"), "");
}

class LibraryItemTest : public PlayerTest {
protected:
    std::vector<std::string> Faults() {
        std::vector<std::string> faults = TakeFaults();
        // Cuts everything through the first "] ", which each message has to contain, so that the
        // rest can be compared word for word.
        for (std::string& fault : faults) fault.erase(0, fault.find("] ") + 2); // the time
        return faults;
    }
    /// The errors that a document from the server is refused with; none when it is taken.
    std::vector<std::string> Refusals(const std::string& libraries) {
        // The text has to parse, since the result is used at once; only its content is on trial
        // here.
        const auto document = LibrariesData::TryParse(DocumentText(libraries));
        const bool isValid = LibraryList::Instance().IsDataValid(*document);
        std::vector<std::string> faults = Faults();
        // The verdict and the log have to agree: a refusal without an error, or an error without a
        // refusal, fails the test.
        EXPECT_EQ(isValid, faults.empty()) << libraries;
        return faults;
    }
};

TEST_F(LibraryItemTest, DocumentsFromTheServerAreChecked) {
    using Texts = std::vector<std::string>;
    const std::string decorDrop = R"([{"id":5,"data":{"decorSkin":[{"decor":1}]}}])";
    // Hardness 10 passes while 4 is refused below, so the known values are not one unbroken range.
    EXPECT_EQ(Refusals(R"({"level":[{"id":1,"file":"a","hardness":10}]})"), Texts());
    EXPECT_EQ(Refusals(R"({"level":[{"id":7,"hardness":1}]})"), Texts{"Уровень id7 - нет файла!"});
    EXPECT_EQ(Refusals(R"({"level":[{"id":7,"file":"a","hardness":4}]})"),
              Texts{"Уровень id7 - неизвестная сложность 4!"});
    EXPECT_EQ(Refusals(R"({"eventLevel":[{"id":7,"hardness":1}]})"), Texts{"Ивентовый уровень id7 - нет файла!"});
    EXPECT_EQ(Refusals(R"({"bank":[{"id":3,"identificator":"x","type":17,"drop":)" + decorDrop + "}]}"), Texts());
    EXPECT_EQ(Refusals(R"({"bank":[{"id":3,"identificator":"x","type":17,"drop":[{"id":1}]}]})"),
              Texts{"Банк id: 3. Нет скина декора в дропе!"});
    // One item can bring several errors, in this order. An empty drop is reported as empty,
    // without the error about a missing decor skin.
    EXPECT_EQ(Refusals(R"({"bank":[{"id":3,"type":17}]})"),
              (Texts{"Банк id: 3. Идентификатор не заполнен!", "Банк id: 3. Дроп не заполнен!"}));
    // Decors 2 and 3 have no scenePath, and two missing paths do not count as duplicates. The
    // message names the later item first.
    EXPECT_EQ(Refusals(R"({"decor":[{"id":1,"scenePath":"a"},{"id":2},{"id":3},{"id":4,"scenePath":"a"}]})"),
              Texts{"Дублируется scenePath в decorId=4 и decorId=1"});
    EXPECT_EQ(Refusals(R"({"npc":[{"id":1,"scenePath":"a"},{"id":2,"scenePath":"a"}]})"),
              Texts{"Дублируется scenePath в npcId=2 и npcId=1"});
    // One empty text is enough to refuse the dialog, even beside a filled one.
    EXPECT_EQ(Refusals(R"({"dialog":[{"id":9,"phrases":[{"text":["Hello",""]}]}]})"),
              Texts{"Диалог id: 9 - пустая фраза!"});
}

TEST_F(LibraryItemTest, LevelsAreFoundByTheirOrder) {
    Load(R"({"level":[{"id":1,"order":0,"hardness":3},{"id":2,"order":3,"hardness":10},{"id":3,"order":1,"hardness":1},
        {"id":4,"order":100000,"hardness":1},{"id":5,"order":-1,"hardness":1},{"id":6,"order":1,"hardness":2,"complexity":[{},{"logName":"easy"},{}]}]})");
    LevelLibrary& levels = LevelLibrary::Get();
    // The place in the list is the order. Levels 3 and 6 both have order 1 and the later one wins;
    // nobody has order 2, which leaves a null there, so callers must expect nulls.
    EXPECT_EQ(levels.LevelsByOrder(), (std::vector{levels.GetItem(1), levels.GetItem(6),
                                                   static_cast<LevelLibItem*>(nullptr), levels.GetItem(2)}));
    // An order that is negative or far too large is told in the log and left out, or 100000 would
    // stretch the list to that length.
    EXPECT_EQ(Faults(), (std::vector<std::string>{"invalid level order: 100000", "invalid level order: -1"}));
    EXPECT_EQ(levels.GetItem(1)->Difficulty(), LevelDifficulty::Easy);
    EXPECT_EQ(levels.GetItem(2)->Difficulty(), LevelDifficulty::Bonus);
    const LevelLibItem& level = *levels.GetItem(6);
    // The first has a logName, "easy"; the second has none and is called after its index, 2.
    EXPECT_EQ(level.GetComplexityName(level.complexity[1]) + level.GetComplexityName(level.complexity[2]),
              "easyindex2");
    Load(R"({"level":[{"id":8,"order":0,"hardness":3}]})");
    // The list has to be built anew after each load. A kept one would still have four places and
    // point to items of the earlier document.
    EXPECT_EQ(levels.LevelsByOrder(), std::vector{levels.GetItem(8)});
}

TEST_F(LibraryItemTest, ASingleBoostCostsItsShareOfThePack) {
    Load(R"({"market":[{"id":1,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":30}]}}],
        "drop":[{"id":2,"data":{"boost":[{"boostID":4,"count":4},{"boostID":5,"count":3},{"boostID":6,"count":0}]}}]}]})");
    const auto price = [](int boostId) { return MarketLibrary::Get().GetBoostHardPrice(boostId); };
    // The price of the whole pack is divided by the count of that boost alone and rounded down: 30
    // / 4 = 7.5 gives 7, and 30 / 3 gives 10. A count of 0 must not be divided by and gives 0, as
    // does boost 7, which no pack has.
    EXPECT_EQ((std::vector{price(4), price(5), price(6), price(7)}), (std::vector{7, 10, 0, 0}));
}

TEST_F(LibraryItemTest, LessonsFollowEachOther) {
    Load(R"({"tutorialStep":[{"id":1,"trigger":{"typeId":2,"params":"5"}},
        {"id":3,"trigger":{"typeId":1,"params":"2"},"object":{"typeId":2,"params":"3"}},
        {"id":2,"trigger":{"typeId":1,"params":"1"}}, {"id":10,"trigger":{"typeId":2,"params":"8"}},
        {"id":11,"trigger":{"typeId":1,"params":"10"}}, {"id":10,"trigger":{"typeId":1,"params":"11"}}]})");
    TutorialStepLibrary& steps = TutorialStepLibrary::Get();
    // Step 1 starts at level 5, step 2 follows 1 and step 3 follows 2. Step 3 stands before step 2
    // in the document, so the search goes by the triggers and not by position.
    EXPECT_EQ(steps.HasBoostTutorialForUsualLevel(5), 3);
    EXPECT_EQ(steps.HasBoostTutorialForUsualLevel(6), std::nullopt);
    // Step 10 leads to 11, and 11 to the second step 10, which leads to 11 again. The search has
    // to notice the circle and throw, or it would never end.
    EXPECT_THROW(steps.HasBoostTutorialForUsualLevel(8), Base::Error); // round and round
}

TEST_F(LibraryItemTest, SkinsAreOfferedToThoseWhoLackThem) {
    Load(R"({"decor":[{"id":1,"scenePath":"Hall/Sofa"},{"id":2,"scenePath":"hall/sofa"}],
        "decorSkins":[{"id":1,"decorId":1,"systemId":"Var_1","paidSettings":{"isPaid":true,"paidData":{"paidMethod":{"type":"ads"}}}},
            {"id":2,"decorId":1,"systemId":"Var_2","defaultDecor":true}],
        "npc":[{"id":1},{"id":2}],
        "npcSkins":[{"id":9,"npc":1,"npcBodyPart":5,"defaultSkin":true},{"id":3,"npc":0,"npcBodyPart":5},
            {"id":4,"npc":2,"npcBodyPart":5,"paidSettings":{"isPaid":true,"paidData":{"targeting":[{"data":{"chapter":99}}],"paidMethod":{"type":"coins"}}}}]})");
    LoadPlayer();
    DecorController decor;
    NpcController npc;
    decor.ReloadData(player->GetData());
    npc.ReloadData(player->GetData());
    // The skins below are asked through the libraries, but what is owned changes through these two
    // controllers, so the player must know them first.
    player->Decor = &decor;
    player->Npc = &npc;

    const DecorSkinLibItem& sofa = *DecorSkinLibrary::Get().GetItem(1, "VAR_1");
    // Scene paths are compared without regard to case. Both decors therefore claim one path, and
    // the first keeps it.
    EXPECT_EQ(DecorLibrary::Get().GetItemByScenePath("HALL/sofa")->id, 1);
    EXPECT_EQ(TakeFaults().size(), 1u); // the second sofa stands in the same place
    EXPECT_TRUE(sofa.IsAvailableAds() && !sofa.IsAvailablePaidNotAds());
    EXPECT_FALSE(DecorSkinLibrary::Get().GetItem(2)->IsAvailablePaid());
    decor.AddSkin("Hall/Sofa", "Var_1");
    // Once owned, the skin is no longer offered, though its paidSettings are the same as before.
    EXPECT_TRUE(sofa.IsOwned() && !sofa.IsAvailableAds());

    const auto hair = NpcSkinLibrary::Get().EnumerateItemsForNpcAndBodyPart(1, NpcBodyPartLibrary::HAIR);
    ASSERT_EQ(hair.size(), 2u);
    // Skin 3 has npc 0 and is listed for npc 1 too, while skin 4 belongs to npc 2 and is left out.
    // Sorted by id this gives 3 * 10 + 9 = 39.
    EXPECT_EQ(hair[0]->id * 10 + hair[1]->id, 39); // by their ids
    // Being the default does not make a skin owned; it has to be added like any other.
    EXPECT_TRUE(hair[1]->IsDefault() && !hair[1]->IsOwned());
    EXPECT_FALSE(NpcSkinLibrary::Get().GetItem(4)->IsAvailablePaid()); // meant for others
    EXPECT_FALSE(hair[0]->IsOwned());
    // Npc 2 gets skin 3, and the skin then counts as owned in the list that was asked for npc 1.
    npc.AddSkin(2, 3); // it fits anybody
    EXPECT_TRUE(hair[0]->IsOwned());
    EXPECT_EQ(NpcBodyPartLibrary::GetDressingType(NpcBodyPartLibrary::EXTRA1), DressingType::Wardrobe);
    EXPECT_THROW(NpcBodyPartLibrary::GetDressingType(20), Base::Error);
}

TEST_F(LibraryItemTest, PicturesOfSkinsComeFromTheirBundles) {
    // Writes down each request and answers it at once with no picture. The object is handed to
    // nobody: that it exists is enough for the requests to reach it, so it has to live as long as
    // the calls below.
    struct Pictures final : IBundlePictures {
        void LoadSprite(const Core::BundleLibItem& bundle, const std::string& name, OnSprite onDone) override {
            asked += std::to_string(bundle.id) + ":" + name + " ";
            onDone(nullptr);
        }
        std::string asked;
    } pictures;
    Load(
        R"({"bundle":[{"id":5}],"decor":[{"id":1,"scenePath":"Hall/Sofa"}],"decorSkins":[{"id":1,"decorId":1,"systemId":"Var_1","bundleId":5}],
        "npcSkins":[{"id":1,"bundle":5},{"id":2}]})");
    int answers = 0;
    const OnSprite count = [&](const auto&) { ++answers; };
    const DecorLibItem& sofa = *DecorLibrary::Get().GetItem(1);
    sofa.GetSpriteForPreview("Var_1", ESpriteType::Card, count, true);
    sofa.GetSpriteForPreview("Var_7", ESpriteType::Card, count);
    NpcSkinLibrary::Get().GetItem(1)->GetSpriteForPreview("hair", ESpriteType::Preview, count);
    NpcSkinLibrary::Get().GetItem(2)->GetSpriteForPreview("hair", ESpriteType::Preview, count);
    // Two of the four requests get as far as a bundle. A decor's picture is named by its scene
    // path and skin, an npc's by the given name alone, each with the type as its ending.
    EXPECT_EQ(pictures.asked, "5:Assets/Artdes/Hall/Sofa/Var_1_card.png 5:hair_preview.png ");
    // Whoever asks is answered once in each case, also when there is no skin or no bundle;
    // otherwise a caller would wait forever.
    EXPECT_EQ(answers, 4);
    EXPECT_EQ(Faults(), (std::vector<std::string>{"Для декора id=1 нет скина Var_7",
                                                  "No bundle found for object with systemId: Var_7",
                                                  "нет картинки hair_preview.png для скина id 1, id бандла 5",
                                                  "No bundle found for npcSkinLibItem 2"}));
}

TEST(NeedsTest, OnlyTheChainsOfQuestsAreAskedFor) {
    const auto needs = Base::FromJson<std::vector<NeedData>>(
        R"([{"_id": 2, "data": {"questChain": [{"index": 9}]}}, {"_id": 1, "data": {"questChain": [{"index": 4}, {"index": 5}]}}])");
    // Both needs hold quest chains, but only those of _id 1 are collected, so 9 is missing.
    EXPECT_EQ(Needs(needs).questChainIDs, (std::vector{4, 5}));
    EXPECT_TRUE(Needs({}).IsEmptyNeeds());
}
