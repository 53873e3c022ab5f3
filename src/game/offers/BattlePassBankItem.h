#pragma once
#include "game/offers/BankItems.h"
#include "game/player/passes/BattlePass.h"

namespace Quillmont::Game {

/// The golden pass in the shop: who stands behind it, in its colours. It has a window of its own.
class BattlePassBankItem final : public BaseBankItem {
    COMPONENT(BattlePassBankItem)
public:
    /// The one that may be bought now; null for none.
    static BattlePass::PassRef FindPass();
    void SetInfo(const BattlePass::PassRef& pass, BankWindow& rootController);
    void OpenPass();

private:
    Platform::Ref<Platform::Label> _title, _description, _goldPass;
    Platform::Ref<Platform::Image> _characterPreview, _coloredBackground, _pattern;
    Platform::Ref<BankWindow> _rootController;
    BattlePass::PassRef _controller;
    Base::Subscription _changes;
};

} // namespace Quillmont::Game
