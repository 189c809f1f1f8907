namespace Tests.Game.Core.Ui.Hud;

public sealed class TopHudTests : UiTest
{
    static readonly DateTime startTime = new(2026, 1, 1, 12, 0, 0);


    public TopHudTests()
    {
        GameTimeController.SetServerCurrentTime(startTime);
        GameData.Get<SettingsEconomyConfigScriptable>().Data =
            new() { secondsToWinEnergy = 60, energyLimitsPerLevel = [new() { level = 1, energy = 20 }] };
        GameData.Get<SettingsPlayerLevelScriptable>().Data =
            new() { tiersXpPerLevel = [new() { level = 1, xp = 0 }, new() { level = 2, xp = 100 }, new() { level = 3, xp = 200 }] };
        GameData.Get<SettingsMilestoneNetworthScriptable>().Data =
            new() { milestoneXNetworth = [new() { level = 1, networth = 1000 }, new() { level = 2, networth = 3000 }] };
    }

    static string GetShownText(UpdatableValue value) => System.Text.RegularExpressions.Regex.Replace(value.valueText.Content, "<[^>]*>", "");

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    static RewardValueData CreateReward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };

    [Fact]
    public void Balance_shows_spending_at_once_and_income_when_the_reward_icon_arrives()
    {
        GameData.Wallet.Coins = 1000;
        var entry = Screen.AddBalance(CurrencyType.SC, "sc", 160);
        StepWorld();
        Assert.Equal("1,000", GetShownText(entry.updatableValue));
        Assert.Same(entry.iconPosition, GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SC].gameObject);
        GameData.Wallet.Coins = 500;
        Send(new TriggerGameUpdateUpdatableValueEvent(CreateReward(CurrencyType.SC, -500), doFeedback: false));
        Assert.Equal("500", GetShownText(entry.updatableValue));
        GameData.Wallet.Coins = 900;
        Send(new TriggerGameUpdateUpdatableValueEvent(CreateReward(CurrencyType.SC, 400), doFeedback: false));
        Send(new TriggerUpdateTypeRewardUpdatable(CreateReward(CurrencyType.HC, 400)));
        StepWorld(70);
        Assert.Equal("500", GetShownText(entry.updatableValue));
        Send(new TriggerUpdateTypeRewardUpdatable(CreateReward(CurrencyType.SC, 400)));
        StepWorld(70);
        Assert.Equal("900", GetShownText(entry.updatableValue));
        GameData.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateUpdatableFeedback = true;
        GameData.Wallet.Coins = 0;
        Send(new TriggerGameUpdateUpdatableValueEvent(CreateReward(CurrencyType.SC, -900), doFeedback: false));
        Assert.Equal("900", GetShownText(entry.updatableValue));
    }

    [Fact]
    public void Energy_refills_once_per_interval_even_with_two_energy_displays()
    {
        (GameData.Wallet.energy, GameData.Wallet.energyTimerActive, GameData.Wallet.nextWinEnergy) = (18, true, startTime.AddSeconds(1));
        var entries = new[] { Screen.AddEnergy(), Screen.AddEnergy() };
        var displayWithoutTimer = Screen.AddBalance(CurrencyType.ENERGY, "energy", 160);
        StepWorld(150);
        Assert.Equal("19/20", GetShownText(displayWithoutTimer.updatableValue));
        Assert.Equal(19, GameData.Wallet.energy);
        Assert.Equal(startTime.AddSeconds(61), GameData.Wallet.nextWinEnergy);
        Assert.All(entries, static entry => Assert.Equal(("19/20", true), (GetShownText(entry.updatableValue), entry.energyTimerContent.IsActiveSelf)));

        // hides the top bar for a while, as some pages do
        Screen.SetActive(false);
        StepWorld(30);
        Screen.SetActive(true);
        StepWorld(60 * 62);
        Assert.Equal(20, GameData.Wallet.energy);
        Assert.False(GameData.Wallet.energyTimerActive);
        Assert.All(entries, static entry => Assert.Equal(("20/20", false), (GetShownText(entry.updatableValue), entry.energyTimerContent.IsActiveSelf)));
        (GameData.Wallet.energy, GameData.Wallet.nextWinEnergy) = (15, startTime.AddSeconds(200));
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.True(GameData.Wallet.energyTimerActive && entries[0].energyTimerContent.IsActiveSelf);

        // the player buys energy
        GameData.Wallet.energy = 35;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.All(entries, static entry => Assert.False(entry.energyTimerContent.IsActiveSelf));
    }

    [Fact]
    public void Energy_regained_while_the_computer_slept_plays_only_one_sound()
    {
        (GameData.Wallet.energy, GameData.Wallet.energyTimerActive, GameData.Wallet.nextWinEnergy) = (3, true, startTime.AddSeconds(1));
        Screen.AddEnergy();
        StepWorld();
        var sounds = 0;
        EventManager.Instance.AddListener<TriggerAudio>(_ => sounds++);
        GameTimeController.SetServerCurrentTime(startTime.AddMinutes(10));
        StepWorld(20);
        Assert.Equal(13, GameData.Wallet.energy);
        Assert.Equal(1, sounds);
    }

    [Fact]
    public void Energy_does_not_refill_if_a_reward_has_just_filled_it()
    {
        (GameData.Wallet.energy, GameData.Wallet.energyTimerActive, GameData.Wallet.nextWinEnergy) = (18, true, startTime.AddSeconds(1));
        Screen.AddEnergy();
        GameData.Wallet.energy = 28;
        StepWorld(90);
        Assert.Equal(28, GameData.Wallet.energy);
        Assert.Equal(startTime.AddSeconds(1), GameData.Wallet.nextWinEnergy);
    }

    [Fact]
    public void Energy_does_not_refill_if_the_refill_time_is_zero()
    {
        GameData.EconomySettings.secondsToWinEnergy = 0;
        GameData.Wallet.energy = 18;
        GameData.Wallet.energyTimerActive = true;
        GameData.Wallet.nextWinEnergy = startTime;
        Screen.AddEnergy();
        StepWorld(10);
        Assert.Equal(18, GameData.Wallet.energy);
    }

    [Theory]
    [InlineData(1, "IN_POPUP_UPGRADE")]
    [InlineData(2, null)]
    public void Storage_display_has_an_upgrade_button_only_if_an_upgrade_exists(int level, string? expectedPopup)
    {
        var levels = Enumerable.Range(1, 2).Select(static level =>
            new SettingsBuildingScriptable("deposit") { Data = new() { buildingType = BuildingType.DEPOSIT, level = level } }).ToArray();
        var path = new SettingsBuildingPathScriptable("deposit") { Data = new() { settingsBuildingScriptables = levels } };
        Array.ForEach(levels, settings => settings.Data.settingsBuildingPath = path);
        var deposit = new BuildingSaveData { buildingType = BuildingType.DEPOSIT, settingsBuildingScriptable = levels[level - 1] };
        GameData.PlayerCity.buildingsData.Add(deposit);
        var inventory = GameData.Inventory;
        inventory.itemsLimitCount = 20;
        inventory.itemsData = [new(), new()];
        string? opened = null;
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => opened = open.targetPopup);
        var entry = Screen.AddStorage();
        StepWorld();
        Assert.Equal("2/20", GetShownText(entry.updatableValue));
        Assert.Equal(expectedPopup is not null, entry.Object.GetInBranch<Button>() is not null);
        if (expectedPopup is null)
            return;

        Tap("plus");
        Assert.Equal(expectedPopup, opened);
        Assert.Equal(deposit, GameData.UpgradingBuilding.buildingSaveData);

        // the storage's upgrade page must not lead back to the haul, because it wasn't opened from there
        Assert.Equal("", GameData.UpgradingBuilding.previousPageUpgrade);
    }

    [Fact]
    public void Experience_bar_fills_up_before_it_shows_progress_in_the_new_level()
    {
        GameData.PlayerStatus.experience = 50;
        var entry = Screen.AddExperience();
        StepWorld();
        Assert.Equal("1", GetShownText(entry.updatableLevel));
        Assert.Equal("50/100", GetShownText(entry.updatableValue));
        Assert.Equal(0.5f, entry.barLevel.Progress);
        GameData.PlayerStatus.level = 2;
        GameData.PlayerStatus.experience = 40;
        entry.CheckUpdateUpdatable(true);
        var highest = 0f;
        for (var steps = 0; steps < 70; steps++)
        {
            StepWorld();
            highest = MathF.Max(highest, entry.barLevel.Progress);
            Assert.Equal("2", GetShownText(entry.updatableLevel));

            // the number mustn't run down from the 50 of the previous level
            Assert.InRange(int.Parse(GetShownText(entry.updatableValue).Split('/')[0]), 0, 40);
        }

        Assert.True(highest > 0.9f);
        Assert.Equal(0.2f, entry.barLevel.Progress, 3);
        GameData.PlayerStatus.level = 3;
        GameData.PlayerStatus.experience = 999;
        entry.CheckUpdateUpdatable(false);
        Assert.Equal("3/3", GetShownText(entry.updatableLevel));
        Assert.Equal("999", GetShownText(entry.updatableValue));
        Assert.Equal(0f, entry.barLevel.Progress);
    }

    [Fact]
    public void Net_worth_bar_stays_full_until_the_level_up_celebration_ends()
    {
        GameData.PlayerStatus.galleryNetWorth = 2000;
        GameData.PlayerStatus.levelNetworth = 1;
        var pending = GameData.Get<RuntimeNetworthLevelUpScriptable>().Data;
        pending.SetLevelUp(new NetworthLevelUpData(1, 0));
        var entry = Screen.AddNetWorth();
        StepWorld(70);
        Assert.Equal("2,000", GetShownText(entry.updatableValue));
        Assert.Equal(1f, entry.barLevel.Progress);
        pending.ResetlevelUp();
        Send(new OnEndNetworthLevelUp());
        Assert.Equal(0, entry.barLevel.Progress);
        StepWorld(70);
        Assert.Equal(0.5f, entry.barLevel.Progress);
    }
}
