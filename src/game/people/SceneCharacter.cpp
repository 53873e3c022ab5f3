#include "game/people/SceneCharacter.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "game/people/Habits.h"
#include "game/people/IPeopleGame.h"
#include "platform/animation/TimelinePlayer.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Format;

namespace {

constexpr float EMOTION_BEGINS = 0.5f; ///< seconds until whoever asked for it goes on

/// In the order in which looks are put on.
constexpr int BODY_PARTS[] = {
    NpcBodyPartLibrary::TSHORT,    NpcBodyPartLibrary::TROUSERS,  NpcBodyPartLibrary::SHOES,
    NpcBodyPartLibrary::BRACELET,  NpcBodyPartLibrary::DRESS,     NpcBodyPartLibrary::COAT,
    NpcBodyPartLibrary::HAIR,      NpcBodyPartLibrary::BROWS,     NpcBodyPartLibrary::GLASSES,
    NpcBodyPartLibrary::EARRINGS,  NpcBodyPartLibrary::NECKLACE,  NpcBodyPartLibrary::MOUSTACHE,
    NpcBodyPartLibrary::BEARD,     NpcBodyPartLibrary::HANDS,     NpcBodyPartLibrary::EXTRA1,
    NpcBodyPartLibrary::EXTRA2,    NpcBodyPartLibrary::EXTRA3,    NpcBodyPartLibrary::LIPS,
    NpcBodyPartLibrary::BLUSH,     NpcBodyPartLibrary::EYESHADOW, NpcBodyPartLibrary::HAIR_COLOR,
    NpcBodyPartLibrary::EYE_COLOR, NpcBodyPartLibrary::FACE,
};

const std::vector<int>& ConflictsOf(int bodyPart) {
    static const std::vector<int> NONE;
    const NpcBodyPartLibItem* item = NpcBodyPartLibrary::Get().GetItem(bodyPart);
    return item ? item->conflictsWith : NONE;
}

void Tell(const SceneCharacter::Done& done) {
    if (done) Loop::Guard("somebody who waits for a person", done);
}

} // namespace

DECLARE_COMPONENT(SceneCharacter, Component) {
    type.Field("makeupHelper", &SceneCharacter::_makeupHelper)
        .Field("makeupTap", &SceneCharacter::_makeupTap)
        .Field("dressingTap", &SceneCharacter::_dressingTap)
        .Field("makeupCameraScale", &SceneCharacter::_makeupCameraScale)
        .Field("wardrobeCameraScale", &SceneCharacter::_wardrobeCameraScale);
}

void SceneCharacter::OnDestroyed() { EndEmotion(); }

// ---- parts of the body

void SceneCharacter::Init() {
    if (!_parts.empty()) return;
    if (const SceneObject* skeleton = Owner().FindChild("Bones")) {
        _bones = BonePhysicsRemapper::BonesBelow(skeleton->GetTransform());
        _boneColliders = skeleton->FindAllInChildren<ClothCollider>(true);
    }
    for (const int id : BODY_PARTS) {
        const NpcBodyPartLibItem* item = NpcBodyPartLibrary::Get().GetItem(id);
        if (!item) continue;
        SceneObject* standard = Owner().FindChild(item->name);
        if (standard || id == NpcBodyPartLibrary::HAIR_COLOR) _parts.push_back({id, item->name, standard, {}});
        if (standard) Fit(*standard);
    }
}

/// Whoever wears what does not fit is there all the same.
void SceneCharacter::Fit(SceneObject& skin) {
    if (auto* remapper = skin.Find<BonePhysicsRemapper>())
        Loop::Guard("a skin that does not fit", [&] { Remap(*remapper); });
}

SceneCharacter::Part* SceneCharacter::FindPart(int id) {
    const auto found = std::ranges::find(_parts, id, &Part::id);
    return found == _parts.end() ? nullptr : &*found;
}

int SceneCharacter::WornSkin(int bodyPart) const {
    const Part* part = FindPart(bodyPart);
    return part ? part->skin : 0;
}

int SceneCharacter::SavedSkin(int bodyPart) const {
    const IPeopleGame* game = IPeopleGame::TryGet();
    return game && _npcLibItem ? game->SelectedSkin(_npcLibItem->id, bodyPart) : 0;
}

// ---- whole looks

void SceneCharacter::Start(int npcId, State state, bool withShadow) {
    _npcLibItem = NpcLibrary::Get().GetItem(npcId);
    _currentState = state;
    Owner().Get<Figure>().ShowEmotion("idle");
    // They are asked by name. People at home do not keep fingers from what stands behind them.
    for (HitArea* area : {_makeupTap.TryGet(), _dressingTap.TryGet()})
        if (area) area->SetEnabled(false);
    if (SceneObject* shadow = Owner().FindDescendant("char_shadow")) shadow->SetActive(withShadow);
}

