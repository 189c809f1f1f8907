namespace Vantor;

/// <summary>One of the five items of a great collection, with the player's progress towards it.</summary>
/// <param name="Order">Number of the item's auction at the pin, from 1.</param>
public readonly record struct Big5Item(GameplayPinData Pin, int Order)
{
    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    public CollectionSlotData? Slot =>
        DataContainers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(Pin.trackingId)?.slotsData.ElementAtOrDefault(Order - 1);

    public AuctionBigTasksData? Tasks => Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(Pin.id);

    /// <summary>True once the player has collected the rewards of all tasks for this item, which unlocks its auction.</summary>
    public bool AreTasksDone => Tasks?.AllCollected(Order) == true;

    SettingsAuctionData? Auction => Pin.GetAuctionByOrder(Order).Auction?.auction;

    /// <summary>Player level that the item's auction requires.</summary>
    public int Level => Auction?.GetLevel() ?? 0;

    /// <summary>The required level, or 0 once the player has reached it.</summary>
    public int MissingLevel => Auction?.IsUnlockedByLevel(Player.playerStatus) == false ? Level : 0;

    /// <summary>The item's number and name, as the player sees them.</summary>
    public string Name => Slot is { } slot ? $"{Order}. {BasePreAuctionView.CreateItem(slot.itemConfigId).GetItemName()}" : "";

    /// <summary>True when the player can bid for the item now.</summary>
    public bool CanBeWon => AreTasksDone && !IsWon && MissingLevel == 0;

    public bool IsWon => IsPlaced || Slot is { } slot && DataContainers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(slot.itemConfigId);

    public bool IsPlaced => DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(Pin.trackingId) is { } record
        && (record.HasCompletedAtLeastOnceTime() || record.SlotItemHasPlaced(Order));

    /// <summary>Tells the player how to get a won item that is neither placed in its collection nor in the storage; null when this isn't the case.</summary>
    public string? MissingItemHint =>
        IsPlaced || !IsWon || Slot?.itemConfigId is not { } id || Player.playerInventory.GetAmountItemByItemConfigId(id) > 0 ? null
        : StringTables.Get(Texts.HubTasks, WeeklyContestRules.Current.IsExhibited(id) ? "find_in_league" : "find_away");

    public static bool HasStorageSpace => Player.playerInventory.HasSpace();

    /// <summary>Returns the first item that the player hasn't won yet, or the last one if all are won.</summary>
    public static Big5Item GetNext(GameplayPinData pin)
    {
        for (var order = 1; order <= pin.auctionsData.Count; order++)
            if (new Big5Item(pin, order) is { IsWon: false } find)
                return find;
        return new(pin, pin.auctionsData.Count);
    }
}
