namespace Bench;

/// <summary>Calculates how much statues add to the net worth of a finished city, and compares the prices of skins with the profit of auctions.</summary>
static class DecorationEconomy
{
    const int LastLevel = 60, SkinLevel = 39, Squares = 4, CollectionsPerMonth = 90;

    static readonly Lazy<Settings> settings = new(BenchmarkSettings.ReadSettings);

    public static IEnumerable<Figure> All =>
    [
        new("economy", "monthly net worth of four golden statues, in % of a finished city's", "%", 25,
            static () => 100.0 * Squares * CollectionsPerMonth * settings.Value.Get<SettingsSquareStatueScriptable>().Data.GetNWPerLevel(StatuesLevel.GOLD)
                / GetFinishedCityNetworth()),
        new("economy", "price of a skin in auctions: distance from 25 to 250", "", 0,
            static () => GetSkinPrices().Max(static price => FigureRunner.GetDistanceFromRange(price, 25, 250))),
        new("economy", "price of all skins in auctions: distance from 500 to 800", "", 0,
            static () => FigureRunner.GetDistanceFromRange(GetSkinPrices().Sum(), 500, 800)),
    ];

    /// <summary>Returns the net worth of a city with all buildings that the last level allows, each at its highest level.</summary>
    static double GetFinishedCityNetworth()
    {
        var player = new PlayerStatusData { level = LastLevel };
        // the allowed amounts depend only on the player's level, and not on the city
        var emptyCity = new PlayerCityData();
        var networth = 0.0;
        foreach (var building in settings.Value.Get<DatabaseBuildingsScriptable>().RecordContainers.Select(static building => building.Data))
        {
            var allowedAmount = building.GetLimitsBuildingData(player, emptyCity)?.amount ?? 0;
            networth += allowedAmount * building.buildingsData.Max(GetNetworthWithMinorLevels);
        }

        return networth;
    }

    static double GetNetworthWithMinorLevels(BuildingData buildingLevel)
    {
        var minorLevel = buildingLevel.minorLevel;
        return buildingLevel.networth + (double)(minorLevel?.GetNwFromMinorLevels(minorLevel.amount) ?? 0);
    }

    /// <summary>Returns the prices of all skins that are sold for coins, measured in profits of average auctions.</summary>
    static IEnumerable<double> GetSkinPrices()
    {
        var auctionProfit = settings.Value.GetAuctionProfit(SkinLevel);
        var store = settings.Value.Get<SettingsIAPStoreScriptable>().Data.storeData;
        var skins = settings.Value.Get<SettingsSkinsScriptable>().Data.skins;

        // skins that aren't sold have no product
        var products = skins.Select(skin => store.GetProductByID(skin.gameProductId)).OfType<ProductData>();
        return products.Where(static product => product.productCostType == CurrencyType.SC).Select(product => product.pricing.cost / auctionProfit);
    }
}
