namespace Bench;

/// <summary>The actions by which a simulated player collects the daily gift and the rewards of the season pass.</summary>
static class SeasonPlayerActions
{
    const double MinutesPerReward = 0.05;

    public static IEnumerable<SimulatedPlayerAction> Steps => [new(61, CollectDailyGifts), new(61, CollectSeasonRewards)];

    /// <summary>Collects all gifts of this week that the player hasn't collected yet.</summary>
    static bool CollectDailyGifts(SimulatedPlayer simulation)
    {
        if (HasCollectedTodaysGift(simulation))
            return false;

        var response = (ResponseDailyRewardGetInfo?)simulation.SendRequest(EndpointType.GetDailyRewardsInfo);
        var week = response?.playerDailyReward;
        if (week?.status != DailyRewardStatus.ONGOING)
            return false;

        var hasCollected = false;
        for (var day = 1; day <= week.currentDay; day++)
            if (week.CanCollect(day))
                hasCollected |= simulation.TryRequest(EndpointType.PostDailyRewardsCollect, new CollectDailyRewardRequest { day = day }, MinutesPerReward);
        return hasCollected;
    }

    static bool HasCollectedTodaysGift(SimulatedPlayer simulation)
    {
        var week = simulation.Player.Get<PlayerDailyReward>();
        if (week.status != DailyRewardStatus.ONGOING)
            return false;

        // the first day has the number 1
        var endOfCurrentDay = week.weekStartedAt.AddDays(week.currentDay);
        return simulation.Now < endOfCurrentDay && week.IsDayCollected(week.currentDay);
    }

    static bool CollectSeasonRewards(SimulatedPlayer simulation)
    {
        var pass = simulation.Player.Get<PlayerSeasonPassData>();
        var season = simulation.Settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(pass.id);
        if (season is null)
            return false;

        var collectableMilestones = pass.GetAnyUncollectedMilestones(season);
        var hasCollected = false;
        foreach (var milestone in collectableMilestones)
        {
            var request = new CollectSeasonRewardRequest { seasonId = pass.id, level = milestone.level };
            hasCollected |= simulation.TryRequest(EndpointType.PostCollectMilestoneSeasonPass, request, MinutesPerReward);
        }

        return hasCollected;
    }
}
