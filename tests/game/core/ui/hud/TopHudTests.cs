namespace Tests.Game.Core.Ui.Hud;

public sealed class TopHudTests : UiTest
{
    /// <summary>The player's energy refills up to this limit.</summary>
    const int EnergyLimit = 20;

    static readonly DateTime startTime = new(2026, 1, 1, 12, 0, 0);

    public TopHudTests()
    {
        GameTimeController.SetServerCurrentTime(startTime);

        // the player gets one energy point each minute
        GameData.Get<SettingsEconomyConfigScriptable>().Data = new()
        {
            secondsToWinEnergy = 60,
            energyLimitsPerLevel = [new() { level = 1, energy = EnergyLimit }],
        };

        // the experience that leads to each level
        GameData.Get<SettingsPlayerLevelScriptable>().Data = new()
        {
            tiersXpPerLevel = [new() { level = 1, xp = 0 }, new() { level = 2, xp = 100 }, new() { level = 3, xp = 200 }],
        };

        // the net worth that leads to each of its own levels
        GameData.Get<SettingsMilestoneNetworthScriptable>().Data = new()
        {
            milestoneXNetworth = [new() { level = 1, networth = 1000 }, new() { level = 2, networth = 3000 }],
        };
    }

    /// <summary>Sets the player's energy, and starts the timer for the next energy point.</summary>
    static void SetEnergy(int energy, DateTime nextEnergyTime)
    {
        GameData.Wallet.energy = energy;
        GameData.Wallet.energyTimerActive = true;
        GameData.Wallet.nextWinEnergy = nextEnergyTime;
    }

