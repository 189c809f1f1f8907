namespace Vantor.Events;

public record OnAuctionMapOpened : GameEvent;

public record OnMapPinsRefreshed : GameEvent;

public record OnRefreshGameplayMapPins(List<BaseGameplayPin> gameplayPinList) : GameEvent;

/// <summary>The lot of the selected pin has come from the server.</summary>
public record OnGetAuction(
    GameplayPinData selectedPinData, SettingsAuctionData selectedAuction, AuctionUnitsData auctionUnitsData) : GameEvent;

public record OnAuctionViewModeCommandChosen(AuctionViewModeCommand command) : GameEvent;

public enum AuctionViewModeCommand
{
    Previous = 0,
    Next = 1,
    Finish = 2,
}

/// <summary>The player enters the chosen auction although he has hardly any room.</summary>
public record TriggerStartChosenAuction : GameEvent;

/// <summary>Centres the map on a pin, known by its auction and id or by itself.</summary>
/// <param name="enterPin">Also opens it.</param>
public record TriggerFocusMapPin(
    string? auctionId = null, string? pinId = null, bool immediate = false, bool enterPin = false, Action? callback = null) : GameEvent
{
    public BaseGameplayPin? gameplayPin { get; init; }

    public TriggerFocusMapPin(BaseGameplayPin gameplayPin, bool immediate, bool enterPin = false, Action? callback = null)
        : this(null, null, immediate, enterPin, callback) => this.gameplayPin = gameplayPin;
}
