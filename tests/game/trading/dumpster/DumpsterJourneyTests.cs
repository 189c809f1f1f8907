using Tests.Game.City;

namespace Tests.Game.Trading;

public sealed class DumpsterJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    DumpsterBuildingMenu DumpsterMenu => World.Scenes.Find<DumpsterBuildingMenu>()!;

    static PlayerDumpster DumpsterRecord => GameData.Get<RuntimeDumpsterScriptable>().Data;

    /// <summary>The number of the bin that the player can open next today, starting at 1.</summary>
    static int NextBinNumber => DumpsterRecord.GetCurrentAttempts();

    /// <summary>The number of objects in all bins. A reward above a bin adds one.</summary>
    int ObjectCountInBins => World.Scenes.FindAll<DumpsterBin>().Sum(static bin => bin.Object.Children.Count);

    /// <summary>True when the dumpster offers the next bin for gems.</summary>
    bool IsPriceShown => DumpsterMenu.hcCostButton.Object.IsActiveSelf;

    /// <summary>True when the player can't open another bin today.</summary>
    bool IsClosedForToday => DumpsterMenu.waitForNextContent.hasEntered;

    void EnterDumpster()
    {
        EnterBuilding(BuildingType.DUMPSTER);

        // the bins get their indices when the page has loaded
        RunUntil(() => World.Scenes.Find<DumpsterBuildingMenu>() is { dumpsters: [{ thisIndex: 0 }, ..] });
        RunSeconds(1.5f);
    }

    /// <summary>Opens a bin of the dumpster, and closes the pages that show its contents.</summary>
    /// <param name="binIndex">The bin's position in the row. The player can choose any bin; the first one of each day is free.</param>
    void OpenBin(int binIndex)
    {
        RunUntil(() => DumpsterMenu.CanChooseBin && DumpsterMenu.dumpsters[binIndex].Object.Get<Button>()!.CanBeTapped);

        // the bins must no longer be moving
        Assert.All(DumpsterMenu.room.bins, static bin => Assert.Equal(bin.TargetPosition.X, bin.Object.LocalPosition.X, tolerance: 0.01f));

        var binNumber = NextBinNumber;
        Press(DumpsterMenu.dumpsters[binIndex]);
        RunUntil(() => NextBinNumber == binNumber + 1);
        Assert.False(DumpsterMenu.CanChooseBin);

        // closes the pages with the rewards, after which the dumpster shows what the player can do next
        CloseRewardsUntil(() => DumpsterMenu.CanChooseBin || IsPriceShown || IsClosedForToday);
        RunSeconds(1);
    }

    /// <summary>Steps the game until the condition is true, and taps on the rewards that appear.</summary>
    void CloseRewardsUntil(Func<bool> isDone) => RunUntil(() =>
    {
        var rewardsPage = World.Scenes.FindObject("gains");
        if (rewardsPage is { IsActiveInHierarchy: true } && rewardsPage.GetInBranch<ButtonUI>() is { } nextButton)
            Press(nextButton);
        return isDone();
    });

    [Fact]
    public void Dumpster_closes_for_the_day_after_one_free_and_three_paid_bins()
    {
        StartInCity();
        EnterDumpster();

        // the first bin of the day is free
        OpenBin(binIndex: 2);
        Assert.True(DumpsterMenu.dumpsters[2].isCollected);

        // pays gems for three more bins
        var gems = Player.playerWallet.Gems;
        foreach (var binIndex in (int[])[3, 4, 5])
        {
            Press(DumpsterMenu.hcCostButton);
            OpenBin(binIndex);
        }

        // now no bin is left for today
        Assert.True(IsClosedForToday);
        const int priceOfThreeBins = 3 + 5 + 10;
        Assert.Equal(gems - priceOfThreeBins, Player.playerWallet.Gems);
        AssertSameCurrenciesOnServer();

        // the dumpster must still be closed when the player returns
        GoBackToCity();
        EnterDumpster();
        Assert.True(IsClosedForToday);
        Assert.Equal(4, DumpsterMenu.dumpsters.Count(static bin => bin.isCollected));
    }

    [Fact]
    public void Player_receives_the_bin_contents_when_leaving_before_the_lid_opens()
    {
        StartInCity();
        EnterDumpster();

        // opens the first bin of the day, and leaves as soon as the server has sent its contents
        RunUntil(() => DumpsterMenu.CanChooseBin);
        Press(DumpsterMenu.dumpsters[0]);
        RunUntil(static () => NextBinNumber == 2);
        RunSteps(10);
        GoBack();

        // the server has already given the contents to the player. The game must still show them, and add them, too
        var serverPlayer = ServerPlayer;
        CloseRewardsUntil(() => IsCityIdle && HasReceivedEnergyAndItems());

        // the player must now own the same things in the game as on the server
        var itemIdsOnServer = serverPlayer.playerInventory.itemsData.Select(static item => item.playerItemId);
        var itemIdsInGame = Player.playerInventory.itemsData.Select(static item => item.playerItemId);
        Assert.Equal(itemIdsOnServer, itemIdsInGame);
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(serverPlayer.playerWallet.GetAllMaterialsAmount(), Player.playerWallet.GetAllMaterialsAmount());

        bool HasReceivedEnergyAndItems() => Player.playerWallet.energy == serverPlayer.playerWallet.energy
            && Player.playerInventory.itemsData.Count == serverPlayer.playerInventory.itemsData.Count;
    }

    [Fact]
    public void Dumpster_bins_refill_when_a_new_day_begins_during_a_visit()
    {
        // opens the first bin of a day, which is free, one minute before the next day begins
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        EnterDumpster();
        OpenBin(binIndex: 2);

        // the new day begins while the player watches an ad for another bin
        var newDayTime = DumpsterRecord.nextDailyReset;
        Press(DumpsterMenu.adButton);
        RunUntil(() => DumpsterRecord.nextDailyReset > newDayTime && DumpsterMenu.CanChooseBin);

        // all bins must be full again
        Assert.DoesNotContain(DumpsterMenu.dumpsters, static bin => bin.isCollected);
        Assert.Equal(1, NextBinNumber);

        // finishes the ad, which no longer counts. The player must be able to open the first bin of the new day for free
        WatchAd();
        OpenBin(binIndex: 1);
    }

    [Fact]
    public void Changing_the_language_removes_the_reward_models_above_the_dumpster_bins()
    {
        StartInCity();
        EnterDumpster();
        var countWithoutReward = ObjectCountInBins;

        // opens a bin, above which its reward must appear
        OpenBin(binIndex: 2);
        Assert.True(ObjectCountInBins > countWithoutReward);

        // the new language must remove the reward
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal(countWithoutReward, ObjectCountInBins);
    }

    [Fact]
    public void Dumpster_shows_the_price_again_if_the_player_lacks_the_gems()
    {
        // opens the free bin, and agrees to pay gems for a second one. The gems are taken only when the player taps a bin
        StartInCity();
        EnterDumpster();
        OpenBin(binIndex: 0);
        Press(DumpsterMenu.hcCostButton);
        RunUntil(() => DumpsterMenu.CanChooseBin);

        // one gem isn't enough, so the bin must stay closed, and the price must appear again. The wallet no longer contains the price
        const int priceOfSecondBin = 3;
        Player.playerWallet.Gems = 1 - priceOfSecondBin;
        var secondBin = DumpsterMenu.dumpsters[3];
        Press(secondBin);
        Assert.True(IsPriceShown);
        Assert.False(secondBin.isCollected);
        Assert.Equal(2, NextBinNumber);
        Assert.Equal(1, Player.playerWallet.Gems);
    }

    [Fact]
    public void Dumpster_bin_earned_by_an_ad_remains_available_after_leaving()
    {
        StartInCity();
        EnterDumpster();

        // opens the free bin, and watches an ad for another one
        OpenBin(binIndex: 0);
        Press(DumpsterMenu.adButton);
        WatchAd();
        RunUntil(() => DumpsterMenu.CanChooseBin);

        // leaves without opening the bin. It needs no second ad, but the next bin has a price again
        GoBackToCity();
        EnterDumpster();
        OpenBin(binIndex: 3);
        Assert.True(IsPriceShown);
        AssertAdCounted(DumpsterBuildingMenu.AD_LOCATION);
    }
}
