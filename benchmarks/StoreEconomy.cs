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

    /// <summary>Prints what a gem brings in each product that contains a single reward. Returns how far the worst product is from the intended value, in
    /// percent of an auction.</summary>
    static double GetWorstGemValueDistance()
    {
        Console.WriteLine($"{"for a gem",-26} {"level",5} {"auctions",9}");
        List<double> distances = [];
        foreach (var product in Products)
        {
            if (product is not { productCostType: CurrencyType.HC, rewards: [var onlyReward] })
                continue;

            var comparedLevels = product.HasMysteryBox ? boxLevels : GetFirstAndLastLevel(product);
            foreach (var level in comparedLevels)
            {
                var value = GetValueInAuctions(onlyReward, level);
                if (value > 0)
                    distances.Add(GetGemValueDistance(product, level, value));
            }
        }

        return distances.Max();
    }

    static double GetGemValueDistance(ProductData product, int level, double valueInAuctions)
    {
        var valuePerGem = valueInAuctions / product.pricing.cost;
        Console.WriteLine($"{product.gameProductId,-26} {level,5} {valuePerGem,9:0.000}");
        return FigureRunner.GetDistanceFromRange(100 * valuePerGem, 4, 15);
    }

    /// <summary>Returns the first and the last level at which a product is sold.</summary>
    static int[] GetFirstAndLastLevel(ProductData product)
    {
        var levels = Enumerable.Range(1, HighestLevel).Where(level => IsSoldAtLevel(product, level)).ToArray();
        return levels.Length < 2 ? [] : [levels[0], levels[^1]];
    }

    /// <summary>Returns by how many percent the coins for a gem increase at most from one level to the next.</summary>
    static double GetHighestCoinIncrease() => Enumerable.Range(1, HighestLevel - 1).Max(static level =>
    {
        var coinsNow = GetCoinsPerGem(level);
        var coinsLater = GetCoinsPerGem(level + 1);
        return coinsNow.Zip(coinsLater, static (now, later) => 100 * (later / now - 1)).Max();
    });

    /// <summary>Returns how many coins a player gets for a gem: in each pack that is sold at this level, and when paying for missing coins.</summary>
    static IEnumerable<double> GetCoinsPerGem(int level)
    {
        var coinPacks = Products.Where(static product =>
            product is { productCostType: CurrencyType.HC, rewards: [{ rewardSubType: nameof(CurrencyType.SC) }] });
        var coinsInPacks = coinPacks.Where(pack => IsSoldAtLevel(pack, level)).Select(static pack => pack.rewards[0].value / (double)pack.pricing.cost);
        return coinsInPacks.Append(Settings.Economy.GetCoinsPerGem(level));
    }

    /// <summary>Returns all bundles that are sold for gems, including the last-chance offers of a finished season.</summary>
    static IEnumerable<(double Price, IEnumerable<RewardValueDataWithString> Goods)> GetBundles()
    {
        foreach (var product in Products)
        {
            var isBundle = product.rewards.Count > 1;
            if (isBundle && product.productCostType == CurrencyType.HC)
                yield return (product.pricing.cost, product.rewards);
        }

        foreach (var offer in GetLastChanceOffers())
            yield return offer;
    }

    /// <summary>Returns the last-chance offers of a season: the rewards that a player can still buy afterwards. Each offer is for players who have reached
    /// another level of the season pass.</summary>
    static IEnumerable<(double Price, IEnumerable<RewardValueDataWithString> Goods)> GetLastChanceOffers()
    {
        // assumes that the player already owns the season's skin, because the last reward is priced for such players
        var season = Settings.Get<SettingsSeasonPassScriptable>().Data.seasons[0];
        var skins = new PlayerSkinsData { unlocked = [new() { skinConfigId = season.skinId }] };
        foreach (var reachedLevel in season.milestones)
        {
            var pass = new PlayerSeasonPassData { id = season.id, points = reachedLevel.points, premium = true };
            var offer = PlayerSeasonPassExtensions.CreateLastChanceOffer(pass, season, skins);
            if (offer is null)
                continue;

            // the offer lists the rewards, and its store product has the price
            var productId = season.GetChancePurchaseProductIdByLevel(offer.level, premium: true);
            var product = Products.Find(product => product.gameProductId == productId);
            if (product is not null)
                yield return (product.pricing.cost, offer.rewards);
        }
    }

    /// <summary>Returns the price of a single reward in gems. Materials have the price that buildings charge for missing ones.</summary>
    static double GetSinglePrice(RewardValueDataWithString reward)
    {
        if (reward.rewardType == EnumType.MATERIAL)
            return Settings.Economy.GetMaterialsValue(reward.value);
        if (reward.rewardSubType == nameof(CurrencyType.HC))
            return reward.value;

        var productsWithOnlyThisReward = Products.Where(product =>
            product is { productCostType: CurrencyType.HC, rewards: [var onlyReward] } && onlyReward.rewardSubType == reward.rewardSubType);
        return reward.value * productsWithOnlyThisReward.Min(static product => product.pricing.cost / (double)product.rewards[0].value);
    }

    static bool IsSoldAtLevel(ProductData product, int level) =>
        product.showWhen.TrueForAll(rule => rule.type != StoreSettings.BehaviourRules.LEVEL || level >= rule.value)
        && !product.hideWhen.Exists(rule => rule.type == StoreSettings.BehaviourRules.LEVEL && level >= rule.value);

    /// <summary>Returns the value of a reward, measured in profits of average auctions; 0 if it can't be compared with them.</summary>
    static double GetValueInAuctions(RewardValueDataWithString reward, int level) => reward switch
    {
        { rewardSubType: nameof(CurrencyType.SC) } => reward.value / Settings.GetAuctionProfit(level),
        { rewardType: EnumType.MYSTERY_BOX } => GetValueInAuctions(reward.rewardSubType!, level),
        _ => 0,
    };

    /// <summary>Returns the average value of a mystery box, measured in profits of average auctions.</summary>
    static double GetValueInAuctions(string boxId, int level)
    {
        var content = Settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)!.GetContent(level);
        var coins = content.rewards.Sum(reward =>
        {
            // boxes from the store contain only gems, coins and items
            var isGems = reward.rewardSubType == nameof(CurrencyType.HC);
            var coinsPerPiece = isGems ? Settings.GetGemValue(level) : 1;
            return (reward.min + reward.max) / 2.0 * coinsPerPiece;
        });
        if (content.itemRewards is { } itemRewards)
            coins += GetItemValue(itemRewards);
        return coins / Settings.GetAuctionProfit(level);
    }

    /// <summary>Returns the average price of all items in a mystery box, in coins.</summary>
    static double GetItemValue(ItemRewardRangeData itemRewards)
    {
        var possibleItems = Settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(itemRewards.poolConfigId)!.items;
        var itemDatabase = Settings.Get<DatabaseItemsScriptable>();
        var weightedPrice = possibleItems.Sum(item => item.probability * itemDatabase.GetItemById(item.itemConfigId)!.Data.price);
        var totalProbability = possibleItems.Sum(static item => item.probability);
        return (itemRewards.min + itemRewards.max) / 2.0 * weightedPrice / totalProbability;
    }

    /// <summary>Returns the most gems that a player can buy with a week's practice money. The starter bundle doesn't count, because it is sold only
    /// once.</summary>
    static double GetGemsPerWeek()
    {
        var practiceMoney = Settings.ReadServerData<PlayMoneyPaymentService.PlayMoneySettings>("practice-card");
        var highestGemsPerWeek = 0.0;
        foreach (var product in Products)
        {
            var canBuyEachWeek = product.productCostType == CurrencyType.REAL_MONEY && product.iapType == ProductType.Consumable;
            if (!canBuyEachWeek)
                continue;

            if (!practiceMoney.prices.TryGetValue(product.pricing.storeProductId!, out var price))
                continue;

            var gemsPerWeek = (double)GetGemAmount(product) / price * practiceMoney.weekly;
            highestGemsPerWeek = Math.Max(highestGemsPerWeek, gemsPerWeek);
        }

        return highestGemsPerWeek;
    }

    static int GetGemAmount(ProductData product) => product.GetRewardBySubType(CurrencyType.HC)?.value ?? 0;
}
