/*
 * Plays a runner scene in a cycle: Begin hooks up the presenters and loads the scene, and OnEnded
 * prints the result, unloads the scene and has Begin called again. The presenters report through
 * static callbacks, so one show at a time can listen to them.
 */
#include "app/RunShow.h"
#include "app/ShippedLibrary.h"
#include "core/scheduler/Juggler.h"
#include "game/runner/Presenters.h"
#include "platform/files/Files.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"
#include "ui/framework/IUiGame.h"
#include <cstdio>

namespace Quillmont::App {

using namespace Platform;
using Runner::GameOverScreenPresenter;
using Runner::GameScreenPresenter;

namespace {

std::string BundleOfRuns() { return Files::ShippedFolder() + "/bundles/runner-scenes.bundle"; }

} // namespace

bool RunShow::Exists(const std::string& scene) {
    // The file is looked for first, so that a bundle that is not there gives false and is not
    // opened.
    return Files::Exists(BundleOfRuns()) && Bundle::Open(BundleOfRuns())->Has(EAssetKind::Template, scene);
}

RunShow::RunShow(const std::string& scene) : _scene(scene) {
    ShowShippedTexts();
    const std::string folder = Files::ShippedFolder() + "/bundles/";
    // All bundles are held for as long as the show lives, so what the scene draws from them stays
    // open between runs.
    for (const std::string& file : Files::List(folder)) _bundles.push_back(Bundle::Open(folder + file));
    Begin();
}

RunShow::~RunShow() {
    // Static, so it would outlive this object if it were not cleared.
    GameOverScreenPresenter::LevelEnded = nullptr;
    Ui::IUiGame::Set(nullptr);
}

void RunShow::Begin() {
    GameOverScreenPresenter::LevelEnded = Bind(this, &RunShow::OnEnded);
    // Closing during a run is passed on to the close button of the last screen.
    GameScreenPresenter::CloseBtnClicked = [](int) { GameOverScreenPresenter::CloseBtnClicked(); };
    Scenes::LoadAdditive(_scene);
}

void RunShow::OnEnded(const Runner::LevelMeta& meta) {
    std::printf("The run brought %d coins; %d arches took some, %d bins were hit.\n", meta.Score,
                meta.ArchNegativeCounter, meta.ObstaclesCounter);
    Scenes::Unload(_scene);
    // Two frames lie between unloading and loading the same scene again, and the presenter that
    // called is done by then.
    Core::Juggler::InvokeAfterWaitFrame(Bind(this, &RunShow::Begin), 2);
}

} // namespace Quillmont::App
