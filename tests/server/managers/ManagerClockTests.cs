using static Vantor.EndpointType;

namespace Tests.Server.Managers;

/// <summary>Tests that a manager works for the paid time, even if the clock of the player's computer is changed.</summary>
public sealed class ManagerClockTests : ServerCrashTest
{
    [Fact]
    public async Task Manager_hired_again_while_the_clock_was_ahead_works_for_both_periods()
    {
        // with the clock two hours ahead, the manager seems to have left, and the player hires her for another half hour
        var firstPeriodEnd = await HireManagerForOneHour();
        await PassTimeAndSignIn(TimeSpan.FromHours(2));
        await SendWithServerCrash<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });

        // when the clock is right again, the unused time of the first period is added, but only once
        await PassTimeAndSignIn(TimeSpan.FromHours(-2));
        Assert.Equal(firstPeriodEnd.AddMinutes(30), await GetManagerEnd());
        Assert.Equal(firstPeriodEnd.AddMinutes(30), await GetManagerEnd());
    }

    /// <summary>A computer with a flat battery starts with a date years ago. The manager must still work for a whole hour.</summary>
    [Fact]
    public async Task Manager_end_time_is_unchanged_after_the_clock_was_years_behind()
    {
        var managerEnd = await HireManagerForOneHour();
        await PassTimeAndSignIn(TimeSpan.FromDays(-2200));
        await SendWithServerCrash<GameResponseBase>("player/remove-materials", new { materialType = "TOOL", amount = 1 }); // any request
        await PassTimeAndSignIn(TimeSpan.FromDays(2200));
        Assert.Equal(managerEnd, await GetManagerEnd());
    }

    /// <summary>Hires a manager for the first, free hour. Returns the time at which she leaves.</summary>
    async Task<DateTime> HireManagerForOneHour()
    {
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!.cityBuildingStatus = BuildingStatus.NORMAL;
        await SavePlayer(player);
        await SendWithServerCrash<GameResponseBase>(PostBuffsFirstBuff, new { buffId = "pawnshop_manager" });
        return await GetManagerEnd();
    }

    async Task<DateTime> GetManagerEnd() => (await GetResponse<PlayerData>(GetPlayerGameState)).playerBuffs.pawnshopManager.expirationDate!.Value;
}
