namespace Vantor.Server;

/// <summary>Creates the offers of the flea market's stalls, and decides whether their owners accept a bargain.</summary>
public sealed class FleaMarketOffers(Settings settings)
{
    /// <summary>The usual price of an item at a stall, as a factor of what an average auction earns.</summary>
    const double Worth = 0.5;

    /// <summary>The share of the price that must be paid with what the owner asked for, so that the player gets a brick in addition.</summary>
    const float Share = 0.5f;

    /// <summary>The possible offers of each stall, of which one is drawn. An offer for an item doesn't say yet which item it is.</summary>
    readonly FleaMarketBagainOfferData[][] wares = settings.ReadServerData<FleaMarketBagainOfferData[][]>("stalls");
    readonly TradedItemPicker goods = new(settings);

    SettingsFleaMarketData Rules => settings.Get<SettingsFleaMarketScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    public void CreateOffer(FleaMarketBuildingState market, FleaMarketSlotData stall, Player player, DateTime now)
    {
        var offer = player.Random.Pick(wares[(stall.slotNumber - 1) % wares.Length]).Copy();
        if (offer.bargainType == EnumType.ITEM)
            offer.bargainSubType = goods.PickNearPrice(Worth * goods.GetEarnings(player.Status.level), player.Status.level, player.Random,
                [.. market.slots.SelectMany(static other => other.offer ?? []).Select(static other => other.bargainSubType)]).id;
        (stall.offerId, stall.offer, stall.availableAt) = (NewPlayerFactory.NewId(), [offer], now);
        (stall.attempts, stall.successful, stall.extraAttempt) = (0, false, false);
        stall.request = ChooseRequest(stall, player);
    }

    /// <summary>Returns what the stall's owner asks for: something that the player has enough of, and that isn't offered at the stall.</summary>
    CurrencyType ChooseRequest(FleaMarketSlotData stall, Player player)
    {
        stall.request = CurrencyType.NONE;
        var enough = Share * GetPrice(stall);
        CurrencyType[] wishes =
        [
            .. Rules.bargainWeights.Where(one => one.Key != CurrencyType.HC && one.Key != stall.offer![0].Currency
                && one.Value * Currencies.GetCurrencyValueByType(one.Key, new() { playerWallet = player.Wallet }) >= enough).Select(static one => one.Key),
            .. player.Inventory.itemsData.Exists(item => Items.GetItemById(item.itemConfigId)?.Data.IsTradable() == true && GetWorth(stall, item) >= enough)
                ? [CurrencyType.ITEM]
                : (CurrencyType[])[],
        ];
        return wishes.Length > 0 ? player.Random.Pick(wishes) : CurrencyType.SC;
    }

    float GetPrice(FleaMarketSlotData stall) => stall.CalculateBargainValue(stall.offer!, Rules, Items, null);

    float GetWorth(FleaMarketSlotData stall, RuntimeItemData item) =>
        stall.CalculateBargainValue([new() { bargainType = EnumType.ITEM, bargainSubType = item.playerItemId }], Rules, Items, new() { itemsData = [item] });

    public bool EarnsBonus(FleaMarketSlotData stall, IEnumerable<FleaMarketBagainOfferData> bargain, PlayerInventoryData player) =>
        stall.CalculateBargainValue(bargain.Where(one => one.Currency == stall.request), Rules, Items, player) >= Share * GetPrice(stall);

    /// <summary>Returns whether the owner accepts a bargain. A fair price is always accepted and a very low one never; in between, a higher price has a better
    /// chance.</summary>
    public BargainState JudgeBargain(FleaMarketSlotData stall, IReadOnlyCollection<FleaMarketBagainOfferData> bargain, Player player)
    {
        var opinion = stall.GetAttempBargainState(bargain, Rules, Items, player.Inventory);
        if (opinion != BargainState.CONSIDERING)
            return opinion;
        var share = stall.CalculateBargainValue(bargain, Rules, Items, player.Inventory) / GetPrice(stall);
        return player.Random.NextSingle() < (share - stall.rejectionPerc) / (1 - stall.rejectionPerc) ? BargainState.SUCCESS : BargainState.CONSIDERING;
    }
}
