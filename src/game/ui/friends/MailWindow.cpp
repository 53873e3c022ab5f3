/*
 * Fills the mail window with a row for each letter and takes a row away once it is answered. Load
 * builds the rows from the player's mail, and a click makes a row raise OnAnswer, which leads to
 * Answer. There the letter is taken out of the mail, the gift is given and the row plays its exit,
 * after which its object is destroyed and the size is worked out again. What the window looks like
 * thus depends on the rows under the scroll view, not on the mail itself.
 */
#include "game/ui/friends/MailWindow.h"
#include "base/Text.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/ui/friends/FriendGift.h"
#include "game/ui/friends/PlayerSocial.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

// Counts code points rather than bytes, so a cut never falls inside a multi-byte character. A name
// of 20 stays as it is; one of 21 becomes its first 20 and three dots.
std::string Shorten(const std::string& name) {
    constexpr std::size_t LONGEST = 20;
    const std::u32string letters = Base::ToCodePoints(name);
    return letters.size() <= LONGEST ? name : Base::FromCodePoints(letters.substr(0, LONGEST)) + "...";
}

} // namespace

// --- A letter

DECLARE_COMPONENT(MailInboxItem, Component) {
    type.Field("avatar", &MailInboxItem::_avatar)
        .Field("name", &MailInboxItem::_name)
        .Field("text", &MailInboxItem::_text)
        .Field("giftCount", &MailInboxItem::_giftCount)
        .Field("giftPicture", &MailInboxItem::_giftPicture)
        .Field("actionPicture", &MailInboxItem::_actionPicture)
        .Field("actionBtn", &MailInboxItem::_actionBtn)
        .Field("inviteSprite", &MailInboxItem::_inviteSprite)
        .Field("requestSprite", &MailInboxItem::_requestSprite);
}

void MailInboxItem::OnAwake() {
    _actionBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnAnswer.Raise(*this); }));
}

void MailInboxItem::Load(const Letter& letter) {
    _letter = letter;
    _avatar->Load(&letter.User, false);
    const std::string name = letter.User.FirstName + (letter.User.LastName.empty() ? "" : " " + letter.User.LastName);
    _name->SetText(Shorten(name));
    _text->SetText(letter.Info.FakeMailLib->textBody);
    _actionBtn->SetText(letter.Info.FakeMailLib->textButton);
    _actionPicture->SetSprite(letter.ActionType == EPlatformActionType::invite ? _inviteSprite : _requestSprite);
    // Only the first drop of the gift is shown, even if there are more. With none the picture is
    // hidden, and the return below keeps front() from being called on an empty vector.
    const std::vector<UIDrop::Data> gift = UIDrop::DatasOf(GiftOf(*letter.Info.PlatformLibItem));
    _giftPicture->Owner().SetActive(!gift.empty());
    if (gift.empty()) return;
    _giftPicture->SetSprite(MainPicture(gift.front().dropItem.Picture()));
    _giftCount->SetText(std::to_string(gift.front().dropItem.value));
}

void MailInboxItem::Leave(Base::Action<> onGone) {
    constexpr float FADE_TIME = 0.12f, MOVE_TIME = 0.2f, SPACING = 20; // between letters
    constexpr Ui::DebugInfo INFO = "MailInboxItem::Leave";
    auto& look = Owner().Get<CanvasGroup>();
    UiRect& row = Owner().GetRect();
    // The row stays for another 0.32 seconds while it fades and folds, and a second click in that
    // time would bring the same letter to Answer again.
    look.interactable = false;
    _leaving = Sequence::Create();
    _leaving.Append(Ui::DOFadeDbg(look, INFO, 0, FADE_TIME));
    // Folding to zero would still leave the gap of 20 between the neighbours. A height of -20
    // cancels it, so nothing jumps when the row is destroyed.
    _leaving.Append(Ui::DOSizeDeltaDbg(row, INFO, {row.SizeDelta().x, -SPACING}, MOVE_TIME).SetEase(EEase::InOutQuad));
    _leaving.OnComplete(std::move(onGone));
}

// --- All of them

DECLARE_COMPONENT(MailWindow, Ui::Window) {
    type.Field("lettersScrollRect", &MailWindow::_lettersScrollRect)
        .Field("empty", &MailWindow::_empty)
        .Field("description", &MailWindow::_description)
        .Field("bg", &MailWindow::_bg)
        .Field("withMailsHeight", &MailWindow::_withMailsHeight)
        .Field("withoutMailsHeight", &MailWindow::_withoutMailsHeight)
        .Field("itemTemplate", &MailWindow::_itemTemplate);
}

void MailWindow::Load(Base::Action<> onClose) {
    _onClose = std::move(onClose);
    Dummy().title->SetText(Locale("mail.title"));
    _description->SetText(Locale("mail.noLettersDescription"));
    AddItems();
    UpdateSize();
}

void MailWindow::AddItems() {
    // Without a PlayerSocial the loop adds no rows, and the window opens in its empty form.
    const PlayerSocial* social = PlayerSocial::TryGet();
    for (int i = 0; social && i < social->Mail.LettersCount(); ++i) {
        auto& item = _itemTemplate->Instantiate<MailInboxItem>(_lettersScrollRect->Content());
        item.Load(social->Mail.GetLetter(i));
        item.OnAnswer.Add(Bind(this, &MailWindow::Answer));
    }
}

void MailWindow::UpdateSize() {
    // Asks for rows rather than for letters in the mail, so a row that is still playing its exit
    // keeps the list in view.
    const bool hasLetters = _lettersScrollRect->Owner().FindInChildren<MailInboxItem>(true) != nullptr;
    _bg->SetSizeDelta({_bg->SizeDelta().x, hasLetters ? _withMailsHeight : _withoutMailsHeight});
    _lettersScrollRect->Owner().SetActive(hasLetters);
    _empty->SetActive(!hasLetters);
}

/// Each letter is answered once.
void MailWindow::Answer(MailInboxItem& item) {
    const Letter letter = item.GetLetter();
    PlayerSocial::Get().Mail.RemoveLetter(letter);
    // The position is read while the row still has its full height, before RemoveItem starts to
    // fold it.
    GiveFriendGift(*letter.Info.PlatformLibItem, item.Gift().Position(), "mail");
    RemoveItem(item);
}

void MailWindow::RemoveItem(MailInboxItem& item) {
    // The lambda holds the row by reference. That works because the row's own animation calls it,
    // and the row kills that animation when it is destroyed.
    item.Leave(Bind(this, [this, &item] {
        // The row has to go before UpdateSize looks for those that are left, or the last letter
        // would count itself.
        item.Owner().Destroy();
        UpdateSize();
    }));
}

void MailWindow::ClearOnDestroy(bool restart) {
    // Rows that are still leaving are destroyed too, and each kills its animation as it goes.
    for (MailInboxItem* item : _lettersScrollRect->Owner().FindAllInChildren<MailInboxItem>(true))
        item->Owner().Destroy();
    DetachListeners();
    Window::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
