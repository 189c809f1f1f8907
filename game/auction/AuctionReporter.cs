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
    /// <summary>Adds how much the player has paid in each currency. Only one of these amounts can be above 0.</summary>
    public static AnalyticsParameters AddGameplayEntranceCost(this AnalyticsParameters parameters,
        SettingsAuctionData auction, RuntimeGameplayData gameplay, EconomyConfigData economy)
    {
        var (paidCurrency, paidAmount) = GetEntrancePayment(auction, gameplay, economy);
        foreach (var (currency, key) in AnalyticsHelper.KEY_CURRENCY_SPENT)
        {
            var isPaidCurrency = currency.ToString() == paidCurrency;
            parameters.With(key, isPaidCurrency ? paidAmount : "0");
        }

        return parameters;
    }

    /// <summary>Returns the name of the currency in which the player has paid for the entry, and the paid amount as text.</summary>
    static (string Currency, string Amount) GetEntrancePayment(SettingsAuctionData auction, RuntimeGameplayData gameplay, EconomyConfigData economy)
    {
        // if the player hasn't selected a currency, the entry costs energy or nothing
        var selectedCurrency = gameplay.paymentCurrency;
        if (selectedCurrency.Length == 0)
        {
            var energy = auction.GetCostEnergy(gameplay.hasDiscount, economy);
            return (nameof(CurrencyType.ENERGY), energy?.ToString(CultureInfo.InvariantCulture) ?? "");
        }

        var selectedCost = gameplay.currentEntranceCosts?.cost.FirstOrDefault(cost => cost.currencySubType == selectedCurrency);
        var price = selectedCost?.price ?? 0;
        return (selectedCurrency, price.ToString(CultureInfo.InvariantCulture));
    }
}
