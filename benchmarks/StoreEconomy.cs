namespace Bench;

/// <summary>Compares what can be bought for gems and for practice money with what average auctions bring.</summary>
static class StoreEconomy
{
    /// <summary>The intended value of each mystery box, measured in average auctions.</summary>
    static readonly Dictionary<string, double> boxes = new() { ["bronze_box"] = 0.5, ["silver_box"] = 1.5, ["gold_box"] = 5 };

    /// <summary>The first level of each range of levels with its own box contents.</summary>
    static readonly int[] boxLevels = [1, 7, 12, 25, 36];

    static Settings Settings => BenchmarkSettings.Settings;

    static int HighestLevel => Settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();

    static List<ProductData> Products => Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.products;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "what a gem buys in the store, off 4 to 15 % of an auction", "%", 0, GetWorstGem),
        new("economy", "how many more coins a gem buys one level later", "%", 75, GetHighestStep),
        new("economy", "a box's worth, off what it should be", "%", 20,
            static () => boxLevels.Max(static level => boxes.Max(box => Math.Abs(100 * (GetWorth(box.Key, level) / box.Value - 1))))),
        new("economy", "gems that a week's practice money buys in the store", "", 60, GetGemsPerWeek),
        new("economy", "gems that a bundle costs more than all that is in it", "", 0,
            static () => Bundles().Max(static bundle => Math.Max(0, bundle.Price - bundle.Goods.Sum(GetPriceAlone)))),
    ];

    static double Auction(int level) => AuctionProfitEstimator.GetProfit(Settings.Get<DatabaseAuctionsScriptable>(), level);

    static double GetWorstGem()
    {
        Console.WriteLine($"{"for a gem",-26} {"level",5} {"auctions",9}");
        return Products.Where(static product => product is { productCostType: CurrencyType.HC, rewards.Count: 1 })
            .SelectMany(static product => (product.HasMysteryBox ? boxLevels : FindEnds(product)).Select(level => (product, level)))
            .Select(static one => (one.product, one.level, Worth: GetWorth(one.product.rewards[0], one.level)))
            .Where(static one => one.Worth > 0)
            .Max(static one =>
            {
                var perGem = one.Worth / one.product.pricing.cost;
                Console.WriteLine($"{one.product.gameProductId,-26} {one.level,5} {perGem,9:0.000}");
                return FigureTable.GetDistanceFromRange(100 * perGem, 4, 15);
            });
    }

    /// <summary>Returns the first and the last level at which a product is sold.</summary>
    static int[] FindEnds(ProductData product) =>
        Enumerable.Range(1, HighestLevel).Where(level => IsThere(product, level)).ToArray() is [var first, .., var last] ? [first, last] : [];

    static double GetHighestStep() =>
        Enumerable.Range(1, HighestLevel - 1).Max(static level => GetCoins(level)
            .Zip(GetCoins(level + 1), static (now, later) => 100 * (later / now - 1)).Max());

    /// <summary>Returns the coins for each gem: in every pack that is sold at this level, and when only a missing amount is bought.</summary>
    static IEnumerable<double> GetCoins(int level) =>
        Products.Where(product => product is { productCostType: CurrencyType.HC, rewards: [{ rewardSubType: nameof(CurrencyType.SC) }] }
            && IsThere(product, level))
            .Select(static product => product.rewards[0].value / (double)product.pricing.cost).Append(Settings.Economy.GetScPerHc(level));

    /// <summary>Returns all bundles that are sold for gems, including the last-chance offers of a finished season.</summary>
    static IEnumerable<(double Price, IEnumerable<RewardValueDataWithString> Goods)> Bundles()
    {
        foreach (var product in Products.Where(static product => product is { productCostType: CurrencyType.HC, rewards.Count: > 1 }))
            yield return (product.pricing.cost, product.rewards);
        var season = Settings.Get<SettingsSeasonPassScriptable>().Data.seasons[0];
        // the last reward is priced for players who already own the season's skin
        var skins = new PlayerSkinsData { unlocked = [new() { skinConfigId = season.skinId }] };
        foreach (var reached in season.milestones)
            if (PlayerSeasonPassExtensions.OfferLastChance(new() { id = season.id, points = reached.points, premium = true }, season, skins) is { } offer
                && Products.Find(product => product.gameProductId == season.GetChancePurchaseProductIdByLevel(offer.level, premium: true)) is { } product)
                yield return (product.pricing.cost, offer.rewards);
    }

    /// <summary>Returns the price in gems of a reward when it is bought on its own. Materials have the price that buildings charge for missing ones.</summary>
    static double GetPriceAlone(RewardValueDataWithString reward) => reward switch
    {
        { rewardType: EnumType.MATERIAL } => Settings.Economy.GetMaterialsValue(reward.value),
        { rewardSubType: nameof(CurrencyType.HC) } => reward.value,
        _ => reward.value * Products.Where(product => product is { productCostType: CurrencyType.HC, rewards: [var only] }
            && only.rewardSubType == reward.rewardSubType)
            .Min(static product => product.pricing.cost / (double)product.rewards[0].value),
    };

    static bool IsThere(ProductData product, int level) =>
        product.showWhen.TrueForAll(rule => rule.type != StoreSettings.BehaviourRules.LEVEL || level >= rule.value)
        && !product.hideWhen.Exists(rule => rule.type == StoreSettings.BehaviourRules.LEVEL && level >= rule.value);

    /// <summary>Returns the value of a reward in average auctions, or 0 if it can't be compared with them.</summary>
    static double GetWorth(RewardValueDataWithString reward, int level) => reward switch
    {
        { rewardSubType: nameof(CurrencyType.SC) } => reward.value / Auction(level),
        { rewardType: EnumType.MYSTERY_BOX } => GetWorth(reward.rewardSubType!, level),
        _ => 0,
    };

    static double GetWorth(string box, int level)
    {
        var content = Settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(box)!.GetContent(level);
        var coins = content.rewards.Sum(range => (range.min + range.max) / 2.0
            * (range.rewardSubType == nameof(CurrencyType.HC) ? AuctionProfitEstimator.GetCoinsPerGem(Settings.Get<DatabaseAuctionsScriptable>(), level) : 1));
        if (content.itemRewards is { } items)
        {
            var (pool, kinds) = (Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(items.poolConfigId)!, Settings.Get<DatabaseItemsScriptable>());
            coins += (items.min + items.max) / 2.0 * pool.items.Sum(item => item.probability * kinds.GetItemById(item.itemConfigId)!.Data.price)
                / pool.items.Sum(static item => item.probability);
        }
        return coins / Auction(level);
    }

    /// <summary>Returns the most gems that a week's practice money buys. The starter bundle is left out, because it can be bought only once.</summary>
    static double GetGemsPerWeek()
    {
        var card = Settings.ReadServerData<PracticeCard.Terms>("practice-card");
        return Products.Where(static product => product is { productCostType: CurrencyType.REAL_MONEY, iapType: ProductType.Consumable }
            && product.GetRewardBySubType(CurrencyType.HC) is not null)
            .Max(product => card.prices.TryGetValue(product.pricing.storeProductId!, out var price)
                ? (double)product.GetRewardBySubType(CurrencyType.HC)!.value / price * card.weekly : 0);
    }
}
