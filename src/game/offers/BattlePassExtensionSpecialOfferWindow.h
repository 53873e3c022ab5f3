#pragma once
#include "game/offers/PassOfferWindow.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

/// More time for a pass, and more tickets. Who has not bought the pass gets it as well.
class BattlePassExtensionSpecialOfferWindow final : public PassOfferWindow,
                                                    public LoaderOf<BattlePassExtensionSpecialOfferWindowEntry> {
    COMPONENT(BattlePassExtensionSpecialOfferWindow)
public:
    void Load(std::shared_ptr<BattlePass> pass, BankType type, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    /// How the window looks with the golden pass, or without it.
    struct Variant {
        Platform::Ref<Platform::SceneObject> content;
        Platform::Ref<Platform::Label> title, description, price, timeItemTitle, timeItemBonus, ticketsItemTitle,
            ticketsItemBonus, ticketsItemDescription;
        Platform::Ref<Platform::Image> background, character, ornament, ground, ticketsItemImage;
        std::vector<Platform::Ref<Platform::Image>> itemGrounds;
        Platform::Ref<Ui::SimpleTextButton> buyButton;
        Platform::Ref<Platform::Transform> particlePlace;
        std::vector<Platform::Ref<Platform::CanvasGroup>> parts; ///< in the order of the entrance's table
        void Fields(Platform::RecordFields& f);
    };
    const Variant& Current() const { return _hasGoldenPass ? _withGP : _withoutGP; }
    void ShowArt();
    void ShowTexts();

    Variant _withGP, _withoutGP;
    Platform::Ref<Platform::Label> _goldenPassLabel;
    bool _hasGoldenPass = false;
    std::shared_ptr<BattlePass> _battlePass;
    const BankLibItem* _bankLibItem = nullptr;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
