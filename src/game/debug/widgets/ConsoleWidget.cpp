/*
 * Collects log messages and shows them in a list that can be filtered, opened and saved. Hear
 * takes each message from the listener, counts it, stores it and raises a flag; Draw later
 * rebuilds the list once, however many came. The list asks FillLine for its lines by index, and
 * _lines turns that index into a message number. Numbers stay with their messages when old ones
 * are dropped, so a line or a choice can never point at a different message.
 */
#include "game/debug/widgets/ConsoleWidget.h"
#include "base/Text.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "core/storage/UniversalFile.h"
#include "core/util/TimeUtil.h"
#include "game/debug/hud/ColorQM.h"
#include "game/debug/widgets/Widgets.h"
#include "game/player/Player.h"
#include "game/player/library/GameLibraryController.h"
#include "platform/device/Outside.h"
#include "platform/files/Files.h"
#include "platform/net/WebRequest.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/LayoutElement.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

// In the order of KindOf: white for logs, yellow for warnings, red for errors.
constexpr std::array COLORS{Color{1, 1, 1, 1}, Color{1, 0.92156863f, 0.015686275f, 1}, Color{1, 0, 0, 1}};
constexpr Color LINE{0, 0, 0, 0.35f}, CHOSEN_LINE{0.5f, 0.5f, 0.5f, 0.35f};

/// 0 for a log, 1 for a warning, 2 for an error.
std::size_t KindOf(EConsoleType type) { return type == EConsoleType::Log ? 0 : type == EConsoleType::Warning ? 1 : 2; }

std::string Colored(std::uint32_t count, std::size_t kind) {
    return "<color=" + ColorQM::ToHex(COLORS[kind]) + ">" + Base::ToText(count) + "</color>";
}

std::string LibraryInfo() {
    // Both tables are indexed by the value of their enum, so they have to keep its order and grow
    // with it.
    constexpr const char *MODES[] = {"undef", "main", "ab", "hack"}, *SOURCES[] = {"undef", "server", "cache", "embed"};
    const GameLibraryController* library = GameLibraryController::TryGet();
    const Player* player = Player::TryGet();
    if (!library || !library->CurrentData() || !player) return {};
    return Base::Format("{0} | {1} {2}", MODES[static_cast<std::size_t>(player->GetCurrentLibraryMode())],
                        SOURCES[static_cast<std::size_t>(library->CurrentSource())],
                        library->CurrentIsActual() ? "✓" : "?");
}

} // namespace

// --- A message and its line

ConsoleItem::ConsoleItem(const Base::LogEntry& entry) : Message(entry.text), StackTrace(entry.stack) {
    using enum Base::ELogLevel;
    Type = entry.level == Info      ? EConsoleType::Log
           : entry.level == Warning ? EConsoleType::Warning
                                    : EConsoleType::Error;
}

std::string ConsoleItem::StripMessage() const {
    // The text is cut by bytes first, so that a huge message isn't decoded whole. A letter takes
    // at most 4 bytes in UTF-8, so 800 bytes hold 200 letters or more, and a letter torn by this
    // cut is the 201st at the earliest and falls away in the next step.
    const std::u32string letters = Base::ToCodePoints(Message.substr(0, 4 * MESSAGE_LENGTH_LIMIT));
    return Base::FromCodePoints(std::u32string_view(letters).substr(0, MESSAGE_LENGTH_LIMIT));
}

DECLARE_COMPONENT(ConsoleItemView, Component) {
    type.Field("label", &ConsoleItemView::_label)
        .Field("button", &ConsoleItemView::_button)
        .Field("copyBtn", &ConsoleItemView::_copyBtn);
}

void ConsoleItemView::Show(const ConsoleItem& item, bool isChosen, Base::Action<> onTap, Base::Action<> onCopy) {
    _label->SetText(item.StripMessage());
    _label->SetColor(COLORS[KindOf(item.Type)]);
    Owner().Get<Graphic>().SetColor(isChosen ? CHOSEN_LINE : LINE);
    _copyBtn->Owner().SetActive(false);
    // Show may come again for the same line with another message. Without clearing, a tap would
    // still call the handlers of the earlier one.
    _button->clicked.Clear();
    _button->clicked.Add(std::move(onTap));
    _copyBtn->clicked.Clear();
    _copyBtn->clicked.Add(std::move(onCopy));
    _copyBtn->clicked.Add(Bind(this, [this] { _copyBtn->Owner().SetActive(false); }));
}

void ConsoleItemView::OnPointerDown(const PointerEvent&) { _press = StartRoutine(WaitForLongPress()); }
// Letting go within the second ends the routine before the copy button appears, so a short tap
// only chooses the line.
void ConsoleItemView::OnPointerUp(const PointerEvent&) { StopRoutine(_press); }

Routine ConsoleItemView::WaitForLongPress() {
    co_await Wait{1};
    _copyBtn->Owner().SetActive(true);
}

// --- What is heard

