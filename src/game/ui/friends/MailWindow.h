/*
 * Declares the row for one letter and the window that lists such rows. A row knows nothing of the
 * window: it raises OnAnswer with itself, and the window decides what follows. The window keeps
 * the action given to Load and calls it when its hiding is complete.
 */
#pragma once
#include "game/shell/windows/HomeWindows.h"
#include "game/ui/friends/Avatars.h"
#include "game/ui/friends/MailController.h"
#include "platform/scene/Template.h"
#include "platform/tween/Tween.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// A letter from a friend, with what there is for answering it.
class MailInboxItem final : public Platform::Component {
    COMPONENT(MailInboxItem)
public:
    Base::Event<MailInboxItem&> OnAnswer;

    void Load(const Letter& letter);
    // The reference lasts no longer than the row; copy the letter to keep it beyond that.
    const Letter& GetLetter() const { return _letter; }
    /// It fades, and the others move up.
    void Leave(Base::Action<> onGone);
    const Platform::Transform& Gift() const { return _giftPicture->GetTransform(); }

protected:
    void OnAwake() override;
    // The animation works on the row's own canvas group and rectangle, so it must not outlive
    // them.
    void OnDestroyed() override { _leaving.Kill(); }

private:
    Platform::Ref<UserAvatar> _avatar;
    Platform::Ref<Platform::Label> _name, _text, _giftCount;
    Platform::Ref<Platform::Image> _giftPicture, _actionPicture;
    Platform::Ref<Ui::SimpleTextButton> _actionBtn;
    std::shared_ptr<const Platform::Sprite> _inviteSprite, _requestSprite;
    // A copy, so the row can still hand out its letter after the mail has dropped its own entry.
    Letter _letter;
    Platform::Sequence _leaving;
};

/// The letters of the day. Without any it is small, and says so.
class MailWindow final : public Ui::Window, public LoaderOf<OpenMailWindow> {
    COMPONENT(MailWindow)
public:
    void Load(Base::Action<> onClose) override;
    void RemoveItem(MailInboxItem& item);

protected:
    void ClearOnDestroy(bool restart) override;
    // The action is taken out before it is called, so the member is already empty while it runs.
    void OnCompleteHiding() override { std::exchange(_onClose, nullptr)(); }

private:
    void AddItems();
    void Answer(MailInboxItem& item);
    void UpdateSize();

    Platform::Ref<Platform::ScrollView> _lettersScrollRect;
    Platform::Ref<Platform::SceneObject> _empty;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Platform::UiRect> _bg;
    float _withMailsHeight = 0, _withoutMailsHeight = 0;
    std::shared_ptr<Platform::Template> _itemTemplate;
    Base::Action<> _onClose;
};

} // namespace Quillmont::Game
