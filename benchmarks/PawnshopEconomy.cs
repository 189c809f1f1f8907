namespace Bench;

/// <summary>Calculates what items bring in the pawnshop, for a patient player and for a new one.</summary>
static class PawnshopEconomy
{
    /// <summary>The number of buyers that a slightly patient player waits for. The last one's offer is always accepted.</summary>
    const int Patience = 3;

    static readonly Lazy<PawnshopSeller[]> trades = new(static () =>
    {
        PrintRarities();
        var trades = Array.ConvertAll(LifeFigures.Hours.Value, static life => life.GetState<PawnshopSeller>());
        Console.WriteLine($"in a new player's first hour {trades.Average(static one => one.SoldCount):0.0} of {trades.Average(static one => one.OfferedCount):0.0} finds that no set needs are sold");
        return trades;
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "finds for sale that a new player sells in his first hour, below two thirds", "%", 0,
            static () => Math.Max(0, 200 / 3.0 - 100.0 * trades.Value.Sum(static one => one.SoldCount) / trades.Value.Sum(static one => one.OfferedCount))),
        new("economy", "what they bring, off 100 to 110 % of their worth", "%", 0,
            static () => 100 * trades.Value.Sum(static one => one.Earned) / trades.Value.Sum(static one => one.Worth) is var share
                ? Math.Max(0, Math.Max(100 - share, share - 110)) : 0),
        new("economy", "his time at the counter", "min", 12, static () => trades.Value.Average(static one => one.Minutes)),
    ];

    static void PrintRarities()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Load();
        var rules = settings.Get<SettingsPawnshopScriptable>().Data;
        var left = 1 + settings.Get<SettingsHaulScriptable>().Data.normalProfit;
        var first = rules.offerTaxRate.Sum(static kind => (double)kind.percent * (1 + kind.rate));
        var patient = first;
        for (var buyer = 1; buyer < Patience; buyer++)
            patient = rules.offerTaxRate.Sum(kind => kind.percent * (kind.rate < 0 ? patient : 1 + kind.rate));
        Console.WriteLine($"{"rarity",-10} {"price",7} {"wait",8} {"left",6} {"first",6} {"patient",8} {"a place earns in an hour",26}");
        foreach (var kinds in settings.Get<DatabaseItemsScriptable>().items
            .Where(static kind => kind.Data is { rarity: >= 0, price: > 0 })
            .GroupBy(static kind => kind.Data.rarity)
            .OrderBy(static group => group.Key))
        {
            var price = kinds.Average(static kind => kind.Data.price);
            var wait = kinds.Average(kind => rules.GetTimeByItemData(new() { itemConfig = kind, price = kind.Data.price }, 1)!.Value.TotalSeconds);
            Console.WriteLine($"{kinds.Key,-10} {price,7:0} {TimeSpan.FromSeconds(wait),8:mm\\:ss} {left,6:0%} {first,6:0%} {patient,8:0%} {3600 / wait * first * price,26:0}");
        }
    }
}
