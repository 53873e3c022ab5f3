#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "core/audio/AudioController.h"
#include "core/scene/SceneExtensions.h"
#include "core/scheduler/Juggler.h"
#include "game/debug/SimulatedGame.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/GameUIController.h"
#include "game/ui/HudEconomyGame.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "game/ui/ending/LevelWinOverlay.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/crypto/Crypto.h"
#include "platform/draw/Canvas.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;
using Base::Bind;

namespace {

constexpr std::string_view MENU = R"({"rect": {"anchors": "center", "size": [700, 700]},
    "components": {"GridLayout": {"cellSize": [330, 110], "spacing": [20, 14], "align": [0.5, 0.5], "columns": 2}}})";

class Texts final : public Ui::IUiGame {
    std::string Text(std::string_view place) const override { return LocaleLibrary::TextAt(place); }
    void PlaySound(Component& owner, const std::string& clip, float volume) const override {
        Core::AudioController::PlayClip(owner, clip, volume);
    }
};

/// So many things, of every kind in turn.
Drops SomeReward(int things) {
    const DropItem all[] = {DropItem::Money(1, 250), DropItem::Money(2, 10),          DropItem::Boost(4, 2),
                            DropItem::Boost(2, 1),   DropItem::Boost(5, 1),           DropItem::UnlimitedBoost(3, 15),
                            DropItem::Lives(2),      DropItem::InfiniteLives(30),     DropItem::Boost(1, 3),
                            DropItem::Boost(6, 1),   DropItem::UnlimitedBoost(1, 60), DropItem::Boost(3, 2)};
    return Drops(Drops::Items(std::begin(all), std::begin(all) + things));
}

