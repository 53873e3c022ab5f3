/*
 * Plays one special offer, a sofa skin sold together with gems, from the opening of its window to
 * its end, and counts how often whoever opened it is called back. The fixture puts its own answers
 * behind the static interfaces, loads a small library and starts a fresh player with the offer
 * ready. Its showroom keeps the callbacks it is handed, so the test decides when a preview or the
 * showing of the new decor is over. Begin has to run before Open, and Open before any tap, because
 * `ends`, `gems` and `window` are shared by all the steps.
 */
#include "game/meta/home/FeatureBundles.h"
#include "game/meta/home/IShowroom.h"
#include "game/player/economy/DecorController.h"
#include "game/player/offers/SinglePackOffers.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// The small story with a sofa and a dress, each on offer with some gems.
std::string Shop() {
    // The entries hang together by id: bank item 5 drops skin 35, which belongs to decor 3 in room
    // 1 and has bundle 2, and its targeting names the same skin. The 400 in its first drop is the
    // gain that Buy and the bought roads check.
    constexpr const char* MORE = R"({
        "bundle":[{"id":1,"title":"offer-roses"},{"id":2,"title":"decor-sofa-5"}],
        "location":[{"id":1}],"room":[{"id":1,"location":1}],"decor":[{"id":3,"scenePath":"Rooms/House_1/Decor/Sofa","room":1}],
        "decorSkins":[{"id":35,"decorId":3,"systemId":"Var_5","bundleId":2}],
        "bankType":[{"id":26}],
        "bank":[{"id":5,"type":26,"bundle":1,"usdPrice":5,"duration":90000,"cdShop":90000,"discount":40,
            "targeting":[{"data":{"decorSkin":35}}],
            "textLocales":["Roses","A sofa","%","Look"],"firstColor":"#ffffff","secondColor":"#ffffff",
            "drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":400}]}},{"id":5,"data":{"decorSkin":[{"decor":35}]}}]}]})";
    Base::Json shop = Base::Json::Parse(SMALL_STORY);
    const Base::Json more = Base::Json::Parse(MORE);
    for (const auto& [name, library] : more.Members()) shop.Set(name, library);
    shop.Set("control",
             Base::Json::Parse(R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},"maxSlotsOffer":3}})"));
    return shop.Write();
}

/// Takes nobody anywhere, until the test says so.
class QuietShowroom final : public IShowroom {
public:
    // Empty until a preview or a showing is asked for, so a test can wait for them to be filled.
    // Whoever calls one empties it first, or the next wait would end at once on the old one.
    Base::Action<> onReturn, onShown;
    void PreviewDecors(std::shared_ptr<const struct PreviewDecors>, Done done) override { onReturn = std::move(done); }
    void ShowNewDecor(const DecorSkinLibItem&, Done done) override { onShown = std::move(done); }
};

/// Everything looks like a present.
class Presents final : public IBundlePictures {
    // Answers within the call, so no picture keeps the offer waiting.
    void LoadSprite(const Core::BundleLibItem&, const std::string&, OnSprite onDone) override {
        onDone(Assets::Find<Sprite>("icon-gift"));
    }
};

class InARoom final : public IOfferGame {
    bool HasPlace() const override { return true; }
};

} // namespace

class RoomOfferTest : public HudTest {
protected:
    // Begin comes last because it starts the offers, which should already find these interfaces.
    // `showroom` can be handed over here since member initialisers run before this body.
    RoomOfferTest() {
        IBundles::Set(std::make_shared<FeatureBundles>());
        IOfferGame::Set(std::make_shared<InARoom>());
        IShowroom::Set(showroom);
        Begin();
    }
    // The interfaces are static and would outlive the fixture, so each is taken back, and the
    // connection is no longer forced.
    ~RoomOfferTest() override {
        Reachability::SetForced(std::nullopt);
        IShowroom::Set(nullptr);
        IOfferGame::Set(nullptr);
        IBundles::Set(nullptr);
    }

