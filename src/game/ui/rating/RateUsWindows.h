#pragma once
#include "game/shell/windows/RatingWindows.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/TextButtons.h"

/// The windows that ask players what they think of the game. `RateUsController` chooses one of them.
namespace Quillmont::Game {

class RateUsController;
struct RateUsWindowLibItem;

/// Knows what follows from a rating. However it ends, whoever opened it is called once.
class BaseRateUsWindow : public Ui::Window, public LoaderOf<OpenRateUsWindow1> {
    COMPONENT(BaseRateUsWindow)
public:
    void Load(Base::Action<> onDone) override;
    void OnCloseTriggered() override; ///< without a rating the player is asked again some other time

protected:
    BaseRateUsWindow() = default;
    void ClearOnDestroy(bool restart) override;

    static RateUsController& RateUs();
    /// Null when nothing was chosen.
    const RateUsWindowLibItem* Item() const { return _libItem; }
    int ItemId() const;
    int CurrentRate() const { return _currentRate; }
    bool IsRated() const { return _currentRate > 0; }
    void SetRate(int rating); ///< 1 to 5

    /// Does what the library says for such a rating, and records it.
    void OnRateBtnClick(bool needClose);
    /// Whether that leads the player out of the game for a while.
    bool OnRateActionSetPause() const;
    void CloseWithCallback();
    /// From now on somebody else answers whoever opened it.
    Base::Action<> TakeCallback() { return std::exchange(_onDone, nullptr); }

private:
    const std::string& Action() const;
    bool OpenNative() const; ///< false when the store was opened instead
    void MoveToStore() const;

    const RateUsWindowLibItem* _libItem = nullptr;
    Base::Action<> _onDone;
    int _currentRate = 0;
};

/// Five stars in a row.
class StarsRateUsWindow : public BaseRateUsWindow {
    COMPONENT(StarsRateUsWindow)
public:
    void Load(Base::Action<> onDone) override;

protected:
    using Button = Platform::Ref<Ui::BaseButton>;

    StarsRateUsWindow() = default;
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

    const std::vector<Button>& Stars() const { return _stars; }
    /// A part of a star by its name.
    static Platform::SceneObject& PartOf(const Button& star, const char* name);
    void SetDescription(std::string_view text);
    void FillStars(int count);  ///< at once
    virtual void OnRated() = 0; ///< nothing can be touched until `AllowInteraction`

    /// Moves the stars until there is a rating.
    Platform::Sequence _idle;
    /// What follows from it.
    Platform::Sequence _motion;

private:
    void OnStarClick(Ui::BaseButton& star);

    std::vector<Button> _stars; ///< from the worst to the best
    Platform::Ref<Platform::Label> _description;
};

/// "stars": somebody looks in and asks.
class RateUsWindow1 final : public StarsRateUsWindow {
    COMPONENT(RateUsWindow1)
public:
    void Load(Base::Action<> onDone) override;
    void OnCloseTriggered() override;

protected:
    void ClearOnDestroy(bool restart) override;
    void OnRated() override;

private:
    static constexpr float CHAR_MOVE_DURATION = 0.6f;
    void ShowCharacter();
    void HighlightStars();

    Platform::Ref<Platform::Image> _charTransform;
};

/// "starsAndDrops": all the stars bring a present.
class RateUsWindow6 : public StarsRateUsWindow {
    COMPONENT(RateUsWindow6)
public:
    void Load(Base::Action<> onDone) override;

protected:
    void ClearOnDestroy(bool restart) override;
    void OnRated() override;

private:
    void ShowWardrobeSkinPreview();
    void GiveReward();

    Platform::Ref<Platform::Image> _dropImage;
};

/// "thumbsUp".
class RateUsWindow2 : public BaseRateUsWindow {
    COMPONENT(RateUsWindow2)
public:
    void Load(Base::Action<> onDone) override;

protected:
    void AttachListeners() override;
    Platform::Ref<Platform::Label> _description;

private:
    void OnLikeClick(Ui::BaseButton&);
    void OnDislikeClick(Ui::BaseButton&);
    void Rate(int rating);

    Platform::Ref<Ui::SimpleTextButton> _likeBtn, _dislikeBtn;
};

/// "starless": the same with more words.
class RateUsWindow4 final : public RateUsWindow2 {
    COMPONENT(RateUsWindow4)
public:
    void Load(Base::Action<> onDone) override;
};

/// "giftBefore": whoever has just got something says yes or no; nothing else opens.
class RateUsWindow5 final : public BaseRateUsWindow {
    COMPONENT(RateUsWindow5)
public:
    void Load(Base::Action<> onDone) override;

protected:
    void AttachListeners() override;

private:
    void OnYesClick(Ui::BaseButton&);
    void OnNoClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _yesBtn, _noBtn;
};

} // namespace Quillmont::Game
