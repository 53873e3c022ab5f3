#pragma once
#include "game/meta/home/DecorBubble.h"
#include <map>

namespace Quillmont::Game {

/// Things of a place that one bubble stands for when the camera is far away.
struct DecorCluster {
    Platform::Ref<Platform::Transform> BubblePlace;
    std::shared_ptr<const Platform::Sprite> Icon;
    std::vector<Platform::Ref<SceneDecor>> Decors;
    void Fields(Platform::RecordFields& fields);
};
using DecorClusters = std::vector<DecorCluster>;

/// The bubbles of the places that a side story shares. They are seen while the player edits such a place.
class DecorBubbles final : public Base::Trackable {
public:
    using Done = Base::Action<>;

    void Create(int locationId, const std::vector<SceneDecor*>& decors, const DecorClusters& clusters, Done onDone);
    void SetLocation(int locationId) { _locationId = locationId; }
    void Destroy();

    void Show(bool initial);
    void Hide();
    void OnZoom(); ///< from single ones to clusters, or back

    /// Where the first one hangs, when none can be seen from here.
    std::optional<Platform::Vec3> OutOfSight(const Platform::Camera& camera) const;
    DecorBubble* FindBubble(int questId) const;
    DecorBubble* FindBubble(std::string_view scenePath) const;

private:
    enum class BubbleState { Hidden = 0, Bubbles = 1, Clusters = 2 };
    using Quests = std::vector<const QuestLibItem*>;
    struct DecorBubbleInfo {
        int locationId;
        Platform::Ref<SceneDecor> decor;
        Platform::Ref<DecorBubble> Bubble;
        Quests UnfinishedQuests; ///< of the side story, as the place was loaded; those that clear away first
        const QuestLibItem* NextQuest() const;
    };
    struct Active {
        DecorBubbleInfo* info;
        const QuestLibItem* quest;
    };

    static BubbleState GetZoomState();
    static DecorBubble& Make();
    void MakeAll(int locationId, const std::vector<SceneDecor*>& decors, const DecorClusters& clusters,
                 const std::map<SceneDecor*, Quests>& quests);
    std::vector<Active> GetActiveDecors(bool tellMissingIcons);
    void ShowRegularBubbles();
    void ShowClusters(bool initial);

    std::vector<DecorBubbleInfo> _bubbles; ///< in the order in which they were made
    std::map<int, std::vector<Platform::Ref<DecorBubble>>> _clusterBubbles;
    BubbleState _bubbleState = BubbleState::Hidden;
    int _locationId = 0;
};

} // namespace Quillmont::Game
