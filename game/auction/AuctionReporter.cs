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
        var gameplay = GameData.Gameplay;
        var auction = gameplay.selectedAuction;
        Report(AuctionFinished.GetAnalytics(auction, gameplay.auctionUnitModels, gameplay));
        if (auction.gameplayType == GameplayType.GUESS_THE_PRICE)
            Report(GuessThePriceFinished.GetAnalytics(auction, gameplay, GameData.Get<RuntimeGuessThePriceScriptable>().Data));
    }

    static void OnHaulChoiceFinished(OnHaulChoiceFinished haul)
    {
        var storageBuilding = GameData.PlayerCity.buildingsData.First(static building => building.buildingType == BuildingType.DEPOSIT);
        Report(HaulItemsCollected.GetAnalytics(haul, GameData.Inventory.GetEmptySpaces(), storageBuilding.level));
    }
}

/// <summary>Adds the price that was paid for entering an auction to analytics data.</summary>
public static class EntranceCostAnalyticsExtensions
{
    extension(AnalyticsParameters parameters)
    {
        /// <summary>Adds how much the player has paid in each currency. Only one of these amounts can be above 0.</summary>
        public AnalyticsParameters AddGameplayEntranceCost(SettingsAuctionData auction, RuntimeGameplayData gameplay, EconomyConfigData economy)
        {
            var selectedCurrency = gameplay.paymentCurrency;
            var selectedCost = gameplay.currentEntranceCosts?.cost.FirstOrDefault(cost => cost.currencySubType == selectedCurrency);
            var selectedPrice = selectedCost?.price ?? 0;
            foreach (var (currency, key) in AnalyticsHelper.KEY_CURRENCY_SPENT)
            {
                var isSelected = currency.ToString() == selectedCurrency;
                parameters.With(key, isSelected ? selectedPrice : 0);
            }

            // if the player hasn't selected a currency, the entry costs energy or nothing, and this replaces the 0 from above
            if (selectedCurrency.Length == 0)
            {
                var energyCost = auction.GetCostEnergy(gameplay.hasDiscount, economy);
                parameters["energy_spent"] = energyCost?.ToString(CultureInfo.InvariantCulture) ?? "";
            }

            return parameters;
        }
    }
}