    /// <summary>Returns the text without its formatting.</summary>
    static string GetShownText(UpdatableValue value) => System.Text.RegularExpressions.Regex.Replace(value.valueText.Content, "<[^>]*>", "");

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    static RewardValueData CreateReward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };

    /// <summary>Reports that the player's coins have increased or, if the change is negative, decreased.</summary>
    static void ReportCoinChange(int change) =>
        Send(new TriggerGameUpdateUpdatableValueEvent(CreateReward(CurrencyType.SC, change), doFeedback: false));

    /// <summary>Reports that the icon of a reward has arrived at the top of the screen.</summary>
    static void ReportIconArrival(CurrencyType type, int value) => Send(new TriggerUpdateTypeRewardUpdatable(CreateReward(type, value)));

    [Fact]
    public void Balance_shows_spending_at_once_and_income_when_the_reward_icon_arrives()
    {
        GameData.Wallet.Coins = 1000;
        var display = Screen.AddBalance(CurrencyType.SC, "sc", 160);
        StepWorld();
        Assert.Equal("1,000", GetShownText(display.updatableValue));

        // icons of coins must fly to this display
        Assert.Same(display.iconPosition, GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SC].gameObject);

        // the player spends 500 coins
        GameData.Wallet.Coins = 500;
        ReportCoinChange(-500);
        Assert.Equal("500", GetShownText(display.updatableValue));

        // the player gets 400 coins, whose icon is still on its way; neither the icon of another currency nor a new item must change the coins
        GameData.Wallet.Coins = 900;
        ReportCoinChange(400);
        ReportIconArrival(CurrencyType.HC, 400);
        Send(new TriggerUpdateAllUpdatableValueEvent(isForStorageOnly: true));
        StepWorld(70);
        Assert.Equal("500", GetShownText(display.updatableValue));

        // the icon of the coins arrives
        ReportIconArrival(CurrencyType.SC, 400);
        StepWorld(70);
        Assert.Equal("900", GetShownText(display.updatableValue));

        // a page that shows changes itself can switch off the updates
        GameData.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateUpdatableFeedback = true;
        GameData.Wallet.Coins = 0;
        ReportCoinChange(-900);
        Assert.Equal("900", GetShownText(display.updatableValue));
    }

    [Fact]
    public void Energy_refills_once_per_interval_even_with_two_energy_displays()
    {
        // the player gets the first energy point after a second, and the second one a minute later
        var firstPointTime = startTime.AddSeconds(1);
        SetEnergy(18, nextEnergyTime: firstPointTime);
        UIEnergyTopHudEntry[] displays = [Screen.AddEnergy(), Screen.AddEnergy()];
        var displayWithoutTimer = Screen.AddBalance(CurrencyType.ENERGY, "energy", 160);
        RunSeconds(2.5f);
        Assert.Equal(19, GameData.Wallet.energy);
        Assert.Equal(firstPointTime.AddMinutes(1), GameData.Wallet.nextWinEnergy);
        Assert.Equal("19/20", GetShownText(displayWithoutTimer.updatableValue));
        AssertAllShow("19/20", hasTimer: true);

        // the top bar is hidden for a moment, as on some pages; the second energy point must not be lost
        Screen.SetActive(false);
        RunSeconds(0.5f);
        Screen.SetActive(true);
        RunSeconds(62);
        Assert.Equal(20, GameData.Wallet.energy);
        Assert.False(GameData.Wallet.energyTimerActive);
        AssertAllShow("20/20", hasTimer: false);

        void AssertAllShow(string expectedText, bool hasTimer) => Assert.All(displays, display =>
        {
            Assert.Equal(expectedText, GetShownText(display.updatableValue));
            Assert.Equal(hasTimer, display.energyTimerContent.IsActiveSelf);
        });
    }

    void RunSeconds(float seconds) => StepWorld((int)(seconds * GameTime.StepsPerSecond));

    [Fact]
    public void Energy_timer_runs_only_while_the_energy_is_below_its_limit()
    {
        GameData.Wallet.energy = EnergyLimit;
        UIEnergyTopHudEntry[] displays = [Screen.AddEnergy(), Screen.AddEnergy()];
        StepWorld();

        // the player uses energy, so the timer must start
        GameData.Wallet.energy = EnergyLimit - 5;
        GameData.Wallet.nextWinEnergy = startTime.AddSeconds(200);
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.True(GameData.Wallet.energyTimerActive);
        Assert.True(displays[0].energyTimerContent.IsActiveSelf);

        // the player buys energy, so there is nothing to wait for any more
        GameData.Wallet.energy = EnergyLimit + 15;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.All(displays, static display => Assert.False(display.energyTimerContent.IsActiveSelf));
    }

    [Fact]
    public void Energy_regained_while_the_computer_slept_plays_only_one_sound()
    {
        const int startEnergy = 3, minutesAsleep = 10;
        SetEnergy(startEnergy, nextEnergyTime: startTime.AddSeconds(1));
        Screen.AddEnergy();
        StepWorld();
        var soundCount = 0;
        EventManager.Instance.AddListener<TriggerAudio>(_ => soundCount++);

        // the player gets one energy point for each minute
        GameTimeController.SetServerCurrentTime(startTime.AddMinutes(minutesAsleep));
        StepWorld(20);
        Assert.Equal(startEnergy + minutesAsleep, GameData.Wallet.energy);
        Assert.Equal(1, soundCount);
    }

    [Fact]
    public void Energy_does_not_refill_if_a_reward_has_just_filled_it()
    {
        // the player would get the next energy point in a second
        var nextEnergyTime = startTime.AddSeconds(1);
        SetEnergy(EnergyLimit - 2, nextEnergyTime);
        Screen.AddEnergy();

        // before this second has passed, a reward raises the energy above its limit, so it must not rise any further
        const int energyAfterReward = EnergyLimit + 8;
        GameData.Wallet.energy = energyAfterReward;
        StepWorld(90);
        Assert.Equal(energyAfterReward, GameData.Wallet.energy);

        // the next energy point keeps its time, so the player gets it as soon as the energy is below the limit
        Assert.Equal(nextEnergyTime, GameData.Wallet.nextWinEnergy);
    }

    [Fact]
    public void Energy_does_not_refill_if_the_refill_time_is_zero()
    {
        GameData.EconomySettings.secondsToWinEnergy = 0;
        SetEnergy(18, nextEnergyTime: startTime);
        Screen.AddEnergy();
        StepWorld(10);
        Assert.Equal(18, GameData.Wallet.energy);
    }

    [Theory]
    [InlineData(1, "IN_POPUP_UPGRADE")]
    [InlineData(2, null)]
    public void Storage_display_has_an_upgrade_button_only_if_an_upgrade_exists(int level, string? expectedPopup)
    {
        string? openedPopup = null;
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => openedPopup = open.targetPopup);

        // the display shows the two items of the player, and for how many there is space
        GameData.Inventory.itemsData = [new(), new()];
        GameData.Inventory.itemsLimitCount = 20;
        var storageBuilding = AddStorageBuilding(level);
        var display = Screen.AddStorage();
        StepWorld();
        Assert.Equal("2/20", GetShownText(display.updatableValue));

        // the last level of the storage building can't be upgraded
        var canUpgrade = expectedPopup is not null;
        var hasUpgradeButton = display.Object.GetInBranch<Button>() is not null;
        Assert.Equal(canUpgrade, hasUpgradeButton);
        if (!canUpgrade)
            return;

        // the button must open the popup for the upgrade of this building
        Tap("plus");
        Assert.Equal(expectedPopup, openedPopup);
        Assert.Equal(storageBuilding, GameData.UpgradingBuilding.buildingSaveData);

        // the popup must not lead to another page when it closes
        Assert.Equal("", GameData.UpgradingBuilding.previousPageUpgrade);
    }

    /// <summary>Adds a storage building with two possible levels to the player's city.</summary>
    static BuildingSaveData AddStorageBuilding(int currentLevel)
    {
        var levels = CreateSettingsOfTwoLevels();
        var building = new BuildingSaveData { buildingType = BuildingType.DEPOSIT, settingsBuildingScriptable = levels[currentLevel - 1] };
        GameData.PlayerCity.buildingsData.Add(building);
        return building;
    }

    static SettingsBuildingScriptable[] CreateSettingsOfTwoLevels()
    {
        // each level refers to the settings of the whole building, which get their list of levels afterwards
        var buildingSettings = new SettingsBuildingPathScriptable("deposit");
        SettingsBuildingScriptable[] levels = [CreateLevel(1), CreateLevel(2)];
        buildingSettings.Data = new() { settingsBuildingScriptables = levels };
        return levels;

        SettingsBuildingScriptable CreateLevel(int level) =>
            new("deposit") { Data = new() { buildingType = BuildingType.DEPOSIT, level = level, settingsBuildingPath = buildingSettings } };
    }

    [Fact]
    public void Experience_bar_fills_up_before_it_shows_progress_in_the_new_level()
    {
        // the player has half of the 100 points that lead to level 2
        GameData.PlayerStatus.experience = 50;
        var display = Screen.AddExperience();
        StepWorld();
        Assert.Equal("1", GetShownText(display.updatableLevel));
        Assert.Equal("50/100", GetShownText(display.updatableValue));
        Assert.Equal(0.5f, display.barLevel.Progress);

        // the player reaches level 2, and already has 40 of the 200 points that lead to level 3
        const int newExperience = 40;
        GameData.PlayerStatus.level = 2;
        GameData.PlayerStatus.experience = newExperience;
        display.CheckUpdateUpdatable(doFeedback: true);

        // during the animation, the number must not count down from the 50 points of the previous level
        var highestProgress = 0f;
        for (var step = 0; step < 70; step++)
        {
            StepWorld();
            highestProgress = MathF.Max(highestProgress, display.barLevel.Progress);
            Assert.Equal("2", GetShownText(display.updatableLevel));
            var shownExperience = int.Parse(GetShownText(display.updatableValue).Split('/')[0]);
            Assert.InRange(shownExperience, 0, newExperience);
        }

        // the bar must have been full for a moment, and now show the progress towards level 3
        Assert.True(highestProgress > 0.9f);
        Assert.Equal(newExperience / 200f, display.barLevel.Progress, 3);

        // the bar must stay there if other balances change
        Send(new TriggerUpdateAllUpdatableValueEvent());
        StepWorld(10);
        Assert.Equal(newExperience / 200f, display.barLevel.Progress, 3);
    }

    [Fact]
    public void Experience_bar_becomes_empty_at_the_highest_level()
    {
        GameData.PlayerStatus.experience = 50;
        var display = Screen.AddExperience();
        StepWorld();
        Assert.Equal(0.5f, display.barLevel.Progress);

        GameData.PlayerStatus.level = 3;
        GameData.PlayerStatus.experience = 999;
        display.CheckUpdateUpdatable(doFeedback: false);
        Assert.Equal("3/3", GetShownText(display.updatableLevel));
        Assert.Equal("999", GetShownText(display.updatableValue));
        Assert.Equal(0f, display.barLevel.Progress);
    }

    [Fact]
    public void Net_worth_bar_stays_full_until_the_level_up_celebration_ends()
    {
        // the player is halfway through level 1, which reaches from a net worth of 1,000 to 3,000
        GameData.PlayerStatus.galleryNetWorth = 2000;
        GameData.PlayerStatus.levelNetworth = 1;

        // while the game still celebrates that the player has reached level 1, the bar must be full
        var celebration = GameData.Get<RuntimeNetworthLevelUpScriptable>().Data;
        celebration.SetLevelUp(new NetworthLevelUpData(newLevel: 1, oldLevel: 0));
        var display = Screen.AddNetworth();
        StepWorld(70);
        Assert.Equal("2,000", GetShownText(display.updatableValue));
        Assert.Equal(1f, display.barLevel.Progress);

        // when the celebration ends, the bar must begin at 0, and then rise to the progress in level 1
        celebration.ResetlevelUp();
        Send(new OnEndNetworthLevelUp());
        Assert.Equal(0, display.barLevel.Progress);
        StepWorld(70);
        Assert.Equal(0.5f, display.barLevel.Progress);
    }
}
