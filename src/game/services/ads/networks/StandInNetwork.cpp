/*
 * Imitates an ad network inside the program, following an AdPlan that sets delays, failures and
 * outcomes. Requests come in on the main thread and are planned with a delay; a thread of its own
 * then gives the answers in order of time. Loaded ads queue their events and report them through
 * the same thread, while the plan's card, if there is one, stands for the picture on the screen.
 */
#include "game/services/ads/networks/StandInNetwork.h"
#include "base/Log.h"
#include "base/Random.h"
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

namespace Quillmont::Game {

using Clock = std::chrono::steady_clock;

AdPlan& StandInNetwork::Plan() {
    // One plan for the whole program, made on first use: a change to it affects every instance.
    static AdPlan plan;
    return plan;
}

/// The thread on which a network answers.
class StandInNetwork::Answers {
public:
    Answers() : _thread([this] { Run(); }) {}
    ~Answers() {
        {
            const std::lock_guard lock(_mutex);
            // Set under the mutex so that Run cannot miss it between its test and its wait.
            // Answers still planned are dropped.
            _isOver = true;
        }
        _news.notify_one();
        if (_thread.get_id() == std::this_thread::get_id()) _thread.detach(); // the last answer held the last reference
        else _thread.join();
    }

    /// Called on the main thread, as everything that asks.
    void Later(std::function<void()> answer) {
        const AdPlan& plan = Plan();
        // Delays are in seconds: with a shortest of 1, a longest of 3 and a draw of 0.5, the delay
        // is 2, planned as 2'000'000 microseconds.
        const float delay = plan.shortestDelay + (plan.longestDelay - plan.shortestDelay) * _random.Value();
        {
            const std::lock_guard lock(_mutex);
            _planned.emplace(Clock::now() + std::chrono::microseconds(static_cast<std::int64_t>(delay * 1e6f)),
                             std::move(answer));
        }
        // Wakes the thread even if it is already waiting for a time, since the new answer may be
        // due sooner.
        _news.notify_one();
    }
    // With `failures` at 0.25 a draw of 0.1 fails and one of 0.3 does not. `_random` has no lock,
    // so this too belongs to the main thread.
    bool Fails() { return _random.Value() < Plan().failures; }

private:
    void Run() {
        std::unique_lock lock(_mutex);
        // Every wake-up starts the choice afresh: wait for news, wait for the earliest answer, or
        // give it. A spurious wake-up therefore does no harm, and answers due at the same time
        // keep the order in which they were planned.
        while (!_isOver) {
            if (_planned.empty()) _news.wait(lock);
            else if (const auto next = _planned.begin(); next->first > Clock::now())
                _news.wait_until(lock, next->first);
            else {
                const auto answer = std::move(_planned.extract(next).mapped());
                // The lock is released during the answer, so Later can plan others meanwhile and
                // an answer that calls it does not deadlock.
                lock.unlock();
                answer();
                lock.lock();
            }
        }
    }

    std::mutex _mutex;
    std::condition_variable _news;
    std::multimap<Clock::time_point, std::function<void()>> _planned;
    bool _isOver = false;
    Base::Random _random;
    std::thread _thread; // last: it uses all the others
};

// Refers to the answering thread weakly, so a loaded ad that is still held does not keep that
// thread alive. Handlers are set on the main thread and read on the answering one, which is why
// the mutex guards them and the reports.
class StandInNetwork::Ad final : public INetworkAd, public std::enable_shared_from_this<Ad> {
public:
    Ad(EAdType type, EAdOutcome outcome, std::string network, std::weak_ptr<Answers> answers)
        : _type(type), _outcome(outcome), _network(std::move(network)), _answers(std::move(answers)) {}

    void SetHandlers(Handlers handlers) override {
        const std::lock_guard lock(_mutex);
        _handlers = std::move(handlers);
    }

    void Show() override {
        const auto answers = _answers.lock();
        if (!answers) return;
        // An ad that loaded well can still fail here by chance, besides the planned outcome.
        if (_outcome == EAdOutcome::Failed || answers->Fails())
            return Tell(&Handlers::failedToShow, AdFailure{"the stand-in was told to fail", 3});
        Tell(&Handlers::opened);
        // The card decides by its callback whether the ad was watched. If the outcome is Card but
        // the plan has none, the ad ends at once as watched.
        if (_outcome == EAdOutcome::Card && Plan().card)
            Plan().card->Show(_type, [self = shared_from_this()](bool isWatched) { self->End(isWatched); });
        else End(_outcome != EAdOutcome::Skipped);
    }

private:
    void End(bool isWatched) {
        // Payment is reported even for a skipped ad. The reward goes before the close, so it is
        // known when the close is handled.
        Tell(&Handlers::paid, AdImpression{2500, "Estimated", "USD", _network, RawData()});
        if (isWatched && _type == EAdType::Rewarded) Tell(&Handlers::rewardEarned);
        Tell(&Handlers::closed);
    }

