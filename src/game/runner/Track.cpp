/*
 * Finds out which boxes of the course the runner's box has entered and carries out what coins,
 * trash and arches do when met. Each Sweep tests the stretch between the last two positions, so it
 * has to be called after every move. Things that were met switch their own object off, which also
 * takes them out of later sweeps.
 */
#include "game/runner/Track.h"
#include "base/Text.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Runner {

using namespace Platform;

DECLARE_COMPONENT(Volume, Component) { type.Field("size", &Volume::_size); }

DECLARE_COMPONENT(TriggerComponent, Component) {
    type.Field("course", &TriggerComponent::_course).Field("size", &TriggerComponent::_size);
}

void TriggerComponent::OnStart() {
    _from = _to = GetTransform().Position();
    // Places are noted once. A box that moves later is still tested where it stood here, and one
    // added later is not met.
    for (Volume* volume : _course->FindAllInChildren<Volume>(true))
        _volumes.push_back({volume, volume->GetTransform().Position()});
}

void TriggerComponent::Sweep() {
    _from = std::exchange(_to, GetTransform().Position());
    for (Met& met : _volumes) {
        // Only the change from outside to inside raises the event, so a box overlapped for many
        // sweeps is reported once.
        const bool wasInside = std::exchange(met.isInside, Touches(met));
        if (!wasInside && met.isInside) TriggerEnter(*met.volume);
    }
}

bool TriggerComponent::Touches(const Met& met) const {
    const Volume* volume = met.volume.TryGet();
    if (!volume || !volume->IsActiveAndEnabled()) return false;
    // Half of both sizes added up. With depths of 1 and 1 the reach is 1, so a move from z 4 to 6
    // touches places from 3 to 7. Sideways only the new x counts, and height is not compared.
    const Vec3 reach = (volume->Size() + _size) / 2;
    const auto [near, far] = std::minmax(_from.z, _to.z);
    return met.place.z + reach.z >= near && met.place.z - reach.z <= far && std::abs(met.place.x - _to.x) <= reach.x;
}

DECLARE_COMPONENT(Coin, Component) {}

int Coin::Collect() {
    Owner().SetActive(false);
    return 1;
}

DECLARE_COMPONENT(Trash, Component) {}

void Trash::Impact() { Owner().SetActive(false); }

DECLARE_COMPONENT(FxFactory, Component) {
    type.Field("cameraContainer", &FxFactory::_cameraContainer).Field("levelContainer", &FxFactory::_levelContainer);
}

void FxFactory::CreateCameraFx(const Effect& effect) const {
    if (effect) effect->Instantiate(_cameraContainer.TryGet());
}

void FxFactory::CreateLevelFx(const Effect& effect, Vec3 place) const {
    constexpr float ABOVE = 1.3f;
    if (!effect) return;
    Transform& made = effect->Instantiate(_levelContainer.TryGet()).GetTransform();
    made.SetPosition(place + Vec3{0, ABOVE, 0});
    made.SetAngles({});
}

void ClothingItem::Fields(RecordFields& fields) { fields("part", part)("look", look)("icon", icon); }

DECLARE_COMPONENT(Arch, Component) {
    type.Field("coinsAmount", &Arch::_coinsAmount)
        .Field("clothingItem", &Arch::_clothingItem)
        .Field("icon", &Arch::_icon)
        .Field("amount", &Arch::_amount)
        .Field("localEffect", &Arch::_localEffect)
        .Field("cameraEffect", &Arch::_cameraEffect)
        .Field("fxFactory", &Arch::_fxFactory);
}

void Arch::OnAwake() {
    _icon->SetSprite(_clothingItem.icon);
    // Negative numbers bring their own sign: 20 reads "+20", -5 reads "-5" and 0 reads "0".
    _amount->SetText((_coinsAmount > 0 ? "+" : "") + std::to_string(_coinsAmount));
}

int Arch::Collect() {
    Owner().SetActive(false);
    _fxFactory->CreateLevelFx(_localEffect, GetTransform().Position());
    _fxFactory->CreateCameraFx(_cameraEffect);
    return _coinsAmount;
}

} // namespace Quillmont::Runner
