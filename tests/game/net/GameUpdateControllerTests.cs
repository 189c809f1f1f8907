namespace Tests.Game.Net;

public sealed class GameUpdateControllerTests : WorldTest
{
    readonly List<string> receivedEvents = [];
    Action? closeBox;

    public GameUpdateControllerTests()
    {
        new SceneObject("updates").Add<GameUpdateController>();
        EventManager.Instance.AddListener<OnWalletUpdated>(_ => receivedEvents.Add("wallet"));
        EventManager.Instance.AddListener<OnStatusUpdated>(_ => receivedEvents.Add("status"));
        EventManager.Instance.AddListener<TriggerLevelUpFeedback>(_ => receivedEvents.Add("level"));
        EventManager.Instance.AddListener<OnCheckAndUpdateFinished>(_ => receivedEvents.Add("released"));
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => receivedEvents.Add("closed"));
        EventManager.Instance.AddListener<TriggerRewardBox>(box => closeBox = box.onCloseCallback);
    }

    static void ApplyResponse(GameResponseBase response, GameUpdateSettings? settings = null) =>
        EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(response, settings ?? new()));

    static GameResponseBase CreateCoinResponse(int amount) => new() { playerWallet = new() { Coins = amount } };

    static GameUpdateSettings CreateHoldingSettings(GameUpdateType type)
    {
        var settings = GameUpdateSettings.UpdateOnly();
        settings.AddGameUpdate(type, new UpdateSettings(saveForLater: true));
        return settings;
    }

    [Fact]
    public void Response_updates_only_the_selected_data_in_a_fixed_order()
    {
        var time = new DateTime(2026, 5, 1, 0, 0, 0, DateTimeKind.Utc);
        ApplyResponse(new() { playerWallet = new() { Coins = 5 }, playerStatus = new() { level = 4 }, serverTime = time });
        Assert.Equal(["level", "status", "wallet"], receivedEvents);
        Assert.Equal(5, GameData.Wallet.Coins);
        Assert.Equal(4, GameData.PlayerStatus.level);
        Assert.Equal(time, GameTimeController.GetServerCurrentTime());
        ApplyResponse(CreateCoinResponse(9), GameUpdateSettings.UpdateOnly(GameUpdateType.Inventory));
        Assert.Equal(5, GameData.Wallet.Coins);
    }

    [Fact]
    public void Named_records_in_a_response_are_applied_and_unknown_ones_ignored()
    {
        var sent = new GameResponseBase
        {
            records = new() { ["WatchedAds"] = new WatchedAdsRecord { places = [new() { adControlId = "Haul~Sale", stock = 2 }] }, ["of a later version"] = 1 },
        };
        ApplyResponse(GameJson.Deserialize<GameResponseBase>(GameJson.Serialize(sent))!, GameUpdateSettings.UpdateOnly());
        Assert.Equal(2, GameData.AdsState.GetRewardedAdState("Haul~Sale")!.stock);
    }

    [Fact]
    public void Mystery_box_contents_are_not_applied_until_the_box_closes()
    {
        var response = CreateCoinResponse(9);
        response.mysteryboxData.Add(new());
        ApplyResponse(response);
        Assert.Equal(0, GameData.Wallet.Coins);
        closeBox!();
        StepWorld();
        Assert.Equal(9, GameData.Wallet.Coins);
        Assert.Equal(["wallet", "released", "closed"], receivedEvents);
    }

    [Fact]
    public void Delayed_update_is_replaced_by_newer_data_of_the_same_type()
    {
        ApplyResponse(CreateCoinResponse(1), CreateHoldingSettings(GameUpdateType.Wallet));
        ApplyResponse(new() { playerStatus = new() { level = 2 } }, CreateHoldingSettings(GameUpdateType.Status));
        EventManager.Instance.DispatchEvent(new TriggerCheckAndUpdate());
        Assert.Equal(1, GameData.Wallet.Coins);
        Assert.Equal(2, GameData.PlayerStatus.level);

        ApplyResponse(CreateCoinResponse(3), CreateHoldingSettings(GameUpdateType.Wallet));
        ApplyResponse(CreateCoinResponse(4));
        EventManager.Instance.DispatchEvent(new TriggerCheckAndUpdate());
        Assert.Equal(4, GameData.Wallet.Coins);

        // postpones the update of the coins, and receives a newer number meanwhile; the postponed update must use the newer one
        ApplyResponse(CreateCoinResponse(5), CreateHoldingSettings(GameUpdateType.Wallet));
        ApplyResponse(CreateCoinResponse(9), GameUpdateSettings.UpdateOnly());
        Assert.Equal(4, GameData.Wallet.Coins);
        EventManager.Instance.DispatchEvent(new TriggerCheckAndUpdate());
        Assert.Equal(9, GameData.Wallet.Coins);
    }

    [Theory]
    [InlineData(8, 30, null)]
    [InlineData(9, 30, 1)]
    [InlineData(7, 30, -1)]
    [InlineData(5, -60, null)]
    public void Energy_and_tickets_regenerated_over_time_are_not_shown_as_gains(int newAmount, int minutes, int? expectedGain)
    {
        var ten = new DateTime(2026, 5, 1, 10, 0, 0, DateTimeKind.Utc);
        GameData.Get<SettingsEconomyConfigScriptable>().Data = new()
        {
            energyLimitsPerLevel = [new() { energy = 10 }],
            ticketLimits = 10,
            secondsToWinEnergy = 600,
            secondsToWinTicket = 600,
        };
        GameTimeController.SetServerCurrentTime(ten);
        GameData.Wallet.energy = 5;
        GameData.Wallet.nextWinEnergy = ten;
        GameData.Wallet.busTicket = 5;
        GameData.Wallet.nextWinTicket = ten;
        RewardValueData[] changes = [];
        EventManager.Instance.AddListener<TriggerGameUpdateUpdatableValueEvent>(feedback => changes = feedback.rewardsValueData);
        var next = ten.AddMinutes(minutes);
        ApplyResponse(new()
        {
            playerWallet = new() { energy = newAmount, nextWinEnergy = next, busTicket = newAmount, nextWinTicket = next },
            serverTime = next.AddMinutes(-5),
        });
        StepWorld(3);
        Assert.Equal(expectedGain is { } gain ? [(CurrencyType.ENERGY, gain), (CurrencyType.BUS_TICKET, gain)] : [],
            changes.Select(static change => (change.rewardSubType, change.value)));
        Assert.Equal(newAmount, GameData.Wallet.energy);
        Assert.Equal(newAmount, GameData.Wallet.busTicket);
    }
}
