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

    Task<GameResponseBase> RemoveTools(int amount, string requestId = "", int expectedStatus = 200) =>
        SendAsPlayer<GameResponseBase>("POST", "player/remove-materials", new { materialType = "TOOL", amount }, requestId, expectedStatus);

    [Fact]
    public async Task State_of_a_new_player_is_complete_and_survives_a_restart()
    {
        var first = await GetState();
        Assert.Equal((1, Clock.GetUtcNow().UtcDateTime), (first.playerStatus.level, first.serverTime));
        Assert.True(first.playerWallet is { sc: > 0, energy: > 0 });
        Assert.Equal(Currencies.Materials, first.playerWallet.materialsWallet.materialsData.Select(static material => material.currencyType));
        await RestartServer();
        Assert.Equal(GameJson.Serialize(first), GameJson.Serialize(await GetState()));
    }

    [Fact]
    public async Task Request_repeated_with_the_same_id_takes_effect_only_once()
    {
        var before = (await GetState()).playerWallet.GetAmountMaterial(CurrencyType.TOOL);
        var response = await RemoveTools(3, "first");
        Assert.Equal(before - 3, response.playerWallet?.GetAmountMaterial(CurrencyType.TOOL));
        await RestartServer();
        Assert.Equal(GameJson.Serialize(response), GameJson.Serialize(await RemoveTools(3, "first")));
        await RemoveTools(1, "second");
        Assert.Equal(before - 4, (await GetState()).playerWallet.GetAmountMaterial(CurrencyType.TOOL));
    }

    [Fact]
    public async Task Repeated_request_gets_the_current_time_and_can_succeed_after_a_refusal()
    {
        await RemoveTools(1, "first");
        var tools = (await GetState()).playerWallet.GetAmountMaterial(CurrencyType.TOOL);
        await RemoveTools(tools + 1, "second", expectedStatus: 409);
        Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.Equal(Clock.GetUtcNow().UtcDateTime, (await RemoveTools(1, "first")).serverTime);
        await RemoveTools(tools, "second");
    }

    /// <summary>The computer's clock is 400 days ahead while the player starts a repair, and is then corrected.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Correcting_a_clock_that_was_ahead_does_not_lengthen_waiting_times(bool restartsServer)
    {
        var brokenShop = (await GetState()).playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
        Clock.Advance(TimeSpan.FromDays(400));
        token = "";
        var repaired = await SendAsPlayer<ResponsePostRepairBuilding>("POST",
            EndpointPaths.GetPath(EndpointType.PostRepairBuilding)!, new { brokenShop.playerBuildingId }, "repair");
        var remainingTime = repaired.buildingData!.endDateTime - Clock.GetUtcNow().UtcDateTime;
        await SendAsPlayer<ResponseGetUpgradeMaintenances>("GET", EndpointPaths.GetPath(EndpointType.GetUpdateMaintenances)!, requestId: "damage");
        Clock.Advance(TimeSpan.FromDays(-400));
        if (restartsServer)
            await RestartServer();
        // sends any request, because the server corrects the stored times with the next one
        await RemoveTools(1, "other");
        for (var time = 0; time < 2; time++)
        {
            var now = await GetState();
            Assert.Equal(remainingTime,
                now.playerCity.buildingsData.Find(building => building.playerBuildingId == brokenShop.playerBuildingId)!.endDateTime - now.serverTime);
            Assert.All((DateTime?[])[now.playerCityMaintenance.rentHouse.nextOccurrence, now.playerWallet.nextWinEnergy],
                next => Assert.True(next is null || next < now.serverTime + TimeSpan.FromDays(7)));
            await RestartServer();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Temporary_clock_error_does_not_change_when_a_running_repair_ends(bool restartsServer)
    {
        var brokenShop = (await GetState()).playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
        Clock.Advance(TimeSpan.FromMinutes(5));
        var end = (await SendAsPlayer<ResponsePostRepairBuilding>("POST",
            EndpointPaths.GetPath(EndpointType.PostRepairBuilding)!, new { brokenShop.playerBuildingId }, "repair")).buildingData!.endDateTime;
        for (var time = 0; time < 2; time++)
        {
            Clock.Advance(TimeSpan.FromDays(2));
            token = "";
            await RemoveTools(1, $"ahead {time}");
            Clock.Advance(TimeSpan.FromDays(-2));
            if (restartsServer)
                await RestartServer();
            await RemoveTools(1, $"back {time}");
            Assert.Equal(end,
                (await GetState()).playerCity.buildingsData.Find(building => building.playerBuildingId == brokenShop.playerBuildingId)!.endDateTime);
        }
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1000)]
    public async Task Removing_a_negative_or_too_large_amount_of_materials_is_refused(int amount)
    {
        var before = await GetState();
        Assert.Equal(40000, (await RemoveTools(amount, expectedStatus: 409)).requestCode);
        Assert.Equal(GameJson.Serialize(before), GameJson.Serialize(await GetState()));
    }

    [Theory]
    [InlineData("Ada", 1, 200)]
    [InlineData("  Zoë Ω  ", 0, 200)]
    [InlineData("", 1, 200)]
    [InlineData("Ada", 99, 409)]
    [InlineData("Ada", -1, 409)]
    [InlineData("A name that is far too long to show", 0, 409)]
    [InlineData("<size=90>Ada", 0, 409)]
    [InlineData("\u202Eada", 0, 409)]
    [InlineData("\uFEFFAda", 0, 409)]
    [InlineData("\u200B\u3164!", 0, 409)]
    [InlineData("4711", 0, 409)]
    [InlineData("阿达", 0, 200)]
    [InlineData("what a MORON", 0, 409)]
    public async Task Invalid_player_names_and_avatars_are_refused(string name, int avatar, int expectedStatus)
    {
        var response = await SendAsPlayer<PlayerInfoResponse>("PUT", "player/data",
            new PlayerInfoResponse { playerInfo = new() { username = name, avatarIndex = avatar } }, expectedStatus: expectedStatus);
        var stored = (await GetState()).playerInfo;
        Assert.Equal(expectedStatus == 200 ? (name.Trim(), avatar) : ("", 0), (stored.username, stored.avatarIndex));
        Assert.Equal(expectedStatus == 200 ? stored.username : null, response.playerInfo?.username);
    }
}