    std::string RawData() const {
        // The same amount as in the impression: 2500 millionths are 0.0025.
        return R"({"currency":"USD","revenueUSD":"0.0025","precision":"estimated","network":{"adapter":")" + _network +
               R"("}})";
    }

    /// One after another, as a network does: each answer waits for the one before it.
    template<class Handler, class... Args>
    void Tell(Handler Handlers::*event, Args... args) {
        bool isFirst;
        {
            const std::lock_guard lock(_mutex);
            // Only the report that finds the queue empty plans a delivery; later ones join it. A
            // skipped ad thus queues opened, paid and closed, and they arrive in that order after
            // one delay.
            isFirst = _reports.empty();
            _reports.push_back([this, event, args...] {
                Handler handler;
                {
                    const std::lock_guard inner(_mutex);
                    // Looked up at delivery, so handlers detached in the meantime are not called.
                    // The copy lets the handler run without the lock held.
                    handler = _handlers.*event;
                }
                if (handler) handler(args...);
            });
        }
        if (isFirst) Next();
    }

    void Next() {
        // The answer holds the ad, which therefore lives until its reports are given. If the
        // network is gone, nothing is delivered.
        if (const auto answers = _answers.lock()) answers->Later([self = shared_from_this()] { self->Report(); });
    }

    void Report() {
        std::deque<std::function<void()>> reports;
        {
            const std::lock_guard lock(_mutex);
            // Emptying the queue under the lock makes the next Tell plan a new delivery, and the
            // reports can take the mutex themselves.
            reports.swap(_reports);
        }
        for (const auto& report : reports) report();
    }

    EAdType _type;
    EAdOutcome _outcome;
    std::string _network;
    std::weak_ptr<Answers> _answers;
    std::mutex _mutex;
    Handlers _handlers;
    std::deque<std::function<void()>> _reports;
};

class StandInNetwork::Banner final : public INetworkBanner {
public:
    explicit Banner(std::shared_ptr<Answers> answers) : _answers(std::move(answers)) {}
    // Dropping the banner also takes the strip off the screen, so an owner need not hide it first.
    ~Banner() override { Hide(); }

    void SetHandlers(Handlers handlers) override { _handlers = std::move(handlers); }
    void Load() override {
        // Handlers must be set before this call: they are copied into the answer, and changing
        // them later does not affect one already planned.
        if (_answers->Fails())
            _answers->Later([tell = _handlers.failedToLoad] { tell({"the stand-in was told to fail", 3}); });
        else _answers->Later(_handlers.loaded);
    }
    void Show() override {
        if (Plan().card) Plan().card->SetBannerVisible(true);
    }
    void Hide() override {
        if (Plan().card) Plan().card->SetBannerVisible(false);
    }
    Platform::Vec2 PixelSize() const override { return {1080, 150}; }

private:
    // A strong reference, unlike the one in Ad: a banner keeps the answering thread going.
    std::shared_ptr<Answers> _answers;
    Handlers _handlers;
};

StandInNetwork::StandInNetwork(std::string name) : _name(std::move(name)), _answers(std::make_shared<Answers>()) {
    Base::Log::Info("Advertisements of " + _name + " are cards of the game's own: there is no such network here");
}

StandInNetwork::~StandInNetwork() = default;

void StandInNetwork::Initialize(std::function<void()> onDone) { _answers->Later(std::move(onDone)); }

void StandInNetwork::Load(EAdType type, const std::string&, LoadHandler onDone) {
    AdPlan& plan = Plan();
    EAdOutcome outcome = plan.otherwise;
    // Planned outcomes are used up one per load, then `otherwise` applies. With Failed and Skipped
    // queued, the first ad fails to show, the second closes unwatched and the third follows
    // `otherwise`.
    if (!plan.next.empty()) {
        outcome = plan.next.front();
        plan.next.pop_front();
    }
    std::shared_ptr<INetworkAd> ad;
    // Both Missing and a chance failure leave the pointer null, which the answer reports as a
    // failed load. The planned outcome is spent either way.
    if (outcome != EAdOutcome::Missing && !_answers->Fails()) ad = std::make_shared<Ad>(type, outcome, _name, _answers);
    _answers->Later([ad, onDone = std::move(onDone)] { onDone(ad, ad ? AdFailure() : AdFailure{"no ad to show", 3}); });
}

std::unique_ptr<INetworkBanner> StandInNetwork::CreateBanner(const std::string&) {
    return std::make_unique<Banner>(_answers);
}

void StandInNetwork::SetConsent(const std::string& partner, const std::string& value) {
    // The consent is only logged; nothing here depends on it. An empty partner stands for the
    // network itself.
    Base::Log::Info("Consent for " + (partner.empty() ? _name : partner) + ": " + value);
}

} // namespace Quillmont::Game
