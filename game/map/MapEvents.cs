namespace Vantor.Events;

public record OnAuctionMapOpened : GameEvent;

public record OnMapPinsRefreshed : GameEvent;

public record OnRefreshGameplayMapPins(List<BaseGameplayPin> gameplayPinList) : GameEvent;

/// <summary>The player enters the chosen auction although he has hardly any room.</summary>
public record TriggerStartChosenAuction : GameEvent;
