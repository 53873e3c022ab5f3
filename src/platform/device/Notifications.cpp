#include "platform/device/Notifications.h"
#include "base/Json.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

using Base::Json;

std::unique_ptr<Notifications>& Current() {
    static std::unique_ptr<Notifications> current = std::make_unique<Notifications>();
    return current;
}

std::string Path() { return Files::DataFolder() + "/Notifications.json"; }

std::vector<Json> ReadPending() {
    const auto json = Json::TryParse(Files::TryRead(Path()).value_or("[]"));
    return json ? json->Items() : std::vector<Json>();
}

void WritePending(std::vector<Json> pending) {
    Json json = Json::Array();
    json.Items() = std::move(pending);
    Files::Write(Path(), json.WritePretty());
}

} // namespace

Notifications& Notifications::Get() { return *Current(); }
void Notifications::Set(std::unique_ptr<Notifications> other) {
    Current() = other ? std::move(other) : std::make_unique<Notifications>();
}

void Notifications::RegisterChannel(const std::string&, const std::string&, int, bool, bool, const std::vector<int>&) {}

void Notifications::ScheduleNotification(const Json& extras) {
    Json notification = extras;
    notification.Set("time", Time::UtcMilliseconds() / 1000 + extras["timeToWait"].AsInt());
    std::vector<Json> pending = ReadPending();
    std::erase_if(pending, [&](const Json& each) { return each["id"] == extras["id"]; });
    pending.push_back(std::move(notification));
    WritePending(std::move(pending));
}

void Notifications::CancelPendingNotification(int id) {
    std::vector<Json> pending = ReadPending();
    if (std::erase_if(pending, [id](const Json& each) { return each["id"].AsInt() == id; }) > 0)
        WritePending(std::move(pending));
}

void Notifications::CancelDisplayedNotifications() {}

std::vector<std::string> Notifications::GetData() {
    std::vector<std::string> log;
    std::vector<Json> pending = ReadPending();
    const auto wasShown = [&log, now = Time::UtcMilliseconds() / 1000](const Json& each) {
        if (each["time"].AsInt() > now) return false;
        if (each["enableLog"].AsBool()) log.push_back("send." + std::to_string(each["id"].AsInt()));
        return true;
    };
    if (std::erase_if(pending, wasShown) > 0) WritePending(std::move(pending));
    return log;
}

} // namespace Quillmont::Platform
