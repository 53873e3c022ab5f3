#include "core/logging/Debug.h"
#include "core/process/SerialProcess.h"
#include "core/scene/SceneExtensions.h"
#include "game/meta/story/CutscenePaths.h"
#include "game/meta/story/CutscenesController.h"
#include "game/meta/story/IStoryGame.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

constexpr const char* CUTSCENE_CAMERA = "CutSceneCamera";
constexpr const char* ROOMS = "Rooms";

std::string Quote(const std::string& text, const Base::Error& cause) {
    return text + " msg=" + cause.Message() + ", stack=" + cause.StackTrace() + " stackEnd";
}

/// Makers are not sure about the first letter.
SceneObject* FindStep(const SceneObject* current, const std::string& part) {
    if (part.empty()) return nullptr;
    for (const bool isUpper : {true, false}) {
        std::u32string letters = Base::ToCodePoints(part);
        const std::string first = Base::FromCodePoints(letters.substr(0, 1));
        const std::string name =
            (isUpper ? Base::ToUpper(first) : Base::ToLower(first)) + Base::FromCodePoints(letters.substr(1));
        SceneObject* found = current ? CutscenePaths::FindBelow(*current, name) : Scenes::FindObject(name);
        if (found) return found;
    }
    return nullptr;
}

/// What stands at a character's point, or a part of it.
SceneObject* FindInCharacter(const SceneObject& character, const std::vector<std::string>& parts) {
    const Transform& place = character.GetTransform();
    if (place.ChildCount() == 0) return nullptr;
    SceneObject* found = &place.Child(place.ChildCount() - 1).Owner();
    for (std::size_t i = 3; i < parts.size(); ++i) {
        SceneObject* next = CutscenePaths::FindBelow(*found, parts[i]);
        if (!next) {
            const Base::Error cause(found->Name() + " has no part named " + parts[i]);
            throw Base::Error(Quote("Failed to find binding for " + parts.back() + ", ", cause));
        }
        found = next;
    }
    return found;
}

/// Once more with every step in the log when it fails.
SceneObject* FindOrTell(const std::string& path, const Timeline& cutscene) {
    try {
        return CutscenesController::FindBindingObject(path, false);
    } catch (const Base::Error& first) {
        try {
            return CutscenesController::FindBindingObject(path, true);
        } catch (const Base::Error&) {
            throw Base::Error(Quote(Base::Format("FindBindingObjectFailed! questId={0} cutscene={1},",
                                                 IStoryGame::Get().FirstCurrentQuestId(), cutscene.Name()),
                                    first));
        }
    }
}

/// The deepest object that the path leads to; pieces that are missing are passed over.
SceneObject* FindDecorParent(const std::vector<std::string>& parts) {
    SceneObject* current = nullptr;
    for (const std::string& part : parts) {
        SceneObject* next = current ? current->FindChild(part) : Scenes::FindObject(part);
        if (next) current = next;
    }
    return current;
}

} // namespace

TimelineInfoTrack* CutscenesController::FindInfoTrack(Timeline* asset) {
    if (!asset) {
        Debug::LogWarning("Asset is null");
        return nullptr;
    }
    auto* found = asset->Find<TimelineInfoTrack>();
    if (!found) Debug::LogError("CutsceneController -> cutscene: " + asset->Name() + " has no TimelineInfoTrack!");
    return found;
}

TimeMachineTrack* CutscenesController::FindTimeMachineTrack(Timeline& asset) {
    auto* found = asset.Find<TimeMachineTrack>();
    if (!found) Debug::LogError("CutsceneController -> cutscene: " + asset.Name() + " has no TimeMachineTrack!");
    return found;
}

