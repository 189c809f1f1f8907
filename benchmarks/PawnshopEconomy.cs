namespace Bench;

/// <summary>Calculates how much players earn with items in the pawnshop, both a patient player and a new one.</summary>
static class PawnshopEconomy
{
    /// <summary>How many buyers a slightly patient player waits for. The last buyer's offer is always accepted.</summary>
    const int Patience = 3;

    static readonly Lazy<PawnshopSeller[]> sellers = new(static () =>
    {
        PrintRarities();
        var sellers = Array.ConvertAll(ProgressFigures.FirstHours.Value, static player => player.GetState<PawnshopSeller>());
        var soldCount = sellers.Average(static seller => seller.SoldCount);
        var offeredCount = sellers.Average(static seller => seller.OfferedCount);
        Console.WriteLine($"in a new player's first hour {soldCount:0.0} of {offeredCount:0.0} items that no collection needs are sold");
        return sellers;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "items that a new player sells in the first hour: missing to 2/3", "%", 0,
            static () => Math.Max(0, 200 / 3.0 - 100.0 * sellers.Value.Sum(static one => one.SoldCount) / sellers.Value.Sum(static one => one.OfferedCount))),
        new("economy", "their selling price: distance from 100 to 110 % of their value", "%", 0,
            static () => 100 * sellers.Value.Sum(static one => one.EarnedCoins) / sellers.Value.Sum(static one => one.TotalValue) is var share
                ? Math.Max(0, Math.Max(100 - share, share - 110)) : 0),
        new("economy", "new player's time in the pawnshop in the first hour", "min", 12, static () => sellers.Value.Average(static one => one.SpentMinutes)),
    ];

    /// <summary>Prints a table with the prices and waiting times of the pawnshop for each rarity.</summary>
    static void PrintRarities()
    {
        var settings = BenchmarkSettings.ReadSettings();
        Console.WriteLine($"{"rarity",-10} {"price",7} {"wait",8} {"left",6} {"first",6} {"patient",8} {"a place earns in an hour",26}");
        var itemsByRarity = settings.Get<DatabaseItemsScriptable>().items
            .Where(static item => item.Data is { rarity: >= 0, price: > 0 })
            .GroupBy(static item => item.Data.rarity)
            .OrderBy(static group => group.Key);
        foreach (var items in itemsByRarity)
            PrintRarity(settings, items.Key, [.. items]);
    }

    /// <summary>Prints the average price and waiting time for items of one rarity, and which part of the price a player gets: right after an auction, from the
    /// first buyer in the pawnshop, and by waiting for better buyers.</summary>
    static void PrintRarity(Settings settings, Rarity rarity, SettingsItemScriptable[] items)
    {
        var rules = settings.Get<SettingsPawnshopScriptable>().Data;
        var price = items.Average(static item => item.Data.price);
        var waitingSeconds = items.Average(item =>
            rules.GetTimeByItemData(new() { itemConfig = item, price = item.Data.price }, benefitTime: 1)!.Value.TotalSeconds);

        var lossAfterAuction = -settings.Get<SettingsHaulScriptable>().Data.normalProfit;
        var partAfterAuction = 1 - lossAfterAuction;
        var partFromFirstBuyer = GetPriceFactor(rules, buyerCount: 1);
        var partWithPatience = GetPriceFactor(rules, buyerCount: Patience);
        var coinsPerHour = 3600 / waitingSeconds * partFromFirstBuyer * price;

        Console.Write($"{rarity,-10} {price,7:0} {TimeSpan.FromSeconds(waitingSeconds),8:mm\\:ss}");
        Console.WriteLine($" {partAfterAuction,6:0%} {partFromFirstBuyer,6:0%} {partWithPatience,8:0%} {coinsPerHour,26:0}");
    }

    /// <summary>Returns the average price that the pawnshop pays, as a fraction of the item's value. The player accepts any offer of at least the full value,
    /// and the last buyer's offer in any case.</summary>
    /// <param name="buyerCount">How many buyers the player waits for.</param>
    public static double GetPriceFactor(SettingsPawnshopData rules, int buyerCount)
    {
        var priceFactor = rules.offerTaxRate.Sum(static offer => (double)offer.percent * (1 + offer.rate));
        for (var buyer = 1; buyer < buyerCount; buyer++)
            priceFactor = rules.offerTaxRate.Sum(offer => offer.percent * (offer.rate < 0 ? priceFactor : 1 + offer.rate));
        return priceFactor;
    }
}
