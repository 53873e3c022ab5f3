#pragma once
#include "game/app/GameStage.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/CutscenesController.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Game {
class SceneDecor;
}

namespace Quillmont::App {

/// Plays one cutscene over and over, in the place that it names.
class SceneShow final : public Base::Trackable {
public:
    /// By its name, or as BUNDLE/NAME where several have that one.
    explicit SceneShow(const std::string& name);
    ~SceneShow();

private:
    class Location;
    void FindTimeline(const std::string& name);
    Platform::Routine PlayOverAndOver();
    bool TakesPart(const std::string& path) const;
    std::string LookOf(const Game::SceneDecor& decor) const;
    void Furnish();
    void BringPeople();
    void BringWhoeverIsDressed();
    void Begin();

    Game::GameStage _stage;
    std::string _bundle; ///< of the scene; empty when only one has its name
    std::vector<std::shared_ptr<Platform::Bundle>> _bundles;
    std::shared_ptr<Platform::Timeline> _timeline;
    Ui::HiderController _hiders;
    std::unique_ptr<Game::CurtainController> _curtain;
    std::unique_ptr<Game::CutscenesController> _controller;
    bool _isPlaying = false;
};

} // namespace Quillmont::App
