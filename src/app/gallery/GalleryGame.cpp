#include "app/gallery/GalleryGame.h"
#include "app/ShippedLibrary.h"
#include "core/scene/SceneExtensions.h"
#include "core/scheduler/Juggler.h"
#include "game/debug/SimulatedGame.h"
#include "game/services/consent/ATTracking.h"
#include "game/ui/GameUIController.h"
#include "game/ui/HudEconomyGame.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/draw/Canvas.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;

GalleryGame::GalleryGame(UiRect& canvas) : lowerLayer(AddLayer(canvas, "UiLower")), _ownFolder(Files::DataFolder()) {
    Core::ComponentUtility::FindOrCreateDontDestroyable<Core::Juggler>("Juggler");
    Core::Juggler::Execute();
    ShowShippedTexts();
    IEconomyGame::Set(std::make_shared<HudEconomyGame>());
    ATTracking::Set(std::make_unique<ITrackingAuthorization>());
    Files::SetDataFolder(_ownFolder + "/gallery");
    Preferences::Reload();
    _game = std::make_unique<SimulatedGame>();
    _game->Start();

    UiRect& pending = AddLayer(canvas, "PendingWindows");
    windows = std::make_unique<GameWindowManager>(AddLayer(canvas, "Windows"), pending);
    UiRect& upper = AddLayer(canvas, "UiUpper");
    drops = std::make_unique<GameHudDropController>(upper);
    prices = std::make_unique<GameHudPriceController>(upper);
    Camera& camera = *Canvas::RootOf(canvas.Owner())->GetCamera();
    hud = std::make_unique<GameUIController>(camera, camera, camera, lowerLayer, upper);
}

GalleryGame::~GalleryGame() {
    hud.reset();
    prices.reset();
    drops.reset();
    windows->Dispose();
    _game.reset();
    ATTracking::Set(nullptr);
    IEconomyGame::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
    Files::SetDataFolder(_ownFolder);
    Preferences::Reload();
}

UiRect& GalleryGame::AddLayer(UiRect& canvas, const char* name) {
    UiRect& layer = SceneObject::Create(name, &canvas).GetRect();
    layer.SetAnchors({0, 0}, {1, 1});
    layer.SetSizeDelta({0, 0});
    return layer;
}

} // namespace Quillmont::App
