namespace Vantor;

/// <summary>One of the five finds of a great collection, and how far the player is with it.</summary>
/// <param name="Order">Of its auction at the pin, from 1.</param>
public readonly record struct GreatFind(GameplayPinData Pin, int Order)
{
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public CollectionSlotData? Slot => Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(Pin.trackingId)?.slotsData.ElementAtOrDefault(Order - 1);

    public AuctionBigTasksData? Tasks => Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(Pin.id);

    /// <summary>Its tasks are done: the player may bid for it.</summary>
    public bool IsOpen => Tasks?.AllCollected(Order) == true;

    SettingsAuctionData? Auction => Pin.GetAuctionByOrder(Order).Auction?.auction;

    /// <summary>The level from which on he may bid for it.</summary>
    public int Level => Auction?.GetLevel() ?? 0;

    /// <summary>The same, and 0 once he has reached it.</summary>
    public int MissingLevel => Auction?.IsUnlockedByLevel(Player.playerStatus) == false ? Level : 0;

    /// <summary>Which one of the five it is, and what.</summary>
    public string Name => Slot is { } slot ? $"{Order}. {BasePreAuctionView.CreateItem(slot.itemConfigId).GetItemName()}" : "";

    /// <summary>Nothing stands between the player and its auction.</summary>
    public bool CanBeWon => IsOpen && !IsWon && MissingLevel == 0;

    public bool IsWon => IsPlaced || Slot is { } slot && Containers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(slot.itemConfigId);

    public bool IsPlaced => Containers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(Pin.trackingId) is { } record
        && (record.HasCompletedAtLeastOnceTime() || record.SlotItemHasPlaced(Order));

    /// <summary>It can't be shown while it is neither in its place nor at home: what the player has to do first.</summary>
    public string? Errand => IsPlaced || !IsWon || Slot?.itemConfigId is not { } id || Player.playerInventory.GetAmountItemByItemConfigId(id) > 0 ? null
        : StringTables.Get(Texts.HubTasks, WeeklyContest.Now.Shows(id) ? "find_in_league" : "find_away");

    public static bool HasRoom => Player.playerInventory.HasSpace();

    /// <summary>With which the player goes on: the first that he can win, else the one whose tasks run.</summary>
    public static GreatFind NextOf(GameplayPinData pin)
    {
        for (var order = 1; order <= pin.auctionsData.Count; order++)
            if (new GreatFind(pin, order) is { IsWon: false } find)
                return find;
        return new(pin, pin.auctionsData.Count);
    }
}
