using static Vantor.EndpointType;

namespace Tests.Server.Managers;

/// <summary>Tests that a manager works for the paid time, even if the clock of the player's computer is changed.</summary>
public sealed class ManagerClockTests : ServerCrashTest
{
    [Fact]
    public async Task Manager_hired_again_while_the_clock_was_ahead_works_for_both_periods()
    {
        var endOfFirstHour = await HireManagerForOneHour();

        // the clock jumps two hours ahead; the manager seems to have left, and the player hires her for another half hour
        await PassTimeAndSignIn(TimeSpan.FromHours(2));
        await SendWithServerCrash<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId = "pawnshop_manager_ad" });

        // when the clock is right again, the half hour follows the first hour
        await PassTimeAndSignIn(TimeSpan.FromHours(-2));
        var endOfBothPeriods = endOfFirstHour.AddMinutes(30);
        Assert.Equal(endOfBothPeriods, await GetManagerEnd());

        // the next request must not add the rest of the hour again
        Assert.Equal(endOfBothPeriods, await GetManagerEnd());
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

    /// <summary>Hires the manager of the pawnshop, who works for free in the first hour. Returns the time at which she leaves.</summary>
    async Task<DateTime> HireManagerForOneHour()
    {
        // the player needs a certain level and a repaired pawnshop
        var player = await SignInNewPlayer();
        player.playerStatus.level = 12;
        var pawnshop = player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        pawnshop.cityBuildingStatus = BuildingStatus.NORMAL;
        await SavePlayer(player);

        await SendWithServerCrash<GameResponseBase>(PostBuffsFirstBuff, new { buffId = "pawnshop_manager" });
        return await GetManagerEnd();
    }

    async Task<DateTime> GetManagerEnd() => (await GetResponse<PlayerData>(GetPlayerGameState)).playerBuffs.pawnshopManager.expirationDate!.Value;
}
