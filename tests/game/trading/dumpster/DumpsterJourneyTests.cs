using Tests.Game.City;

namespace Tests.Game.Trading;

public sealed class DumpsterJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    DumpsterBuildingMenu DumpsterMenu => World.Scenes.Find<DumpsterBuildingMenu>()!;

    static PlayerDumpster DumpsterRecord => GameData.Get<RuntimeDumpsterScriptable>().Data;

    int BinPartCount => World.Scenes.FindAll<DumpsterBin>().Sum(static bin => bin.Object.Children.Count);

    void EnterDumpster()
    {
        HelperCity.GoDirectlyTo(BuildingType.DUMPSTER, true, true);
        RunUntil(() => World.Scenes.Find<DumpsterBuildingMenu>() is { dumpsters: [{ thisIndex: 0 }, ..] });
        RunSeconds(1.5f);
    }

    /// <summary>Opens a bin of the dumpster, and closes the pages that show its contents.</summary>
    void OpenBin(int binIndex)
    {
        RunUntil(() => DumpsterMenu.CanChooseBin && DumpsterMenu.dumpsters[binIndex].Object.Get<Button>()!.CanBeTapped);
        var digs = DumpsterRecord.GetCurrentAttempts();
        Press(DumpsterMenu.dumpsters[binIndex]);
        RunUntil(() => DumpsterRecord.GetCurrentAttempts() == digs + 1);
        Assert.False(DumpsterMenu.CanChooseBin);
        CloseRewardsUntil(() => DumpsterMenu.CanChooseBin || DumpsterMenu.hcCostButton.Object.IsActiveSelf || DumpsterMenu.waitForNextContent.hasEntered);
        RunSeconds(1);
    }

    /// <summary>Steps the game until the condition is true, and taps on the rewards that appear.</summary>
    void CloseRewardsUntil(Func<bool> isDone) => RunUntil(() =>
    {
        if (World.Scenes.FindObject("gains") is { IsActiveInHierarchy: true } gains && gains.GetInBranch<ButtonUI>() is { } next)
            Press(next);
        return isDone();
    });

    [Fact]
    public void Dumpster_closes_for_the_day_after_one_free_and_three_paid_bins()
    {
        StartInCity();
        EnterDumpster();
        OpenBin(2);
        Assert.True(DumpsterMenu.dumpsters[2].isCollected);
        var gems = Player.playerWallet.Gems;
        for (var dig = 2; dig <= 4; dig++)
        {
            Press(DumpsterMenu.hcCostButton);
            OpenBin(dig + 1);
        }

        Assert.True(DumpsterMenu.waitForNextContent.hasEntered);
        Assert.Equal(gems - 18, Player.playerWallet.Gems);
        AssertSameCurrenciesOnServer();

        GoBack();
        RunUntil(static () => IsCityIdle);
        EnterDumpster();
        Assert.True(DumpsterMenu.waitForNextContent.hasEntered);
        Assert.Equal(4, DumpsterMenu.dumpsters.Count(static bin => bin.isCollected));
    }

    [Fact]
    public void Player_receives_the_bin_contents_when_leaving_before_the_lid_opens()
    {
        StartInCity();
        EnterDumpster();
        RunUntil(() => DumpsterMenu.CanChooseBin);
        Press(DumpsterMenu.dumpsters[0]);
        RunUntil(static () => DumpsterRecord.GetCurrentAttempts() == 2);
        RunSteps(10);
        GoBack();
        var server = ServerPlayer;
        CloseRewardsUntil(() => IsCityIdle && Player.playerWallet.energy == server.playerWallet.energy
            && Player.playerInventory.itemsData.Count == server.playerInventory.itemsData.Count);
        Assert.Equal(server.playerInventory.itemsData.Select(static item => item.playerItemId),
            Player.playerInventory.itemsData.Select(static item => item.playerItemId));
        Assert.Equal(server.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(server.playerWallet.GetAllMaterialsAmount(), Player.playerWallet.GetAllMaterialsAmount());
    }

    [Fact]
    public void Dumpster_bins_refill_when_a_new_day_begins_during_a_visit()
    {
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        EnterDumpster();
        OpenBin(2);
        var reset = DumpsterRecord.nextDailyReset;
        Press(DumpsterMenu.adButton);
        RunUntil(() => DumpsterRecord.nextDailyReset > reset && DumpsterMenu.CanChooseBin);
        Assert.Equal(1, DumpsterRecord.GetCurrentAttempts());
        Assert.DoesNotContain(DumpsterMenu.dumpsters, static bin => bin.isCollected);

        // finishes the ad, whose bin has gone meanwhile, because it was started the day before
        WatchAd();
        OpenBin(1);
    }

    [Fact]
    public void Changing_the_language_removes_the_reward_models_above_the_dumpster_bins()
    {
        StartInCity();
        EnterDumpster();
        var partCount = BinPartCount;
        OpenBin(2);
        Assert.True(BinPartCount > partCount);
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal(partCount, BinPartCount);
    }

    [Fact]
    public void Dumpster_shows_the_price_again_if_the_player_lacks_the_gems()
    {
        StartInCity();
        EnterDumpster();
        OpenBin(0);
        Press(DumpsterMenu.hcCostButton);
        RunUntil(() => DumpsterMenu.CanChooseBin);
        Player.playerWallet.Gems = 1;
        Press(DumpsterMenu.dumpsters[3]);
        Assert.True(DumpsterMenu.hcCostButton.Object.IsActiveSelf);
        Assert.False(DumpsterMenu.dumpsters[3].isCollected);
        Assert.Equal(2, DumpsterRecord.GetCurrentAttempts());
    }

    [Fact]
    public void Dumpster_bin_earned_by_an_ad_remains_available_after_leaving()
    {
        StartInCity();
        EnterDumpster();
        OpenBin(0);
        Press(DumpsterMenu.adButton);
        WatchAd();
        RunUntil(() => DumpsterMenu.CanChooseBin);
        GoBack();
        RunUntil(static () => IsCityIdle);
        EnterDumpster();
        OpenBin(3);
        Assert.True(DumpsterMenu.hcCostButton.Object.IsActiveSelf);
        AssertAdCounted(DumpsterBuildingMenu.AD_LOCATION);
    }
}
