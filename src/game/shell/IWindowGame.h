#pragma once
#include "base/Door.h"
#include "ui/framework/Names.h"

namespace Quillmont::Game {

class BattlePass;
enum class BankType : std::int32_t;

/// Where the template of a window lies.
enum class EWindowSource {
    MainUi,
    DailyBonus,
    // The bundle of an event.
    MegaBoost,
    MysteryCase,
    Gacha,
    BattlePassDecor,
    Collection,
    StickerAlbum,
    Offer, ///< that of a special offer, by its type
    Pass,  ///< that of a battle pass
};

/// Makes objects from the templates of one bundle.
class IObjectFactory {
public:
    virtual ~IObjectFactory() = default;
    /// Named after its template. Without one of that name it fails, or gives null when that is allowed.
    virtual Platform::SceneObject* InstantiateObject(const std::string& name, Platform::Transform* parent,
                                                     bool nullResultAllowed) = 0;
};

/// The player is asked to rate the game: what was chosen for this time, and what became of it.
class IRateUs {
public:
    virtual ~IRateUs() = default;
    virtual std::string WindowToOpen() const = 0;
    virtual bool IsNativeShowsLimitReached() const = 0;
    virtual void RequestReview() = 0; ///< the store's own
    virtual void LogEvent(const std::string& action, int rating, const std::string& review) = 0;
    virtual void LogOpenWindow() = 0;
    virtual void OnRateClick(int rating, bool isNative) = 0;
    virtual void OnRateUsWindowOpened(bool ownWindow) = 0;
};

/// What the windows ask of the rest of the game. The application hands one over; this one stands in for a game that has
/// nothing but its open bundles.
class IWindowGame : public Base::Door<IWindowGame> {
public:
    virtual ~IWindowGame() = default;

    /// Null while its bundle is not there. `offer` is the type of a special offer.
    virtual IObjectFactory* Factory(EWindowSource source, BankType offer, const BattlePass* battlePass) const;
    /// Whether there are texts for windows yet.
    virtual bool HasTexts() const { return true; }
    virtual IRateUs* RateUs() const { return nullptr; }

    virtual std::shared_ptr<BattlePass> RegularBattlePass() const { return nullptr; }
    virtual std::shared_ptr<BattlePass> ShortBattlePass() const { return nullptr; }
    /// The names by which its windows are kept, and the template of the first.
    struct PassWindows {
        std::string windowName = "BattlePassWindow", buyWindowName = "BattlePassBuyWindow";
        std::string windowTemplate = "BattlePassWindow";
    };
    virtual PassWindows WindowsOf(const BattlePass*) const { return {}; }

    /// The level that is being played takes no input while the answer lives; empty when none is played.
    virtual Base::Subscription LockRound() const { return {}; }
    virtual void PlayLevelClip(const std::string& clip) const { (void)clip; }
    /// Above everything else in the canvas.
    virtual void ToUpperLayer(Platform::SceneObject& object) const { (void)object; }
};

} // namespace Quillmont::Game
