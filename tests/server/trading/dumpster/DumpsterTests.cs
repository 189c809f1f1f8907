using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class DumpsterTests : OperationsTest
{
    public DumpsterTests() => OpenBuilding("dumpster_path");

    PlayerDumpster GetDumpster() => SendRequest<ResponseDumpsterGetInfo>(GetPlayerDumpster).playerDumpster!;

    DumpsterReward OpenBin(int attempt, CurrencyType payment) =>
        SendRequest<ResponseDumpsterCollect>(PostCollectDumpsterReward, CreateOpenRequest(attempt, payment)).reward!;

    void AssertAttemptRefused(int attempt, CurrencyType payment) => AssertRefused(PostCollectDumpsterReward, CreateOpenRequest(attempt, payment));

    /// <summary>Returns the number of the player's next attempt on the current day.</summary>
    int GetNextAttempt() => GetDumpster().GetCurrentAttempts();

    static object CreateOpenRequest(int attempt, CurrencyType payment) =>
        new { attempt, currencyType = EnumType.CURRENCY, currencySubType = payment };

    [Fact]
    public void Dumpster_gives_a_different_reward_for_each_of_four_daily_attempts()
    {
        const int gemsForLastThreeAttempts = 3 + 5 + 10;

        // there are six rewards, but the player has only four attempts
        MarkAllAdsWatched();
        Player.Wallet.Gems = gemsForLastThreeAttempts;
        Assert.Equal(["CURRENCY", "ITEM", "ITEM", "MATERIAL", "MATERIAL", "MYSTERY_BOX"],
            GetDumpster().rewards!.Select(static reward => $"{reward.rewardType}").Order());

        // the player can't skip the first attempt, which is free, and can't repeat it
        AssertAttemptRefused(attempt: 2, CurrencyType.HC);
        var foundRewardIds = new List<int> { OpenBin(attempt: 1, CurrencyType.FREE).id };
        AssertAttemptRefused(attempt: 1, CurrencyType.FREE);

        // the second attempt costs gems or an ad, but the player has already watched all ads
        AssertAttemptRefused(attempt: 2, CurrencyType.FREE);
        AssertAttemptRefused(attempt: 2, CurrencyType.AD_WATCH);

        // the player pays gems for the other attempts, until there are no more
        for (var attempt = 2; attempt <= 4; attempt++)
            foundRewardIds.Add(OpenBin(attempt, CurrencyType.HC).id);
        Assert.Equal(4, foundRewardIds.Distinct().Count());
        Assert.Equal(0, Player.Wallet.Gems);
        Assert.False(GetDumpster().HasAvailableAttempt(settings.Get<SettingsDumpsterScriptable>().Data));
        AssertAttemptRefused(attempt: 5, CurrencyType.FREE);
    }

    [Fact]
    public void Dumpster_gets_new_rewards_only_when_the_player_looks_at_it_on_a_new_day()
    {
        var dayEnd = GetDumpster().nextDailyReset!.Value;
        OpenBin(attempt: 1, CurrencyType.FREE);
        Assert.Equal(2, GetNextAttempt());

        // the server starts the next day half a second too early, because the clock of the client may be ahead
        Now = dayEnd.AddSeconds(-0.5);
        Assert.Equal(dayEnd.AddDays(1), GetDumpster().nextDailyReset);
        Assert.Equal(1, GetNextAttempt());

        // two days later, the player opens a bin before looking at the dumpster, which still counts for the old day
        Now = dayEnd.AddDays(2);
        OpenBin(attempt: 1, CurrencyType.FREE);

        // when the player looks at the dumpster, the new day begins with its first attempt
        Assert.Equal(1, GetNextAttempt());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    [InlineData(40)]
    public void Dumpster_items_are_worth_about_half_the_profit_of_an_auction(int level)
    {
        Player.Status.level = level;
        var averageItemPrice = CollectItemPrices(days: 60).Average();
        var auctionProfit = AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level);
        Assert.InRange(averageItemPrice / auctionProfit, 0.4, 0.6);
    }

    /// <summary>Uses all four attempts on each of these days, and checks the rewards. Returns the prices of the items that the player finds.</summary>
    List<int> CollectItemPrices(int days)
    {
        Player.Wallet.Gems = 10_000; // all attempts of a day except the first one cost gems
        var itemPrices = new List<int>();
        for (var day = 0; day < days; day++)
        {
            // each day has six different rewards
            Assert.Equal(6, GetDumpster().rewards!.DistinctBy(static reward => reward.rewardSubType).Count());

            for (var attempt = 1; attempt <= 4; attempt++)
            {
                var foundItem = OpenBinAndCheckReward(attempt);
                if (foundItem is not null)
                    itemPrices.Add(foundItem.price);
            }

            Now = Now.AddDays(1);
        }

        return itemPrices;
    }

    /// <summary>Opens a bin, and checks that the player has received the bricks or the item in it.</summary>
    /// <returns>The item; null if the bin contained something else.</returns>
    RuntimeItemData? OpenBinAndCheckReward(int attempt)
    {
        const int bricksPerBin = 5;

        var bricksBefore = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        var payment = attempt == 1 ? CurrencyType.FREE : CurrencyType.HC;
        var reward = OpenBin(attempt, payment);
        if (reward.rewardSubType == "BRICK")
            Assert.Equal(bricksBefore + bricksPerBin, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
        if (reward.rewardType != EnumType.ITEM)
            return null;

        var receivedItem = Player.Inventory.itemsData[^1];
        Assert.Equal(reward.rewardSubType, receivedItem.itemConfigId);
        Assert.Equal(ItemState.NORMAL, receivedItem.state);
        return receivedItem;
    }
}
