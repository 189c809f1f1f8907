using Tests.Game.City;
using Vantor.Theatre;

namespace Tests.Game.League;

/// <summary>Tests the popup about a new level. A new player reaches the second level by repairing the first buildings.</summary>
public sealed class LevelUpJourneyTests : CityGameTest
{
    LevelUpFX LevelUpPage => World.Scenes.Find<LevelUpFX>()!;

    /// <summary>Pays for a building's repair, and then for its immediate completion.</summary>
    void RepairBuilding(BuildingType type)
    {
        var building = City.GetBuildingViewByType(type)!;
        Tap(building);
        WaitForPage(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);

        Tap(building);
        WaitForPage(CityPages.ConstructionTimer);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(() => building.GetBuildingStatus() == BuildingStatus.NORMAL);
    }

    /// <summary>Repairs two buildings, which brings the player to level 2, and waits until the page about this level has opened.</summary>
    void ReachSecondLevel()
    {
        RepairBuilding(BuildingType.PAWNSHOP);
        RunUntil(static () => IsCityIdle);
        RepairBuilding(BuildingType.CLEANING);
        WaitForLevelUpPage();
    }

    void WaitForLevelUpPage()
    {
        RunUntilPopupOpens(LevelUpController.IN_LEVEL_UP_PAGE);
        RunSeconds(1);
    }

    /// <summary>Returns how many coins the player gets for reaching these levels.</summary>
    static int GetCoinReward(params int[] levels)
    {
        var rewards = levels.SelectMany(GameData.Get<SettingsPlayerLevelScriptable>().Data.GetRewards);
        return rewards.Where(static reward => reward.rewardSubType == CurrencyType.SC).Sum(static reward => reward.value);
    }

    [Fact]
    public void Uncollected_level_rewards_are_offered_after_a_restart_and_paid_once()
    {
        StartInCity();
        ReachSecondLevel();
        var coinsBefore = Player.playerWallet.Coins;

        // the player hasn't collected the rewards, so the page must open again after a restart
        HelperCore.ResetGame();
        RunUntilCityLoaded();
        RunUntil(static () => City.isCityLoaded);
        WaitForLevelUpPage();
        Assert.Equal(2, Player.playerStatus.level);
        Assert.Equal(coinsBefore, Player.playerWallet.Coins);
        Assert.Equal(4, LevelUpPage.uIListHolderComponent.GetList().Count(static element => element.Get<RewardValueCell>() is not null));
        AssertPageCoversScreenEdges();
        CheckPageCannotBeClosed();

        // the game reports the new level a second time. Nevertheless, the rewards must be collected only once
        Send(new TriggerLevelUpFeedback(GameData.Get<RuntimeLevelUpScriptable>().Data.GetLevelUpData()!));

        // the first tap must only end the animation that shows the rewards and buildings one after the other
        var rewardPositions = LevelUpPage.uIListHolderComponent.GetList().Select(static cell => MathF.Round(cell.Position.X)).ToArray();
        Press(LevelUpPage.claimButton);
        Assert.All(GetAllCells(), static cell => Assert.True(cell.IsActiveSelf));
        RunSeconds(0.5f);
        AssertLevelUpPageIsOpen();
        Assert.Equal(coinsBefore, Player.playerWallet.Coins);

        // the second tap must collect the rewards of level 2, and the others must do nothing
        for (var tap = 0; tap < 3; tap++)
            Press(LevelUpPage.claimButton);
        AssertRewardsFlyFrom(rewardPositions);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal(coinsBefore + GetCoinReward(2), Player.playerWallet.Coins);

        // no other popup may open afterwards
        RunSeconds(2);
        Assert.Equal("", Pages.GetCurrentPopup());
    }

    void CheckPageCannotBeClosed()
    {
        // the page must open again when something else has closed all popups
        Send(new TriggerClosePopup(closeAllPopups: true));
        WaitForLevelUpPage();

        // the back key must not close the page
        GoBack();
        AssertLevelUpPageIsOpen();
    }

    static void AssertLevelUpPageIsOpen() => Assert.Equal(LevelUpController.IN_LEVEL_UP_PAGE, Pages.GetCurrentPopup());

    /// <summary>Returns everything that the page shows: the rewards, the new buildings, and the buildings with new upgrades.</summary>
    SceneObject[] GetAllCells() =>
    [
        .. LevelUpPage.uIListHolderComponent.GetList(),
        .. LevelUpPage.buildingsHolder.GetList(),
        .. LevelUpPage.upgradesHolder.GetList(),
    ];

    /// <summary>Waits until the collected rewards fly to the top bar. Each must start where the page has shown it.</summary>
    /// <param name="rewardPositions">The horizontal positions of the rewards on the page, from left to right.</param>
    void AssertRewardsFlyFrom(float[] rewardPositions)
    {
        RunUntil(() => World.Scenes.FindAll<ParticlesBurstAndFollow>().Count == rewardPositions.Length);
        var startPositions = World.Scenes.FindAll<ParticlesBurstAndFollow>().Select(static burst => MathF.Round(burst.Object.Position.X));
        Assert.Equal(rewardPositions, startPositions.Order());
    }

