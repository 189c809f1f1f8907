namespace Vantor.Events;

public record OnAuctionMapOpened : GameEvent;

public record OnMapPinsRefreshed : GameEvent;

public record OnRefreshGameplayMapPins(List<BaseGameplayPin> gameplayPinList) : GameEvent;

/// <summary>Starts the auction that the player has chosen, although the player's storage is almost full.</summary>
public record TriggerStartChosenAuction : GameEvent;