/// The HUD with a player of its own, who may be given things and made to pay.
class HudShow final : public Component {
    COMPONENT(HudShow)
public:
    void Open() {
        Core::ComponentUtility::FindOrCreateDontDestroyable<Core::Juggler>("Juggler");
        Core::Juggler::Execute();
        static const auto document =
            LibrariesData::TryParse(Crypto::Gunzip(Files::Read(Files::ShippedFolder() + "/Library_en.bin")));
        LibraryList::Instance().LoadData(*document);
        Ui::IUiGame::Set(std::make_shared<Texts>());
        IEconomyGame::Set(std::make_shared<HudEconomyGame>());
        Files::SetDataFolder(_ownFolder + "/gallery"); // nobody's game is touched
        Preferences::Reload();
        _game = std::make_unique<SimulatedGame>();
        _game->Start();

        UiRect& lower = AddLayer("UiLower");
        AddButtons(MakeFromText(lower, MENU));
        UiRect& pending = AddLayer("PendingWindows");
        _windows = std::make_unique<GameWindowManager>(AddLayer("Windows"), pending);
        UiRect& upper = AddLayer("UiUpper");
        _drops = std::make_unique<GameHudDropController>(upper);
        _prices = std::make_unique<GameHudPriceController>(upper);
        Camera& camera = *Canvas::RootOf(Owner())->GetCamera();
        _hud = std::make_unique<GameUIController>(camera, camera, camera, lower, upper);
        _hud->SwitchToMain(GameUIController::ScreenEnterType::Enter);
    }

private:
    UiRect& AddLayer(const char* name) {
        UiRect& layer = SceneObject::Create(name, &GetTransform()).GetRect();
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        return layer;
    }
    void AddButtons(SceneObject& menu) {
        for (const int things : {1, 3, 12}) {
            const std::string count = std::to_string(things);
            AddButton(menu, "Win " + count, [this, things] { Win(things, false); });
            AddButton(menu, "Unpack " + count, [this, things] { Win(things, true); });
        }
        AddButton(menu, "Fly", [this] {
            const Drops reward(Drops::Items{DropItem::Money(1, 60), DropItem::Money(2, 5), DropItem::Boost(4, 1)});
            const int id = Player::Get().Drop->ApplyAnimatedDrop(reward);
            _drops->ShowHudDrop(reward, {GetTransform().Position()}, id, {.countPerPart = 10}, nullptr);
        });
        AddButton(menu, "Pay", [this] {
            Price price;
            price.moneyPriceItems = {PriceItem::Money(1, 50)};
            if (!Player::Get().Price->CheckCanPayPrice(price)) return;
            const int id = Player::Get().Price->PayAnimatedPrice(price);
            _prices->ApplyHudPrice(price, GetTransform().Position(), id, {.countPerPart = 10}, nullptr);
        });
        AddButton(menu, "Level 20", [this] {
            Player& player = Player::Get();
            player.GetData().levels.currentLevelOrder = 20;
            player.GetData().winStreakData.currentWinStreakLevel = 3;
            player.Boosts->ChangeBoostData(BoostLibrary::ID_DOUBLE_BEE, 2, true);
            _hud->TryShowLevelStartWindow("HudPage", true, nullptr);
        });
        AddButton(menu, "Level won", [this] {
            LevelWinOverlay::Win win;
            win.gains.soft = 50;
            win.gains.hard = 12;
            win.gains.hub = 2;
            win.canShowAds = true;
            win.gains.Credit();
            _hud->ShowOverlay<LevelWinOverlay>(win, nullptr);
        });
        AddButton(menu, "No moves", &HudShow::AskAboutEnd);
        AddButton(menu, "Lives", [] {
            Player::Get().Lives->ChangeLiveDatas(-3, false);
            GameWindowManager::OpenLivesBuyWindow(nullptr, true);
        });
        AddButton(menu, "Sticker", [this] {
            _hud->ShowStickerOverlay(UIDrop::Data::CreateStickerData(MainPicture("icon-photo")), nullptr);
        });
        AddButton(menu, "Load", [this] {
            _hud->ShowSmthLoadingOverlay();
            Core::Juggler::Invoke(*this, 1.5f, Bind(this, [this] { _hud->HideSmthLoadingOverlay(nullptr); }));
        });
    }
    void AddButton(SceneObject& menu, const std::string& name, Base::Action<> action) {
        SceneObject& object = MakeFromText(menu.GetRect(), R"({"extends": "ButtonPurpleMedium"})");
        object.SetName(name);
        auto& button = object.Get<Ui::SimpleTextButton>();
        button.SetText(name);
        button.AddClickListener(Bind(this, [action](Ui::BaseButton&) { action(); }));
    }
    /// Whatever is answered, the window goes.
    static void AskAboutEnd() {
        Player::Get().Lives->ReserveLife();
        GameWindowManager::OpenOutOfTurnsWindow(
            2, [](const std::vector<int>&) { LevelEndWindow::CurrentInstance->CloseAsSoonAsPossible(); }, false);
    }
    void Win(int things, bool withPresent) {
        Reward reward{.drops = SomeReward(things), .title = withPresent ? "Chapter complete!" : ""};
        reward.showPresent = withPresent;
        _hud->ShowReward(std::move(reward));
    }

    void OnDestroyed() override {
        _hud.reset();
        _prices.reset();
        _drops.reset();
        _windows->Dispose();
        _game.reset();
        IEconomyGame::Set(nullptr);
        Ui::IUiGame::Set(nullptr);
        Files::SetDataFolder(_ownFolder);
        Preferences::Reload();
    }

    std::string _ownFolder = Files::DataFolder();
    M3::LevelImporterFactory _levelFiles{[](const std::string&) { return std::string(); }};
    std::unique_ptr<SimulatedGame> _game;
    std::unique_ptr<GameWindowManager> _windows;
    std::unique_ptr<GameHudDropController> _drops;
    std::unique_ptr<GameHudPriceController> _prices;
    std::unique_ptr<GameUIController> _hud;
};
DECLARE_COMPONENT(HudShow, Component) {}

} // namespace

/// What stands around the home, and how winning and paying looks.
void HudPage(const GalleryStage& stage) {
    stage.canvas.SetOffsetMin({}); // it needs the whole screen
    stage.canvas.Owner().Add<HudShow>().Open();
}

} // namespace Quillmont::App
