namespace Vantor.RuntimeData;

/// <summary>A player's progress in one collection.</summary>
public class CollectionSaveData
{
    const int UsualCompletions = 3;

    public string collectionId = "";

    /// <summary>The numbers of the slots that the player has already filled for the next completion of the collection.</summary>
    public int[] placedItemsSlot = [];
    public DateTime lastUpdated;

    /// <summary>How often the player has completed the collection and collected its reward.</summary>
    public int timesCompleted;
    public DateTime? startedDate;
    public DateTime? endedDate;
    public CollectionSlotData[] slotsData = [];

    /// <summary>The reward that the player gets for completing the collection the next time.
    /// In the server's answer after collecting a reward, this is the received reward.</summary>
    public RewardValueData[] rewardsData = [];

    /// <summary>The settings of the collection's statue.</summary>
    [JsonIgnore]
    public SettingsStatueBuildingScriptable? statues;

    /// <summary>The rewards for each level of the statue, or null if there is no statue.</summary>
    [JsonIgnore]
    public RewardStatue[]? StatueRewards => statues?.Data.rewardStatue is { Length: > 0 } rewards ? rewards : null;

    /// <summary>Returns how often the collection can be completed. This equals the number of levels that its statue has.</summary>
    public int GetMaxCompletionAmount() => StatueRewards?.Length ?? UsualCompletions;

    public bool SlotItemHasPlaced(int slotNumber) => Array.IndexOf(placedItemsSlot, slotNumber) >= 0;

    /// <summary>Returns whether the player has already filled this slot for the next completion of the collection.</summary>
    public bool IsSlotFilled(int slotNumber) => SlotItemHasPlaced(slotNumber);

    public int GetAmountPlacedItems() => placedItemsSlot.Length;

    public int GetAmountEmptySlots() => slotsData.Length - placedItemsSlot.Length;

    public bool CurrentTimeHasCompleted() => placedItemsSlot.Length == slotsData.Length;

    public bool HasCompletedAtLeastOnceTime() => timesCompleted > 0;

    public bool HasCompletedMaxTimes() => timesCompleted >= GetMaxCompletionAmount();

    public bool CanReceiveReward() => CurrentTimeHasCompleted() && !HasCompletedMaxTimes();

    /// <summary>Returns how many slots of the collection are filled.
    /// The player can complete a collection several times. After the last time, all slots count as filled.</summary>
    public int GetFilledSlotCount() => HasCompletedMaxTimes() ? slotsData.Length : placedItemsSlot.Length;

    /// <summary>Returns the progress towards the next completion of the collection, from 0 to 1.</summary>
    public float GetCurrentProgress() => (float)GetFilledSlotCount() / slotsData.Length;

    /// <summary>Returns how much of the collection the player has completed, from 0 to 1.
    /// The player can complete a collection several times, and the result is 1 after the last time.</summary>
    public float GetTotalProgress()
    {
        var addedItems = placedItemsSlot.Length + timesCompleted * slotsData.Length;
        var itemsForAllCompletions = GetMaxCompletionAmount() * slotsData.Length;
        return addedItems / (float)itemsForAllCompletions;
    }

    public List<string> GetItemConfigIds() => [.. slotsData.Select(static slot => slot.itemConfigId)];

    public List<string> GetEmptySlotItems() => [.. slotsData.Where(slot => !IsSlotFilled(slot.slotNumber)).Select(static slot => slot.itemConfigId)];

    /// <summary>Returns the ids of the items that the collection still needs. If it needs none, returns the ids of all its items.</summary>
    public List<string> GetItemsOfInterest() => CurrentTimeHasCompleted() ? GetItemConfigIds() : GetEmptySlotItems();

    /// <summary>Checks whether the player has added this item to the collection.
    /// If the collection can't be completed again, this is true for all its items.</summary>
    public bool ItemHasBeenAdded(string itemConfigId)
    {
        var slot = FindSlot(itemConfigId);
        return slot is not null && (HasCompletedMaxTimes() || IsSlotFilled(slot.slotNumber));
    }