void ConsoleWidget::Hear(const Base::LogEntry& entry) {
    ConsoleItem item(entry);
    // Picks the count that belongs to the kind. It grows even for messages that are not kept
    // below, so the counts can exceed the number of items.
    ++*std::array{&_logCount, &_warningCount, &_errorCount}[KindOf(item.Type)];
    _hasNews = true;
    // The 501st error closes the store for logs and warnings too, until ResetScreenLogs sets the
    // counts to 0.
    if (_errorCount > ERROR_LIMIT) return;
    // At 1000 items the oldest 900 go at once, and with the new one 101 remain. Dropping them in
    // bulk keeps this from happening at each message.
    if (_items.size() >= AUTO_CLEAR_LIMIT) Forget(_items.size() - KEPT);
    _items.push_back(std::move(item));
}

void ConsoleWidget::Forget(std::size_t count) {
    _items.erase(_items.begin(), _items.begin() + static_cast<std::ptrdiff_t>(count));
    // Moves on by as many as were dropped, which keeps the rule that a message's number is _oldest
    // plus its place.
    _oldest += count;
}

const ConsoleItem* ConsoleWidget::Find(Number number) const {
    // For a number below _oldest this wraps around, so it may be used only after the comparison in
    // the next line. With _oldest at 900, number 950 is at place 50, and 899 gives null.
    const std::size_t place = number - _oldest;
    return number >= _oldest && place < _items.size() ? &_items[place] : nullptr;
}

void ConsoleWidget::Draw() {
    if (std::exchange(_isLibraryOld, false)) UpdateLibrary();
    // The flag is lowered before the work, so a message logged during Refresh raises it again and
    // is shown by the next Draw.
    if (!std::exchange(_hasNews, false)) return;
    Refresh();
    UpdateLogsCount();
}

bool ConsoleWidget::IsShown(const ConsoleItem& item) const {
    // The modes are the kinds moved up by one, since 0 means All: an error has kind 2 and mode 3.
    return _displayMode == EDisplayMode::All || KindOf(item.Type) + 1 == static_cast<std::size_t>(_displayMode);
}

// --- What is seen

void ConsoleWidget::Initialize() {
    using enum EView;
    SetTitle("Console");
    SetWidth(1000);
    _counts = AddText();
    _counts->SetTags(true);
    _library = AddText();
    SceneObject& list = AddPiece("LogList");
    _list = list.Get<Ui::InfiniteScroll>();
    _list->OnFill.Add(Bind(this, &ConsoleWidget::FillLine));

    Transform& filters = AddRow();
    _filters = filters.Owner();
    for (std::size_t i = 0; i < _toggles.size(); ++i) {
        const auto mode = static_cast<EDisplayMode>(i + 1);
        // A tap on the filter that is already chosen goes back to All.
        const auto toggle = [this, mode] { SetMode(_displayMode == mode ? EDisplayMode::All : mode); };
        _toggles[i] = AddButton("0", Bind(this, toggle), &filters);
    }
    SceneObject& stack = AddPiece("List");
    _stackTraceField = stack;
    stack.Get<LayoutElement>().SetPreferredSize({-1, 300});
    _stackTrace = AddText({}, &stack.FindChild("View/Rows")->GetTransform());
    _stackTrace->SetFontSize(22);

    Transform& row = AddRow();
    const auto add = [&](const char* caption, std::vector<EView> seen, Base::Action<> onClick) {
        _buttons.emplace_back(AddButton(caption, std::move(onClick), &row), std::move(seen));
    };
    add("Open", {Minimized}, Bind(this, [this] { SetView(Full); }));
    add("Minimize", {Preview}, Bind(this, [this] { SetView(Minimized); }));
    // Unlike the button of the same name in Preview, this one also sets the counts to 0.
    add("Minimize", {Full}, Bind(this, [this] {
            ResetScreenLogs();
            SetView(Minimized);
        }));
    add("Full", {Preview}, Bind(this, [this] { SetView(Full); }));
    add("Preview", {Full}, Bind(this, [this] { SetView(Preview); }));
    add("Clear", {Preview, Full}, Bind(this, &ConsoleWidget::ClearLog));
    add("Save all", {Full}, Bind(this, &ConsoleWidget::CopyAllToClipboard));

    // The events only raise a flag, and Draw writes the text, once for however many changes came
    // before it.
    const Base::Action<> onLibrary = Bind(this, [this] { _isLibraryOld = true; });
    _changes = {GameLibraryController::StatusChangedEvent().Subscribe(onLibrary),
                Player::LibraryModeChangedEvent().Subscribe(onLibrary)};
    _listener.emplace([this](const Base::LogEntry& entry) { Hear(entry); });
    // Comes last because it touches the buttons, the list, the filters and the stack field, which
    // all have to exist by now.
    SetView(Preview);
}

void ConsoleWidget::OnDismiss() {
    // The listener holds a plain pointer to this widget, so it has to end when the widget is
    // dismissed.
    _listener.reset();
    _changes = {};
}

