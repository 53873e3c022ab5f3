/*
 * Keeps scheduled messages in a list that is read from a JSON file by the first call that needs
 * it. Scheduling, cancelling and GetData change only the list in memory; Save writes it to the
 * file, so a row of changes costs one write and is kept only when Save follows. Get hands out one
 * shared object, which Set can replace but never leaves empty.
 */
#include "platform/device/Notifications.h"
#include "base/Json.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"
#include <optional>
#include <utility>

namespace Quillmont::Platform {
namespace {

using Base::Json;

std::unique_ptr<Notifications>& Current() {
    static std::unique_ptr<Notifications> current = std::make_unique<Notifications>();
    return current;
}

std::string Path() { return Files::DataFolder() + "/Notifications.json"; }

/// What stands in the file, from the first question until `Save`: each write waits for the disk.
struct Board {
    std::vector<Json> pending;
    bool isChanged = false;
};

std::optional<Board>& Opened() {
    static std::optional<Board> board;
    return board;
}

Board& Open() {
    if (Opened()) return *Opened();
    // A missing file counts as an empty list, and so does one that can't be parsed.
    const auto json = Json::TryParse(Files::TryRead(Path()).value_or("[]"));
    return Opened().emplace(json ? json->Items() : std::vector<Json>());
}

template<class Test>
void Remove(Test isOut) {
    Board& board = Open();
    // Adds to the flag instead of setting it: a call that removes nothing must not hide an earlier
    // change.
    board.isChanged |= std::erase_if(board.pending, isOut) > 0;
}

} // namespace

Notifications& Notifications::Get() { return *Current(); }
void Notifications::Set(std::unique_ptr<Notifications> other) {
    Current() = other ? std::move(other) : std::make_unique<Notifications>();
}

void Notifications::RegisterChannel(const std::string&, const std::string&, int, bool, bool, const std::vector<int>&) {}

void Notifications::ScheduleNotification(const Json& extras) {
    Json notification = extras;
    // The wait becomes a point in time, in seconds: at 1000000 ms, a wait of 60 gives 1060.
    notification.Set("time", Time::UtcMilliseconds() / 1000 + extras["timeToWait"].AsInt());
    // A message with the same id is replaced, not doubled.
    Remove([&](const Json& each) { return each["id"] == extras["id"]; });
    Open().pending.push_back(std::move(notification));
    Open().isChanged = true;
}

void Notifications::CancelPendingNotification(int id) {
    Remove([id](const Json& each) { return each["id"].AsInt() == id; });
}

void Notifications::CancelDisplayedNotifications() {}

std::vector<std::string> Notifications::GetData() {
    std::vector<std::string> log;
    // What is due counts as shown and leaves the list, so the next call doesn't tell of it again.
    // Without "enableLog" it goes unmentioned.
    Remove([&log, now = Time::UtcMilliseconds() / 1000](const Json& each) {
        if (each["time"].AsInt() > now) return false;
        if (each["enableLog"].AsBool()) log.push_back("send." + std::to_string(each["id"].AsInt()));
        return true;
    });
    return log;
}

void Notifications::Save() {
    // Closes the list even when nothing has changed, so the next call reads the file again.
    const auto board = std::exchange(Opened(), {});
    if (!board || !board->isChanged) return;
    Json json = Json::Array();
    json.Items() = board->pending;
    Files::Write(Path(), json.WritePretty());
}

} // namespace Quillmont::Platform
