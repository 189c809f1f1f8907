namespace Bench;

/// <summary>How a simulated player collects the daily gift and the rewards of the season pass.</summary>
static class SeasonPlayerActions
{
    const double Gift = 0.05;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(60, CollectDaily), new(61, CollectSeason)];

    static bool CollectDaily(SimulatedPlayer life)
    {
        if (life.Player.Get<PlayerDailyReward>() is { status: DailyRewardStatus.ONGOING } known
            && life.Now < known.weekStartedAt.AddDays(known.currentDay) && known.IsDayCollected(known.currentDay))
            return false;
        if (life.SendRequest(EndpointType.GetDailyRewardsInfo, null, [])
            is not ResponseDailyRewardGetInfo { playerDailyReward: { status: DailyRewardStatus.ONGOING } week })
            return false;
        var hasCollected = false;
        for (var day = 1; day <= week.currentDay; day++)
            if (week.CanCollect(day))
                hasCollected |= life.TryRequest(EndpointType.PostDailyRewardsCollect, new CollectDailyRewardRequest { day = day }, Gift);
        return hasCollected;
    }

    static bool CollectSeason(SimulatedPlayer life)
    {
        var pass = life.Player.Get<PlayerSeasonPassData>();
        if (life.Settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(pass.id) is not { } season)
            return false;
        var hasCollected = false;
        foreach (var milestone in pass.GetAnyUncollectedMilestones(season))
            hasCollected |= life.TryRequest(EndpointType.PostCollectMilestoneSeasonPass,
                new CollectSeasonMilestoneRequest { seasonId = pass.id, level = milestone.level }, Gift);
        return hasCollected;
    }
}