SceneObject* CutscenesController::FindBindingObject(const std::string& fullName, bool needDebug) {
    const auto tell = [needDebug](const std::string& text) {
        if (needDebug) Debug::LogWarning("### FindBindingObject " + text);
    };
    tell("fullname != null: " + fullName);
    tell(Base::Format("OrvelScene.Instance == null: {0}", !IStoryGame::Get().CutsceneCamera()));
    if (fullName == "SecondaryCutSceneCamera" || fullName == "UICutSceneCamera") return nullptr;
    if (fullName == CUTSCENE_CAMERA) return IStoryGame::Get().CutsceneCamera();

    const std::vector<std::string> parts = Base::Split(fullName, '/');
    tell(Base::Format("gameObjectPathPartSplit len: {0}", parts.size()));
    const bool isCharacter = parts.front() == CutscenePaths::CHARACTERS;
    for (const std::string& part : parts) tell("pathPart: " + part);
    SceneObject* current = nullptr;
    for (std::size_t i = 0; i < (isCharacter ? std::min<std::size_t>(2, parts.size()) : parts.size()); ++i) {
        tell(Base::Format("2pathPart is null: {0}", parts[i].empty()));
        tell("2pathPart: " + parts[i]);
        current = FindStep(current, parts[i]);
        if (!current) return nullptr;
    }
    return isCharacter && parts.size() > 2 ? FindInCharacter(*current, parts) : current;
}

void CutscenesController::RepairBindings(const Asset& cutscene, Done onDone) {
    const TimelineInfoTrack* info = cutscene ? FindInfoTrack(cutscene.get()) : nullptr;
    if (!info || !_director) return onDone();
    const auto loading = std::make_shared<Core::SerialProcess>();
    for (TimelineTrack* output : cutscene->Outputs()) {
        const auto* entry = _director->Bound(*output) ? nullptr : info->Find(*output);
        if (!entry) continue;
        // One broken object must not hold up the story: the log tells of it, and the cutscene plays without it.
        Loop::Guard("cutscene " + cutscene->Name(), [&] {
            if (SceneObject* object = FindOrTell(entry->bingingObject, *cutscene))
                return _director->Bind(*output, object);
            loading->AddAsyncAction(Bind(this, [this, cutscene, output, entry](Done done) {
                RestoreBindingFromBundle(*output, entry->bingingObject, std::move(done));
            }));
        });
    }
    Run(loading, Bind(this, [this, cutscene, onDone] {
            RestoreBindingsFromScene(*cutscene);
            onDone();
        }));
}

void CutscenesController::RepairBindings(bool force, Done onDone) {
    if (force && _currentCutscene && _director) ClearBindings(*_director, *_currentCutscene);
    RepairBindings(_currentCutscene, std::move(onDone));
}

/// What was loaded for one track may hold the objects of others.
void CutscenesController::RestoreBindingsFromScene(Timeline& cutscene) {
    const TimelineInfoTrack* info = FindInfoTrack(&cutscene);
    if (!info || !_director) return;
    for (TimelineTrack* output : cutscene.Outputs()) {
        const auto* entry = _director->Bound(*output) ? nullptr : info->Find(*output);
        if (!entry) continue;
        Loop::Guard("cutscene " + cutscene.Name(),
                    [&] { _director->Bind(*output, FindBindingObject(entry->bingingObject, false)); });
    }
}

void CutscenesController::RestoreBindingFromBundle(TimelineTrack& output, const std::string& path, Done onDone) {
    if (path.empty()) {
        Debug::LogError("data.timeLineInfoItem or data.timeLineInfoItem.bingingObject == null");
        return onDone();
    }
    LoadBindingObject(path, Bind(this, [this, &output, onDone](SceneObject* object) {
                          if (!_director) Debug::LogError("Director is null!");
                          else if (object) {
                              if (output.As<ActivationTrack>()) object->SetActive(false);
                              _director->Bind(output, object);
                          }
                          onDone();
                      }));
}

