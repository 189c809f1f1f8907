namespace Vantor.Events.Gameplay;

public record OnGameplayStarted(
    AuctionData? currentAuctionData, SettingsAuctionData settingsAuctionData, List<GameplayUnitModel> auctionUnitModels) : GameEvent;

public record OnGameplayResultsFinished : GameEvent;

public record OnGuessThePriceNoMoneyClosed : GameEvent;

public record OnAuctionCameraMovedToUnit(int unitIndex) : GameEvent;

/// <summary>The player decided what goes on the car and what becomes of the rest.</summary>
/// <param name="usedChoice">What the sale of the rest was paid with.</param>
public record OnHaulChoiceFinished(
    RuntimeItemData[] itemsOnCar, CarData carSelected, CurrencyType usedChoice = CurrencyType.NONE, int profit = 0) : GameEvent;

public record OnHaulChoiceCancel : GameEvent;

public record OnHaulFinished : GameEvent;

public record TriggerHaulUpgradeCar : GameEvent;
