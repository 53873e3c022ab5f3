/*
 * Grows a tree of nodes from a seed, builds the real process for each node and drives both it and
 * the expected state kept in the same node. Leaves reach back into the tree by index, so one leaf
 * can release or kill others while it starts. Play makes one run: it starts the root, then
 * releases or kills random nodes and checks after each step. Without inner kills the states must
 * match the model. With them only the counts of notifications are checked. At the end the tree is
 * dropped and its processes must be gone.
 */
#include "core/process/ConditionalProcess.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include <gtest/gtest.h>
#include <random>

using namespace Quillmont::Core;
using State = Process::State;

/// Random trees of processes, played with random completions and kills, and compared with a model that applies the
/// rules over and over until nothing changes.
namespace {

// Grow casts a rolled number to this type, so the order of the names decides how often each kind
// appears.
enum class EKind { Leaf, Lazy, Serial, Parallel, Conditional };

struct Node {
    EKind kind = EKind::Leaf;
    int parent = -1;
    std::vector<int> children;
    std::vector<int> required; ///< siblings, for the items of a conditional process
    int limit = std::numeric_limits<int>::max();
    int releases = -1; ///< a leaf that may complete as soon as this leaf has started
    int killsWhenStarted = -1;
    bool isReleased = false;
    State state = State::Standby; ///< what the model says

    std::shared_ptr<Process> process;
    int started = 0, aborted = 0, cleaned = 0, killed = 0;
};

class Tree;

class Leaf final : public Process {
public:
    Leaf(Tree& tree, int index) : _tree(tree), _index(index) {}
    void Finish() { SetComplete(); }

protected:
    void PerformExecute() override;
    void PerformCleanup() override;
    void PerformProgressionAbort() override;

private:
    Tree& _tree;
    int _index;
};

class Tree {
public:
    Tree(std::uint32_t seed, bool withInnerKills) : _dice(seed) {
        Grow(-1, 0);
        // The root is a composite and may have grown no children. RandomLeaf would then loop for
        // ever, so a child is added at the greatest depth, where Grow makes only leaves.
        nodes[0].children.push_back(Grow(0, MAX_DEPTH)); // one leaf at least
        for (Node& node : nodes) {
            if (node.kind != EKind::Leaf) continue;
            node.isReleased = Roll(3) == 0;
            // The leaf picked may be this one itself, which then completes by its own start.
            if (Roll(3) == 0) node.releases = RandomLeaf();
            // The victim may be the leaf itself, one of its ancestors or the root.
            if (withInnerKills && Roll(12) == 0) node.killsWhenStarted = Roll(static_cast<int>(nodes.size()));
        }
        // Grow gives a parent its index before its children get theirs. Going from the last index
        // to the first therefore builds the children before the composite that needs their
        // processes.
        for (int i = static_cast<int>(nodes.size()); i-- > 0;) Build(i);
    }

    // Gives 0 to sides - 1, so sides must be above zero.
    int Roll(int sides) { return static_cast<int>(_dice() % static_cast<std::uint32_t>(sides)); }

    int RandomLeaf() {
        while (true)
            if (const int i = Roll(static_cast<int>(nodes.size())); nodes[i].kind == EKind::Leaf) return i;
    }

    /// What the real leaf and the model's leaf do when they may complete.
    void Release(int leaf) {
        // The flag outlives this call: a leaf that has not started yet reads it in PerformExecute
        // and completes at once. ModelSettle reads the same flag.
        nodes[leaf].isReleased = true;
        const auto process = std::static_pointer_cast<Leaf>(nodes[leaf].process);
        if (process->CurrentState() == State::InProgress) process->Finish();
    }

    void Kill(int index) { nodes[index].process->KillIfIncomplete(); }

    // A finished node ignores the kill. A node in Standby is aborted alone and its children stay
    // in Standby, while a running one takes its children with it, including those that had not
    // started.
    void ModelKill(int index) {
        Node& node = nodes[index];
        if (node.state == State::Complete || node.state == State::Aborted) return;
        const bool wasRunning = std::exchange(node.state, State::Aborted) == State::InProgress;
        if (wasRunning)
            for (int child : node.children) ModelKill(child);
    }

