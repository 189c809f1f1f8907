using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class DumpsterTests : OperationsTest
{
    public DumpsterTests() => OpenBuilding("dumpster_path");

    PlayerDumpster GetDumpster() => SendRequest<ResponseDumpsterGetInfo>(GetPlayerDumpster).playerDumpster!;

    DumpsterReward OpenBin(int attempt, CurrencyType currency) =>
        SendRequest<ResponseDumpsterCollect>(PostCollectDumpsterReward, new { attempt, currencyType = EnumType.CURRENCY, currencySubType = currency }).reward!;

    void AssertBinClosed(int attempt, CurrencyType currency) =>
        AssertRefused(PostCollectDumpsterReward, new { attempt, currencyType = EnumType.CURRENCY, currencySubType = currency });

    [Fact]
    public void Dumpster_gives_a_different_reward_for_each_of_four_daily_attempts()
    {
        MarkAllAdsWatched();
        Player.Wallet.hc = 18;
        Assert.Equal(["CURRENCY", "ITEM", "ITEM", "MATERIAL", "MATERIAL", "MYSTERY_BOX"],
            GetDumpster().rewards!.Select(static reward => $"{reward.rewardType}").Order());
        AssertBinClosed(2, CurrencyType.HC);
        var found = new List<int> { OpenBin(1, CurrencyType.FREE).id };
        AssertBinClosed(1, CurrencyType.FREE);
        AssertBinClosed(2, CurrencyType.FREE);
        AssertBinClosed(2, CurrencyType.AD_WATCH);
        found.AddRange(Enumerable.Range(2, 3).Select(attempt => OpenBin(attempt, CurrencyType.HC).id));
        Assert.Equal(4, found.Distinct().Count());
        Assert.Equal(0, Player.Wallet.hc);
        Assert.False(GetDumpster().HasAvailableAttempt(settings.Get<SettingsDumpsterScriptable>().Data));
        AssertBinClosed(5, CurrencyType.FREE);

        // sends a request half a second before the new day, which must already count for that day
        var reset = GetDumpster().nextDailyReset!.Value;
        Now = reset.AddSeconds(-0.5);
        Assert.Equal(reset.AddDays(1), GetDumpster().nextDailyReset);
        Assert.Equal(1, GetDumpster().GetCurrentAttempts());
        // a request that is sent after a reset must open the bin that the player still sees
        Now = reset.AddDays(2);
        OpenBin(1, CurrencyType.FREE);
        Assert.Equal(1, GetDumpster().GetCurrentAttempts());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    [InlineData(40)]
    public void Dumpster_items_are_worth_about_half_the_profit_of_an_auction(int level)
    {
        Player.Status.level = level;
        Player.Wallet.hc = 10_000;
        var (worth, itemCount) = (0.0, 0);
        for (var day = 0; day < 60; day++, Now = Now.AddDays(1))
        {
            Assert.Equal(6, GetDumpster().rewards!.DistinctBy(static reward => reward.rewardSubType).Count());
            for (var attempt = 1; attempt <= 4; attempt++)
            {
                var bricks = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
                var reward = OpenBin(attempt, attempt == 1 ? CurrencyType.FREE : CurrencyType.HC);
                if (reward.rewardSubType == "BRICK")
                    Assert.Equal(bricks + 5, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
                if (reward.rewardType != EnumType.ITEM)
                    continue;
                var item = Player.Inventory.itemsData[^1];
                Assert.Equal((reward.rewardSubType, ItemState.NORMAL), (item.itemConfigId, item.state));
                (worth, itemCount) = (worth + item.price, itemCount + 1);
            }
        }
        Assert.InRange(worth / itemCount / AuctionProfitEstimator.EstimateCoinProfitPerAuction(settings.Get<DatabaseAuctionsScriptable>(), level), 0.4, 0.6);
    }
}