void ConsoleWidget::SetView(EView view) {
    _view = view;
    for (const auto& [button, seen] : _buttons) button->Owner().SetActive(std::ranges::find(seen, view) != seen.end());
    _filters->SetActive(view == EView::Full);
    _stackTraceField->SetActive(view == EView::Full);
    SceneObject& list = _list->Owner();
    list.SetActive(view != EView::Minimized);
    list.Get<LayoutElement>().SetPreferredSize({-1, view == EView::Full ? 700.0f : 260.0f});
    // Needed when the view opens again, as Refresh does nothing while it is minimized and _lines
    // is out of date by then.
    Refresh();
    UpdateLogsCount();
}

void ConsoleWidget::SetMode(EDisplayMode mode) {
    _displayMode = mode;
    for (std::size_t i = 0; i < _toggles.size(); ++i)
        Tint(*_toggles[i], i + 1 == static_cast<std::size_t>(mode) ? ON : OFF);
    Refresh();
}

/// To the newest end.
void ConsoleWidget::Refresh() {
    if (_view == EView::Minimized) return;
    _lines.clear();
    for (std::size_t i = 0; i < _items.size(); ++i)
        if (IsShown(_items[i])) _lines.push_back(_oldest + i);
    if (_lines.empty()) return _list->Clear();
    _list->InitData(static_cast<int>(_lines.size()));
    _list->MoveTo(Ui::InfiniteScroll::MoveDirection::Bottom, 0);
}

void ConsoleWidget::FillLine(int index, SceneObject& line) {
    const Number number = _lines[static_cast<std::size_t>(index)];
    // The message may have been dropped since _lines was built. The line then stays as it is until
    // the next Refresh.
    if (const ConsoleItem* item = Find(number))
        line.Get<ConsoleItemView>().Show(*item, number == _currentItem, Bind(this, [this, number] { Choose(number); }),
                                         Bind(this, [this, number] { CopyCurrentMsgToClipboard(number); }));
}

void ConsoleWidget::Choose(Number number) {
    const ConsoleItem* item = Find(number);
    if (!item) return;
    _currentItem = number;
    _stackTrace->SetText(item->StackTrace);
    _stackTraceField->Get<ScrollView>().SetVerticalPosition(1);
    // Fills the lines anew so that the mark moves to the chosen one. Refresh would also jump to
    // the newest end.
    _list->InitData(static_cast<int>(_lines.size()));
}

void ConsoleWidget::UpdateLogsCount() {
    _counts->SetText(Colored(_logCount, 0) + "/" + Colored(_warningCount, 1) + "/" + Colored(_errorCount, 2));
    const std::array counts{_logCount, _warningCount, _errorCount};
    constexpr std::array NAMES{"Logs: ", "Warnings: ", "Errors: "};
    for (std::size_t i = 0; i < counts.size(); ++i) SetCaption(*_toggles[i], NAMES[i] + Base::ToText(counts[i]));
}

void ConsoleWidget::UpdateLibrary() {
    _library->SetText(GameLibraryController::GetCurrentVersionForShow() + "  " + LibraryInfo());
}

// --- What can be done with it

void ConsoleWidget::ResetScreenLogs() {
    _logCount = _warningCount = _errorCount = 0;
    UpdateLogsCount();
}

void ConsoleWidget::ClearLog() {
    _stackTrace->SetText("");
    _list->Clear();
    // _lines and _currentItem keep their old numbers, which Find now answers with null. Numbering
    // goes on from here, so no new message can take one of them.
    Forget(_items.size());
    ResetScreenLogs();
}

void ConsoleWidget::CopyCurrentMsgToClipboard(Number number) const {
    if (const ConsoleItem* item = Find(number)) Outside::Get().PushToClipboard(item->Message + "\n" + item->StackTrace);
}

/// Into a file of the game's own folder, and to the makers if they have told where. Nothing in it opens an account.
void ConsoleWidget::CopyAllToClipboard() {
    std::string text;
    for (const ConsoleItem& item : _items)
        text += Core::QuoteForLog(item.Message) + "\n" + Core::QuoteForLog(item.StackTrace) + "\n";
    const Core::DateTime now = Core::TimeUtil::Local();
    // The file is written first, so it is there even when no address is set or the sending fails;
    // the text is moved away afterwards.
    Core::UniversalFile::Save(Files::DataFolder() +
                                  Base::Format("/log_{0}-{1:D2}-{2:D2}_{3:D2}-{4:D2}-{5:D2}-{6:D3}.txt", now.year,
                                               now.month, now.day, now.hour, now.minute, now.second, now.millisecond),
                              text);
    const std::string address = Core::ConfigurationData::Instance().Support().LogUrl();
    if (!address.starts_with("https://")) return;
    const auto request = WebRequest::Put(address, std::move(text));
    // The request keeps this handler, so a strong pointer in it would make the request hold itself
    // forever. If it has already gone, that counts as a failure.
    request->WhenDone([request = std::weak_ptr(request)] {
        const auto sent = request.lock();
        if (!sent || sent->Result() != WebRequest::EResult::Success) Core::Debug::LogError("COULD NOT POST LOG");
    });
    request->Send();
}

Widgets::Made Widgets::Console() { return std::make_unique<ConsoleWidget>(); }

} // namespace Quillmont::Game
