/*
 * Builds a debug panel that sends log entries over UDP as coloured pieces of HTML. Initialize
 * restores the saved host, port and autostart choice, subscribes to the log and leaves Begin for a
 * later frame, which may dismiss the panel again. Entries are dropped until ConnectToServer has
 * made a sender; after that HandleConsoleLog passes on what the listener brings. OnDismiss ends
 * the subscription.
 */
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "core/scheduler/Juggler.h"
#include "game/debug/widgets/Widgets.h"
#include "platform/files/Preferences.h"
#include "platform/loop/LogListener.h"
#include "platform/net/UdpSender.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

// Keys of the saved values. Changing one makes a device forget what it kept under it.
constexpr const char *SESSION = "RemoteDebugSession", *AUTOSTART = "RemoteDebugAutostart", *HOST = "RemoteDebugHost",
                     *PORT = "RemoteDebugPort";
// SERVER_PORT is offered until another one is saved. Port numbers have 16 bits, hence the upper
// end.
constexpr int SERVER_PORT = 889, LAST_PORT = 65535;

// The views point to literals, so they stay valid after the call. Levels that are not named here
// come out green.
std::string_view ColorOf(Base::ELogLevel level) {
    switch (level) {
    case Base::ELogLevel::Error:
    case Base::ELogLevel::Exception:
        return "red";
    case Base::ELogLevel::Assertion:
        return "magenta";
    case Base::ELogLevel::Warning:
        return "#FFA500";
    default:
        return "green";
    }
}

/// Sends the log to a listener on a developer's machine, a datagram for each message, for as long as its panel is open.
/// What it logs itself, and what cannot be sent, goes nowhere.
class RemoteDebugWidget final : public HUDWidget {
    void Initialize() override {
        // The saved count rises at each opening, and Begin compares it with 1.
        _session = Preferences::GetInt(SESSION) + 1;
        Preferences::SetInt(SESSION, _session);
        _autoStart = Preferences::GetInt(AUTOSTART) == 1;

        SetTitle("Log by UDP");
        AddText("Client ip : " + UdpSender::LocalAddress());
        _serverIpField = AddField("Listener", Preferences::GetText(HOST));
        _serverPortField = AddField("Port", Base::ToText(Preferences::GetInt(PORT, SERVER_PORT)));
        DropDown& autostart = AddChoice("Opens by itself");
        autostart.SetOptions({"Off", "On"});
        // Set before the handler is added, so restoring the saved choice does not write it back.
        autostart.SetValue(_autoStart ? 1 : 0);
        autostart.changed.Add(&OnAutostartValueChanged);
        Transform& row = AddRow();
        const Button& connect = AddButton("Connect", Bind(this, &RemoteDebugWidget::ConnectToServer), &row);
        AddButton("Fold", Bind(this, [this] { SetFolded(!_isFolded); }), &row);
        // Folding hides the parent of an entry, that is its whole row. Connect is listed by its
        // own object instead, because its row also holds Fold, which must stay visible to unfold
        // the panel.
        const auto rowOf = [](const Component& entry) { return Ref(entry.GetTransform().Parent()->Owner()); };
        _fullView = {rowOf(*_serverIpField), rowOf(*_serverPortField), rowOf(autostart), connect.Owner()};

        // The callback holds a bare this, so the listener must not outlive the widget.
        _listener.emplace([this](const Base::LogEntry& entry) { HandleConsoleLog(entry); });
        Core::Juggler::InvokeAfterWaitFrame(Bind(this, &RemoteDebugWidget::Begin), 0);
    }
    void OnDismiss() override { _listener.reset(); }
    /// Its entry in the menu stays switched on.
    void Close() const override { ParentNode->DismissWidget(); }

    /// The first one of a run is there for those who want it to begin by itself.
    void Begin() {
        Debug::LogFormat("RemoteDebug Autostart : {0}", _autoStart);
        Debug::LogFormat("RemoteDebug Session : {0}", _session);
        // Session 1 with autostart off closes the panel; session 2, or autostart on, leaves it
        // open.
        if (!_autoStart && _session == 1) ParentNode->DismissWidget();
    }
    static void OnAutostartValueChanged(int value) {
        // The value is the index of the option: 0 for Off, 1 for On, and Initialize tests for 1.
        Preferences::SetInt(AUTOSTART, value);
        Preferences::Save();
    }
    void SetFolded(bool isFolded) {
        _isFolded = isFolded;
        for (const auto& part : _fullView) part->SetActive(!isFolded);
    }

    void ConnectToServer() {
        try {
            const auto port = Base::ParseInt(_serverPortField->Text());
            // Ports 0 and 65536 are refused, 1 and 65535 pass. The throw ends in the catch below,
            // so a bad port is logged in the same way as a sender that cannot be made.
            if (!port || *port < 1 || *port > LAST_PORT) throw Base::Error("no port: " + _serverPortField->Text());
            // If this throws, the former sender stays in use and the saved address is not touched,
            // since saving comes after it.
            _udpClient = std::make_unique<UdpSender>(_serverIpField->Text(), *port);
            Preferences::SetText(HOST, _serverIpField->Text());
            Preferences::SetInt(PORT, *port);
            Preferences::Save();
        } catch (const std::exception& error) {
            Debug::LogError(std::string("Remote debug connect exception : ") + error.what());
        }
    }
    void HandleConsoleLog(const Base::LogEntry& entry) {
        if (!_udpClient) return;
        // Each datagram closes its own tags, so losing one does not spoil the colours of the next.
        _udpClient->Send(Base::Format("<font color=\"{0}\">", ColorOf(entry.level)) + Core::QuoteForLog(entry.text) +
                         "</font><br>");
    }

    std::vector<Ref<SceneObject>> _fullView;
    Ref<TextInput> _serverIpField, _serverPortField;
    std::unique_ptr<UdpSender> _udpClient;
    // Declared after _udpClient and so destroyed before it: no entry can arrive when the sender is
    // already gone.
    std::optional<LogListener> _listener;
    int _session = 0;
    bool _autoStart = false, _isFolded = false;
};

} // namespace

std::unique_ptr<HUDWidget> Widgets::RemoteDebug() { return std::make_unique<RemoteDebugWidget>(); }

} // namespace Quillmont::Game