void SceneCharacter::Finish(const Skins& skins, Done onDone) {
    SetSkins(
        skins,
        [self = Ref(this)](const NpcSkinLibItem& skin, Done done) {
            if (self) self->TrySetSkin(skin, done);
            else done();
        },
        [self = Ref(this), onDone = std::move(onDone)] {
            if (self) self->SetState(self->_currentState);
            Tell(onDone);
        });
}

void SceneCharacter::Load(int npcId, State state, Done onDone, bool withShadow) {
    Start(npcId, state, withShadow);
    Finish(SavedLook(), std::move(onDone));
}

void SceneCharacter::LoadDefault(int npcId, State state, Done onDone, bool withShadow) {
    Start(npcId, state, withShadow);
    Finish(DefaultLook(), std::move(onDone));
}

void SceneCharacter::Reload(Done onDone) { Finish(SavedLook(), std::move(onDone)); }
void SceneCharacter::ReloadDefault(Done onDone) { Finish(DefaultLook(), std::move(onDone)); }

/// Only what must change.
SceneCharacter::Skins SceneCharacter::SavedLook() {
    Skins look;
    if (!IPeopleGame::TryGet()) return look;
    for (const Part& part : _parts) {
        const int saved = SavedSkin(part.id);
        if (part.wanted == saved) continue;
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(saved);
        look.push_back(skin ? skin : &DefaultSkin(part.id));
    }
    return look;
}

SceneCharacter::Skins SceneCharacter::DefaultLook() {
    Skins look;
    for (const Part& part : _parts) look.push_back(&DefaultSkin(part.id));
    return look;
}

const NpcSkinLibItem& SceneCharacter::DefaultSkin(int bodyPart) {
    NpcSkinLibItem& skin = _defaultSkins[bodyPart];
    skin.npcBodyPart = bodyPart;
    skin.defaultSkin = true;
    return skin;
}

bool SceneCharacter::IsChanged() const {
    return std::ranges::any_of(_parts, [this](const Part& part) {
        const int saved = SavedSkin(part.id);
        return part.wanted != saved && NpcSkinLibrary::Get().GetItem(saved);
    });
}

void SceneCharacter::SetSkins(const Skins& skins, const Setter& setter, Done onDone) {
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const NpcSkinLibItem* skin : skins)
        all->AddAsyncAction([setter, skin](Done done) { setter(*skin, std::move(done)); });
    all->Execute([onDone = std::move(onDone)] { Tell(onDone); });
}

void SceneCharacter::TryOnSkin(const NpcSkinLibItem& skin, Done onDone) { Finish({&skin}, std::move(onDone)); }

void SceneCharacter::SetSkin(const NpcSkinLibItem& skin, Done onDone) {
    if (IPeopleGame* game = IPeopleGame::TryGet(); game && _npcLibItem) game->SelectSkin(_npcLibItem->id, skin);
    TryOnSkin(skin, std::move(onDone));
}

// ---- one skin

void SceneCharacter::TrySetSkin(const NpcSkinLibItem& skin, Done onDone) {
    Part* part = FindPart(skin.npcBodyPart);
    const int wanted = skin.defaultSkin ? 0 : skin.id;
    if (!part || part->wanted == wanted) return onDone();
    if (part->id == NpcBodyPartLibrary::HAIR_COLOR) return SetHairColor(skin, std::move(onDone));
    part->wanted = wanted;
    const int request = ++part->request;
    if (wanted == 0) {
        PutOn(part->id, 0, nullptr);
        return onDone();
    }
    Instantiate(skin, *part, [self = Ref(this), id = part->id, wanted, request, onDone](SceneObject* object) {
        Part* wearer = self ? self->FindPart(id) : nullptr;
        const bool isLate = !wearer || wearer->request != request;
        if (object && isLate) object->Destroy();
        if (!object && !isLate) wearer->wanted = wearer->skin; // so that it can be asked for again
        if (object && !isLate) self->PutOn(id, wanted, object);
        onDone();
    });
}

/// What does not go together with it is taken off.
void SceneCharacter::PutOn(int bodyPart, int skin, SceneObject* object) {
    Part& part = *FindPart(bodyPart);
    TakeOff(part);
    part.skin = part.wanted = skin;
    part.worn = object;
    if (skin != 0)
        for (const int other : ConflictsOf(bodyPart))
            if (Part* rival = FindPart(other); rival && rival != &part) {
                ++rival->request;
                TakeOff(*rival);
            }
    ShowParts();
    if (bodyPart == NpcBodyPartLibrary::HAIR) ColorHair();
}

