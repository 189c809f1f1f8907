namespace Tests.Server;

public sealed class PlayerTests : ServerTest
{
    string token = "";

    async Task<T> SendAsPlayer<T>(string method, string path, object? body = null, string requestId = "", int expectedStatus = 200)
    {
        if (token == "")
            token = (await SignIn("the credential of the one player here")).token;
        var (status, text) = await SendRequest(method, path, body, CreateTokenHeader(token), (RequestHeaderNames.RequestId, requestId));
        Assert.True(expectedStatus == status, text);
        return GameJson.Deserialize<T>(text)!;
    }

    Task<PlayerData> GetState() => SendAsPlayer<PlayerData>("GET", "player/game-state");

    async Task<int> GetToolCount() => (await GetState()).playerWallet.GetAmountMaterial(CurrencyType.TOOL);

    Task<GameResponseBase> RemoveTools(int amount, string requestId = "", int expectedStatus = 200) =>
        SendAsPlayer<GameResponseBase>("POST", "player/remove-materials", new { materialType = "TOOL", amount }, requestId, expectedStatus);

    [Fact]
    public async Task State_of_a_new_player_is_complete_and_survives_a_restart()
    {
        var state = await GetState();
        Assert.Equal(1, state.playerStatus.level);
        Assert.Equal(Clock.GetUtcNow().UtcDateTime, state.serverTime);
        Assert.True(state.playerWallet.Coins > 0);
        Assert.True(state.playerWallet.energy > 0);
        Assert.Equal(Currencies.Materials, state.playerWallet.materialsWallet.materialsData.Select(static material => material.currencyType));

        // after a restart, the server must return exactly the same data
        await RestartServer();
        Assert.Equal(GameJson.Serialize(state), GameJson.Serialize(await GetState()));
    }

    [Fact]
    public async Task Request_repeated_with_the_same_id_takes_effect_only_once()
    {
        var toolsBefore = await GetToolCount();
        var response = await RemoveTools(3, requestId: "first");
        Assert.Equal(toolsBefore - 3, response.playerWallet?.GetAmountMaterial(CurrencyType.TOOL));

        // the repeated request gets the same response, even after a restart
        await RestartServer();
        Assert.Equal(GameJson.Serialize(response), GameJson.Serialize(await RemoveTools(3, requestId: "first")));
        await RemoveTools(1, requestId: "second");
        Assert.Equal(toolsBefore - 3 - 1, await GetToolCount());
    }

    [Fact]
    public async Task Repeated_request_gets_the_current_time_and_can_succeed_after_a_refusal()
    {
        // the first request succeeds; the second one is refused, because the player has one tool too few
        await RemoveTools(1, requestId: "first");
        var toolCount = await GetToolCount();
        await RemoveTools(toolCount + 1, requestId: "second", expectedStatus: 409);

        // repeats the first request, which must change nothing, but get a response with the current time
        Clock.Advance(TimeSpan.FromMinutes(2));
        var repeatedResponse = await RemoveTools(1, requestId: "first");
        Assert.Equal(Clock.GetUtcNow().UtcDateTime, repeatedResponse.serverTime);

        // repeats the second request with all tools that are left, which must succeed this time
        await RemoveTools(toolCount, requestId: "second");
    }

    /// <summary>Starts the repair of the pawnshop, and returns the time at which it ends.</summary>
    async Task<DateTime> StartRepair(BuildingSaveData pawnshop)
    {
        var response = await SendAsPlayer<ResponsePostRepairBuilding>("POST",
            EndpointPaths.GetPath(EndpointType.PostRepairBuilding)!, new { pawnshop.playerBuildingId }, "repair");
        return response.buildingData!.endDateTime!.Value;
    }

    static BuildingSaveData FindPawnshop(PlayerData state) =>
        state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;

    /// <summary>Sets the clock ahead, and lets the player sign in again with the next request, because the old token has then expired.</summary>
    void SetClockAhead(TimeSpan difference)
    {
        Clock.Advance(difference);
        token = "";
    }

    /// <summary>The computer's clock is 400 days ahead while the player starts a repair, and is then corrected.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Correcting_a_clock_that_was_ahead_does_not_lengthen_waiting_times(bool restartsServer)
    {
        // creates the player while the clock is right; the city is only damaged from player level 6 on
        var state = await GetState();
        state.playerStatus.level = 6;
        var (status, _) = await SendRequest("POST", "admin/tools/save-full-game-state", state, (RequestHeaderNames.StaffKey, "staff"));
        Assert.Equal(200, status);

        // while the clock is ahead, starts a repair with the first request, and asks for new damage in the city
        SetClockAhead(TimeSpan.FromDays(400));
        var repairDuration = await StartRepair(FindPawnshop(state)) - Clock.GetUtcNow().UtcDateTime;
        await RequestCityDamage();

        // corrects the clock
        Clock.Advance(TimeSpan.FromDays(-400));
        if (restartsServer)
            await RestartServer();

        // the server corrects the stored times with the next request, whatever this is
        await RemoveTools(1, requestId: "other");
        await AssertWaitingTimesAreCorrect(repairDuration);
        await RestartServer();
        await AssertWaitingTimesAreCorrect(repairDuration);
    }

