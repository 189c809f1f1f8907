using Tests.Game.City;
using Vantor.Theatre;

namespace Tests.Game.League;

/// <summary>Tests the popup about a new level. A new player reaches the second level by repairing the first buildings.</summary>
public sealed class LevelUpJourneyTests : CityGameTest
{
    LevelUpFX LevelUpPage => World.Scenes.Find<LevelUpFX>()!;

    void RepairBuilding(BuildingType type)
    {
        var shop = City.GetBuildingViewByType(type)!;
        Tap(shop);
        WaitForPage(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);
        Tap(shop);
        WaitForPage(CityPages.ConstructionTimer);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(() => shop.GetBuildingStatus() == BuildingStatus.NORMAL);
    }

    void WaitForLevelUpPage()
    {
        RunUntilPopupOpens(LevelUpController.IN_LEVEL_UP_PAGE);
        StepWorld(60);
    }

    [Fact]
    public void Uncollected_level_rewards_are_offered_after_a_restart_and_paid_once()
    {
        StartInCity();
        RepairBuilding(BuildingType.PAWNSHOP);
        RunUntil(static () => IsCityIdle);
        RepairBuilding(BuildingType.CLEANING);
        WaitForLevelUpPage();
        var coins = Player.playerWallet.Coins;

        HelperCore.ResetGame();
        RunUntilCityLoaded();
        RunUntil(static () => City.isCityLoaded);
        WaitForLevelUpPage();
        Assert.Equal(2, Player.playerStatus.level);
        Assert.Equal(coins, Player.playerWallet.Coins);
        Assert.Equal(4, LevelUpPage.uIListHolderComponent.GetList().Count(static element => element.Get<RewardValueCell>() is not null));

        for (var position = new Vector2(10); position.X < World.Ui.ScreenSizeInPixels.X; position.X += 20)
            foreach (var height in (float[])[position.Y, World.Ui.ScreenSizeInPixels.Y - position.Y, World.Ui.ScreenSizeInPixels.Y - 50])
                Assert.NotNull(World.Ui.Input.FindElementAt(position with { Y = height })?.GetInParents<LevelUpFX>());
        Send(new TriggerClosePopup(closeAllPopups: true));
        WaitForLevelUpPage();

        GoBack();
        Assert.Equal(LevelUpController.IN_LEVEL_UP_PAGE, Pages.GetCurrentPopup());

        // reports the new level again while the popup is open; its rewards must be collected only once
        Send(new TriggerLevelUpFeedback(GameData.Get<RuntimeLevelUpScriptable>().Data.GetLevelUpData()!));
        var cards = LevelUpPage.uIListHolderComponent.GetList().Select(static element => MathF.Round(element.Position.X)).ToArray();

        // presses the button for the first time, which must only end the animation
        Press(LevelUpPage.claimButton);
        Assert.All([.. LevelUpPage.uIListHolderComponent.GetList(), .. LevelUpPage.buildingsHolder.GetList(), .. LevelUpPage.upgradesHolder.GetList()],
            static (SceneObject element) => Assert.True(element.IsActiveSelf));
        StepWorld(30);
        Assert.Equal(LevelUpController.IN_LEVEL_UP_PAGE, Pages.GetCurrentPopup());
        Assert.Equal(coins, Player.playerWallet.Coins);
        for (var tap = 0; tap < 3; tap++)
            Press(LevelUpPage.claimButton);

        // waits until the rewards fly to the top bar; each must start from its own card
        RunUntil(() => World.Scenes.FindAll<ParticlesBurstAndFollow>().Count == cards.Length);
        Assert.Equal(cards, World.Scenes.FindAll<ParticlesBurstAndFollow>().Select(static burst => MathF.Round(burst.Object.Position.X)).Order());
        RunUntil(static () => !Pages.HasPopupOpen);
        var reward = GameData.Get<SettingsPlayerLevelScriptable>().Data.GetRewards(2)
            .Single(static reward => reward.rewardSubType == CurrencyType.SC).value;
        Assert.Equal(coins + reward, Player.playerWallet.Coins);
        RunSeconds(2);
        Assert.Equal("", Pages.GetCurrentPopup());
    }

