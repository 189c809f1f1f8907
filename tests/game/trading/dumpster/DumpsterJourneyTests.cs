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

    /// <summary>True when the player can choose another bin or pay for it, or when no more can be opened today.</summary>
    bool HasSeenRewards => DumpsterMenu.CanChooseBin || DumpsterMenu.hcCostButton.Object.IsActiveSelf || DumpsterMenu.waitForNextContent.hasEntered;

    void EnterDumpster()
    {
        EnterBuilding(BuildingType.DUMPSTER);

        // the bins get their indices when the page has loaded
        RunUntil(() => World.Scenes.Find<DumpsterBuildingMenu>() is { dumpsters: [{ thisIndex: 0 }, ..] });
        RunSeconds(1.5f);
    }

    /// <summary>Opens a bin of the dumpster, and closes the pages that show its contents.</summary>
    void OpenBin(int binIndex)
    {
        RunUntil(() => DumpsterMenu.CanChooseBin && DumpsterMenu.dumpsters[binIndex].Object.Get<Button>()!.CanBeTapped);
        var binNumber = NextBinNumber;
        Press(DumpsterMenu.dumpsters[binIndex]);
        RunUntil(() => NextBinNumber == binNumber + 1);
        Assert.False(DumpsterMenu.CanChooseBin);

        // closes the pages with the rewards
        CloseRewardsUntil(() => HasSeenRewards);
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
        OpenBin(2);
        Assert.True(DumpsterMenu.dumpsters[2].isCollected);

        // pays gems for three more bins
        var gems = Player.playerWallet.Gems;
        foreach (var binIndex in (int[])[3, 4, 5])
        {
            Press(DumpsterMenu.hcCostButton);
            OpenBin(binIndex);
        }

        // all three bins together cost 18 gems
        Assert.True(DumpsterMenu.waitForNextContent.hasEntered);
        Assert.Equal(gems - 18, Player.playerWallet.Gems);
        AssertSameCurrenciesOnServer();

        // the dumpster must still be closed when the player returns
        GoBackToCity();
        EnterDumpster();
        Assert.True(DumpsterMenu.waitForNextContent.hasEntered);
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

        // the game must show everything that the player has according to the server
        var serverPlayer = ServerPlayer;
        CloseRewardsUntil(() => IsCityIdle && Player.playerWallet.energy == serverPlayer.playerWallet.energy
            && Player.playerInventory.itemsData.Count == serverPlayer.playerInventory.itemsData.Count);
        var itemIdsOnServer = serverPlayer.playerInventory.itemsData.Select(static item => item.playerItemId);
        var itemIdsInGame = Player.playerInventory.itemsData.Select(static item => item.playerItemId);
        Assert.Equal(itemIdsOnServer, itemIdsInGame);
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(serverPlayer.playerWallet.GetAllMaterialsAmount(), Player.playerWallet.GetAllMaterialsAmount());
    }

    [Fact]
    public void Dumpster_bins_refill_when_a_new_day_begins_during_a_visit()
    {
        // one minute before the dumpster's new day
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        EnterDumpster();
        OpenBin(2);

        // the new day begins while the player watches an ad for another bin
        var newDayTime = DumpsterRecord.nextDailyReset;
        Press(DumpsterMenu.adButton);
        RunUntil(() => DumpsterRecord.nextDailyReset > newDayTime && DumpsterMenu.CanChooseBin);
        Assert.Equal(1, NextBinNumber);
        Assert.DoesNotContain(DumpsterMenu.dumpsters, static bin => bin.isCollected);

        // finishes the ad, which no longer counts. The player can still open the free bin of the new day
        WatchAd();
        OpenBin(1);
    }

    [Fact]
    public void Changing_the_language_removes_the_reward_models_above_the_dumpster_bins()
    {
        StartInCity();
        EnterDumpster();
        var countWithoutReward = ObjectCountInBins;

        // opens a bin, above which its reward must appear
        OpenBin(2);
        Assert.True(ObjectCountInBins > countWithoutReward);

        // the new language must remove the reward
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal(countWithoutReward, ObjectCountInBins);
    }

    [Fact]
    public void Dumpster_shows_the_price_again_if_the_player_lacks_the_gems()
    {
        StartInCity();
        EnterDumpster();
        OpenBin(0);

        // the player loses the gems between the choice of the price and that of the bin
        Press(DumpsterMenu.hcCostButton);
        RunUntil(() => DumpsterMenu.CanChooseBin);
        Player.playerWallet.Gems = 1;
        Press(DumpsterMenu.dumpsters[3]);
        Assert.True(DumpsterMenu.hcCostButton.Object.IsActiveSelf);
        Assert.False(DumpsterMenu.dumpsters[3].isCollected);

        // only the free bin has been opened, so the second one is still the next
        Assert.Equal(2, NextBinNumber);
    }

    [Fact]
    public void Dumpster_bin_earned_by_an_ad_remains_available_after_leaving()
    {
        StartInCity();
        EnterDumpster();

        // opens the free bin, and watches an ad for another one
        OpenBin(0);
        Press(DumpsterMenu.adButton);
        WatchAd();
        RunUntil(() => DumpsterMenu.CanChooseBin);

        // leaves without opening the bin. It needs no second ad, but the next bin has a price again
        GoBackToCity();
        EnterDumpster();
        OpenBin(3);
        Assert.True(DumpsterMenu.hcCostButton.Object.IsActiveSelf);
        AssertAdCounted(DumpsterBuildingMenu.AD_LOCATION);
    }
}
