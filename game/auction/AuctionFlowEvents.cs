namespace Vantor.Events;

public record OnDutchAuctionStarted : GameEvent;

public record OnGuessThePriceRoundStarted : GameEvent;

public record OnGuessThePriceOptionChosen : GameEvent;

public record OnGuessThePriceRetryChosen(bool doRetry) : GameEvent;

public record OnPowerUpStarted : GameEvent;

public record OnPowerUpFinished : GameEvent;

public record OnFinishCalculatorAnimation : GameEvent;

public record TriggerStartAuctionInspect : GameEvent;

public record TriggerSkipAuctionCameraAnimation(bool doSkip) : GameEvent;

public record TriggerDestroyMoneyParticles : GameEvent;

public record TriggerStopCarSound : GameEvent;

/// <summary>Presents one item of a big-five auction.</summary>
/// <param name="keepOpen">True keeps the item on the screen after the player has closed the page that presents it.</param>
public record TriggerCollectBig5Item(RuntimeItemData itemData, bool keepOpen = false) : GameEvent
{
    /// <summary>The routine that presents the item. The listener of this event sets it, so that the sender can wait until the presentation ends.</summary>
    public Routine? coroutine { get; set; }
}

public record TriggerShowHaulScene(DateTime auctionCreatedAt) : GameEvent;

/// <summary>Sent when the player has won a storage unit. From now on its items belong to the player.</summary>
public record OnItemsWon(List<RuntimeItemData> itemsData) : GameEvent;

public record OnItemAddedOnCar(RuntimeItemData itemData) : GameEvent;

public record OnItemRemovedFromCar(RuntimeItemData itemData) : GameEvent;

public record OnCompleteCollectItemsForCar : GameEvent;

/// <summary>Sent when the server has returned the storage units of the auction at the selected map pin.</summary>
public record OnGetAuction(
    GameplayPinData selectedPinData, SettingsAuctionData selectedAuction, AuctionUnitsData auctionUnitsData) : GameEvent;

public record OnAuctionViewModeCommandChosen(AuctionViewModeCommand command) : GameEvent;

public enum AuctionViewModeCommand
{
    Previous = 0,
    Next = 1,
    Finish = 2,
}
