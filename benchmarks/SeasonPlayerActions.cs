namespace Bench;

/// <summary>The actions by which a simulated player collects the daily gift and the rewards of the season pass.</summary>
static class SeasonPlayerActions
{
    const double MinutesPerReward = 0.05;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(61, CollectDailyGifts), new(61, CollectSeasonRewards)];

    static bool CollectDailyGifts(SimulatedPlayer simulation)
    {
        if (simulation.Player.Get<PlayerDailyReward>() is { status: DailyRewardStatus.ONGOING } lastWeek
            && simulation.Now < lastWeek.weekStartedAt.AddDays(lastWeek.currentDay) && lastWeek.IsDayCollected(lastWeek.currentDay))
            return false;
        if (simulation.SendRequest(EndpointType.GetDailyRewardsInfo, null, [])
            is not ResponseDailyRewardGetInfo { playerDailyReward: { status: DailyRewardStatus.ONGOING } week })
            return false;

        var hasCollected = false;
        for (var day = 1; day <= week.currentDay; day++)
            if (week.CanCollect(day))
                hasCollected |= simulation.TryRequest(EndpointType.PostDailyRewardsCollect, new CollectDailyRewardRequest { day = day }, MinutesPerReward);
        return hasCollected;
    }

    static bool CollectSeasonRewards(SimulatedPlayer simulation)
    {
        var pass = simulation.Player.Get<PlayerSeasonPassData>();
        if (simulation.Settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(pass.id) is not { } season)
            return false;

        var hasCollected = false;
        foreach (var milestone in pass.GetAnyUncollectedMilestones(season))
            hasCollected |= simulation.TryRequest(EndpointType.PostCollectMilestoneSeasonPass,
                new CollectSeasonRewardRequest { seasonId = pass.id, level = milestone.level }, MinutesPerReward);
        return hasCollected;
    }
}