void SceneCharacter::TakeOff(Part& part) {
    if (part.worn) part.worn->Destroy();
    part.worn = nullptr;
    part.skin = part.wanted = 0;
}

/// A default is seen unless something is worn in its place or does not go together with it.
void SceneCharacter::ShowParts() {
    std::vector<int> hidden;
    for (const Part& part : _parts)
        if (part.worn) hidden.insert(hidden.end(), ConflictsOf(part.id).begin(), ConflictsOf(part.id).end());
    for (const Part& part : _parts) {
        if (part.worn) part.worn->SetActive(true);
        if (part.standard) part.standard->SetActive(!part.worn && std::ranges::find(hidden, part.id) == hidden.end());
    }
}

void SceneCharacter::SetHairColor(const NpcSkinLibItem& skin, Done onDone) {
    Part& part = *FindPart(skin.npcBodyPart);
    part.wanted = skin.defaultSkin ? 0 : skin.id;
    const int request = ++part.request;
    const auto dye = [self = Ref(this), request, onDone](std::shared_ptr<const Material> color) {
        Part* hair = self ? self->FindPart(NpcBodyPartLibrary::HAIR_COLOR) : nullptr;
        if (hair && hair->request == request) {
            hair->skin = hair->wanted;
            self->_hairColor = std::move(color);
            self->ColorHair();
        }
        onDone();
    };
    const Core::BundleLibItem* bundle = part.wanted ? skin.AssetBundle() : nullptr;
    if (!bundle || !IPeopleGame::TryGet()) return dye(nullptr);
    IPeopleGame::Get().LoadBundle(*bundle, [dye](std::shared_ptr<Bundle> loaded) {
        dye(loaded ? loaded->Find<Material>("hair_color") : nullptr);
    });
}

/// It stays when the hair changes.
void SceneCharacter::ColorHair() {
    const Part* hair = FindPart(NpcBodyPartLibrary::HAIR);
    bool isDyed = false;
    for (const auto& object : {hair ? hair->worn : nullptr, hair ? hair->standard : nullptr}) {
        const auto* color = object ? object->Find<HairColorRenderer>() : nullptr;
        FigurePart* dyed = color ? color->Renderer() : nullptr;
        if (dyed) dyed->SetMaterial(_hairColor);
        isDyed |= dyed != nullptr;
    }
    if (_hairColor && !isDyed)
        Core::Debug::LogWarning("Trying to set not-default hair color to a hair var without hair color renderer");
}

void SceneCharacter::Instantiate(const NpcSkinLibItem& skin, const Part& part, OnObject onDone) {
    const auto ready = std::ranges::find(_tempSkins, skin.bundle, [](const auto& temp) { return temp.first; });
    if (ready != _tempSkins.end()) {
        SceneObject* object = ready->second.TryGet();
        _tempSkins.erase(ready);
        if (object) {
            object->SetName(part.name);
            return onDone(object);
        }
    }
    const Core::BundleLibItem* bundle = skin.AssetBundle();
    if (!bundle) Core::Debug::LogError(Format("npcSkins id {0}. Бандл не заполнен.", skin.id));
    if (!bundle || !IPeopleGame::TryGet()) return onDone(nullptr);
    IPeopleGame::Get().LoadBundle(*bundle, [self = Ref(this), name = part.name, title = bundle->title, id = bundle->id,
                                            onDone](std::shared_ptr<Bundle> loaded) {
        SceneObject* object = nullptr;
        Loop::Guard("a skin", [&] {
            const auto made = loaded ? loaded->Find<Template>(name) : nullptr;
            if (!made)
                Core::Debug::LogError(Format(
                    "Не получилось достать объект скина \"{0}\" из бандла \"{1}\" id {2}. Проверьте, правильно ли "
                    "указан бандл и соответствует ли его название названию слота.",
                    name, title, id));
            if (!made || !self) return;
            object = &made->Instantiate(&self->GetTransform());
            self->Fit(*object);
            object->SetActive(false);
        });
        onDone(object);
    });
}

// ---- skins that are only looked at

