using Tests.Game.City;

namespace Tests.Game.Trading;

public sealed class DumpsterJourneyTests() : CityGameTest(SampleProgress.Full)
{
    DumpsterBuildingMenu Yard => World.Scenes.Find<DumpsterBuildingMenu>()!;

    static PlayerDumpster Bins => DataContainers.Get<RuntimeDumpsterScriptable>().Data;

    void Enter()
    {
        HelperCity.GoDirectlyTo(BuildingType.DUMPSTER, true, true);
        RunUntil(() => World.Scenes.Find<DumpsterBuildingMenu>() is { dumpsters: [{ thisIndex: 0 }, ..] });
        RunSteps(90);
    }

    /// <summary>Opens a bin of the dumpster, and closes the pages that show its contents.</summary>
    void Dig(int binIndex)
    {
        RunUntil(() => Yard.CanChoose && Yard.dumpsters[binIndex].Object.Get<Button>()!.CanBeTapped);
        var digs = Bins.GetCurrentAttempts();
        Press(Yard.dumpsters[binIndex]);
        RunUntil(() => Bins.GetCurrentAttempts() == digs + 1);
        Assert.False(Yard.CanChoose);
        LookAtGainsUntil(() => Yard.CanChoose || Yard.hcCostButton.Object.ActiveSelf || Yard.waitForNextContent.hasEntered);
        RunSteps(60);
    }

    /// <summary>Steps the game until the condition is true, and taps on the rewards that appear.</summary>
    void LookAtGainsUntil(Func<bool> isDone) => RunUntil(() =>
    {
        if (World.Scenes.FindObject("gains") is { ActiveInHierarchy: true } gains && gains.GetInBranch<ButtonUI>() is { } next)
            Press(next);
        return isDone();
    });

    [Fact]
    public void A_free_dig_then_three_for_gems_and_the_yard_sleeps_until_tomorrow()
    {
        StartInCity();
        Enter();
        Dig(2);
        Assert.True(Yard.dumpsters[2].isCollected);
        var gems = Player.playerWallet.hc;
        for (var dig = 2; dig <= 4; dig++)
        {
            Press(Yard.hcCostButton);
            Dig(dig + 1);
        }
        Assert.True(Yard.waitForNextContent.hasEntered);
        Assert.Equal(gems - 18, Player.playerWallet.hc);
        AssertSameCurrenciesOnServer();

        GoBack();
        RunUntil(static () => IsCityFree);
        Enter();
        Assert.True(Yard.waitForNextContent.hasEntered);
        Assert.Equal(4, Yard.dumpsters.Count(static bin => bin.isCollected));
    }

    [Fact]
    public void Who_leaves_before_the_lid_is_up_has_what_was_in_the_bin()
    {
        StartInCity();
        Enter();
        RunUntil(() => Yard.CanChoose);
        Press(Yard.dumpsters[0]);
        RunUntil(static () => Bins.GetCurrentAttempts() == 2);
        RunSteps(10);
        GoBack();
        var server = ServerPlayer;
        LookAtGainsUntil(() => IsCityFree && Player.playerWallet.energy == server.playerWallet.energy
            && Player.playerInventory.itemsData.Count == server.playerInventory.itemsData.Count);
        Assert.Equal(server.playerInventory.itemsData.Select(static item => item.playerItemId),
            Player.playerInventory.itemsData.Select(static item => item.playerItemId));
        Assert.Equal((server.playerWallet.sc, server.playerWallet.GetAllMaterialsAmount()),
            (Player.playerWallet.sc, Player.playerWallet.GetAllMaterialsAmount()));
    }

    [Fact]
    public void The_bins_are_full_again_when_a_day_begins_while_the_player_is_there()
    {
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        Enter();
        Dig(2);
        var reset = Bins.nextDailyReset;
        Press(Yard.adButton);
        RunUntil(() => Bins.nextDailyReset > reset && Yard.CanChoose);
        Assert.Equal(1, Bins.GetCurrentAttempts());
        Assert.DoesNotContain(Yard.dumpsters, static bin => bin.isCollected);
        // finishes the ad, whose bin has gone meanwhile, because it was started the day before
        WatchAd();
        Dig(1);
    }

    [Fact]
    public void Who_spends_his_gems_before_he_chooses_a_bin_sees_the_price_again()
    {
        StartInCity();
        Enter();
        Dig(0);
        Press(Yard.hcCostButton);
        RunUntil(() => Yard.CanChoose);
        Player.playerWallet.hc = 1;
        Press(Yard.dumpsters[3]);
        Assert.Equal((true, false, 2), (Yard.hcCostButton.Object.ActiveSelf, Yard.dumpsters[3].isCollected, Bins.GetCurrentAttempts()));
    }
}
