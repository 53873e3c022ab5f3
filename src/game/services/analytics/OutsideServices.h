#pragma once
#include "game/services/analytics/AnalyticsController.h"
#include <utility>

namespace Quillmont::Game {

/// Everything that goes out to an analytics service of others. This one stands in for all of them: it writes into the
/// log what it would send.
class IAnalyticsSdk {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    struct AdRevenue {
        std::string network, currency;
        int mediation = 0; ///< a number for the network in use
        float revenue = 0;
        Parameters more;
    };
    struct Purchase {
        std::string data, signature, price, currency;
        Parameters more;
    };

    explicit IAnalyticsSdk(std::string name) : _name(std::move(name)) {}
    virtual ~IAnalyticsSdk() = default;

    /// Answers once, maybe later and on another thread: empty, or what is wrong.
    virtual void Start(const std::string& userId, std::function<void(std::string fault)> onDone);
    virtual void LogEvent(std::string_view name, const Parameters& parameters);
    virtual void LogAdRevenue(const AdRevenue& revenue);
    virtual void LogPurchase(const Purchase& purchase);
    virtual void SetCrashValue(const std::string& key, const std::string& value);
    virtual void SetCrashUserId(const std::string& id);
    /// By which the service knows this installation.
    virtual std::string InstallId() const { return "stand-in"; }

    /// What the service says about where the player comes from, maybe later and on another thread.
    struct AttributionListener {
        using Hear = std::function<void(std::string text)>;
        Hear onConversionDataSuccess, onConversionDataFail; ///< of the installation: one of them, once
        Hear onAppOpenAttribution, onAppOpenAttributionFailure;
    };
    virtual void AskAttribution(AttributionListener listener);

private:
    std::string _name;
};

/// What all of them share: which events they know, and what they tell of each.
class OutsideService : public AnalyticsService {
public:
    bool IsInitialized() const override { return _isReady; }
    void Initialize() override;

protected:
    using Parameters = IAnalyticsSdk::Parameters;
    explicit OutsideService(const char* name) : _sdk(std::make_unique<IAnalyticsSdk>(name)) {}

    /// None for an event that is not of its kind; else what every service tells of it.
    static std::optional<Parameters> LevelSet(const Records::GameEventData& record, bool withNames = false);
    static std::optional<Parameters> StorySet(const Records::GameEventData& record); ///< cutscenes, notifications
    static std::optional<Parameters> TutorialSet(const Records::GameEventData& record);
    static std::optional<Parameters> PaymentSet(const Records::GameEventData& record);
    static std::optional<Parameters> AdRewardSet(const Records::GameEventData& record);
    virtual void OnReady() {}
    virtual const char* FaultText() const { return "An analytics service does not start: "; }

    std::unique_ptr<IAnalyticsSdk> _sdk;
    bool _isReady = false;
};

/// Also takes crash reports: what the game notes about the player goes with them.
class FirebaseAnalyticsService final : public OutsideService {
public:
    FirebaseAnalyticsService() : OutsideService("Firebase") {}
    EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::Firebase; }
    void HandleCustom(Records::GameEventData& record) override;

private:
    const char* FaultText() const override { return "Could not resolve all Firebase dependencies : "; }
    void OnReady() override;
    Base::Subscription _values, _userId;
};

class FacebookAnalyticsService final : public OutsideService {
public:
    FacebookAnalyticsService() : OutsideService("Facebook") {}
    EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::Facebook; }
    void HandleCustom(Records::GameEventData& record) override;
};

class EngineAnalyticsService final : public OutsideService {
public:
    EngineAnalyticsService() : OutsideService("Engine") {}
    EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::Engine; }
    void HandleCustom(Records::GameEventData& record) override;
};

/// Knows where players come from, and what they and their advertisements pay. It starts when the player has an id.
class AppsFlyerAnalyticsService final : public OutsideService {
public:
    AppsFlyerAnalyticsService() : OutsideService("AppsFlyer") {}
    EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::AppsFlyer; }
    std::span<const std::string_view> DefaultEvents() const override;
    void Initialize() override;
    void HandleDefault(Records::GameEventData& record) override; ///< purchases
    void HandleCustom(Records::GameEventData& record) override;

    /// The service has said where the player came from, or that it does not know. The start of the game waits for it.
    static Base::Event<>& OnAttributionReceived();

private:
    void OnReady() override;
    void OnConversionDataSuccess(const std::string& data);
    void OnConversionDataFail(const std::string& error);
    Base::Subscription _idChanged;
};

} // namespace Quillmont::Game