    /// <summary>Checks that the repair has as much time left as at its start, and that the next damage and energy don't come 400 days too late.</summary>
    async Task AssertWaitingTimesAreCorrect(TimeSpan repairDuration)
    {
        var state = await GetState();
        Assert.Equal(repairDuration, FindPawnshop(state).endDateTime - state.serverTime);
        AssertIsWithinWeek(state.playerCityMaintenance.rentHouse.nextOccurrence);
        AssertIsWithinWeek(state.playerWallet.nextWinEnergy);

        void AssertIsWithinWeek(DateTime? time) => Assert.True(time < state.serverTime + TimeSpan.FromDays(7));
    }

    /// <summary>Sends the request with which the game regularly asks for damage in the city. The server can then choose the time of the next damage.</summary>
    Task<ResponseGetUpgradeMaintenances> RequestCityDamage() =>
        SendAsPlayer<ResponseGetUpgradeMaintenances>("GET", EndpointPaths.GetPath(EndpointType.GetUpdateMaintenances)!, requestId: "damage");

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Temporary_clock_error_does_not_change_when_a_running_repair_ends(bool restartsServer)
    {
        var state = await GetState(); // creates the player while the clock is right
        Clock.Advance(TimeSpan.FromMinutes(5));
        var repairEnd = await StartRepair(FindPawnshop(state));

        // the error happens twice
        for (var errorCount = 0; errorCount < 2; errorCount++)
        {
            // the clock is two days ahead during one request
            SetClockAhead(TimeSpan.FromDays(2));
            await RemoveTools(1, requestId: $"ahead {errorCount}");

            // during the next request, the clock is right again
            Clock.Advance(TimeSpan.FromDays(-2));
            if (restartsServer)
                await RestartServer();
            await RemoveTools(1, requestId: $"back {errorCount}");
            Assert.Equal(repairEnd, FindPawnshop(await GetState()).endDateTime);
        }
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1000)]
    public async Task Removing_a_negative_or_too_large_amount_of_materials_is_refused(int amount)
    {
        var stateBefore = await GetState();
        Assert.Equal(40000, (await RemoveTools(amount, expectedStatus: 409)).requestCode);
        Assert.Equal(GameJson.Serialize(stateBefore), GameJson.Serialize(await GetState()));
    }

    [Theory]
    [InlineData("Ada", 1, 200)]
    [InlineData("阿达", 0, 200)]
    [InlineData("", 1, 200)]
    [InlineData("  Zoë Ω  ", 0, 200)] // is stored without the spaces around it
    [InlineData("Ada", 99, 409)] // there is no such avatar
    [InlineData("Ada", -1, 409)]
    [InlineData("A name that is far too long to show", 0, 409)]
    [InlineData("<size=90>Ada", 0, 409)] // contains a tag, which would enlarge the name
    [InlineData("\u202Eada", 0, 409)] // contains a character that reverses the text
    [InlineData("\uFEFFAda", 0, 409)] // contains an invisible character
    [InlineData("\u200B\u3164!", 0, 409)] // has no visible letter
    [InlineData("4711", 0, 409)] // has no letter
    [InlineData("what a MORON", 0, 409)] // contains a forbidden word
    public async Task Player_name_and_avatar_are_saved_only_if_both_are_valid(string name, int avatar, int expectedStatus)
    {
        var response = await SendAsPlayer<PlayerInfoResponse>("PUT", "player/data",
            new PlayerInfoResponse { playerInfo = new() { username = name, avatarIndex = avatar } }, expectedStatus: expectedStatus);

        var isAccepted = expectedStatus == 200;
        var savedInfo = (await GetState()).playerInfo;
        if (isAccepted)
        {
            Assert.Equal(name.Trim(), savedInfo.username);
            Assert.Equal(avatar, savedInfo.avatarIndex);
            Assert.Equal(savedInfo.username, response.playerInfo?.username);
        }
        else
        {
            // the player must still have no name, and the first avatar, as at the start
            Assert.Equal("", savedInfo.username);
            Assert.Equal(0, savedInfo.avatarIndex);
            Assert.Null(response.playerInfo);
        }
    }
}