    // Repeats whole passes until one changes nothing. It must end, because a node only moves from
    // Standby to InProgress to Complete here and never back.
    void ModelSettle() {
        for (bool changed = true; changed;) {
            changed = false;
            for (Node& node : nodes) {
                if (node.state != State::InProgress) continue;
                if (node.kind == EKind::Leaf) {
                    // This needs no mark of its own. The parent started the leaf earlier in the
                    // same pass, as parents have lower indexes, and that already asked for another
                    // pass, in which a leaf released behind this point is seen.
                    if (node.releases >= 0) nodes[node.releases].isReleased = true;
                    if (node.isReleased) node.state = State::Complete;
                    changed |= node.isReleased;
                    continue;
                }
                for (int child : node.children) {
                    if (nodes[child].state != State::Standby || !MayStart(node, child)) continue;
                    nodes[child].state = State::InProgress;
                    changed = true;
                }
                // A composite without children completes as soon as it runs. An aborted child is
                // not complete, so its parent stays InProgress until it is killed.
                if (!AllComplete(node.children)) continue;
                node.state = State::Complete;
                changed = true;
            }
        }
    }

    // A deque, because adding at its end leaves references to the elements valid. Line by line,
    // Grow adds nodes while the caller may already hold a reference into one, and the kill
    // handlers keep theirs for the life of the tree.
    std::deque<Node> nodes;

private:
    static constexpr int MAX_DEPTH = 4;

    int Grow(int parent, int depth) {
        const int index = static_cast<int>(nodes.size());
        nodes.emplace_back().parent = parent;
        // The root gets 2 to 4, a composite. Below it the rolls 0 to 6 become 0, 1, 2, 3, 4, 0, 1,
        // so Leaf and Lazy come twice as often as each of the others.
        const int kind = depth == 0 ? 2 + Roll(3) : depth >= MAX_DEPTH ? 0 : Roll(7) % 5;
        nodes[index].kind = static_cast<EKind>(kind);
        const int count = kind == 0 ? 0 : kind == 1 ? 1 : Roll(5);
        for (int i = 0; i < count; ++i) {
            // Each earlier sibling has one chance in three to be tied to the new child. Both ends
            // are rolled apart, so an item may require itself or form a ring with others, and then
            // it never starts.
            const int child = Grow(index, depth + 1);
            if (nodes[index].kind == EKind::Conditional)
                for (int other : nodes[index].children)
                    if (Roll(3) == 0) nodes[Roll(2) ? child : other].required.push_back(Roll(2) ? other : child);
            nodes[index].children.push_back(child);
        }
        if (nodes[index].kind == EKind::Parallel && Roll(2)) nodes[index].limit = 1 + Roll(3);
        return index;
    }

    template<class Composite>
    std::shared_ptr<Composite> BuildComposite(Node& node) {
        auto composite = std::make_shared<Composite>();
        // Items are kept by node index, and all are added before any requirement is set, since an
        // item may require a sibling that comes after it.
        std::map<int, typename Composite::Item> items;
        for (int child : node.children) items.emplace(child, composite->AddItem(nodes[child].process));
        if constexpr (std::is_same_v<Composite, ConditionalProcess>)
            for (auto& [child, item] : items)
                for (int required : nodes[child].required) item.AddRequirements({items.at(required)});
        return composite;
    }

    void Build(int index) {
        Node& node = nodes[index];
        switch (node.kind) {
        case EKind::Leaf:
            node.process = std::make_shared<Leaf>(*this, index);
            break;
        case EKind::Lazy:
            node.process = ProcessFactory::CreateLazy([inner = nodes[node.children[0]].process] { return inner; });
            break;
        case EKind::Serial:
            node.process = BuildComposite<SerialProcess>(node);
            break;
        case EKind::Parallel: {
            const auto parallel = BuildComposite<ParallelProcess>(node);
            parallel->SetMaxActiveItemCount(node.limit);
            node.process = parallel;
            break;
        }
        case EKind::Conditional:
            node.process = BuildComposite<ConditionalProcess>(node);
            break;
        }
        // The handler holds a plain reference to the node, not a shared pointer, so it adds no
        // ownership circle between node and process.
        node.process->OnKill.Add([&node] { ++node.killed; });
    }

    // True for an empty list, which lets an item without requirements start at once.
    bool AllComplete(const std::vector<int>& indices) const {
        return std::ranges::all_of(indices, [this](int i) { return nodes[i].state == State::Complete; });
    }

