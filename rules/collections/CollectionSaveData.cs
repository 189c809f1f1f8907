namespace Vantor.RuntimeData;

/// <summary>How far a player is with one collection.</summary>
public class CollectionSaveData
{
    const int UsualCompletions = 3;

    public string collectionId = "";

    /// <summary>The numbers of the slots filled towards the next completion.</summary>
    public int[] placedItemsSlot = [];
    public DateTime lastUpdated;

    /// <summary>How often its reward was collected.</summary>
    public int timesCompleted;
    public DateTime? startedDate;
    public DateTime? endedDate;
    public CollectionSlotData[] slotsData = [];

    /// <summary>The reward; after collecting, what was granted.</summary>
    public RewardValueData[] rewardsData = [];

    /// <summary>The collection's statue, looked up by the id.</summary>
    [JsonIgnore] public SettingsStatueBuildingScriptable? statues;

    /// <summary>What the levels of its statue give; none without a statue.</summary>
    [JsonIgnore] public RewardStatue[]? StatueRewards => statues?.Data.rewardStatue is { Length: > 0 } rewards ? rewards : null;

    /// <summary>As often as its statue has levels.</summary>
    public int GetMaxCompletionAmount() => StatueRewards?.Length ?? UsualCompletions;

    public bool SlotItemHasPlaced(int slotNumber) => Array.IndexOf(placedItemsSlot, slotNumber) >= 0;

    public int GetAmountPlacedItems() => placedItemsSlot.Length;

    public int GetAmountEmptySlots() => slotsData.Length - placedItemsSlot.Length;

    public bool CurrentTimeHasCompleted() => placedItemsSlot.Length == slotsData.Length;

    public bool HasCompletedAtLeastOnceTime() => timesCompleted > 0;

    public bool HasCompletedMaxTimes() => timesCompleted >= GetMaxCompletionAmount();

    public bool CanReceiveReward() => CurrentTimeHasCompleted() && !HasCompletedMaxTimes();

    /// <summary>How many finds are on their way to the next completion; all of them after the last one.</summary>
    public int GetCurrentPlaced() => HasCompletedMaxTimes() ? slotsData.Length : placedItemsSlot.Length;

    /// <summary>0 to 1 towards the next completion.</summary>
    public float GetCurrentProgress() => (float)GetCurrentPlaced() / slotsData.Length;

    /// <summary>0 to 1 over all completions.</summary>
    public float GetTotalProgress() => (placedItemsSlot.Length + timesCompleted * slotsData.Length) / (float)(GetMaxCompletionAmount() * slotsData.Length);

    public List<string> GetItemConfigIds() => [.. slotsData.Select(static slot => slot.itemConfigId)];

    public List<string> GetEmptySlotItems() => [.. slotsData.Where(slot => !SlotItemHasPlaced(slot.slotNumber)).Select(static slot => slot.itemConfigId)];

    /// <summary>What is missing; once nothing is, all that belongs here.</summary>
    public List<string> GetItemsOfInterest() => CurrentTimeHasCompleted() ? GetItemConfigIds() : GetEmptySlotItems();

    /// <summary>Also when its round is over, and none comes after it.</summary>
    public bool ItemHasBeenAdded(string itemConfigId) => FindSlot(itemConfigId) is { } slot && (HasCompletedMaxTimes() || SlotItemHasPlaced(slot.slotNumber));

    public bool CheckCollectionSaveNeedItemByItemConfigId(string itemConfigId) =>
        !HasCompletedMaxTimes() && FindSlot(itemConfigId) is { } slot && !SlotItemHasPlaced(slot.slotNumber);

    /// <summary>How many of a kind the rounds that are still open take; a round that is under way has its own already, or not.</summary>
    public int CountOpenPlaces(string itemConfigId) =>
        HasCompletedMaxTimes() || FindSlot(itemConfigId) is not { } slot ? 0 : GetMaxCompletionAmount() - timesCompleted - (SlotItemHasPlaced(slot.slotNumber) ? 1 : 0);

    CollectionSlotData? FindSlot(string itemConfigId) => Array.Find(slotsData, slot => slot.itemConfigId == itemConfigId);

    /// <summary>Whether the player owns an undamaged item that is missing here.</summary>
    public bool HasItemToPlaceInCollection(PlayerInventoryData playerInventoryData) =>
        Array.Exists(slotsData, slot => !SlotItemHasPlaced(slot.slotNumber) && playerInventoryData.ContainsNormalStateItem(slot.itemConfigId));

    public int GetSlotItemNW(int slotNumber) => Array.Find(slotsData, slot => slot.slotNumber == slotNumber)?.GetNetworth() ?? 0;

    /// <summary>The net worth of the items that it holds.</summary>
    public int GetSumNWPlacedItems() => placedItemsSlot.Sum(GetSlotItemNW);

    public int GetSumItemsPrice() => slotsData.Sum(static slot => slot.itemConfig?.Data.price ?? 0);

    public StatuesLevel GetStatueLevel() => GetStatueLevelForTimesCompleted(timesCompleted);

    /// <summary>The last completion always gives gold; the ones before it count down from there.</summary>
    public StatuesLevel GetStatueLevelForTimesCompleted(int completions) =>
        completions <= 0 ? StatuesLevel.NONE : (StatuesLevel)Math.Min((int)StatuesLevel.GOLD, completions + 2 - GetMaxCompletionAmount());

    /// <summary>What the next completion makes of the statue.</summary>
    public StatuesLevel GetInProgressStatueLevel() => GetStatueLevelForTimesCompleted(timesCompleted + 1);

    /// <param name="level">Completions: 1 finds the bronze one.</param>
    public RewardStatue? GetStatueByLevel(int level) => StatueRewards is { } rewards ? Array.Find(rewards, reward => (int)reward.statueLevel + 1 == level) : null;

    public bool TryGetStatueBonusNetworth(int completions, out int networthStatue)
    {
        var reward = GetStatueByLevel(completions) is { } statue ? Array.Find(statue.rewardsData, static one => one.rewardSubType == CurrencyType.NET_WORTH) : null;
        networthStatue = reward?.value ?? 0;
        return reward is not null;
    }

    /// <summary>Takes over how far the player is; what belongs to the collection itself stays.</summary>
    public virtual void UpdateValues(CollectionSaveData newValuesReference)
    {
        placedItemsSlot = newValuesReference.placedItemsSlot;
        startedDate = newValuesReference.startedDate;
        endedDate = newValuesReference.endedDate;
        timesCompleted = newValuesReference.timesCompleted;
    }
}
