namespace Vantor.Server;

/// <summary>Puts sample players in the middle of a week of daily gifts. Sample players near the end of the game have missed the gift of one day.</summary>
public sealed class DailyRewardSampleSeeder : ISampleSeeder
{
    const int CurrentDay = 4, MissedDay = 2;

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        week.weekTemplate = settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards.MinBy(static template => template.order)!;
        var tomorrow = settings.GetNextDayStart(now);
        week.weekStartedAt = tomorrow.AddDays(-CurrentDay);
        week.currentDay = CurrentDay;
        week.status = DailyRewardStatus.ONGOING;

        // today's gift can still be collected
        const int yesterday = CurrentDay - 1;
        week.daysCollected = [.. Enumerable.Range(1, yesterday)];
        if (progress == SamplePlayerProgress.Full)
            week.daysCollected.Remove(MissedDay);
    }
}
