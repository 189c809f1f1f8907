namespace Vantor.Events;

/// <summary>Makes rewards fly to the top bar.</summary>
public record TriggerRewardEvent(List<ParticleRewardData> triggerRewardsData) : GameEvent
{
    public TriggerRewardEvent() : this(new List<ParticleRewardData>()) { }

    /// <param name="startPosition">The position on the screen from which the reward flies, in pixels. Null for a default position, such as the player's last
    /// tap.</param>
    public TriggerRewardEvent(RewardValueData rewardValueData, Vector3? startPosition = null)
        : this([new ParticleRewardData(rewardValueData, startPosition)]) { }

    /// <summary>Makes one reward fly to a given position. <see cref="ParticleRewardData"/> describes the parameters.</summary>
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

    /// <summary>Makes all rewards fly to the top bar from the same start position.</summary>
    public TriggerRewardEvent(RewardValueData[] rewardsValueData, Vector3 startPositions)
        : this([.. rewardsValueData.Select(reward => new ParticleRewardData(reward, startPositions))]) { }

    /// <summary>Makes each reward fly to the top bar from its own start position.</summary>
    public TriggerRewardEvent(RewardValueData[] rewardsValueData, Vector3[]? startPositions = null)
        : this(rewardsValueData, endPositions: null, callbacksUpdatable: null, startPositions) { }

    /// <summary>Makes all rewards fly from the same start position, each to its own end position.</summary>
    public TriggerRewardEvent(
        RewardValueData[] rewardsValueData,
        Vector2[]? endPositions,
        Action<RewardValueData>[]? callbacksUpdatable,
        Vector3? startPositions)
        : this([.. rewardsValueData.Select((reward, index) => new ParticleRewardData(
            reward, startPositions, endPositions?[index], callbacksUpdatable?[index]))])
    { }

    /// <summary>Makes each reward fly from its own start position to its own end position. The arrays have one entry for each reward.</summary>
    public TriggerRewardEvent(
        RewardValueData[] rewardsValueData,
        Vector2[]? endPositions,
        Action<RewardValueData>[]? callbacksUpdatable,
        Vector3[]? startPositions = null)
        : this([.. rewardsValueData.Select((reward, index) => new ParticleRewardData(
            reward, startPositions?[index], endPositions?[index], callbacksUpdatable?[index]))])
    { }
}

/// <summary>Sets where the next flying rewards start. The position is used once, and expires after a few seconds.</summary>
/// <param name="position">The position in world coordinates.</param>
/// <param name="delaySeconds">How long the rewards wait before they begin to fly.</param>
/// <param name="scale">How much larger than usual the rewards appear, for a place between many other things.</param>
/// <param name="isCovered">Returns whether a popup covers the place. Meanwhile, flying rewards are invisible and others wait. Null if it can't happen.</param>
public record TriggerRewardStartPosition(Vector3 position, float delaySeconds = 0, float scale = 1, Func<bool>? isCovered = null) : GameEvent;

/// <summary>
/// Sets the position from which the next rewards fly, in screen coordinates. It expires after a few seconds, because the player's action may bring no reward.
/// </summary>
/// <param name="scale">How much larger than usual the rewards appear.</param>
/// <param name="delaySeconds">How long the rewards wait before they appear, for example until a popup has opened.</param>
public record TriggerNextRewardScreenPosition(Vector2 screenPosition, float scale = 1, float delaySeconds = 0) : GameEvent;

/// <summary>Sets the text that explains where the next flying rewards come from. The text expires after a few frames if there are no new rewards.</summary>
public record TriggerRewardReason(LocalizedText reason) : GameEvent;

/// <summary>Sets the cards from which the next flying rewards start, one card for each currency.</summary>
public record TriggerRewardStartCards(Dictionary<CurrencyType, SceneObject> cards) : GameEvent
{
    /// <summary>Lets each currency start from the first of these cells that shows it.</summary>
    public TriggerRewardStartCards(IEnumerable<RewardValueCell> cells)
        : this(cells.DistinctBy(static cell => cell.currencyType).ToDictionary(static cell => cell.currencyType, static cell => cell.Object))
    { }
}

/// <summary>A reward that flies to the top bar.</summary>
/// <param name="callbackUpdatable">Called when the reward arrives.</param>
/// <param name="picture">The picture that flies instead of the reward's icon.</param>
public record ParticleRewardData(
    RewardValueData rewardValueData,
    Vector3? startPosition = null,
    Vector2? endPosition = null,
    Action<RewardValueData>? callbackUpdatable = null,
    bool forceUseEndPosition = false,
    bool showText = true,
    Picture? picture = null);

/// <summary>Shows what a mystery box can contain.</summary>
public record TriggerMysteryBoxInfo(string mysteryBoxId) : GameEvent;

/// <summary>Presents new items one after another.</summary>
/// <param name="boxItemView">The view of the box that contained the items, or null.</param>
/// <param name="onItemShowed">Called with each item when it is shown.</param>
/// <param name="mysteryBox">The picture of the open mystery box out of which the items come, or null.</param>
public record TriggerItemsPresentation(
    List<RuntimeItemData> items,
    Action? onCloseCallback = null,
    bool openByEvent = false,
    bool isPlayer = true,
    bool sort = true,
    ItemView? boxItemView = null,
    Action<RuntimeItemData>? onItemShowed = null,
    bool collectingAll = false,
    Action? onClosing = null,
    Picture? mysteryBox = null) : GameEvent;
