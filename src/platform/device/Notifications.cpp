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

void Notifications::RegisterChannel(const std::string& id, const std::string& name, EImportance) {
    if (id.empty()) throw Base::Error("Cannot register notification channel, the channel Id is not set");
    if (name.empty()) throw Base::Error("Cannot register notification channel, the channel Name is not set");
}

void Notifications::Schedule(const Notification& notification) {
    Json json = Json::Object();
    json.Set("id", notification.id);
    json.Set("time", Time::UtcMilliseconds() / 1000 + notification.timeToWait);
    json.Set("title", notification.title);
    json.Set("text", notification.textContent);
    std::vector<Json> pending = ReadPending();
    std::erase_if(pending, [&](const Json& each) { return each["id"].AsInt() == notification.id; });
    pending.push_back(std::move(json));
    WritePending(std::move(pending));
}

void Notifications::CancelPending(int id) {
    std::vector<Json> pending = ReadPending();
    if (std::erase_if(pending, [id](const Json& each) { return each["id"].AsInt() == id; }) > 0)
        WritePending(std::move(pending));
}

void Notifications::CancelDisplayed() {}

std::vector<std::string> Notifications::TakeLog() {
    std::vector<std::string> log;
    std::vector<Json> pending = ReadPending();
    std::erase_if(pending, [&log, now = Time::UtcMilliseconds() / 1000](const Json& each) {
        if (each["time"].AsInt() > now) return false;
        log.push_back("send." + std::to_string(each["id"].AsInt()));
        return true;
    });
    if (!log.empty()) WritePending(std::move(pending));
    return log;
}

} // namespace Quillmont::Platform
