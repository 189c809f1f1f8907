namespace Vantor;

/// <summary>
/// One of the five especially valuable items of a Big 5 collection, with the player's progress towards it. Each item is won in an auction of its own.
/// </summary>
/// <param name="Pin">The pin on the map where the collection's auctions take place.</param>
/// <param name="AuctionNumber">Number of the item's auction among the auctions of the pin, starting at 1.</param>
public readonly record struct Big5CollectionItem(GameplayPinData Pin, int AuctionNumber)
{
    public CollectionSlotData? CollectionSlot =>
        GameData.CollectionSettings.GetCollectionDataById(Pin.trackingId)?.slotsData.ElementAtOrDefault(AuctionNumber - 1);

    public AuctionBigTasksData? RequiredTasks => GameData.Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(Pin.id);

    /// <summary>True if the player has completed all tasks for this item and collected their rewards. This unlocks the item's auction.</summary>
    public bool AreTasksDone => RequiredTasks?.AllCollected(AuctionNumber) == true;

    SettingsAuctionData? Auction => Pin.GetAuctionByOrder(AuctionNumber).Auction?.auction;

    /// <summary>The player level that the item's auction requires.</summary>
    public int RequiredLevel => Auction?.GetLevel() ?? 0;

    /// <summary>The player level that the auction requires, or 0 if the player has already reached it.</summary>
    public int UnreachedRequiredLevel => Auction?.IsUnlockedByLevel(GameData.PlayerStatus) == false ? RequiredLevel : 0;

    /// <summary>The item's name, with the number of its auction in front.</summary>
    public string DisplayName => CollectionSlot is { } slot ? $"{AuctionNumber}. {BasePreAuctionView.CreateDisplayItem(slot.itemConfigId).GetItemName()}" : "";

    /// <summary>True if the player can take part in the item's auction now.</summary>
    public bool CanBeWon => AreTasksDone && !IsWon && UnreachedRequiredLevel == 0;

    public bool IsWon =>
        IsPlacedInCollection || CollectionSlot is { } slot && GameData.Catalog.HasDiscoveredItem(slot.itemConfigId);

    public bool IsPlacedInCollection =>
        GameData.Collections.GetCollectionSaveByCollectionId(Pin.trackingId) is { } record
        && (record.HasCompletedAtLeastOnceTime() || record.SlotItemHasPlaced(AuctionNumber));

    /// <summary>If the player has won the item, but it is neither in its collection nor in the storage, this text says where it is. Otherwise null.</summary>
    public string? MissingItemHint =>
        IsPlacedInCollection || !IsWon || CollectionSlot?.itemConfigId is not { } id
        || GameData.Inventory.GetAmountItemByItemConfigId(id) > 0 ? null
        : StringTables.Get(TextTables.HubTasks, WeeklyContestRules.Current.HasPlayerEnteredItem(id) ? "find_in_league" : "find_away");

    public static bool HasStorageSpace => GameData.Inventory.HasSpace();

    /// <summary>Returns the first of the map pin's items that the player hasn't won yet. If all are won, returns the last one.</summary>
    public static Big5CollectionItem GetNextItem(GameplayPinData pin)
    {
        for (var order = 1; order <= pin.auctionsData.Count; order++)
            if (new Big5CollectionItem(pin, order) is { IsWon: false } item)
                return item;
        return new(pin, pin.auctionsData.Count);
    }
}
