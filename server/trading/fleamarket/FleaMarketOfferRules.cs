namespace Vantor.Server;

/// <summary>Creates the offers of the flea market's stalls, and decides whether the stall owners accept a bargain.</summary>
public sealed class FleaMarketOfferRules(Settings settings)
{
    /// <summary>The usual price of an item at a stall, as a factor of the profit of an average auction.</summary>
    const double ItemPriceFactor = 0.5;

    /// <summary>The stall owner asks for a certain kind of goods. The player gets a bonus for paying at least this fraction of the price with these
    /// goods.</summary>
    const float RequiredRequestPart = 0.5f;

    readonly TradedItemPicker itemPicker = new(settings);

    SettingsFleaMarketData Rules => settings.Get<SettingsFleaMarketScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    public void CreateStallOffer(FleaMarketBuildingState market, FleaMarketSlotData stall, Player player, DateTime now)
    {
        var offer = player.Random.Pick(Rules.stallOffers[(stall.slotNumber - 1) % Rules.stallOffers.Length]).Copy();
        if (offer.bargainType == EnumType.ITEM)
            offer.bargainSubType = itemPicker.PickItemNearPrice(ItemPriceFactor * itemPicker.EstimatePlayerProfitPerAuction(player.Status.level),
                player.Status.level, player.Random,
                [.. market.slots.SelectMany(static other => other.offer ?? []).Select(static other => other.bargainSubType)]).id;
        stall.offerId = NewPlayerFactory.CreateRandomObjectId();
        stall.offer = [offer];
        stall.availableAt = now;
        stall.attempts = 0;
        stall.successful = false;
        stall.extraAttempt = false;
        stall.request = ChooseRequest(stall, player);
    }

    /// <summary>Returns what the stall owner asks for: items, or a currency or material that the stall itself doesn't offer. The player has enough of it.
    /// If there is nothing suitable, returns soft currency.</summary>
    CurrencyType ChooseRequest(FleaMarketSlotData stall, Player player)
    {
        stall.request = CurrencyType.NONE;
        var minValue = RequiredRequestPart * GetOfferPrice(stall);
        CurrencyType[] possibleRequests =
        [
            .. Rules.bargainWeights.Where(weight => weight.Key != CurrencyType.HC && weight.Key != stall.offer![0].Currency
                && weight.Value * Currencies.GetCurrencyValueByType(weight.Key, new() { playerWallet = player.Wallet }) >= minValue)
                .Select(static weight => weight.Key),
            .. player.Inventory.itemsData.Exists(item => Items.GetItemById(item.itemConfigId)?.Data.IsTradable() == true
                && GetItemValue(stall, item) >= minValue)
                ? [CurrencyType.ITEM]
                : (CurrencyType[])[],
        ];
        return possibleRequests.Length > 0 ? player.Random.Pick(possibleRequests) : CurrencyType.SC;
    }

    float GetOfferPrice(FleaMarketSlotData stall) => stall.CalculateBargainValue(stall.offer!, Rules, Items, null);

    float GetItemValue(FleaMarketSlotData stall, RuntimeItemData item) =>
        stall.CalculateBargainValue([new() { bargainType = EnumType.ITEM, bargainSubType = item.playerItemId }], Rules, Items, new() { itemsData = [item] });

    public bool BargainEarnsExtraReward(FleaMarketSlotData stall, IEnumerable<FleaMarketBagainOfferData> goodsOfferedByPlayer, PlayerInventoryData inventory) =>
        stall.CalculateBargainValue(goodsOfferedByPlayer.Where(entry => entry.Currency == stall.request), Rules, Items, inventory) >= RequiredRequestPart
            * GetOfferPrice(stall);

    /// <summary>Decides whether the stall owner accepts a bargain. A fair price is always accepted, and a very low one never. In between, a higher price has a
    /// better chance.</summary>
    public BargainState GetBargainResult(FleaMarketSlotData stall, IReadOnlyCollection<FleaMarketBagainOfferData> goodsOfferedByPlayer, Player player)
    {
        var result = stall.GetAttempBargainState(goodsOfferedByPlayer, Rules, Items, player.Inventory);
        if (result != BargainState.CONSIDERING)
            return result;

        var priceFraction = stall.CalculateBargainValue(goodsOfferedByPlayer, Rules, Items, player.Inventory) / GetOfferPrice(stall);
        return player.Random.NextSingle() < (priceFraction - stall.rejectionPerc) / (1 - stall.rejectionPerc) ? BargainState.SUCCESS : BargainState.CONSIDERING;
    }
}
