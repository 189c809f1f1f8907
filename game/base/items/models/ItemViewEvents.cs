namespace Vantor.Events.Auction;

public record OnAuctionOpened : GameEvent;

public record TriggerAuctionInspect : GameEvent;

public record OnAuctionItemClicked(ItemView itemView) : GameEvent;

public record TriggerItemViewHighlight : GameEvent;

/// <summary>Starts collecting the items that the player has won.</summary>
public record TriggerAuctionCollect : GameEvent
{
    /// <summary>The indices of units that are left out.</summary>
    public List<int> ignoreCollectUnitsList { get; init; } = [];

    /// <summary>The index of the only unit to collect, or -1 for all.</summary>
    public int onlyUnitIndex { get; init; } = -1;
}

/// <param name="isPlayer">True if the player collects it, false for a bidder.</param>
public record OnItemCollectAttempt(ItemView itemView, bool isPlayer) : GameEvent;

/// <param name="isPlayer">True if the player has collected it, false for a bidder.</param>
public record OnItemCollected(ItemView itemView, bool isPlayer) : GameEvent;
