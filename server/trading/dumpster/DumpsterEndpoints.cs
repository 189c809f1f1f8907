namespace Vantor.Server;

/// <summary>Handles requests under "dumpster/". Each day, there are six new bins, and the player can open some of them. Each opened bin gives one of the
/// day's six rewards, chosen at random.</summary>
public sealed class DumpsterEndpoints : FeatureEndpoints
{
    /// <summary>The usual price of an item that the player finds in a dumpster, as a fraction of the average profit from an auction.</summary>
    const double ItemPriceFactor = 0.5;

    static readonly CurrencyType[] rareMaterials = [CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.SLAB, CurrencyType.CEMENT];

    readonly Settings settings;
    readonly TradedItemPicker itemPicker;

    public DumpsterEndpoints(Settings settings)
    {
        this.settings = settings;
        itemPicker = new TradedItemPicker(settings);
        MapGet(EndpointType.GetPlayerDumpster, (player, now) => new ResponseDumpsterGetInfo { playerDumpster = GetBins(player, now) });
        MapPost<SearchDumpsterRequest>(EndpointType.PostCollectDumpsterReward, OpenBin);
    }

    /// <summary>Returns the player's bins. The first call of a day fills them with new rewards.</summary>
    PlayerDumpster GetBins(Player player, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.DUMPSTER, playerBuildingId: null, settings);
        var bins = player.Get<PlayerDumpster>();

        var hasNewDayStarted = bins.nextDailyReset is null || bins.nextDailyReset <= now + UsableBuildingExtensions.ClientClockTolerance;
        if (hasNewDayStarted)
        {
            bins.rewards = CreateRewards(player, itemValueFactor: building.GetBenefitFactor(BenefitType.DROPRATE));
            bins.nextDailyReset = settings.GetNextDayStart(now);
        }

        return bins;
    }

    /// <summary>Creates the six rewards of a day in random order.</summary>
    /// <param name="itemValueFactor">The factor by which the items are more valuable than usual. It depends on the level of the building.</param>
    List<DumpsterReward> CreateRewards(Player player, float itemValueFactor)
    {
        var random = player.Random;
        var level = player.Status.level;
        var auctionProfit = itemPicker.EstimatePlayerProfitPerAuction(level);
        var itemPrice = ItemPriceFactor * itemValueFactor * auctionProfit;
        var firstItem = itemPicker.PickItemNearPrice(itemPrice, level, random);
        var secondItem = itemPicker.PickItemNearPrice(itemPrice, level, random, excludedItemIds: firstItem.id);
        var rareMaterial = random.Pick(rareMaterials);

        DumpsterReward[] rewards =
        [
            new() { rewardType = EnumType.ITEM, rewardSubType = firstItem.id, value = 1 },
            new() { rewardType = EnumType.ITEM, rewardSubType = secondItem.id, value = 1 },
            new() { rewardType = EnumType.MATERIAL, rewardSubType = $"{CurrencyType.BRICK}", value = 5 },
            new() { rewardType = EnumType.MATERIAL, rewardSubType = $"{rareMaterial}", value = 2 },
            new() { rewardType = EnumType.CURRENCY, rewardSubType = $"{CurrencyType.ENERGY}", value = 5 },
            new() { rewardType = EnumType.MYSTERY_BOX, rewardSubType = "bronze_box", value = 1 },
        ];

        random.Shuffle(rewards);
        for (var index = 0; index < rewards.Length; index++)
            rewards[index].id = index;
        return [.. rewards];
    }

    /// <summary>Sells the player one of the day's attempts, and gives one of the remaining rewards at random.</summary>
    ResponseDumpsterCollect OpenBin(Player player, SearchDumpsterRequest request, DateTime now)
    {
        // refuses the request if the player has no usable dumpster
        player.GetUsableBuilding(BuildingType.DUMPSTER, playerBuildingId: null, settings);

        // doesn't create the rewards of a new day here, because the player still sees the old ones
        var bins = player.Get<PlayerDumpster>();
        ApiException.ThrowUnless(request.attempt == bins.GetCurrentAttempts(), "This dig is over");
        PayForAttempt(player, request, now);

        var remainingRewards = bins.rewards?.FindAll(static reward => !reward.collected)
            ?? throw ApiException.Conflict("Nobody has looked into the yard yet");
        var reward = player.Random.Pick(remainingRewards);
        reward.collected = true;
        player.GiveRewards([reward], settings, now);
        player.ReportEvent(new DumpsterBinOpenedEvent(reward));
        return new() { reward = reward, playerDumpster = bins };
    }

    void PayForAttempt(Player player, SearchDumpsterRequest request, DateTime now)
    {
        var prices = settings.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(request.attempt)?.prices ?? [];
        var price = Array.Find(prices, price => price.currencySubType == request.currencySubType)
            ?? throw ApiException.Conflict("The dig isn't sold for this");
        player.PayWithCurrencyOrAd(price, AdLocationIds.DumpsterAttempt, settings, now);
    }
}

/// <summary>Reported when the player has opened a bin and received its reward.</summary>
public sealed record DumpsterBinOpenedEvent(RewardValueDataWithString Reward) : PlayerEvent;
