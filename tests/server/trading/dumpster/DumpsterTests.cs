using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class DumpsterTests : OperationsTest
{
    public DumpsterTests() => OpenBuilding("dumpster_path");

    PlayerDumpster GetDumpster() => SendRequest<ResponseDumpsterGetInfo>(GetPlayerDumpster).playerDumpster!;

    DumpsterReward OpenBin(int attempt, CurrencyType payment) =>
        SendRequest<ResponseDumpsterCollect>(PostCollectDumpsterReward, CreateOpenRequest(attempt, payment)).reward!;

    void AssertBinClosed(int attempt, CurrencyType payment) => AssertRefused(PostCollectDumpsterReward, CreateOpenRequest(attempt, payment));

    static object CreateOpenRequest(int attempt, CurrencyType payment) =>
        new { attempt, currencyType = EnumType.CURRENCY, currencySubType = payment };

    [Fact]
    public void Dumpster_gives_a_different_reward_for_each_of_four_daily_attempts()
    {
        MarkAllAdsWatched();
        Player.Wallet.Gems = 3 + 5 + 10; // the prices of the second, third and fourth attempt
        Assert.Equal(["CURRENCY", "ITEM", "ITEM", "MATERIAL", "MATERIAL", "MYSTERY_BOX"],
            GetDumpster().rewards!.Select(static reward => $"{reward.rewardType}").Order());

        // the first attempt is free, and can't be skipped or repeated
        AssertBinClosed(attempt: 2, CurrencyType.HC);
        var foundRewardIds = new List<int> { OpenBin(attempt: 1, CurrencyType.FREE).id };
        AssertBinClosed(attempt: 1, CurrencyType.FREE);

        // the second one costs gems, because the player has watched all ads
        AssertBinClosed(attempt: 2, CurrencyType.FREE);
        AssertBinClosed(attempt: 2, CurrencyType.AD_WATCH);
        for (var attempt = 2; attempt <= 4; attempt++)
            foundRewardIds.Add(OpenBin(attempt, CurrencyType.HC).id);
        Assert.Equal(4, foundRewardIds.Distinct().Count());
        Assert.Equal(0, Player.Wallet.Gems);

        // there is no fifth attempt
        Assert.False(GetDumpster().HasAvailableAttempt(settings.Get<SettingsDumpsterScriptable>().Data));
        AssertBinClosed(attempt: 5, CurrencyType.FREE);
    }

    [Fact]
    public void Dumpster_gets_new_rewards_only_when_the_player_looks_at_it_on_a_new_day()
    {
        var dayEnd = GetDumpster().nextDailyReset!.Value;
        OpenBin(attempt: 1, CurrencyType.FREE);
        Assert.Equal(2, GetDumpster().GetCurrentAttempts());

        // half a second before the end of the day, the next one has already begun
        Now = dayEnd.AddSeconds(-0.5);
        Assert.Equal(dayEnd.AddDays(1), GetDumpster().nextDailyReset);
        Assert.Equal(1, GetDumpster().GetCurrentAttempts());

        // two days later, the player still sees the old rewards and opens a bin, which doesn't count for the new day
        Now = dayEnd.AddDays(2);
        OpenBin(attempt: 1, CurrencyType.FREE);
        Assert.Equal(1, GetDumpster().GetCurrentAttempts());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    [InlineData(40)]
    public void Dumpster_items_are_worth_about_half_the_profit_of_an_auction(int level)
    {
        Player.Status.level = level;
        Player.Wallet.Gems = 10_000; // all attempts of a day except the first one cost gems
        var itemPrices = new List<int>();
        for (var day = 0; day < 60; day++)
        {
            // there are six different rewards each day, of which the player can get four
            Assert.Equal(6, GetDumpster().rewards!.DistinctBy(static reward => reward.rewardSubType).Count());
            for (var attempt = 1; attempt <= 4; attempt++)
            {
                var foundItem = OpenBinAndCheckReward(attempt);
                if (foundItem is not null)
                    itemPrices.Add(foundItem.price);
            }

            Now = Now.AddDays(1);
        }

        var auctionProfit = AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level);
        Assert.InRange(itemPrices.Average() / auctionProfit, 0.4, 0.6);
    }

    /// <summary>Opens a bin, and checks that the player has received the bricks or the item in it.</summary>
    /// <returns>The item; null if the bin contained something else.</returns>
    RuntimeItemData? OpenBinAndCheckReward(int attempt)
    {
        var bricksBefore = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        var reward = OpenBin(attempt, attempt == 1 ? CurrencyType.FREE : CurrencyType.HC);
        if (reward.rewardSubType == "BRICK")
            Assert.Equal(bricksBefore + 5, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
        if (reward.rewardType != EnumType.ITEM)
            return null;

        var receivedItem = Player.Inventory.itemsData[^1];
        Assert.Equal(reward.rewardSubType, receivedItem.itemConfigId);
        Assert.Equal(ItemState.NORMAL, receivedItem.state);
        return receivedItem;
    }
}
