using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports to analytics how auctions start and end, and what the player takes home.</summary>
public sealed class AuctionReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnGameplayStarted>(OnAuctionStarted);
        AddEventReport<OnGameplayResultsFinished>(OnAuctionResultsFinished);
        AddEventReport<OnHaulChoiceFinished>(OnHaulChoiceFinished);
    }

    static void OnAuctionStarted(OnGameplayStarted start)
    {
        var auction = start.settingsAuctionData;
        var economy = GameData.EconomySettings;
        Report(AuctionStarted.GetAnalytics(auction, GameData.Gameplay, economy, start.auctionUnitModels));
        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE)
            Report(GuessThePriceStarted.GetAnalytics(auction, GameData.Gameplay, economy));
    }

    static void OnAuctionResultsFinished(OnGameplayResultsFinished _)
    {
        Report(AuctionFinished.GetAnalytics(GameData.Gameplay.selectedAuction, GameData.Gameplay.auctionUnitModels, GameData.Gameplay));
        if (GameData.Gameplay.selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE)
            Report(GuessThePriceFinished.GetAnalytics(GameData.Gameplay.selectedAuction, GameData.Gameplay,
                GameData.Get<RuntimeGuessThePriceScriptable>().Data));
    }

    static void OnHaulChoiceFinished(OnHaulChoiceFinished haul)
    {
        var player = GameData.Player;
        Report(HaulItemsCollected.GetAnalytics(haul, player.playerInventory.GetEmptySpaces(),
            player.currentCity.buildingsData.First(static building => building.buildingType == BuildingType.DEPOSIT).level));
    }
}

/// <summary>Adds the price that was paid for entering an auction to analytics data.</summary>
public static class EntranceCostAnalyticsExtensions
{
    extension(AnalyticsParameters parameters)
    {
        public AnalyticsParameters AddGameplayEntranceCost(SettingsAuctionData auction, RuntimeGameplayData gameplay, EconomyConfigData economy)
        {
            var price = gameplay.currentEntranceCosts?.cost.FirstOrDefault(cost => cost.currencySubType == gameplay.paymentCurrency)?.price ?? 0;
            foreach (var (currency, key) in AnalyticsHelper.KEY_CURRENCY_SPENT)
                parameters.With(key, currency.ToString() == gameplay.paymentCurrency ? price : 0);
            if (gameplay.paymentCurrency.Length == 0)
                parameters["energy_spent"] = auction.GetCostEnergy(gameplay.hasDiscount, economy)?.ToString(CultureInfo.InvariantCulture) ?? "";
            return parameters;
        }
    }
}