void SceneCharacter::PreInstantiateSkin(const NpcSkinLibItem& skin, OnObject onDone) {
    const Part* part = FindPart(skin.npcBodyPart);
    if (!part || !part->standard) return onDone(nullptr);
    if (skin.defaultSkin) return onDone(part->standard.TryGet());
    for (const auto& [bundle, object] : _tempSkins)
        if (bundle == skin.bundle && object) return onDone(object.TryGet());
    Instantiate(skin, *part, [self = Ref(this), bundle = skin.bundle, onDone](SceneObject* object) {
        if (object && self) {
            object->SetName(object->Name() + TempPostfix);
            self->_tempSkins.emplace_back(bundle, object);
            self->SetState(self->_currentState);
        }
        onDone(object);
    });
}

void SceneCharacter::DeleteTempSkins() {
    for (const auto& [bundle, object] : std::exchange(_tempSkins, {}))
        if (object) object->Destroy();
}

// ---- how it stands and feels

void SceneCharacter::SetState(State state) {
    Owner().SetRenderLayer(state == State::During ? DefaultLayer : UICharacterLayer);
    Figure& figure = Owner().Get<Figure>();
    figure.SetFacing(state == State::Dressing);
    if (auto* habits = Owner().Find<Habits>()) habits->SetEnabled(state != State::Dialog); // who listens stands still
    if (state != State::During) figure.ExpectLarge();
    for (MaterialSimplifier* simplifier : Owner().FindAllInChildren<MaterialSimplifier>(true))
        simplifier->ToggleMaterials(state == State::During);
}

float SceneCharacter::ShoesHeight() const {
    const Part* shoes = FindPart(NpcBodyPartLibrary::SHOES);
    if (!shoes) return 0;
    const SceneObject* object = shoes->worn ? shoes->worn.TryGet() : shoes->standard.TryGet();
    if (const auto* locator = object ? object->Find<ShoesHeightLocator>() : nullptr) return locator->ShoeHeight();
    Core::Debug::LogErrorFormat("Компонент ShoeHeightLocator не установлен, id скина: {0} -> нужно пофиксить префаб "
                                "обуви в артдесе (3D)",
                                shoes->skin);
    return 0;
}

void SceneCharacter::EndEmotion() {
    _emotionTime.Kill();
    Tell(std::exchange(_onEmotionDone, nullptr));
}

void SceneCharacter::PlayEmotion(const std::string& emotion, const std::string& returnTo, bool force, Done onDone) {
    EndEmotion();
    DeleteCutsceneControllers();
    Figure& figure = Owner().Get<Figure>();
    figure.ShowEmotion(emotion);
    if (force) figure.HurryPose();
    if (!returnTo.empty()) figure.ShowNext(returnTo);
    PlayTimelineOf(emotion);
    _onEmotionDone = std::move(onDone);
    _emotionTime = Tweens::Delay(EMOTION_BEGINS, [self = Ref(this)] {
        if (self) self->EndEmotion();
    });
}

void SceneCharacter::PlayTimelineOf(const std::string& emotion) {
    if (const auto known = _timelineCache.find(emotion); known != _timelineCache.end())
        return PlayTimeline(known->second);
    const Core::BundleLibItem* bundle = _npcLibItem ? _npcLibItem->BaseAssetBundle() : nullptr;
    if (!bundle || !IPeopleGame::TryGet()) return;
    IPeopleGame::Get().LoadBundle(*bundle, [self = Ref(this), emotion](std::shared_ptr<Bundle> loaded) {
        if (!self || !loaded) return;
        const auto& timeline = self->_timelineCache[emotion] = loaded->Find<Timeline>(emotion);
        if (self->Owner().Get<Figure>().Emotion() == emotion) self->PlayTimeline(timeline);
    });
}

/// All its tracks act on this person.
void SceneCharacter::PlayTimeline(const std::shared_ptr<Timeline>& timeline) {
    if (!timeline) return;
    TimelinePlayer& player = Owner().GetOrAdd<TimelinePlayer>();
    player.SetTimeline(timeline);
    for (const TimelineTrack* track : timeline->Outputs()) player.Bind(*track, &Owner());
    player.Play();
}

void SceneCharacter::DeleteCutsceneControllers() {
    if (TimelinePlayer* player = Owner().Find<TimelinePlayer>()) player->SetTimeline(nullptr);
}

bool SceneCharacter::IsHitBy(const Ray& ray, float maxDistance, DressingType dressingType) const {
    switch (dressingType) {
    case DressingType::Wardrobe:
        return _dressingTap && _dressingTap->IsHitBy(ray, maxDistance);
    case DressingType::Makeup:
        return _makeupTap && _makeupTap->IsHitBy(ray, maxDistance);
    }
    throw Base::Error("dressingType is out of range");
}

float SceneCharacter::MakeupCameraYPosition() const { return _makeupHelper ? _makeupHelper->Position().y : 0; }

} // namespace Quillmont::Game
