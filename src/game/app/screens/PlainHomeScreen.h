/*
 * Declares a main screen that needs only a template object in the scene. The object lives from
 * PerformBeginDisplaying to PerformEndDisplaying, while the place id and the return flag are set
 * by loading.
 */
#pragma once
#include "core/process/ProcessFactory.h"
#include "game/app/screens/MainScreenHelper.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game {

/// A main screen without a house: a place for the HUD.
class PlainHomeScreen final : public BaseScreen, public IMainScreen {
public:
    using BaseScreen::BaseScreen;
    // A location id or an NPC id, depending on the params it was loaded with.
    int PlaceId() const override { return _placeId; }

private:
    void PerformInit(Base::Action<> onDone) override { onDone(); }
    void PerformLoad(const ScreenParams& params, Base::Action<> onDone) override;
    void PerformBeginDisplaying() override;
    void PerformBeginWork() override;
    void PerformEndWork() override;
    // Relies on PerformBeginDisplaying having created the object.
    void PerformEndDisplaying() override { _place->Destroy(); }
    void PerformUnload() override {}
    std::shared_ptr<Core::Process> PerformDispose() override { return Core::ProcessFactory::CreateEmpty(); }

    MainScreenHelper _helper;
    int _placeId = 0;
    bool _isReturn = false;
    Platform::Ref<Platform::SceneObject> _place;
};

} // namespace Quillmont::Game