    // Serial asks that all earlier siblings are complete. Parallel starts its items in order and
    // counts the earlier ones that are not complete. An aborted one keeps its place: with limit 2
    // and Complete, InProgress, Aborted before it, the next item waits.
    bool MayStart(const Node& parent, int child) const {
        int active = 0;
        switch (parent.kind) {
        case EKind::Leaf:
        case EKind::Lazy:
            return true;
        case EKind::Conditional:
            return AllComplete(nodes[child].required);
        case EKind::Serial:
            for (int before : parent.children) {
                if (before == child) return true;
                if (nodes[before].state != State::Complete) return false;
            }
            return false;
        case EKind::Parallel:
            for (int before : parent.children) {
                if (before == child) return active < parent.limit;
                if (nodes[before].state == State::Standby) return false;
                active += nodes[before].state != State::Complete;
            }
            return false;
        }
        return false;
    }

    // Serves the growth as well as the play, so adding or moving a single roll changes what every
    // later roll of a seed gives.
    std::mt19937 _dice;
};

void Leaf::PerformExecute() {
    Node& node = _tree.nodes[_index];
    ++node.started;
    if (node.releases >= 0) _tree.Release(node.releases);
    if (node.killsWhenStarted >= 0) _tree.Kill(node.killsWhenStarted);
    // The two calls above may have finished or aborted this very leaf, so its state is asked again
    // before it completes.
    if (node.isReleased && CurrentState() == State::InProgress) SetComplete();
}
void Leaf::PerformCleanup() { ++_tree.nodes[_index].cleaned; }
void Leaf::PerformProgressionAbort() { ++_tree.nodes[_index].aborted; }

/// The notifications that must hold whatever happened.
void CheckNotifications(const Tree& tree, int rootDone) {
    for (const Node& node : tree.nodes) {
        const State state = node.process->CurrentState();
        EXPECT_EQ(node.killed, state == State::Aborted);
        if (node.kind != EKind::Leaf) continue;
        EXPECT_LE(node.started, 1);
        EXPECT_EQ(node.cleaned, state == State::Complete || state == State::Aborted);
        EXPECT_EQ(node.aborted, state == State::Aborted && node.started);
    }
    EXPECT_EQ(rootDone, tree.nodes[0].process->CurrentState() == State::Complete);
}

void Play(std::uint32_t seed, bool withInnerKills) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    // Weak pointers do not keep the processes alive, so after the inner block they tell whether
    // something else still does.
    std::vector<std::weak_ptr<Process>> made;
    {
        Tree tree(seed, withInnerKills);
        for (Node& node : tree.nodes) made.push_back(node.process);
        int done = 0;
        const auto compare = [&] {
            CheckNotifications(tree, done);
            // The model knows nothing of kills made by leaves, so its states mean nothing in that
            // mode.
            if (withInnerKills) return;
            tree.ModelSettle();
            for (std::size_t i = 0; i < tree.nodes.size(); ++i)
                ASSERT_EQ(tree.nodes[i].process->CurrentState(), tree.nodes[i].state) << "node " << i;
        };
        // ModelSettle only moves on from running nodes, so the root is started by hand, as Execute
        // does for the real one.
        tree.nodes[0].state = State::InProgress;
        tree.nodes[0].process->Execute([&] { ++done; });
        compare();
        for (int step = 0; step < 40 && !testing::Test::HasFailure(); ++step) {
            if (tree.Roll(8) == 0) {
                const int victim = tree.Roll(static_cast<int>(tree.nodes.size()));
                // The root has parent -1, but it left Standby before the first step, so the test
                // below never looks that parent up.
                const Node& node = tree.nodes[victim];
                // A killed item that a parallel process has not reached yet ends one of its passes early: no simple
                // model.
                if (node.state == State::Standby && tree.nodes[node.parent].kind == EKind::Parallel) continue;
                tree.Kill(victim);
                tree.ModelKill(victim);
            } else {
                tree.Release(tree.RandomLeaf());
            }
            compare();
        }
        tree.Kill(0);
        CheckNotifications(tree, done);
    }
    for (const auto& process : made) EXPECT_TRUE(process.expired()) << "a process outlived its tree";
}

} // namespace

TEST(ProcessTree, BehavesAsTheRulesSay) {
    for (std::uint32_t seed = 1; seed <= 3000 && !HasFailure(); ++seed) Play(seed, false);
}

// The shapes are those of the test above, since a tree is fully grown before the first inner kill
// is rolled. The settings of the leaves differ.
TEST(ProcessTree, StaysSoundWhenItemsKillWhateverTheyLike) {
    for (std::uint32_t seed = 1; seed <= 3000 && !HasFailure(); ++seed) Play(seed, true);
}
