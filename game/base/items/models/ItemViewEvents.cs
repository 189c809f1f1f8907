namespace Vantor.Events.Auction;

public record OnAuctionOpened : GameEvent;

public record TriggerAuctionInspect : GameEvent;

public record OnAuctionItemClicked(ItemView itemView) : GameEvent;

public record TriggerItemViewHighlight : GameEvent;

/// <summary>Starts collecting what was won.</summary>
public record TriggerAuctionCollect : GameEvent
{
    /// <summary>Units that are left out.</summary>
    public List<int> ignoreCollectUnitsList { get; init; } = [];

    /// <summary>The one unit to collect; -1 for all.</summary>
    public int onlyUnitIndex { get; init; } = -1;
}

/// <param name="isPlayer">Else a bidder collects it.</param>
public record OnItemCollectAttempt(ItemView itemView, bool isPlayer) : GameEvent;

/// <param name="isPlayer">Else a bidder collected it.</param>
public record OnItemCollected(ItemView itemView, bool isPlayer) : GameEvent;
