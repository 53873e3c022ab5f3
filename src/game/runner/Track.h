#pragma once
#include "base/Event.h"
#include "platform/assets/Asset.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Label.h"

namespace Quillmont::Runner {

/// A box in the way of whoever runs; what it means, the other parts of its object say.
class Volume final : public Platform::Component {
    COMPONENT(Volume)
public:
    const Platform::Vec3& Size() const { return _size; }

private:
    Platform::Vec3 _size{1, 1, 1};
};

/// The box of whoever runs. Tells of each other one as it is entered.
class TriggerComponent final : public Platform::Component {
    COMPONENT(TriggerComponent)
public:
    Base::Event<Volume&> TriggerEnter;
    /// It has moved here from where it was at the last call: whatever lies between is entered too.
    void Sweep();

private:
    struct Met {
        Platform::Ref<Volume> volume;
        Platform::Vec3 place;
        bool isInside = false;
    };
    void OnStart() override;
    bool Touches(const Met& met) const;

    Platform::Ref<Platform::SceneObject> _course; ///< holds all the boxes
    Platform::Vec3 _size{1, 1, 1};
    std::vector<Met> _volumes;
    Platform::Vec3 _from, _to;
};

class ICollectable {
public:
    virtual ~ICollectable() = default;
    virtual int Collect() = 0; ///< what it is worth
};
class IObstacle {
public:
    virtual ~IObstacle() = default;
    virtual void Impact() = 0;
};

class Coin final : public Platform::Component, public ICollectable {
    COMPONENT(Coin)
public:
    int Collect() override;
};

class Trash final : public Platform::Component, public IObstacle {
    COMPONENT(Trash)
public:
    void Impact() override;
};

/// Shows what happens for a moment: before the camera, or somewhere on the lane.
class FxFactory final : public Platform::Component {
    COMPONENT(FxFactory)
public:
    using Effect = std::shared_ptr<const Platform::Template>;
    void CreateCameraFx(const Effect& effect) const;
    void CreateLevelFx(const Effect& effect, Platform::Vec3 place) const;

private:
    Platform::Ref<Platform::Transform> _cameraContainer, _levelContainer;
};

/// Something to wear.
struct ClothingItem {
    std::string part; ///< of the person: "hair", "tshirt", "trousers" or "shoes"
    std::shared_ptr<const Platform::Template> look;
    std::shared_ptr<const Platform::Sprite> icon;
    void Fields(Platform::RecordFields& fields);
};

/// Gives coins, or takes some, and dresses whoever runs through it.
class Arch final : public Platform::Component, public ICollectable {
    COMPONENT(Arch)
public:
    int Collect() override;
    const ClothingItem& Clothing() const { return _clothingItem; }

private:
    void OnAwake() override;

    int _coinsAmount = 0;
    ClothingItem _clothingItem;
    Platform::Ref<Platform::SpriteRenderer> _icon;
    Platform::Ref<Platform::Label> _amount;
    FxFactory::Effect _localEffect, _cameraEffect;
    Platform::Ref<FxFactory> _fxFactory;
};

} // namespace Quillmont::Runner
