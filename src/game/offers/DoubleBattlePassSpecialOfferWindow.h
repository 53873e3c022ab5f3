#pragma once
#include "game/offers/PackPrice.h"
#include "game/offers/PassOfferWindow.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

/// Both golden passes at once. Their hosts come from their sides, and what stands before them floats.
class DoubleBattlePassSpecialOfferWindow final : public PassOfferWindow,
                                                 public LoaderOf<OpenDoubleBattleSpecialPassOfferWindow> {
    COMPONENT(DoubleBattlePassSpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose) override;
    void Close() override;

protected:
    void AttachListeners() override;
    void AnimateShow(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    /// One of the passes, as it is seen here.
    struct Side {
        Platform::Ref<Platform::Image> character, decor;
        void Fields(Platform::RecordFields& f);
    };
    void ShowArt();
    void ShowDecor(const BattlePass& pass, const Platform::Ref<Platform::Image>& image);
    void ShowTexts();
    void ShowOldPrice();
    void StartIdleAnim();

    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Platform::Label> _descriptionDecor, _descriptionRewards, _oldPrice, _livesCounter, _moneyDescription,
        _firstBoostsDescription, _secondBoostsDescription;
    Side _firstBP, _secondBP;
    Platform::Ref<PackPrice> _price;
    std::vector<Platform::Ref<Platform::CanvasGroup>> _parts;      ///< in the order of the entrance's table
    std::vector<Platform::Ref<Platform::CanvasGroup>> _decorParts; ///< what floats
    std::vector<Platform::Ref<Platform::SceneObject>> _particles;  ///< once everything stands
    std::shared_ptr<BattlePass> _regular, _short;
    Platform::Sequence _sequence, _idleSequence;
};

} // namespace Quillmont::Game