    /// <summary>Restarts the game with uncollected rewards for these levels, and waits until the popup about them has opened.</summary>
    void ShowLevelUp(params int[] levels)
    {
        var state = ServerPlayer;
        state.playerStatus.level = levels[^1];
        state.owedLevels.levels = [.. levels];
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntil(static () => !City.isCityLoaded);
        RunUntilCityLoaded();
        WaitForLevelUpPage();
        RunSeconds(5);
    }

    /// <summary>Collects the rewards of these levels. Checks that the player gets them this number of times, because an ad can double them.</summary>
    void AssertRewardsCollected(int multiplier, int[] levels, Action collectRewards)
    {
        var coins = Player.playerWallet.Coins + multiplier * levels.SelectMany(GameData.Get<SettingsPlayerLevelScriptable>().Data.GetRewards)
            .Where(static reward => reward.rewardSubType == CurrencyType.SC).Sum(static reward => reward.value);
        collectRewards();
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal(coins, Player.playerWallet.Coins);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Only_a_completed_ad_doubles_the_level_rewards()
    {
        StartInCity();
        ShowLevelUp(2, 3);
        Assert.False(LevelUpPage.adButton.Object.IsActiveSelf);
        AssertRewardsCollected(1, [2, 3], () => Press(LevelUpPage.claimButton));

        ShowLevelUp(10);

        // starts the ad that doubles the rewards and closes it early; the player must still be able to collect
        Press(LevelUpPage.adButton);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is not null);
        RunSeconds(1.5f);
        GoBack();
        Press(World.Scenes.Find<FakeMediationCanvas>()!.leavePopup.Object.GetAllInBranch<ButtonUI>()
            .First(static button => button.Object.Name == "leave").button);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
        RunSeconds(1);
        Assert.Equal([10], ServerPlayer.owedLevels.levels);
        AssertRewardsCollected(1, [10], () => Press(LevelUpPage.claimButton));

        ShowLevelUp(11, 12);
        AssertRewardsCollected(2, [11, 12], () =>
        {
            for (var tap = 0; tap < 3; tap++)
                Press(LevelUpPage.adButton);
            WatchAd();
        });

        ShowLevelUp(13);
        Assert.False(LevelUpPage.adButton.Object.IsActiveSelf);
        Assert.Equal(World.Ui.ScreenSizeInPixels.X / 2, LevelUpPage.claimButton.Rect.WorldBounds.Centre.X);
        AssertRewardsCollected(1, [13], () => Press(LevelUpPage.claimButton));
    }

    [Fact]
    public void Level_up_by_several_levels_lists_each_reward_and_building_once()
    {
        StartInCity();
        var levels = GameData.Get<SettingsPlayerLevelScriptable>().Data;
        var rewards = new[] { 3, 4 }.SelectMany(levels.GetRewards).ToList();
        var levelUp = new RuntimeLevelUpData();
        levelUp.SetLevelUp(new(4, 2, rewards));

        var gains = levelUp.GetLevelUpData()!.rewardsData;
        Assert.Equal(gains.Select(static reward => reward.rewardSubType).Distinct(), gains.Select(static reward => reward.rewardSubType));
        Assert.Equal(rewards.Where(static reward => reward.rewardSubType == CurrencyType.SC).Sum(static reward => reward.value),
            gains.Single(static reward => reward.rewardSubType == CurrencyType.SC).value);
        var buildings = levelUp.GetUnlockedBuildings().Concat(levelUp.GetUpgradeBuildings()).Select(static item => item.name).ToArray();
        Assert.Contains(buildings, static name => name == "Repair Shop");
        Assert.Equal(buildings.Distinct(), buildings);
    }
}