    /// <summary>Checks whether the collection still needs this item for its next completion.</summary>
    public bool CheckCollectionSaveNeedItemByItemConfigId(string itemConfigId)
    {
        var slot = FindSlot(itemConfigId);
        return slot is not null && !HasCompletedMaxTimes() && !IsSlotFilled(slot.slotNumber);
    }

    /// <summary>Returns how many items of this kind the collection still needs for all remaining completions.</summary>
    public int CountNeededItems(string itemConfigId)
    {
        var slot = FindSlot(itemConfigId);
        if (slot is null || HasCompletedMaxTimes())
            return 0;

        // each completion needs the item once; for the next completion, the player may have placed it already
        var remainingCompletions = GetMaxCompletionAmount() - timesCompleted;
        return IsSlotFilled(slot.slotNumber) ? remainingCompletions - 1 : remainingCompletions;
    }

    CollectionSlotData? FindSlot(string itemConfigId) => Array.Find(slotsData, slot => slot.itemConfigId == itemConfigId);

    /// <summary>Checks whether the player owns a clean, undamaged item that the collection still needs.</summary>
    public bool HasItemToPlaceInCollection(PlayerInventoryData playerInventoryData) =>
        Array.Exists(slotsData, slot => !IsSlotFilled(slot.slotNumber) && playerInventoryData.ContainsNormalStateItem(slot.itemConfigId));

    public int GetSlotItemNW(int slotNumber) => Array.Find(slotsData, slot => slot.slotNumber == slotNumber)?.GetNetworth() ?? 0;

    /// <summary>Returns the total net worth of the items that are in the collection's slots now.</summary>
    public int GetSumNWPlacedItems() => placedItemsSlot.Sum(GetSlotItemNW);

    public int GetSumItemsPrice() => slotsData.Sum(static slot => slot.itemConfig?.Data.price ?? 0);

    public StatuesLevel GetStatueLevel() => GetStatueLevelForTimesCompleted(timesCompleted);

    /// <summary>Returns the level of the collection's statue after this many completions.
    /// The last completion gives a golden statue, and the one before it a silver statue.</summary>
    public StatuesLevel GetStatueLevelForTimesCompleted(int completions)
    {
        if (completions <= 0)
            return StatuesLevel.NONE;

        var remainingCompletions = Math.Max(0, GetMaxCompletionAmount() - completions);
        return StatuesLevel.GOLD - remainingCompletions;
    }

    /// <summary>Returns the level that the collection's statue will have after the next completion.</summary>
    public StatuesLevel GetInProgressStatueLevel() => GetStatueLevelForTimesCompleted(timesCompleted + 1);

    /// <summary>Returns the rewards for one level of the collection's statue, or null if there are none.</summary>
    /// <param name="level">The level as a number, starting at 1 for bronze.</param>
    public RewardStatue? GetStatueByLevel(int level) => Array.Find(StatueRewards ?? [], reward => (int)reward.statueLevel + 1 == level);

    /// <summary>Finds the net worth that the player gets with the statue for this completion. Returns false if there is none.</summary>
    public bool TryGetStatueBonusNetworth(int completions, out int networthStatue)
    {
        var statueRewards = GetStatueByLevel(completions)?.rewardsData ?? [];
        var networthReward = Array.Find(statueRewards, static reward => reward.rewardSubType == CurrencyType.NET_WORTH);
        networthStatue = networthReward?.value ?? 0;
        return networthReward is not null;
    }

    /// <summary>Copies the player's progress from another record. The slots and rewards of this record don't change.</summary>
    public virtual void UpdateValues(CollectionSaveData newValuesReference)
    {
        placedItemsSlot = newValuesReference.placedItemsSlot;
        startedDate = newValuesReference.startedDate;
        endedDate = newValuesReference.endedDate;
        timesCompleted = newValuesReference.timesCompleted;
    }
}
