#include "game/meta/story/CutscenesController.h"
#include "core/logging/Debug.h"
#include "core/process/SerialProcess.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/NpcsManager.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;
using Core::SerialProcess;

namespace {

constexpr double END_GAP = 0.05f; ///< so near its end a timeline has ended
constexpr double SKIP_GAP = 0.1;  ///< where a skipped one goes on
constexpr double FIRST_POSE = 1 / 60.0;
constexpr float SCROLL_SPEED = 20;
constexpr const char* DURING = "During_";
constexpr const char* SKIP_SIGNAL = "SkipCutsceneReceiver";
constexpr const char* PHONE = "phone"; ///< a cutscene on the phone needs no skip signal

bool Contains(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

/// Shows a moment to a camera that is switched off, and nobody sees it.
void ShowToSleeping(SceneObject& camera, TimelinePlayer& director) {
    auto* eye = camera.Find<Camera>();
    if (eye) eye->SetEnabled(false);
    camera.SetActive(true);
    director.SkipTo(FIRST_POSE);
    camera.SetActive(false);
    if (eye) eye->SetEnabled(true);
}

} // namespace

CutscenesController::CutscenesController(TimelinePlayer* director) : _director(director) {
    if (director) _cutsceneRewindSpeed = IStoryGame::Get().CutsceneRewindSpeed();
    else Debug::LogError("CutsceneManager -> Init: Playable director not found!");
}

CutscenesController::~CutscenesController() { Dispose(); }

void CutscenesController::Activate() {
    if (_isActive || !_director) return;
    _isActive = true;
    Core::Juggler::AddUpdateHandler(*this);
}

void CutscenesController::Deactivate() {
    if (!_isActive) return;
    _isActive = false;
    Core::Juggler::RemoveUpdateHandler(*this);
    if (_director) _director->SetTimeline(nullptr);
    if (_testDirector) _testDirector->SetTimeline(nullptr);
    UnmuteTimeMachine();
    _duration = 0;
}

void CutscenesController::SetActive(bool isActive) {
    if (_director) _director->Owner().SetActive(isActive);
}

void CutscenesController::Dispose() {
    Deactivate();
    UnmuteTimeMachine();
    for (const auto& chain : std::exchange(_chains, {})) chain->KillIfIncomplete();
    RemoveFromSkipper();
    for (Ref<TimelinePlayer>* player : {&_director, &_testDirector})
        if (TimelinePlayer* made = std::exchange(*player, {}).TryGet()) made->Owner().Destroy();
    OnCutsceneStart.Clear();
    OnCutsceneEnded.Clear();
}

std::string CutscenesController::GetName() const {
    return _director && _director->GetTimeline() ? _director->GetTimeline()->Name() : std::string();
}

void CutscenesController::Run(const std::shared_ptr<SerialProcess>& chain, Done onDone) {
    std::erase_if(_chains, [](const auto& old) { return old->CurrentState() != Core::Process::State::InProgress; });
    _chains.push_back(chain);
    chain->Execute(std::move(onDone));
}

void CutscenesController::Update() {
    if (!_currentCutscene || !_director || _isLoop) return;
    if (std::abs(_duration - _director->CurrentTime()) < END_GAP) DispatchCutsceneEnd();
}

void CutscenesController::Load(const Asset& cutscene, bool loop) {
    ++_plays;
    UnmuteTimeMachine();
    _currentCutscene = cutscene;
    _isLoop = loop;
    _director->SetEnabled(true); // the end of the last one may have switched it off
    _director->SetTimeline(cutscene);
    _duration = _director->Duration();
    _director->SetEnd(loop ? ETimelineEnd::Loop : ETimelineEnd::Hold);
}

void CutscenesController::ProcessPlayingCutscene(const Asset& cutscene, bool loop) {
    if (!_director) return;
    Load(cutscene, loop);
    _director->Play();
    _director->Evaluate();
    SetCutsceneSpeed(1);
    _isPreparing = false;
    OnCutsceneStart.Raise(cutscene.get());
    OnCutsceneReady.Raise();
    if (std::exchange(_isUnwanted, false)) AbortCurrentCutscene();
}

void CutscenesController::ProcessCutsceneEnded() {
    _isLoop = false;
    _currentCutscene = nullptr;
    if (!_director) return;
    _director->SetEnd(ETimelineEnd::Hold);
    // Its last moments count too: whatever comes next may take the player at once.
    if (_director->IsPlaying()) _director->SkipTo(_director->Duration());
    UnmuteTimeMachine();
}

void CutscenesController::DispatchCutsceneEnd() {
    if (!_director || !_currentCutscene) return;
    const Asset ended = _currentCutscene;
    ProcessCutsceneEnded();
    OnCutsceneEnded.Raise(ended.get());
}

Routine CutscenesController::WaitForCutsceneEnd() {
    while (_currentCutscene) co_await NextFrame{};
}

void CutscenesController::PlayCutscene(const Asset& asset, Done onDone, Done onStarted) {
    const auto chain = std::make_shared<SerialProcess>();
    if (asset && Debug::IsDebugBuild()) chain->AddSyncAction([asset] { InfoTrackTest(*asset); });
    chain->AddAsyncAction(Bind(this, [this, asset](Done done) { RepairBindings(asset, std::move(done)); }));
    chain->AddSyncAction(Bind(this, [this, asset] { ProcessPlayingCutscene(asset, false); }));
    chain->AddSyncAction(std::move(onStarted));
    chain->AddRoutine([this] { return WaitForCutsceneEnd(); });
    Run(chain, std::move(onDone));
}

void CutscenesController::PlayDialogCutscene(const Asset& asset, bool forceLoop, Core::AsyncAction dialogue,
                                             bool needScrollMainCamera, Done onDone) {
    const auto chain = std::make_shared<SerialProcess>();
    if (!asset || !_director) {
        if (dialogue) chain->AddAsyncAction(std::move(dialogue));
        return Run(chain, std::move(onDone));
    }
    IStoryGame::Get().AddSkipHandler(Bind(this, &CutscenesController::AbortCurrentCutsceneBySkipper),
                                     IStoryGame::ESkip::NotDefined);
    _isPreparing = true;
    _isUnwanted = false;
    const bool isDuring = Contains(asset->Name(), DURING);
    if (Debug::IsDebugBuild())
        chain->AddSyncAction([asset] {
            InfoTrackTest(*asset);
            SkipFlagTest(*asset);
        });
    chain->AddAsyncAction(Bind(this, [this, asset](Done done) { RepairBindings(asset, std::move(done)); }));
    if (!isDuring && needScrollMainCamera) {
        _director->SetTimeline(asset);
        chain->AddSyncAction(Bind(this, &CutscenesController::ValidateCutsceneCam));
        chain->AddAsyncAction([](Done done) { ScrollMainToCutsceneCamera(false, std::move(done)); });
        chain->AddSyncAction([] { IStoryGame::Get().DisableSceneCamera(); });
    }
    if (!isDuring && !Contains(asset->Name(), "test"))
        chain->AddSyncAction(Bind(this, [this, asset] { ShowHideNpcs(*asset); }));
    const bool loops = forceLoop && !dialogue;
    chain->AddSyncAction(Bind(this, [this, asset, loops] { ProcessPlayingCutscene(asset, loops); }));
    if (dialogue) chain->AddAsyncAction(std::move(dialogue));
    chain->AddRoutine([this] { return WaitForCutsceneEnd(); });
    chain->AddAsyncAction(Bind(this, &CutscenesController::ZoomCutsceneCameraToAppropriateZoom));
    if (needScrollMainCamera)
        chain->AddAsyncAction([](Done done) { ScrollMainToCutsceneCamera(true, std::move(done)); });
    chain->AddSyncAction(Bind(this, &CutscenesController::RemoveFromSkipper));
    Run(chain, std::move(onDone));
}

void CutscenesController::SkipCutscene(const Asset& asset, Done onDone) {
    if (!asset || !_director) return onDone();
    Load(asset, false);
    const auto chain = std::make_shared<SerialProcess>();
    chain->AddAsyncAction(Bind(this, [this, asset](Done done) { RepairBindings(asset, std::move(done)); }));
    chain->AddRoutine([this] { return ProcessSkipCutscene(); });
    Run(chain, std::move(onDone));
}

Routine CutscenesController::ProcessSkipCutscene() {
    const int play = _plays;
    _director->SkipTo(std::max(0.0, _duration - SKIP_GAP));
    _director->Play();
    co_await EndOfFrame{};
    if (play == _plays) DispatchCutsceneEnd();
}

void CutscenesController::AbortCurrentCutscene() {
    _isLoop = false;
    _isUnwanted = _isPreparing;
    if (!_director || !_currentCutscene) return ProcessCutsceneEnded();
    const auto chain = std::make_shared<SerialProcess>();
    chain->AddRoutine([this] { return ProcessSkipCutscene(); });
    Run(chain, nullptr);
}

void CutscenesController::AbortCurrentCutsceneBySkipper() {
    RemoveFromSkipper();
    AbortCurrentCutscene();
}

void CutscenesController::RemoveFromSkipper() {
    IStoryGame::Get().RemoveSkipHandler(Bind(this, &CutscenesController::AbortCurrentCutsceneBySkipper),
                                        IStoryGame::ESkip::NotDefined);
}

void CutscenesController::BreakLoop() {
    _isLoop = false;
    if (!_director) return;
    _director->SetEnd(ETimelineEnd::Hold);
    TimeMachineTrack* machine = _currentCutscene ? FindTimeMachineTrack(*_currentCutscene) : nullptr;
    if (!machine) return;
    machine->muted = true;
    _mutedMachine = _currentCutscene;
    _director->Rebuild();
}

void CutscenesController::UnmuteTimeMachine() {
    if (const Asset muted = std::exchange(_mutedMachine, nullptr)) muted->Find<TimeMachineTrack>()->muted = false;
}

void CutscenesController::FastEndCurrentCutscene(Done onDone) {
    if (!_currentCutscene) return onDone();
    BreakLoop();
    const auto chain = std::make_shared<SerialProcess>();
    chain->AddRoutine([this] { return FastPlay(); });
    Run(chain, std::move(onDone));
}

Routine CutscenesController::FastPlay() {
    while (_director && _director->CurrentTime() < _director->Duration()) {
        _director->SkipTo(_director->CurrentTime() + 1);
        co_await Wait{0.01f};
    }
}

void CutscenesController::SetCutsceneSpeed(double speed) {
    if (_director) _director->SetSpeed(speed);
}

void CutscenesController::ClearDirector() {
    if (_director) _director->SetTimeline(nullptr);
    _duration = 0;
}

void CutscenesController::PrepareCutsceneCamera(const Asset& asset, Done onDone) {
    IStoryGame& game = IStoryGame::Get();
    SceneObject *main = game.MainCamera(), *cutscene = game.CutsceneCamera();
    if (!asset || !main || !cutscene || main->IsActiveInHierarchy()) return onDone();
    if (!_testDirector) _testDirector = SceneObject::Create("TestDirector").Add<TimelinePlayer>();
    ClearBindings(*_testDirector, *asset);
    RepairCamera(*main, asset, *_testDirector);
    if (_testDirector->GetTimeline()) ShowToSleeping(*main, *_testDirector);
    ClearBindings(*_testDirector, *asset);
    std::exchange(_testDirector, {})->Owner().Destroy();
    SetMutedFlag(*asset, false);
    const auto* eye = main->Find<Camera>();
    game.ScrollCamera(*cutscene, main->GetTransform().Position(), eye ? eye->Size() : 0, 0.5f, std::move(onDone));
}

void CutscenesController::ValidateCutsceneCam() {
    SceneObject* camera = IStoryGame::Get().CutsceneCamera();
    if (camera && _director) ShowToSleeping(*camera, *_director);
}

void CutscenesController::ScrollMainToCutsceneCamera(bool forced, Done onDone) {
    IStoryGame::Get().ScrollMainToCutsceneCamera(SCROLL_SPEED, forced, true, std::move(onDone));
}

void CutscenesController::ZoomCutsceneCameraToAppropriateZoom(Done onDone) {
    // Not stopped: what the scene shows at its end, as the night, is seen until the next one, or the end of the part.
    if (_director) _director->SetEnabled(false);
    const bool hasController = IStoryGame::Get().HasCameraController();
    Debug::LogWarningFormat("Camera controller is Null = {0}", !hasController);
    if (hasController) IStoryGame::Get().ZoomCutsceneCameraToAppropriateZoom(std::move(onDone));
    else onDone();
}

/// Those who play in it are switched on by their activation tracks.
void CutscenesController::ShowHideNpcs(Timeline& cutscene) {
    if (FindInfoTrack(&cutscene) && NpcsManager::TryGet()) NpcsManager::Get().HideAll(nullptr);
}

void CutscenesController::SkipCutsceneDebug(const Asset& asset, Done onDone) {
    constexpr double STEP = 0.5;
    if (!asset || !_director) return onDone();
    RepairBindings(asset, Bind(this, [this, asset, onDone] {
                       Load(asset, false);
                       for (double time = 0; time < _duration; time += STEP) _director->SkipTo(time);
                       onDone();
                   }));
}

void CutscenesController::InfoTrackTest(Timeline& cutscene) {
    if (!cutscene.Find<TimelineInfoTrack>())
        Debug::LogErrorFormat("Cutscene:{0} not contains TimelineInfoTrack", cutscene.Name());
}

void CutscenesController::SkipFlagTest(Timeline& cutscene) {
    if (Contains(cutscene.Name(), DURING)) return;
    bool loops = false, hasSignal = false;
    const auto look = [&](TimelineTrack& track, const std::string& group) {
        if (track.As<ControlTrack>())
            for (const TimelineClip& clip : track.clips)
                if (Contains(clip.name, PHONE)) return true;
        if (const auto* machine = track.As<TimeMachineTrack>())
            for (const TimeMachineClip& clip : machine->data)
                loops |= clip.action == TimeMachineClip::TimeMachineAction::JumpToMarker;
        hasSignal |= track.As<SignalTrack>() && (track.name == SKIP_SIGNAL || group == SKIP_SIGNAL);
        return false;
    };
    for (const auto& root : cutscene.roots) {
        if (look(*root, {})) return;
        for (const auto& child : root->children)
            if (look(*child, root->name)) return;
    }
    if (loops && !hasSignal) Debug::LogErrorFormat("Cutscene:{0} not contains SkipCutscene signal", cutscene.Name());
}

} // namespace Quillmont::Game
