#pragma once
#include "platform/tween/TweenNode.h"
#include <array>

namespace Quillmont::Platform {

/// Owns all tweens and moves them. A sequence goes from one moment at which something begins, ends or is called to the
/// next, and at each brings its entries there in their order; that is why long frames show what short ones do.
class TweenEngine {
public:
    static TweenEngine& Get();

    TweenNode& Create(TweenNode::EMotion motion, float seconds);
    /// Null once it ended.
    TweenNode* Find(std::uint64_t id);
    TweenNode* Find(const Tween& tween) { return Find(tween._id); }
    /// Throws once it ended.
    TweenNode& Need(const Tween& tween);
    static Tween Handle(const TweenNode& node) { return Tween(node.Id()); }
    static Sequence SequenceHandle(const TweenNode& node) { return Sequence(node.Id()); }

    void RunPass(ETweenPass pass, float step, float unscaledStep);

    void SetTarget(TweenNode& node, const Ref<Referable>& target);
    void SetPass(TweenNode& node, ETweenPass pass);
    void Insert(TweenNode& sequence, double at, const Tween& tween);
    void InsertCallback(TweenNode& sequence, double at, Base::Action<> callback);
    void Complete(TweenNode& node);
    void EndAfterLoop(TweenNode& node);
    void GoTo(TweenNode& node, double time, bool andPlay);
    void Restart(TweenNode& node);
    void End(TweenNode& node);

    /// What has this target, or everything, in the order built.
    std::vector<std::uint64_t> ListTargeted(const Referable* target) const;
    bool HasTarget(const Referable& target) const;
    int CountActive() const;

private:
    static constexpr std::size_t CHUNK = 64;
    /// Steps of single precision add up to a little less than the lengths they should fill.
    static constexpr double NOTHING = 1e-6;
    static constexpr double FOREVER = std::numeric_limits<double>::infinity();
    static constexpr double BEFORE = -1; ///< the time of the start values, also for what takes no time

    struct Listed {
        std::uint32_t slot;
        std::uint64_t listed;
    };

    TweenNode& At(std::uint32_t slot) { return (*_chunks[slot / CHUNK])[slot % CHUNK]; }
    const TweenNode& At(std::uint32_t slot) const { return (*_chunks[slot / CHUNK])[slot % CHUNK]; }
    void List(TweenNode& node);
    void Place(TweenNode& sequence, TweenNode::Entry entry);

    /// These answer false when a callback or a setter moved or ended the node meanwhile: whoever did has done the rest.
    bool Start(TweenNode& node);
    bool Call(TweenNode& node, const Base::Action<>& action);
    bool Write(TweenNode& node, bool before = false);
    bool Show(TweenNode& node, bool last);
    bool RunEntries(TweenNode& sequence, double to, bool last);
    bool SettleEntries(TweenNode& sequence, bool last);
    bool PlaceEntries(TweenNode& sequence, double to);
    bool PlaceAt(TweenNode& node, double time);
    bool BeginLoop(TweenNode& node);

    void RunRoot(TweenNode& node, double time);
    void Forward(TweenNode& node, double time, bool last);
    /// How long until the next thing happens in it, 0 when something is due.
    double NextMoment(TweenNode& node);
    double NextEntry(TweenNode& sequence);
    /// What is not wholly before its present position will be called again.
    void ForgetLater(TweenNode& sequence);
    bool IsLost(const TweenNode& node) const;
    /// Whether nothing on it can do anything any more: its parts have ended, and who was to be called is gone.
    bool IsDeserted(const TweenNode& sequence);
    bool EndIfLost(TweenNode& node);
    void EndFailed(TweenNode& node); ///< in a catch block

    std::vector<std::unique_ptr<std::array<TweenNode, CHUNK>>> _chunks;
    std::vector<std::int64_t> _targets; ///< by slot, 0 for none: looking for a target touches nothing else
    std::vector<std::uint32_t> _free;
    std::vector<Listed> _passes[2];
    std::uint64_t _lastNumber = 0;
};

} // namespace Quillmont::Platform