    /// A new player, to whom it is offered.
    void Begin() {
        // The road without a connection leaves it forced to None, so each start has to set it
        // again.
        Reachability::SetForced(EReachability::Local);
        libraries.Load(Shop());
        // Fresh data wipes what an earlier road bought; otherwise the sofa would still be owned
        // and the offer would not come back.
        player->SetData(Save::PlayerData());
        player->SpecialOffers->DebugStart();
        ends = 0;
        // A failed ASSERT leaves only Begin, not the test that called it, and `gems` then keeps
        // its old value.
        ASSERT_TRUE(WaitFor([this] { return Offer().IsReadyToShow(); }));
        gems = player->Money->GetHardCount();
    }
    BaseSpecialOfferController& Offer() const {
        return *player->SpecialOffers->GetOffer(BankType::DecorSkinConversion);
    }
    void Open() {
        window = OpenDecorSkinConversionSpecialOfferWindow(Bind(this, [this] { ++ends; }), false);
        Run(2);
    }
    void Tap(const char* button) { HudTest::Tap(*window->Owner().FindDescendant(button)); }
    void Buy() {
        // The two taps come with no frame between them, and the gain must still be 400, not 800:
        // one purchase, however hasty the finger.
        Tap("Buy");
        Tap("Buy");
        EXPECT_EQ(Gained(), 400) << "it is the player's before it flies";
        Run(1);
        // Closes reward overlays, one look each half second, until the showroom is asked to show
        // the sofa. Thirty rounds bound the wait to 15 seconds.
        for (int i = 0; i < 30 && !showroom->onShown; ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.5f);
        }
        EXPECT_EQ(ends, 0) << "not before it stands in the room";
        std::exchange(showroom->onShown, nullptr)();
        Run(1);
    }
    void Preview() {
        Tap("Look");
        ASSERT_TRUE(WaitFor([this] { return !!showroom->onReturn; }));
        EXPECT_EQ(ends, 0);
    }
    void ComeBack() {
        std::exchange(showroom->onReturn, nullptr)();
        Run(2);
    }
    int Gained() const { return player->Money->GetHardCount() - gems; }

    Presents pictures;
    std::shared_ptr<QuietShowroom> showroom = std::make_shared<QuietShowroom>();
    Ref<Ui::Window> window;
    int ends = 0, gems = 0;
};

TEST_F(RoomOfferTest, WhicheverWayItEndsWhoeverOpenedItHearsOnce) {
    struct Road {
        const char* name;
        std::function<void()> walk;
        // Roads that buy nothing leave this out and so expect no gems.
        int gained = 0;
    };
    const Road roads[] = {
        {"closed", [this] { Tap("Close"); }},
        {"bought", [this] { Buy(); }, 400},
        {"without a connection",
         [this] {
             Reachability::SetForced(EReachability::None);
             Tap("Buy");
             Run(1);
             // The failed purchase must leave the window standing, so this road closes it by
             // itself to reach its one ending.
             EXPECT_EQ(window->State(), Ui::BaseWindow::WindowState::Open);
             windows->CloseAllWindows(false);
         }},
        {"looked at",
         [this] {
             Preview();
             ComeBack();
             EXPECT_TRUE(windows->HasOpenedWindows());
             Tap("Close");
         }},
        {"looked at twice, then bought",
         [this] {
             for (int i = 0; i < 2; ++i) {
                 Preview();
                 ComeBack();
             }
             Buy();
         },
         400},
        {"gone while it was looked at",
         [this] {
             Preview();
             Offer().ForceDeactivation();
             // The offer went while its window was away for the preview, so coming back must end
             // it without leaving a window open.
             ComeBack();
         }},
        {"gone while it was open", [this] { Offer().ForceDeactivation(); }},
        {"gone before",
         [this] {
             Tap("Close");
             Run(2);
             // The first opening has had its ending; zeroing the count means that the one expected
             // below can come only from opening an offer that is already gone.
             ends = 0;
             Offer().ForceDeactivation();
             Open();
         }},
    };
    for (const Road& road : roads) {
        SCOPED_TRACE(road.name);
        Begin();
        Open();
        road.walk();
        Run(3);
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(Gained(), road.gained);
        // The skin and the gems go together: a road either gains both or neither.
        EXPECT_EQ(DecorSkinLibrary::Get().GetItem(35)->IsOwned(), road.gained > 0);
        EXPECT_FALSE(windows->HasOpenedWindows());
    }
}

/// No real money for what stands in the room already.
TEST_F(RoomOfferTest, WhoGetsTheThingElsewhereIsOfferedItNoMore) {
    Open();
    // The same sofa and skin as in the library, 3 and 35, but given past the offer while its
    // window is open.
    player->Decor->AddSkin("Rooms/House_1/Decor/Sofa", "Var_5");
    Run(3);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(windows->HasOpenedWindows());
    player->ForcedSave();
    // The same call makes the offer ready in Begin; here the skin is owned, so it must stay
    // inactive.
    player->SpecialOffers->DebugStart();
    EXPECT_FALSE(Offer().IsActive());
}

} // namespace Quillmont::Game
