namespace Bench;

/// <summary>Compares what players can buy for gems and for practice money with the profit of average auctions.</summary>
static class StoreEconomy
{
    /// <summary>The intended value of each mystery box, measured in profits of average auctions.</summary>
    static readonly Dictionary<string, double> boxValues = new() { ["bronze_box"] = 0.5, ["silver_box"] = 1.5, ["gold_box"] = 5 };

    /// <summary>The first player level of each range of levels in which mystery boxes have the same contents.</summary>
    static readonly int[] boxLevels = [1, 7, 12, 25, 36];

    static Settings Settings => BenchmarkSettings.Settings;

    static int HighestLevel => Settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();

    static List<ProductData> Products => Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.products;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "value per gem in the store: distance from 4 to 15 % of an auction", "%", 0, GetWorstGemValueDistance),
        new("economy", "additional coins for a gem one level later", "%", 75, GetHighestCoinIncrease),
        new("economy", "value of a mystery box: distance from the intended one", "%", 20,
            static () => boxLevels.Max(static level => boxValues.Max(box => Math.Abs(100 * (GetValueInAuctions(box.Key, level) / box.Value - 1))))),
        new("economy", "gems for a week's practice money", "", 60, GetGemsPerWeek),
        new("economy", "gems that a bundle costs more than its parts", "", 0,
            static () => GetBundles().Max(static bundle => Math.Max(0, bundle.Price - bundle.Goods.Sum(GetSinglePrice)))),
    ];

    static double GetAuctionProfit(int level) => AuctionProfitEstimator.EstimateCoinProfitPerAuction(Settings.Get<DatabaseAuctionsScriptable>(), level);

    static double GetWorstGemValueDistance()
    {
        Console.WriteLine($"{"for a gem",-26} {"level",5} {"auctions",9}");
        return Products.Where(static product => product is { productCostType: CurrencyType.HC, rewards.Count: 1 })
            .SelectMany(static product => (product.HasMysteryBox ? boxLevels : GetFirstAndLastLevel(product)).Select(level => (product, level)))
            .Select(static one => (one.product, one.level, Worth: GetValueInAuctions(one.product.rewards[0], one.level)))
            .Where(static one => one.Worth > 0)
            .Max(static one =>
            {
                var perGem = one.Worth / one.product.pricing.cost;
                Console.WriteLine($"{one.product.gameProductId,-26} {one.level,5} {perGem,9:0.000}");
                return FigureRunner.GetDistanceFromRange(100 * perGem, 4, 15);
            });
    }

    /// <summary>Returns the first and the last level at which a product is sold.</summary>
    static int[] GetFirstAndLastLevel(ProductData product) =>
        Enumerable.Range(1, HighestLevel).Where(level => IsSoldAtLevel(product, level)).ToArray() is [var first, .., var last] ? [first, last] : [];

    static double GetHighestCoinIncrease() =>
        Enumerable.Range(1, HighestLevel - 1).Max(static level => GetCoinsPerGem(level)
            .Zip(GetCoinsPerGem(level + 1), static (now, later) => 100 * (later / now - 1)).Max());

    /// <summary>Returns how many coins a player gets for a gem: in each pack that is sold at this level, and when paying for missing coins.</summary>
    static IEnumerable<double> GetCoinsPerGem(int level) =>
        Products.Where(product => product is { productCostType: CurrencyType.HC, rewards: [{ rewardSubType: nameof(CurrencyType.SC) }] }
            && IsSoldAtLevel(product, level))
            .Select(static product => product.rewards[0].value / (double)product.pricing.cost).Append(Settings.Economy.GetCoinsPerGem(level));

    /// <summary>Returns all bundles that are sold for gems, including the last-chance offers of a finished season.</summary>
    static IEnumerable<(double Price, IEnumerable<RewardValueDataWithString> Goods)> GetBundles()
    {
        foreach (var product in Products.Where(static product => product is { productCostType: CurrencyType.HC, rewards.Count: > 1 }))
            yield return (product.pricing.cost, product.rewards);
        var season = Settings.Get<SettingsSeasonPassScriptable>().Data.seasons[0];

        // assumes that the player already owns the season's skin, because the last reward is priced for such players
        var skins = new PlayerSkinsData { unlocked = [new() { skinConfigId = season.skinId }] };
        foreach (var reached in season.milestones)
            if (PlayerSeasonPassExtensions.CreateLastChanceOffer(new() { id = season.id, points = reached.points, premium = true }, season, skins) is { } offer
                && Products.Find(product => product.gameProductId == season.GetChancePurchaseProductIdByLevel(offer.level, premium: true)) is { } product)
                yield return (product.pricing.cost, offer.rewards);
    }

    /// <summary>Returns the price of a single reward in gems. Materials have the price that buildings charge for missing ones.</summary>
    static double GetSinglePrice(RewardValueDataWithString reward) => reward switch
    {
        { rewardType: EnumType.MATERIAL } => Settings.Economy.GetMaterialsValue(reward.value),
        { rewardSubType: nameof(CurrencyType.HC) } => reward.value,
        _ => reward.value * Products.Where(product => product is { productCostType: CurrencyType.HC, rewards: [var only] }
            && only.rewardSubType == reward.rewardSubType)
            .Min(static product => product.pricing.cost / (double)product.rewards[0].value),
    };

    static bool IsSoldAtLevel(ProductData product, int level) =>
        product.showWhen.TrueForAll(rule => rule.type != StoreSettings.BehaviourRules.LEVEL || level >= rule.value)
        && !product.hideWhen.Exists(rule => rule.type == StoreSettings.BehaviourRules.LEVEL && level >= rule.value);

    /// <summary>Returns the value of a reward, measured in profits of average auctions; 0 if it can't be compared with them.</summary>
    static double GetValueInAuctions(RewardValueDataWithString reward, int level) => reward switch
    {
        { rewardSubType: nameof(CurrencyType.SC) } => reward.value / GetAuctionProfit(level),
        { rewardType: EnumType.MYSTERY_BOX } => GetValueInAuctions(reward.rewardSubType!, level),
        _ => 0,
    };

    static double GetValueInAuctions(string box, int level)
    {
        var content = Settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(box)!.GetContent(level);
        var coins = content.rewards.Sum(range => (range.min + range.max) / 2.0
            * (range.rewardSubType == nameof(CurrencyType.HC)
                ? AuctionProfitEstimator.EstimateCoinValueOfGem(Settings.Get<DatabaseAuctionsScriptable>(), level) : 1));
        if (content.itemRewards is { } items)
        {
            var pool = Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(items.poolConfigId)!;
            var itemDatabase = Settings.Get<DatabaseItemsScriptable>();
            coins += (items.min + items.max) / 2.0 * pool.items.Sum(item => item.probability * itemDatabase.GetItemById(item.itemConfigId)!.Data.price)
                / pool.items.Sum(static item => item.probability);
        }

        return coins / GetAuctionProfit(level);
    }

    /// <summary>Returns the most gems that a player can buy with a week's practice money. The starter bundle doesn't count, because it is sold only
    /// once.</summary>
    static double GetGemsPerWeek()
    {
        var card = Settings.ReadServerData<PlayMoneyPaymentService.PlayMoneySettings>("practice-card");
        return Products.Where(static product => product is { productCostType: CurrencyType.REAL_MONEY, iapType: ProductType.Consumable }
            && product.GetRewardBySubType(CurrencyType.HC) is not null)
            .Max(product => card.prices.TryGetValue(product.pricing.storeProductId!, out var price)
                ? (double)product.GetRewardBySubType(CurrencyType.HC)!.value / price * card.weekly : 0);
    }
}
