using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events about sales and trades in all markets, and about the scout.</summary>
public sealed class TradingReporter : AnalyticsReporter
{
    static BuildingSaveData SelectedBuilding => GameData.SelectedBuilding.buildingSaveData!;

    protected override void SubscribeToEvents()
    {
        AddEventReport<OnPawnshopItemAdded>(OnPawnshopItemAdded);
        AddEventReport<OnPawnshopItemSold>(OnPawnshopItemSold);
        AddEventReport<OnFleaMarketCompleteOffer>(OnFleaMarketCompleteOffer);
        AddEventReport<OnGMOfferCreated>(OnGMOfferCreated);
        AddEventReport<OnGMNegotiationCompleted>(OnGMOfferAccepted);
        AddEventReport<OnBuyScout>(OnBuyScout);
        AddEventReport<OnTradeStarted>(OnTradeStarted);
        AddEventReport<OnCollectionScoutBought>(OnCollectionScoutBought);
    }

    static void OnPawnshopItemAdded(OnPawnshopItemAdded added) => Report(PawnshopItemPlaced.GetAnalytics(SelectedBuilding, added));

    static void OnPawnshopItemSold(OnPawnshopItemSold sold) =>
        Report(PawnshopItemSold.GetAnalytics(SelectedBuilding, sold.playerItemData, sold.profitOnOriginalPrice,
            GameData.Get<RuntimeSlotsMetadata>().Data.GetMetadata(GameFeature.PAWN_SHOP, sold.playerItemData.playerItemId, MetadataInfo.HURRY_UP)));

    static void OnFleaMarketCompleteOffer(OnFleaMarketCompleteOffer trade) => Report(FleaMarketTrade.GetAnalytics(SelectedBuilding, trade));

    static void OnGMOfferCreated(OnGMOfferCreated created)
    {
        var deal = created.negotiationSaveData;
        var rules = GameData.Get<SettingsGlobalMarketScriptable>().Data;
        Report(GMOfferCreated.GetAnalytics(deal,
            (deal.negotiationType == TypeNegotiation.OFFER ? rules.offerConfig : rules.requisitionConfig).hourNegotiation));
    }

    static void OnGMOfferAccepted(OnGMNegotiationCompleted deal) => Report(GMOfferAccepted.GetAnalytics(deal.negotiationSaveData, deal.isMyNegotiation));

    static void OnBuyScout(OnBuyScout scout) => Report(CollectorScout.GetAnalytics(scout));

    static void OnTradeStarted(OnTradeStarted trade) => Report(CollectorTrade.GetAnalytics(trade));

    static void OnCollectionScoutBought(OnCollectionScoutBought tip) =>
        Report(CollectorTipUsed.GetAnalytics(tip.collectionSaveData.collectionId, tip.costData));
}
