#pragma once
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Gives the label beside it a text of the player's language whenever it comes to be seen.
class LocaleLabel final : public Component {
    COMPONENT(LocaleLabel)
protected:
    void OnEnabled() override;

private:
    std::string _place; ///< "panels.quest.reminder"
};

} // namespace Quillmont::Ui