void CutscenesController::LoadBindingObject(const std::string& objectScenePath, Base::Action<SceneObject*> onLoaded) {
    const std::vector<std::string> parts = Base::Split(objectScenePath, '/');
    SceneObject* parent = parts.size() < 2 ? nullptr : FindDecorParent(parts);
    if (parent && Base::EqualsIgnoreCase(Core::Extensions::GetScenePath(*parent), objectScenePath))
        return onLoaded(parent);
    const BindingInfo info = ConstructBindingInfo(parts, parent);
    if (info.bundleName.empty()) Debug::LogError("CutsceneController -> LoadBindingObject: asset bundle name invalid");
    else if (info.assetPath.empty())
        Debug::LogError("CutsceneController -> LoadBindingObject: assetPath not found: " + info.bundleName);
    else if (info.gameType == CutscenePaths::CHARACTERS)
        Debug::LogWarning("CutsceneController -> LoadBindingObject: character loading is forbidden! Path: " +
                          objectScenePath);
    else if (IStoryGame::Get().InstantiateFromBundle(info.bundleName, info.assetPath,
                                                     parent ? &parent->GetTransform() : nullptr, onLoaded))
        return;
    else Debug::LogWarning("CutsceneController -> LoadBindingObject: asset bundle not found: " + info.bundleName);
    onLoaded(nullptr);
}

CutscenesController::BindingInfo CutscenesController::ConstructBindingInfo(std::vector<std::string> parts,
                                                                           const SceneObject* decorParent) {
    constexpr std::size_t ROOM_PARTS = 5;
    BindingInfo info;
    info.gameType = parts.front();
    if (info.gameType != ROOMS) {
        if (info.gameType != CutscenePaths::CHARACTERS)
            Debug::LogWarning("Can't get bindingInfo Unknown game type: " + info.gameType);
        info.assetPath = parts.back();
        parts.pop_back();
        info.bundleName = Base::Join(parts, "/");
        return info;
    }
    parts.resize(ROOM_PARTS);
    info.bundleName = parts[0] + "/" + parts[1];
    info.assetPath = parts.back();
    if (info.assetPath.empty()) Debug::LogError(info.bundleName + " not found!");
    const auto* decor = decorParent ? decorParent->Find<ISceneDecor>() : nullptr;
    if (!decor) {
        Debug::LogError("SceneDecor not found!");
        info.bundleName += "_base";
        info.assetPath.clear();
    } else if (Base::ToLower(info.assetPath).find("state") != std::string::npos) {
        info.assetPath = decor->AssetPath() + "/" + info.assetPath;
        const std::string own = decor->StatesBundle();
        info.bundleName = own.empty() ? info.bundleName + "_base" : own;
    } else if (const std::optional<int> id = decor->LibraryId()) {
        const std::string bundle = IStoryGame::Get().FindDecorBundle(*id, info.assetPath);
        if (!bundle.empty()) info.bundleName = bundle;
        else
            Debug::LogWarningFormat("Cutscene warning. Bundle not found. Decor id={0}, variant={1}", *id,
                                    info.assetPath);
    } else {
        Debug::LogWarning("Cutscene warning. Decor lib item is null. Decor path=" + decor->AssetPath());
    }
    return info;
}

void CutscenesController::RepairCamera(SceneObject& camera, const Asset& asset, TimelinePlayer& director) {
    const TimelineInfoTrack* info = FindInfoTrack(asset.get());
    const TimelineInfoTrack::TLInfo* found = nullptr;
    for (TimelineTrack* output : info ? asset->Outputs() : std::vector<TimelineTrack*>()) {
        const auto* entry = info->Find(*output);
        if (!entry || entry->bingingObject != CUTSCENE_CAMERA) continue;
        director.Bind(*output, &camera);
        found = entry;
    }
    if (!found) return;
    for (TimelineTrack* output : asset->Outputs())
        if (output->name != found->bindingName) output->muted = true;
    director.SetTimeline(asset);
}

void CutscenesController::SetMutedFlag(Timeline& asset, bool flag) {
    for (TimelineTrack* output : asset.Outputs()) output->muted = flag;
}

void CutscenesController::ClearBindings(TimelinePlayer& director, Timeline& asset) {
    for (const TimelineTrack* output : asset.Outputs()) director.Bind(*output, nullptr);
}

} // namespace Quillmont::Game
