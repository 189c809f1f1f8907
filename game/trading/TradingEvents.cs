namespace Vantor.Events;

public record OnPawnshopItemAdded(PawnShopSlotData pawnShopSlotData, int secondsToOffer) : GameEvent;

/// <param name="profitOnOriginalPrice">How far the offer was above the item's price: 0.25 is 25 %.</param>
public record OnPawnshopItemSold(RuntimeItemData playerItemData, float profitOnOriginalPrice, int slotNumber) : GameEvent;

public record OnHurryUpPaid(CostData[] costs, GameFeature origin) : GameEvent;

public record OnFleaMarketCompleteOffer(FleaMarketBagainOfferData[] bargains, BargainState state) : GameEvent;

public record OnFleaMarketCollectAllRewards : GameEvent;

public record OnFleaMarketCollectSingleReward(RewardValueData reward) : GameEvent;

public record OnGMOfferCreated(NegotiationSaveData negotiationSaveData) : GameEvent;

/// <param name="isMyNegotiation">True for the player's own deal, false for another player's, null if the player cancels his deal.</param>
public record OnGMNegotiationCompleted(NegotiationSaveData negotiationSaveData, bool? isMyNegotiation) : GameEvent;

/// <summary>Sent when the player collects the new item of an exchange with the scout.</summary>
public record OnTradeStarted(
    string receivedItemId, string receivedItemCollectionId, string exchangedItemId, string exchangedItemCollectionId) : GameEvent;

/// <param name="location">Where in the game the scout was offered.</param>
public record OnBuyScout(ScoutType scoutType, string subType, int itemsLeft, string location) : GameEvent;

/// <summary>Sent when a search of the scout has been bought or has ended.</summary>
public record OnUpdateScout : GameEvent;

public record OnCollectionScoutBought(CollectionSaveData collectionSaveData, CostData costData) : GameEvent;

/// <summary>Opens the popup in which a list's filters are set.</summary>
public record TriggerOpenFilter(FiltersData filtersData) : GameEvent;
