namespace Tests.Game.Net;

public sealed class GameUpdateControllerTests : WorldTest
{
    /// <summary>Short names of the events that were sent, in their order.</summary>
    readonly List<string> receivedEvents = [];

    /// <summary>The game's callback for the moment when the player closes the mystery box that was opened last.</summary>
    Action? onBoxClosed;

    public GameUpdateControllerTests()
    {
        // the tested component, which applies the responses
        new SceneObject("updates").Add<GameUpdateController>();
        EventManager.Instance.AddListener<OnWalletUpdated>(_ => receivedEvents.Add("wallet updated"));
        EventManager.Instance.AddListener<OnStatusUpdated>(_ => receivedEvents.Add("status updated"));
        EventManager.Instance.AddListener<TriggerLevelUpFeedback>(_ => receivedEvents.Add("level announced"));
        EventManager.Instance.AddListener<OnCheckAndUpdateFinished>(_ => receivedEvents.Add("delayed updates applied"));
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => receivedEvents.Add("all boxes closed"));

        // a mystery box opens; the test closes it with this callback
        EventManager.Instance.AddListener<TriggerRewardBox>(box => onBoxClosed = box.onCloseCallback);
    }

    /// <param name="settings">Selects which parts of the player's data the response updates. Null updates all parts.</param>
    static void ApplyResponse(GameResponseBase response, GameUpdateSettings? settings = null) =>
        EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(response, settings ?? new()));

    static GameResponseBase CreateCoinResponse(int coins) => new() { playerWallet = new() { Coins = coins } };

    /// <summary>Creates settings with which a response updates none of the usual parts of the player's data.</summary>
    static GameUpdateSettings UpdateNothing() => GameUpdateSettings.UpdateOnly();

    /// <summary>Creates settings that store one update for later, and apply no others.</summary>
    static GameUpdateSettings DelayOnly(GameUpdateType type) => UpdateNothing().DelayUpdates(type);

    static void ApplyDelayedUpdates() => EventManager.Instance.DispatchEvent(new TriggerCheckAndUpdate());

    [Fact]
    public void Response_updates_only_the_selected_data_in_a_fixed_order()
    {
        // a response with a new wallet, a new level and a new time
        var time = new DateTime(2026, 5, 1, 0, 0, 0, DateTimeKind.Utc);
        ApplyResponse(new() { playerWallet = new() { Coins = 5 }, playerStatus = new() { level = 4 }, serverTime = time });
        Assert.Equal(5, GameData.Wallet.Coins);
        Assert.Equal(4, GameData.PlayerStatus.level);
        Assert.Equal(time, GameTimeController.GetServerCurrentTime());

        // the status, which contains the level, must come before the wallet
        Assert.Equal(["level announced", "status updated", "wallet updated"], receivedEvents);

        // the coins in the second response must be ignored, because it may only update the inventory
        ApplyResponse(CreateCoinResponse(coins: 9), GameUpdateSettings.UpdateOnly(GameUpdateType.Inventory));
        Assert.Equal(5, GameData.Wallet.Coins);
    }

    [Fact]
    public void Named_records_in_a_response_are_applied_and_unknown_ones_ignored()
    {
        // a record about ads, and one that this version of the game doesn't know
        var sentResponse = new GameResponseBase
        {
            records = new()
            {
                ["WatchedAds"] = new WatchedAdsRecord { places = [new() { adControlId = "Haul~Sale", stock = 2 }] },
                ["of a later version"] = 1,
            },
        };
        var receivedResponse = GameJson.Deserialize<GameResponseBase>(GameJson.Serialize(sentResponse))!;

        // the settings don't concern these records, which are always applied
        ApplyResponse(receivedResponse, UpdateNothing());
        Assert.Equal(2, GameData.AdsState.GetRewardedAdState("Haul~Sale")!.stock);
    }

    [Fact]
    public void Mystery_box_contents_are_not_applied_until_the_box_closes()
    {
        // the response contains a mystery box, which opens at once, and the player's coins together with those from the box
        var response = CreateCoinResponse(coins: 9);
        response.mysteryboxData.Add(new());
        ApplyResponse(response);
        Assert.Equal(0, GameData.Wallet.Coins);

        // when the player closes the box, the game must first update the coins, and then report that all boxes are closed
        onBoxClosed!();
        StepWorld();
        Assert.Equal(9, GameData.Wallet.Coins);
        Assert.Equal(["wallet updated", "delayed updates applied", "all boxes closed"], receivedEvents);
    }

    [Fact]
    public void Delayed_update_is_replaced_by_newer_data_of_the_same_type()
    {
        // delayed updates of different types must not replace each other
        ApplyResponse(CreateCoinResponse(coins: 1), DelayOnly(GameUpdateType.Wallet));
        ApplyResponse(new() { playerStatus = new() { level = 2 } }, DelayOnly(GameUpdateType.Status));
        ApplyDelayedUpdates();
        Assert.Equal(1, GameData.Wallet.Coins);
        Assert.Equal(2, GameData.PlayerStatus.level);

        // a delayed update must not overwrite a newer one that was applied at once
        ApplyResponse(CreateCoinResponse(coins: 3), DelayOnly(GameUpdateType.Wallet));
        ApplyResponse(CreateCoinResponse(coins: 4));
        ApplyDelayedUpdates();
        Assert.Equal(4, GameData.Wallet.Coins);

        // a response that updates nothing by itself must still bring newer data for the delayed update
        ApplyResponse(CreateCoinResponse(coins: 5), DelayOnly(GameUpdateType.Wallet));
        ApplyResponse(CreateCoinResponse(coins: 9), UpdateNothing());
        Assert.Equal(4, GameData.Wallet.Coins);
        ApplyDelayedUpdates();
        Assert.Equal(9, GameData.Wallet.Coins);
    }

    /// <summary>The player has 5 units of energy and 5 tickets just before 10:00. From then on, one unit of each refills every 10 minutes.</summary>
    /// <param name="newAmount">The energy and the tickets in the response.</param>
    /// <param name="nextRefill">The time of the next refill in the response.</param>
    /// <param name="expectedGain">The difference that is shown. Null if nothing is shown.</param>
    [Theory]
    [InlineData(8, "10:30", null)] // 3 units have refilled: at 10:00, 10:10 and 10:20
    [InlineData(9, "10:30", 1)] // the player has also won 1 unit
    [InlineData(7, "10:30", -1)] // the player has also spent 1 unit
    [InlineData(5, "09:00", null)] // the computer's clock was set back by an hour
    public void Energy_and_tickets_regenerated_over_time_are_not_shown_as_gains(int newAmount, string nextRefill, int? expectedGain)
    {
        var startTime = new DateTime(2026, 5, 1, 10, 0, 0, DateTimeKind.Utc);
        GiveEnergyAndTickets(startTime);
        RewardValueData[] shownChanges = [];
        EventManager.Instance.AddListener<TriggerGameUpdateUpdatableValueEvent>(feedback => shownChanges = feedback.rewardsValueData);

        // a response with the new amounts arrives five minutes before the next refill
        var refillTime = startTime.Date + TimeSpan.Parse(nextRefill);
        ApplyResponse(new()
        {
            playerWallet = new() { energy = newAmount, nextWinEnergy = refillTime, busTicket = newAmount, nextWinTicket = refillTime },
            serverTime = refillTime.AddMinutes(-5),
        });
        StepWorld(3);
        Assert.Equal(newAmount, GameData.Wallet.energy);
        Assert.Equal(newAmount, GameData.Wallet.busTicket);

        // the player must only see what was won or spent
        (CurrencyType, int)[] expectedChanges =
            expectedGain is { } gain ? [(CurrencyType.ENERGY, gain), (CurrencyType.BUS_TICKET, gain)] : [];
        Assert.Equal(expectedChanges, shownChanges.Select(static change => (change.rewardSubType, change.value)));
    }

    /// <summary>Gives the player 5 of at most 10 units of energy, and as many tickets. The next unit of each refills now, and each further one takes 10
    /// minutes.</summary>
    static void GiveEnergyAndTickets(DateTime now)
    {
        const int secondsPerUnit = 600;
        GameData.Get<SettingsEconomyConfigScriptable>().Data = new()
        {
            energyLimitsPerLevel = [new() { energy = 10 }],
            ticketLimits = 10,
            secondsToWinEnergy = secondsPerUnit,
            secondsToWinTicket = secondsPerUnit,
        };
        GameTimeController.SetServerCurrentTime(now);

        var wallet = GameData.Wallet;
        wallet.energy = 5;
        wallet.nextWinEnergy = now;
        wallet.busTicket = 5;
        wallet.nextWinTicket = now;
    }
}