    /// <summary>Checks that the level-up page catches all taps near the lower and the upper edge of the screen.</summary>
    void AssertPageCoversScreenEdges()
    {
        var screenSize = World.Ui.ScreenSizeInPixels;
        float[] testedHeights = [10, screenSize.Y - 10, screenSize.Y - 50];
        for (var x = 10f; x < screenSize.X; x += 20)
            foreach (var height in testedHeights)
                Assert.NotNull(World.Ui.Input.FindElementAt(new(x, height))?.GetInParents<LevelUpFX>());
    }

    /// <summary>Restarts the game with uncollected rewards for these levels, and waits until the popup about them has opened.</summary>
    /// <param name="levels">The levels in ascending order. The player is at the last of them.</param>
    void ShowLevelUp(params int[] levels)
    {
        var serverPlayer = ServerPlayer;
        serverPlayer.playerStatus.level = levels[^1];
        serverPlayer.owedLevels.levels = [.. levels];
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(serverPlayer)));

        // waits until the old city is closed, and then for the new one
        ReopenGame();
        RunUntil(static () => !City.isCityLoaded);
        RunUntilCityLoaded();
        WaitForLevelUpPage();
        RunSeconds(5);
    }

    void CollectWithoutAd() => Press(LevelUpPage.claimButton);

    /// <summary>Taps the button with the ad three times, and watches the ad to its end.</summary>
    void CollectWithAd()
    {
        for (var tap = 0; tap < 3; tap++)
            Press(LevelUpPage.adButton);
        WatchAd();
    }

    /// <summary>Starts the ad that doubles the rewards, and closes it before its end.</summary>
    void StartAndLeaveAd()
    {
        Press(LevelUpPage.adButton);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is not null);
        RunSeconds(1.5f);

        // the game asks whether the player really wants to leave the ad
        GoBack();
        var leaveButton = World.Scenes.Find<FakeMediationCanvas>()!.leavePopup.Object.GetAllInBranch<ButtonUI>()
            .First(static button => button.Object.Name == "leave");
        Press(leaveButton.button);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
        RunSeconds(1);
    }

    /// <summary>Collects the rewards for the new levels, and checks that the player gets this number of coins.</summary>
    void AssertCoinsCollected(int expectedCoins, Action collectRewards)
    {
        var coinsBefore = Player.playerWallet.Coins;
        collectRewards();
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal(coinsBefore + expectedCoins, Player.playerWallet.Coins);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Only_a_completed_ad_doubles_the_level_rewards()
    {
        StartInCity();

        // there is no ad for the first levels
        ShowLevelUp(2, 3);
        Assert.False(LevelUpPage.adButton.Object.IsActiveSelf);
        AssertCoinsCollected(GetCoinReward(2, 3), CollectWithoutAd);

        // if the player leaves the ad early, the server must still owe the rewards, and pay them once
        ShowLevelUp(10);
        StartAndLeaveAd();
        Assert.Equal([10], ServerPlayer.owedLevels.levels);
        AssertCoinsCollected(GetCoinReward(10), CollectWithoutAd);

        // if the player watches the ad to its end, the rewards must be paid twice
        ShowLevelUp(11, 12);
        AssertCoinsCollected(2 * GetCoinReward(11, 12), CollectWithAd);

        // there is no ad for level 13, so the other button must be in the middle
        ShowLevelUp(13);
        Assert.False(LevelUpPage.adButton.Object.IsActiveSelf);
        Assert.Equal(World.Ui.ScreenSizeInPixels.X / 2, LevelUpPage.claimButton.Rect.WorldBounds.Centre.X);
        AssertCoinsCollected(GetCoinReward(13), CollectWithoutAd);
    }

    [Fact]
    public void Level_up_by_several_levels_lists_each_reward_and_building_once()
    {
        StartInCity();

        // the player reaches levels 3 and 4 at once
        var settings = GameData.Get<SettingsPlayerLevelScriptable>().Data;
        var levelUp = new RuntimeLevelUpData();
        levelUp.SetLevelUp(new(newLevel: 4, oldLevel: 2, [.. settings.GetRewards(3), .. settings.GetRewards(4)]));

        // there must be one reward for each currency, which is the sum for both levels
        var shownRewards = levelUp.GetLevelUpData()!.rewardsData;
        var shownCurrencies = shownRewards.Select(static reward => reward.rewardSubType).ToArray();
        Assert.Equal(shownCurrencies.Distinct(), shownCurrencies);
        Assert.Equal(GetCoinReward(3, 4), shownRewards.Single(static reward => reward.rewardSubType == CurrencyType.SC).value);

        // the page has a list of new buildings and a list of possible upgrades; no building may be listed twice
        var shownBuildings = levelUp.GetUnlockedBuildings().Concat(levelUp.GetUpgradeBuildings());
        var buildingNames = shownBuildings.Select(static building => building.name).ToArray();
        Assert.Contains("Repair Shop", buildingNames);
        Assert.Equal(buildingNames.Distinct(), buildingNames);
    }
}
