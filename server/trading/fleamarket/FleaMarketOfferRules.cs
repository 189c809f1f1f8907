namespace Vantor.Server;

/// <summary>Creates the offers of the flea market's stalls, and decides whether the sellers accept a bargain.</summary>
public sealed class FleaMarketOfferRules(Settings settings)
{
    /// <summary>The usual price of an item at a stall, as a factor of the profit of an average auction.</summary>
    const double ItemPriceFactor = 0.5;

    /// <summary>The seller asks for a certain kind of goods. The player gets a bonus for paying at least this fraction of the price with these
    /// goods.</summary>
    const float MinRequestedFraction = 0.5f;

    readonly TradedItemPicker itemPicker = new(settings);

    SettingsFleaMarketData Rules => settings.Get<SettingsFleaMarketScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    /// <summary>Replaces the offer of a stall with a new one, and chooses what its seller asks for.</summary>
    public void ReplaceStallOffer(FleaMarketBuildingState market, FleaMarketSlotData stall, Player player, DateTime now)
    {
        // each stall has its own list of possible offers; if there are more stalls than lists, the lists repeat
        var possibleOffers = Rules.stallOffers[(stall.slotNumber - 1) % Rules.stallOffers.Length];
        var offer = player.Random.Pick(possibleOffers).Copy();
        if (offer.bargainType == EnumType.ITEM)
            offer.bargainSubType = PickItemForSale(market, player).id;

        stall.offerId = NewPlayerFactory.CreateRandomObjectId();
        stall.offer = [offer];
        stall.availableAt = now;
        stall.attempts = 0;
        stall.successful = false;
        stall.extraAttempt = false;

        // forgets the previous request first, because requested goods have a higher value, and the choice depends on the value
        stall.request = CurrencyType.NONE;
        stall.request = ChooseRequest(stall, player);
    }

    /// <summary>Returns a random item type that suits the player's level. No stall offers it yet.</summary>
    ItemData PickItemForSale(FleaMarketBuildingState market, Player player)
    {
        var level = player.Status.level;
        var price = ItemPriceFactor * itemPicker.EstimatePlayerProfitPerAuction(level);
        var currentOffers = market.slots.SelectMany(static stall => stall.offer ?? []);
        return itemPicker.PickItemNearPrice(price, level, player.Random, [.. currentOffers.Select(static offer => offer.bargainSubType)]);
    }

    /// <summary>Returns what the seller asks for: items, or a currency or material that the stall itself doesn't offer. The player has enough of it.
    /// If there is nothing suitable, returns soft currency (coins).</summary>
    CurrencyType ChooseRequest(FleaMarketSlotData stall, Player player)
    {
        // the player must own enough of the requested goods to earn the bonus
        var minValue = MinRequestedFraction * GetOfferPrice(stall);
        var offeredCurrency = stall.offer![0].Currency;
        var playerData = new PlayerData { playerWallet = player.Wallet };

        var possibleRequests = new List<CurrencyType>();
        foreach (var (currency, valuePerUnit) in Rules.bargainWeights)
        {
            // sellers never ask for gems
            if (currency == CurrencyType.HC || currency == offeredCurrency)
                continue;

            var ownedAmount = Currencies.GetCurrencyValueByType(currency, playerData);
            if (valuePerUnit * ownedAmount >= minValue)
                possibleRequests.Add(currency);
        }

        var hasValuableItem = player.Inventory.itemsData.Exists(item => IsTradable(item) && GetItemValue(stall, item) >= minValue);
        if (hasValuableItem)
            possibleRequests.Add(CurrencyType.ITEM);

        return possibleRequests.Count > 0 ? player.Random.Pick(possibleRequests) : CurrencyType.SC;
    }

    bool IsTradable(RuntimeItemData item) => Items.GetItemById(item.itemConfigId)?.Data.IsTradable() == true;

    /// <summary>Returns the value that the seller wants to get for the stall's offer.</summary>
    float GetOfferPrice(FleaMarketSlotData stall) => stall.CalculateBargainValue(stall.offer!, Rules, Items, giverInventory: null);

    /// <summary>Returns the value that one of the player's items has for the seller.</summary>
    float GetItemValue(FleaMarketSlotData stall, RuntimeItemData item)
    {
        var bargain = new FleaMarketBagainOfferData { bargainType = EnumType.ITEM, bargainSubType = item.playerItemId };
        return stall.CalculateBargainValue([bargain], Rules, Items, giverInventory: new() { itemsData = [item] });
    }

    /// <summary>Returns whether the player pays a large enough part of the price with the goods that the seller asks for.</summary>
    public bool BargainEarnsExtraReward(FleaMarketSlotData stall, IEnumerable<FleaMarketBagainOfferData> goodsOfferedByPlayer, PlayerInventoryData inventory)
    {
        var requestedGoods = goodsOfferedByPlayer.Where(entry => entry.Currency == stall.request);
        var requestedValue = stall.CalculateBargainValue(requestedGoods, Rules, Items, inventory);
        return requestedValue >= MinRequestedFraction * GetOfferPrice(stall);
    }

    /// <summary>Decides whether the seller accepts a bargain. A fair price is always accepted, and a very low one never. In between, a higher price has a
    /// better chance.</summary>
    public BargainState GetBargainResult(FleaMarketSlotData stall, IReadOnlyCollection<FleaMarketBagainOfferData> goodsOfferedByPlayer, Player player)
    {
        var result = stall.GetAttempBargainState(goodsOfferedByPlayer, Rules, Items, player.Inventory);
        var isUndecided = result == BargainState.CONSIDERING;
        if (!isUndecided)
            return result;

        // the probability rises from 0 at the lowest price that the seller considers, to 1 at the full price
        var priceFraction = stall.CalculateBargainValue(goodsOfferedByPlayer, Rules, Items, player.Inventory) / GetOfferPrice(stall);
        var lowestFraction = stall.rejectionPerc;
        var acceptProbability = (priceFraction - lowestFraction) / (1 - lowestFraction);

        // for the client, CONSIDERING means that the seller has nearly accepted
        return player.Random.NextSingle() < acceptProbability ? BargainState.SUCCESS : BargainState.CONSIDERING;
    }
}
