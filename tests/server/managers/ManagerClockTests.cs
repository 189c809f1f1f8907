using static Vantor.EndpointType;

namespace Tests.Server.Managers;

public sealed class ManagerClockTests : ServerCrashTest
{
    [Fact]
    public async Task Manager_hired_again_while_the_clock_was_ahead_works_for_both_periods()
    {
        var end = await HireManager();
        await PassTimeAndSignIn(TimeSpan.FromHours(2));
        await SendWithServerCrash<GameResponseBase>("POST", PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });
        await PassTimeAndSignIn(TimeSpan.FromHours(-2));
        for (var time = 0; time < 2; time++)
            Assert.Equal(end.AddMinutes(30), await GetManagerEnd());
    }

    /// <summary>A computer with a flat battery starts with a date years ago. The manager must still work for a whole hour.</summary>
    [Fact]
    public async Task Manager_end_time_is_unchanged_after_the_clock_was_years_behind()
    {
        var end = await HireManager();
        await PassTimeAndSignIn(TimeSpan.FromDays(-2200));
        await SendWithServerCrash<GameResponseBase>("POST", "player/remove-materials", new { materialType = "TOOL", amount = 1 });
        await PassTimeAndSignIn(TimeSpan.FromDays(2200));
        Assert.Equal(end, await GetManagerEnd());
    }

    async Task<DateTime> HireManager()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!.cityBuildingStatus = BuildingStatus.NORMAL;
        await SavePlayer(player);
        await SendWithServerCrash<GameResponseBase>("POST", PostBuffsFirstBuff, new { buffId = "pawnshop_manager" });
        return await GetManagerEnd();
    }

    async Task<DateTime> GetManagerEnd() => (await GetResponse<PlayerData>(GetPlayerGameState)).playerBuffs.pawnshopManager.expirationDate!.Value;
}
