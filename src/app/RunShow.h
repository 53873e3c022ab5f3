#pragma once
#include "game/app/GameStage.h"
#include "game/runner/Score.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::App {

/// Plays one run over and over, and prints what each has brought.
class RunShow final : public Base::Trackable {
public:
    static bool Exists(const std::string& scene);
    explicit RunShow(const std::string& scene);
    ~RunShow();

private:
    void Begin();
    void OnEnded(const Runner::LevelMeta& meta);

    Game::GameStage _stage;
    std::string _scene;
    std::vector<std::shared_ptr<Platform::Bundle>> _bundles;
};

} // namespace Quillmont::App
