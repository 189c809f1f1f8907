namespace Bench;

/// <summary>What gems and practice money buy, measured by average auctions.</summary>
static class StoreEconomy
{
    /// <summary>What a box should be worth, in average auctions.</summary>
    static readonly Dictionary<string, double> boxes = new() { ["bronze_box"] = 0.5, ["silver_box"] = 1.5, ["gold_box"] = 5 };

    /// <summary>Where their ranges begin.</summary>
    static readonly int[] boxLevels = [1, 7, 12, 25, 36];

    static Settings Settings => Shared.Settings;

    static int HighestLevel => Settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();

    static List<ProductData> Products => Settings.Get<SettingsIAPStoreScriptable>().Data.storeData.products;

    public static IEnumerable<Figure> All =>
    [
        new("economy", "what a gem buys in the store, off 4 to 15 % of an auction", "%", 0, GetWorstGem),
        new("economy", "how many more coins a gem buys one level later", "%", 75, GetHighestStep),
        new("economy", "a box's worth, off what it should be", "%", 20, static () => boxLevels.Max(static level => boxes.Max(box => Math.Abs(100 * (GetWorth(box.Key, level) / box.Value - 1))))),
        new("economy", "gems that a week's practice money buys in the store", "", 60, GetGemsPerWeek),
        new("economy", "gems that a bundle costs more than all that is in it", "", 0, static () => Bundles().Max(static bundle => Math.Max(0, bundle.Price - bundle.Goods.Sum(GetPriceAlone)))),
    ];

    static double Auction(int level) => AverageAuction.GetEarnings(Settings.Get<DatabaseAuctionsScriptable>(), level);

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
                return Table.Off(100 * perGem, 4, 15);
            });
    }

    /// <summary>The first and the last level that it is sold to.</summary>
    static int[] FindEnds(ProductData product) =>
        Enumerable.Range(1, HighestLevel).Where(level => IsThere(product, level)).ToArray() is [var first, .., var last] ? [first, last] : [];

    static double GetHighestStep() =>
        Enumerable.Range(1, HighestLevel - 1).Max(static level => GetCoins(level).Zip(GetCoins(level + 1), static (now, later) => 100 * (later / now - 1)).Max());

    /// <summary>For a gem: in each pack that is there, and where just what is missing is bought.</summary>
    static IEnumerable<double> GetCoins(int level) =>
        Products.Where(product => product is { productCostType: CurrencyType.HC, rewards: [{ rewardSubType: nameof(CurrencyType.SC) }] } && IsThere(product, level))
            .Select(static product => product.rewards[0].value / (double)product.pricing.cost).Append(Settings.Economy.GetScPerHc(level));

    /// <summary>With what a finished season still sells to whoever has its pass.</summary>
    static IEnumerable<(double Price, IEnumerable<RewardValueDataWithString> Goods)> Bundles()
    {
        foreach (var product in Products.Where(static product => product is { productCostType: CurrencyType.HC, rewards.Count: > 1 }))
            yield return (product.pricing.cost, product.rewards);
        var season = Settings.Get<SettingsSeasonPassScriptable>().Data.seasons[0];
        // its last gift has a price for who owns that already
        var skins = new PlayerSkinsData { unlocked = [new() { skinConfigId = season.skinId }] };
        foreach (var reached in season.milestones)
            if (PlayerSeasons.OfferLastChance(new() { id = season.id, points = reached.points, premium = true }, season, skins) is { } offer && Products.Find(product => product.gameProductId == season.GetChancePurchaseProductIdByLevel(offer.level, premium: true)) is { } product)
                yield return (product.pricing.cost, offer.rewards);
    }

    /// <summary>Gems for which the player gets it elsewhere. A building asks for some in the place of each missing material.</summary>
    static double GetPriceAlone(RewardValueDataWithString reward) => reward switch
    {
        { rewardType: EnumType.MATERIAL } => Settings.Economy.GetMaterialsValue(reward.value),
        { rewardSubType: nameof(CurrencyType.HC) } => reward.value,
        _ => reward.value * Products.Where(product => product is { productCostType: CurrencyType.HC, rewards: [var only] } && only.rewardSubType == reward.rewardSubType)
            .Min(static product => product.pricing.cost / (double)product.rewards[0].value),
    };

    static bool IsThere(ProductData product, int level) =>
        product.showWhen.TrueForAll(rule => rule.type != StoreSettings.BehaviourRules.LEVEL || level >= rule.value) && !product.hideWhen.Exists(rule => rule.type == StoreSettings.BehaviourRules.LEVEL && level >= rule.value);

    /// <summary>In average auctions; 0 for what isn't measured by them.</summary>
    static double GetWorth(RewardValueDataWithString reward, int level) => reward switch
    {
        { rewardSubType: nameof(CurrencyType.SC) } => reward.value / Auction(level),
        { rewardType: EnumType.MYSTERY_BOX } => GetWorth(reward.rewardSubType!, level),
        _ => 0,
    };

    static double GetWorth(string box, int level)
    {
        var content = Settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(box)!.GetContent(level);
        var coins = content.rewards.Sum(range => (range.min + range.max) / 2.0 * (range.rewardSubType == nameof(CurrencyType.HC) ? AverageAuction.GetCoinsPerGem(Settings.Get<DatabaseAuctionsScriptable>(), level) : 1));
        if (content.itemRewards is { } items)
        {
            var (pool, kinds) = (Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(items.poolConfigId)!, Settings.Get<DatabaseItemsScriptable>());
            coins += (items.min + items.max) / 2.0 * pool.items.Sum(item => item.probability * kinds.GetItemById(item.itemConfigId)!.Data.price) / pool.items.Sum(static item => item.probability);
        }
        return coins / Auction(level);
    }

    /// <summary>The starter bundle comes once and doesn't count.</summary>
    static double GetGemsPerWeek()
    {
        var card = Settings.ReadOwn<PracticeCard.Terms>("practice-card");
        return Products.Where(static product => product is { productCostType: CurrencyType.REAL_MONEY, iapType: ProductType.Consumable } && product.GetRewardBySubType(CurrencyType.HC) is not null)
            .Max(product => card.prices.TryGetValue(product.pricing.storeProductId!, out var price) ? (double)product.GetRewardBySubType(CurrencyType.HC)!.value / price * card.weekly : 0);
    }
}
