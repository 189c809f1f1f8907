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

    static void OnPawnshopItemSold(OnPawnshopItemSold sold)
    {
        var item = sold.playerItemData;
        var usedHurryUp = GameData.Get<RuntimeSlotsMetadata>().Data.GetMetadata(GameFeature.PAWN_SHOP, item.playerItemId, MetadataInfo.HURRY_UP);
        Report(PawnshopItemSold.GetAnalytics(SelectedBuilding, item, sold.profitOnOriginalPrice, usedHurryUp));
    }

    static void OnFleaMarketCompleteOffer(OnFleaMarketCompleteOffer trade) => Report(FleaMarketTrade.GetAnalytics(SelectedBuilding, trade));

    static void OnGMOfferCreated(OnGMOfferCreated created)
    {
        var deal = created.negotiationSaveData;
        var marketSettings = GameData.Get<SettingsGlobalMarketScriptable>().Data;
        var dealSettings = deal.negotiationType == TypeNegotiation.OFFER ? marketSettings.offerConfig : marketSettings.requisitionConfig;
        Report(GMOfferCreated.GetAnalytics(deal, dealSettings.hourNegotiation));
    }

    static void OnGMOfferAccepted(OnGMNegotiationCompleted deal) => Report(GMOfferAccepted.GetAnalytics(deal.negotiationSaveData, deal.isMyNegotiation));

    static void OnBuyScout(OnBuyScout scout) => Report(CollectorScout.GetAnalytics(scout));

    static void OnTradeStarted(OnTradeStarted trade) => Report(CollectorTrade.GetAnalytics(trade));

    static void OnCollectionScoutBought(OnCollectionScoutBought tip) =>
        Report(CollectorTipUsed.GetAnalytics(tip.collectionSaveData.collectionId, tip.costData));
}
