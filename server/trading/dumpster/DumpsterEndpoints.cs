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
        var building = player.GetUsableBuilding(BuildingType.DUMPSTER, null, settings);
        var bins = player.Get<PlayerDumpster>();
        if (bins.nextDailyReset is null || bins.nextDailyReset <= now + UsableBuildingExtensions.ClientClockTolerance)
        {
            bins.rewards = CreateRewards(player, building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.DROPRATE) / 100);
            bins.nextDailyReset = settings.GetNextDayStart(now);
        }

        return bins;
    }

    List<DumpsterReward> CreateRewards(Player player, float valueFactor)
    {
        var level = player.Status.level;
        var random = player.Random;
        var itemReward = CreateItemReward();
        DumpsterReward[] rewards =
        [
            itemReward, CreateItemReward(itemReward.rewardSubType!),
            new() { rewardType = EnumType.MATERIAL, rewardSubType = $"{CurrencyType.BRICK}", value = 5 },
            new() { rewardType = EnumType.MATERIAL, rewardSubType = $"{random.Pick(rareMaterials)}", value = 2 },
            new() { rewardType = EnumType.CURRENCY, rewardSubType = $"{CurrencyType.ENERGY}", value = 5 },
            new() { rewardType = EnumType.MYSTERY_BOX, rewardSubType = "bronze_box", value = 1 },
        ];
        random.Shuffle(rewards);
        for (var index = 0; index < rewards.Length; index++)
            rewards[index].id = index;
        return [.. rewards];

        DumpsterReward CreateItemReward(params string[] excludedIds) => new()
        {
            rewardType = EnumType.ITEM,
            rewardSubType = itemPicker.PickItemNearPrice(ItemPriceFactor * valueFactor * itemPicker.EstimatePlayerProfitPerAuction(level),
                level, random, excludedIds).id,
            value = 1,
        };
    }

    ResponseDumpsterCollect OpenBin(Player player, SearchDumpsterRequest request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.DUMPSTER, null, settings);
        // doesn't create the rewards of a new day here, because the player still sees the old ones
        var bins = player.Get<PlayerDumpster>();
        ApiException.ThrowUnless(request.attempt == bins.GetCurrentAttempts(), "This dig is over");
        var price = Array.Find(settings.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(request.attempt)?.prices ?? [],
            price => price.currencySubType == request.currencySubType);
        player.PayWithCurrencyOrAd(price ?? throw ApiException.Conflict("The dig isn't sold for this"), AdLocationIds.DumpsterAttempt, settings, now);
        var reward = player.Random.Pick(bins.rewards?.FindAll(static one => !one.collected)
            ?? throw ApiException.Conflict("Nobody has looked into the yard yet"));
        reward.collected = true;
        player.GiveRewards([reward], settings, now);
        player.ReportEvent(new DumpsterBinOpenedEvent(reward));
        return new() { reward = reward, playerDumpster = bins };
    }
}

/// <summary>Reported when the player has opened a bin and received its reward.</summary>
public sealed record DumpsterBinOpenedEvent(RewardValueDataWithString Reward) : PlayerEvent;
