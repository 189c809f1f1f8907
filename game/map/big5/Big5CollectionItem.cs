namespace Vantor;

/// <summary>
/// One of the five especially valuable items of a Big 5 collection, with the player's progress towards it. Each item is won in an auction of its own.
/// </summary>
/// <param name="Pin">The pin on the map where the collection's auctions take place.</param>
/// <param name="AuctionNumber">Number of the item's auction among the auctions of the pin, starting at 1.</param>
public readonly record struct Big5CollectionItem(GameplayPinData Pin, int AuctionNumber)
{
    /// <summary>The item's place in its collection, or null if the settings don't contain it.</summary>
    public CollectionSlotData? CollectionSlot
    {
        get
        {
            var collection = GameData.CollectionSettings.GetCollectionDataById(Pin.trackingId);
            return collection?.slotsData.ElementAtOrDefault(AuctionNumber - 1);
        }
    }

    /// <summary>The tasks that the player has for this collection now. They unlock one item after the other, so they may be for another item.</summary>
    public AuctionBigTasksData? CurrentCollectionTasks => GameData.Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(Pin.id);

    /// <summary>True if the player's tasks for this collection are those that unlock this item.</summary>
    public bool AreCurrentTasksForItem => CurrentCollectionTasks?.auctionOrder == AuctionNumber;

    /// <summary>The tasks that still lock this item's auction, or null if they are done or the player must unlock another item first.</summary>
    public AuctionBigTasksData? UnfinishedTasks => AreCurrentTasksForItem && !AreTasksDone ? CurrentCollectionTasks : null;

    /// <summary>True if the player has completed all tasks for this item and collected their rewards. This unlocks the item's auction.</summary>
    public bool AreTasksDone => CurrentCollectionTasks?.AllCollected(AuctionNumber) == true;

    SettingsAuctionData? Auction => Pin.GetAuctionByOrder(AuctionNumber).Auction?.auction;

    /// <summary>The player level that the item's auction requires.</summary>
    public int RequiredLevel => Auction?.GetLevel() ?? 0;

    /// <summary>The player level that the auction requires, or 0 if the player has already reached it.</summary>
    public int UnreachedRequiredLevel => Auction?.IsUnlockedByLevel(GameData.PlayerStatus) == false ? RequiredLevel : 0;

    /// <summary>The item's name, with the number of its auction in front.</summary>
    public string DisplayName
    {
        get
        {
            var itemId = CollectionSlot?.itemConfigId;
            if (itemId is null)
                return "";

            var item = BasePreAuctionView.CreateDisplayItem(itemId);
            return $"{AuctionNumber}. {item.GetItemName()}";
        }
    }

    /// <summary>True if the player can take part in the item's auction now.</summary>
    public bool CanBeWon => AreTasksDone && !IsWon && UnreachedRequiredLevel == 0;

    public bool IsWon => IsPlacedInCollection || HasDiscoveredItem;

    bool HasDiscoveredItem => CollectionSlot is { } slot && GameData.Catalog.HasDiscoveredItem(slot.itemConfigId);

    public bool IsPlacedInCollection
    {
        get
        {
            var record = GameData.Collections.GetCollectionSaveByCollectionId(Pin.trackingId);
            return record is not null && (record.HasCompletedAtLeastOnceTime() || record.SlotItemHasPlaced(AuctionNumber));
        }
    }

    /// <summary>If the player has won the item, but it is neither in its collection nor in the storage, this text says where it is. Otherwise null.</summary>
    public string? MissingItemHint
    {
        get
        {
            var itemId = CollectionSlot?.itemConfigId;
            if (itemId is null || !IsWon || IsPlacedInCollection)
                return null;

            var isInStorage = GameData.Inventory.GetAmountItemByItemConfigId(itemId) > 0;
            if (isInStorage)
                return null;

            var isInLeague = WeeklyContestRules.Current.HasPlayerEnteredItem(itemId);
            return StringTables.Get(TextTables.HubTasks, isInLeague ? "find_in_league" : "find_away");
        }
    }

    public static bool HasStorageSpace => GameData.Inventory.HasSpace();

    /// <summary>Returns the first of the map pin's items that the player hasn't won yet. If all are won, returns the last one.</summary>
    public static Big5CollectionItem GetNextItem(GameplayPinData pin)
    {
        var itemCount = pin.auctionsData.Count;
        for (var number = 1; number <= itemCount; number++)
        {
            var item = new Big5CollectionItem(pin, number);
            if (!item.IsWon)
                return item;
        }

        return new(pin, itemCount);
    }
}
