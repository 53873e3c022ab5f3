#pragma once
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// Tells when it may be touched: from the end of each show to the start of the next hide.
class ReadyPanel : public Ui::BottomSidePanel {
    COMPONENT(ReadyPanel)
public:
    bool IsReadyForInteraction() const { return _isReady; }
    Base::Event<> ReadyForInteractionEvent;

protected:
    ReadyPanel() = default;
    void PerformBeforeShow() override { _isReady = false; }
    void PerformAfterShow() override {
        _isReady = true;
        ReadyForInteractionEvent.Raise();
    }
    void PerformBeforeHide() override { _isReady = false; }

private:
    bool _isReady = false;
};

} // namespace Quillmont::Game
