namespace Vantor.Events.Auction;

public record OnAuctionOpened : GameEvent;

public record TriggerAuctionInspect : GameEvent;

public record OnAuctionItemClicked(ItemView itemView) : GameEvent;

public record TriggerItemViewHighlight : GameEvent;

/// <summary>Starts collecting the items that the player has won.</summary>
public record TriggerAuctionCollect : GameEvent
{
    /// <summary>The indices of the storage units that are left out when the items are collected.</summary>
    public List<int> ignoreCollectUnitsList { get; init; } = [];

    /// <summary>The index of the storage unit from which the items are collected. -1 means that they are collected from all units.</summary>
    public int onlyUnitIndex { get; init; } = -1;
}

/// <param name="isPlayer">True if the player tries to collect the item, false if another bidder does.</param>
public record OnItemCollectAttempt(ItemView itemView, bool isPlayer) : GameEvent;

/// <param name="isPlayer">True if the player has collected the item, false if another bidder has.</param>
public record OnItemCollected(ItemView itemView, bool isPlayer) : GameEvent;
