#pragma once
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Ui {

/// The last resort: needs neither windows nor texts. It is stored switched off.
class FatalErrorOverlay final : public Component {
    COMPONENT(FatalErrorOverlay)
public:
    static constexpr int NO_INTERNET_CODE = 10001;

    /// 0 is an error without a code. One click answers everybody who has asked; without a callback it can't be closed.
    void Show(int errorCode, Action<> callback = nullptr);

private:
    void OnClick(BaseButton&);

    Ref<Label> _title, _subtitle;
    Ref<SimpleTextButton> _btn;
    std::vector<Action<>> _callbacks;
};

} // namespace Quillmont::Ui
