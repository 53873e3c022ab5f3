#include "game/match3/screen/Match3Screen.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/M3Exception.h"
#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "game/match3/hud/LevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game::M3 {

Match3Screen::Match3Screen(LevelHud& hud) : _hud(hud) {
    _scene = SceneObject::Create("Match3");
    Transform& root = _scene->GetTransform();
    SceneObject& container = SceneObject::Create("PoolContainer", &root);
    container.SetActive(false);
    _layers.emplace(SceneObject::Create("Board", &root).GetTransform());
    _pools.emplace(container.GetTransform());
    _sounds.emplace(root);
    _camera.emplace(root, hud.BoardArea());
    _background.emplace(root);
    _gfx.emplace();
    _levelRound = std::make_unique<LevelRound>();
    _roundView = std::make_unique<LevelRoundView>(*_levelRound);
    _engineUpdater = std::make_unique<M3EngineUpdater>(*_levelRound, _timeLine, _juggler);
    _screenChanged = Screen::Changed().Subscribe(Bind(this, [this] {
        _background->Fit();
        _camera->Fit();
    }));
    ActivateScene(false);
}

Match3Screen::~Match3Screen() {
    Unload();
    _engineUpdater.reset();
    _roundView.reset();
    _gfx.reset();
    if (_scene) _scene->Destroy();
}

void Match3Screen::ActivateScene(bool isActive) {
    _layers->board.Owner().SetActive(isActive);
    _camera->GetCamera().Owner().SetActive(isActive);
}

void Match3Screen::Load(const LevelToPlay& toPlay) {
    Unload();
    _isLoaded = true;
    try {
        M3Exception::ResetFirstError();
        M3Exception::CurrentContext() = {toPlay.name, [this] { return _levelRound->GetEncodedReplay(); }};
        _level.Import(JsonLevelImporter(toPlay.text, toPlay.name));
        _level.LoadRandomSeed(toPlay.seed);
        _level.GetMech<StartBonusLevelMech>().startBoostsInfos = toPlay.startBoosts;
        if (toPlay.replay) _level.replay.LoadForPlayback(toPlay.replay);
        if (const int code = _levelRound->Load(_level))
            throw Base::Error("level round loading error: " + GetLoadingResultMessageByCode(code));
        _levelRound->FindMech<FinishMech>()->listener = this;

        ActivateScene(true);
        _gfx->TryInitBlocks(*_levelRound);
        _gfx->Populate(*_levelRound);
        _roundView->Board().Tiles().PopulateGfx(*_levelRound);
        _camera->SetSizeFor(_levelRound->Api().BoardArea());
        _roundView->Load();
        _hud.Show(*_levelRound, false);
    } catch (...) {
        Unload();
        throw;
    }
    if (!ILevelGame::Get().IsTutorialPlaying() && _levelRound->HasMech(MechId::TUTORIAL))
        _levelRound->TryTriggerInputAction({.id = InputActionId::SKIP_TUTORIAL});
    Core::Juggler::AddUpdateHandler(*_engineUpdater);
    _exitActionAllowed = true;
    _interactions.SetRoundPlayingInProgress(true);
    _roundView->ActivateInteractions();
}

void Match3Screen::Unload() {
    if (!std::exchange(_isLoaded, false)) return;
    _exitActionAllowed = false;
    _interactions.SetRoundPlayingInProgress(false);
    Core::Juggler::RemoveUpdateHandler(*_engineUpdater);
    _roundView->Clear(true);
    _engineUpdater->Clear();
    _levelRound->Clear();
    _level.Clear();
    M3Exception::CurrentContext() = {};
    _hud.Hide();
    ActivateScene(false);
}

void Match3Screen::OnLevelRoundFinished(EFinishReason reason) {
    _interactions.SetRoundPlayingInProgress(false);
    _roundView->DeactivateInteractions();
    FinishedEvent(reason);
}

} // namespace Quillmont::Game::M3
