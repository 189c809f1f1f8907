namespace Vantor.Events;

/// <summary>Flies rewards to the top bar.</summary>
public record TriggerRewardEvent(List<ParticleRewardData> triggerRewardsData) : GameEvent
{
    public TriggerRewardEvent() : this(new List<ParticleRewardData>()) { }

    /// <param name="startPosition">In the world; none for the middle of the screen.</param>
    public TriggerRewardEvent(RewardValueData rewardValueData, Vector3? startPosition = null)
        : this([new ParticleRewardData(rewardValueData, startPosition)]) { }

    public TriggerRewardEvent(
        RewardValueData rewardValueData,
        Vector2? endPosition,
        Action<RewardValueData>? callbackUpdatable,
        Vector3? startPosition = null,
        bool forceUseEndPosition = false,
        bool showText = true)
        : this([new ParticleRewardData(
            rewardValueData, startPosition, endPosition, callbackUpdatable, forceUseEndPosition, showText)])
    { }

    /// <summary>All from one place.</summary>
    public TriggerRewardEvent(RewardValueData[] rewardsValueData, Vector3 startPositions)
        : this([.. rewardsValueData.Select(reward => new ParticleRewardData(reward, startPositions))]) { }

    /// <summary>Each from its own place.</summary>
    public TriggerRewardEvent(RewardValueData[] rewardsValueData, Vector3[]? startPositions = null)
        : this(rewardsValueData, null, null, startPositions) { }

    public TriggerRewardEvent(
        RewardValueData[] rewardsValueData,
        Vector2[]? endPositions,
        Action<RewardValueData>[]? callbacksUpdatable,
        Vector3? startPositions)
        : this([.. rewardsValueData.Select((reward, index) => new ParticleRewardData(
            reward, startPositions, endPositions?[index], callbacksUpdatable?[index]))])
    { }

    public TriggerRewardEvent(
        RewardValueData[] rewardsValueData,
        Vector2[]? endPositions,
        Action<RewardValueData>[]? callbacksUpdatable,
        Vector3[]? startPositions = null)
        : this([.. rewardsValueData.Select((reward, index) => new ParticleRewardData(
            reward, startPositions?[index], endPositions?[index], callbacksUpdatable?[index]))])
    { }
}

/// <summary>The thing that has just paid out: what the same answer of the server brought rises from it.</summary>
/// <param name="place">In the world of the scene.</param>
public record TriggerGainsFrom(Vector3 place) : GameEvent;

/// <summary>The same for a place of the screen. It counts for a moment only: not everything that is paid brings a gain.</summary>
public record TriggerNextGainsFrom(Vector2 place) : GameEvent;

/// <summary>Says beside the next gains why they come. It counts for a moment only, too.</summary>
public record TriggerGainsReason(LocalizedText reason) : GameEvent;

/// <summary>The cards on which the player has read what he gets: each gain of the same answer rises from its own.</summary>
public record TriggerGainsFromCards(Dictionary<CurrencyType, SceneObject> cards) : GameEvent;

/// <summary>One reward on its way to the top bar.</summary>
/// <param name="callbackUpdatable">Called when it arrives.</param>
/// <param name="picture">Flies in place of the reward's icon.</param>
public record ParticleRewardData(
    RewardValueData rewardValueData,
    Vector3? startPosition = null,
    Vector2? endPosition = null,
    Action<RewardValueData>? callbackUpdatable = null,
    bool forceUseEndPosition = false,
    bool showText = true,
    Picture? picture = null);

public record TriggerMysteryBoxInfo(string mysteryBoxId) : GameEvent;

/// <summary>Presents new items one after another.</summary>
/// <param name="boxItemView">The box from which they came.</param>
/// <param name="onItemShowed">Called with each item as it is shown.</param>
public record TriggerItemsPresentation(
    List<RuntimeItemData> items,
    Action? onCloseCallback = null,
    bool openByEvent = false,
    bool isPlayer = true,
    bool sort = true,
    ItemView? boxItemView = null,
    Action<RuntimeItemData>? onItemShowed = null,
    bool collectingAll = false) : GameEvent;
