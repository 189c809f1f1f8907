namespace Vantor.Events;

public record OnPawnshopItemAdded(PawnShopSlotData pawnShopSlotData, int secondsToOffer) : GameEvent;

/// <param name="profitOnOriginalPrice">How much more than the item's price the buyer paid: 0.25 is 25 % more.</param>
public record OnPawnshopItemSold(RuntimeItemData playerItemData, float profitOnOriginalPrice, int slotNumber) : GameEvent;

public record OnHurryUpPaid(CostData[] costs, GameFeature origin) : GameEvent;

public record OnFleaMarketCompleteOffer(FleaMarketBagainOfferData[] bargains, BargainState state) : GameEvent;

public record OnFleaMarketCollectAllRewards : GameEvent;

public record OnFleaMarketCollectSingleReward(RewardValueData reward) : GameEvent;

public record OnGMOfferCreated(NegotiationSaveData negotiationSaveData) : GameEvent;

/// <param name="isMyNegotiation">True if another player accepted the player's deal, false if the player accepted another player's deal, null if the player
/// cancelled a deal.</param>
public record OnGMNegotiationCompleted(NegotiationSaveData negotiationSaveData, bool? isMyNegotiation) : GameEvent;

/// <summary>Despite its name, this event is sent at the end of an exchange with the scout, when the player has collected the new item.</summary>
public record OnTradeStarted(
    string receivedItemId, string receivedItemCollectionId, string exchangedItemId, string exchangedItemCollectionId) : GameEvent;

/// <param name="location">The part of the game in which the player was offered this search for items by the scout.</param>
public record OnBuyScout(ScoutType scoutType, string subType, int itemsLeft, string location) : GameEvent;

/// <summary>Sent when the player has bought a search from the scout, and when a search has ended.</summary>
public record OnUpdateScout : GameEvent;

public record OnCollectionScoutBought(CollectionSaveData collectionSaveData, CostData costData) : GameEvent;

/// <summary>Opens the popup in which the player sets the filters of a list.</summary>
public record TriggerOpenFilter(FiltersData filtersData) : GameEvent;
