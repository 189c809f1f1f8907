namespace Vantor.RuntimeData;

/// <summary>How far a player is with one collection.</summary>
public class CollectionSaveData
{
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

    /// <summary>The net worth of the items that it holds.</summary>
    public int GetSumNWPlacedItems() =>
        placedItemsSlot.Sum(number => Array.Find(slotsData, slot => slot.slotNumber == number)?.itemConfig?.Data.networth ?? 0);
}
