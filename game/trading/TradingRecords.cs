namespace Vantor.Analytics.List;

/// <summary>Analytics event for an item that the player puts on sale in the pawnshop.</summary>
public static class PawnshopItemPlaced
{
    public const string ANALYTIC_NAME = "pawnshop_item_placed";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnPawnshopItemAdded added) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("building_level", building.level)
        .AddEventItem(added.pawnShopSlotData.item!)
        .With("sc_value", added.pawnShopSlotData.item!.price)
        .With("time_to_complete", added.secondsToOffer));
}

/// <summary>Analytics event for an item that is sold in the pawnshop.</summary>
public static class PawnshopItemSold
{
    public const string ANALYTIC_NAME = "pawnshop_item_sold";

    /// <param name="profit">How much more than the item's price the buyer paid: 0.25 is 25 % more.</param>
    public static AnalyticsData GetAnalytics(BuildingSaveData building, RuntimeItemData item, float profit, string? usedHurryUp) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("building_level", building.level)
            .AddEventItem(item)
            .With("sc_value", item.price)
            .With("sc_earned", (long)MathF.Floor(item.price * profit + item.price))
            .AddUsedHurryUp(usedHurryUp));
}

/// <summary>Analytics event for an offer that the player makes at the flea market.</summary>
public static class FleaMarketTrade
{
    public const string ANALYTIC_NAME = "fleamarket_trade";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, OnFleaMarketCompleteOffer trade) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("building_level", building.level)
        .With("tools_used", GetOfferedAmount(trade, CurrencyType.TOOL))
        .With("bricks_used", GetOfferedAmount(trade, CurrencyType.BRICK))
        .With("sc_used", GetOfferedAmount(trade, CurrencyType.SC))
        .With("hc_used", GetOfferedAmount(trade, CurrencyType.HC))
        .With("items_used", GetOfferedAmount(trade, CurrencyType.ITEM))
        .With("status", trade.state));

    /// <summary>Returns how much of a currency or material the player has offered; for ITEM, the number of items.</summary>
    static int GetOfferedAmount(OnFleaMarketCompleteOffer trade, CurrencyType currency)
    {
        var entries = trade.bargains.Where(entry => SubTypeParser.GetCurrencyTypeFromString(entry.bargainType, entry.bargainSubType) == currency);
        return entries.Sum(static entry => entry.amount);
    }
}

/// <summary>Analytics event for a new deal in the global market.</summary>
public static class GMOfferCreated
{
    public const string ANALYTIC_NAME = "GM_Offer_Created";

    /// <param name="hours">How long the deal stays on the market.</param>
    public static AnalyticsData GetAnalytics(NegotiationSaveData deal, double hours)
    {
        // the tax is only reported if the player sells the item
        var isOffer = deal.negotiationType == TypeNegotiation.OFFER;
        var reportedTax = isOffer ? deal.taxValue.ToString(CultureInfo.InvariantCulture) : null;
        return new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("type", isOffer ? "direct_sell" : "purchase_request")
            .AddEventItem(deal.itemData!)
            .With("price", deal.negotiationValue!.price)
            .With("tax", reportedTax)
            .With("offer_time", hours)
            .With("id_offer", deal.negotiationId));
    }
}

/// <summary>Analytics event for a deal in the global market that a player has accepted or cancelled.</summary>
public static class GMOfferAccepted
{
    public const string ANALYTIC_NAME = "GM_Offer_Accepted";

    /// <param name="isOwnDeal">True if another player accepted the player's deal, false if the player accepted a deal, null if a deal was cancelled.</param>
    public static AnalyticsData GetAnalytics(NegotiationSaveData deal, bool? isOwnDeal)
    {
        var (type, receivedCoins) = isOwnDeal switch
        {
            true => GetResultForOwner(deal),
            false => GetResultForAcceptingPlayer(deal),
            null => ("canceled", null),
        };
        return new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("type", type)
            .With("id_item", deal.itemData!.itemConfigId)
            .With("price", receivedCoins?.ToString(CultureInfo.InvariantCulture) ?? "")
            .With("id_offer", deal.negotiationId));
    }

    /// <summary>Returns what the accepted deal was for its owner, and how many coins the owner has received (negative if the owner has paid).</summary>
    static (string? Type, int? ReceivedCoins) GetResultForOwner(NegotiationSaveData deal)
    {
        // only the owner pays the tax
        var price = deal.negotiationValue!.price;
        return deal.negotiationType switch
        {
            TypeNegotiation.OFFER => ("accepted_sale", price - deal.taxValue),
            TypeNegotiation.REQUISITION => ("accepted_request", -(price + deal.taxValue)),
            _ => (null, null),
        };
    }

    /// <summary>Returns what the deal was for the player who accepted it, and how many coins this player has received (negative after a payment).</summary>
    static (string? Type, int? ReceivedCoins) GetResultForAcceptingPlayer(NegotiationSaveData deal)
    {
        var price = deal.negotiationValue!.price;
        return deal.negotiationType switch
        {
            TypeNegotiation.OFFER => ("purchase", -price),
            TypeNegotiation.REQUISITION => ("realized_sale", price),
            _ => (null, null),
        };
    }
}

/// <summary>Analytics event for a search that the player buys from the scout.</summary>
public static class CollectorScout
{
    public const string ANALYTIC_NAME = "collector_scout";

    public static AnalyticsData GetAnalytics(OnBuyScout scout) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("scout_type", scout.scoutType)
        .With("sub_type", scout.subType)
        .With("items_left", scout.itemsLeft)
        .With("location", scout.location));
}

/// <summary>Analytics event for an exchange of items with the scout, who is called "collector" in the analytics.</summary>
public static class CollectorTrade
{
    public const string ANALYTIC_NAME = "collector_trade";

    public static AnalyticsData GetAnalytics(OnTradeStarted trade) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("received_item_id", trade.receivedItemId)
        .With("received_item_collection_id", trade.receivedItemCollectionId)
        .With("exchanged_item_id", trade.exchangedItemId)
        .With("exchanged_item_collection_id", trade.exchangedItemCollectionId));
}

/// <summary>Analytics event that is sent when the player buys a hint about a collection.</summary>
public static class CollectorTipUsed
{
    public const string ANALYTIC_NAME = "collector_tip_used";

    public static AnalyticsData GetAnalytics(string collectionId, CostData cost) => new(ANALYTIC_NAME, CreateParameters(collectionId, cost));

    internal static AnalyticsParameters CreateParameters(string collectionId, CostData cost) => new AnalyticsParameters()
        .AddEventTime()
        .With("collection_id", collectionId)
        .With("type", cost.currencySubType)
        .With("price", cost.currencySubType == CurrencyType.AD_WATCH ? 1 : cost.price);
}
