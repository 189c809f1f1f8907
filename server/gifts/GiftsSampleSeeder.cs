namespace Vantor.Server;

/// <summary>Puts sample players in the middle of a week of daily gifts. Those with full progress have missed one day.</summary>
public sealed class GiftsSampleSeeder : ISampleSeeder
{
    const int Day = 4, Missed = 2;

    public void Seed(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        var week = player.Get<PlayerDailyReward>();
        week.weekTemplate = settings.Get<SettingsDailyRewardsScriptable>().Data.weeklyRewards.MinBy(static template => template.order)!;
        (week.weekStartedAt, week.currentDay, week.status) = (settings.GetNextReset(now).AddDays(-Day), Day, DailyRewardStatus.ONGOING);
        week.daysCollected = [.. Enumerable.Range(1, Day - 1).Where(day => progress != SampleProgress.Full || day != Missed)];
    }
}
