namespace Vantor.Events.Gameplay;

public record OnGameplayStarted(
    AuctionData? currentAuctionData, SettingsAuctionData settingsAuctionData, List<GameplayUnitModel> auctionUnitModels) : GameEvent;

public record OnGameplayResultsFinished : GameEvent;

public record OnGuessThePriceNoMoneyClosed : GameEvent;

public record OnAuctionCameraMovedToUnit(int unitIndex) : GameEvent;

/// <summary>Sent when the player has decided which items go on the car and what happens to the others.</summary>
/// <param name="usedChoice">How the player paid for a better price when selling the items that aren't on the car: with gems, with an ad, or not at all.</param>
public record OnHaulChoiceFinished(
    RuntimeItemData[] itemsOnCar, CarData carSelected, CurrencyType usedChoice = CurrencyType.NONE, int profit = 0) : GameEvent;

public record OnHaulChoiceCancel : GameEvent;

public record OnHaulFinished : GameEvent;

public record TriggerHaulUpgradeCar : GameEvent;
