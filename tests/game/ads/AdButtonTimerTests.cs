namespace Tests.Game.Purchases;

public sealed class AdButtonTimerTests : WorldTest
{
    [Theory]
    [InlineData(40, 30)]
    [InlineData(20, 20)]
    public void Ad_cooldown_ends_at_the_daily_reset_at_the_latest(int minutesUntilReset,
        int expectedWaitMinutes)
    {
        var now = GameTimeController.GetServerCurrentTime();
        var rules = new RewardedAdConfig { id = "Here~Now", active = true, maxPerDay = 3, maxPerCooldown = 1, cooldownMins = 30 };
        var state = new RewardedAdState { adControlId = rules.id, config = rules };
        Assert.True(state.TryCountWatchedAd(rules, now, now.AddMinutes(minutesUntilReset)));
        Assert.Equal(now.AddMinutes(expectedWaitMinutes), state.nextAvailableOn);
        Assert.True(new AdsStateData { hasRewardedAdAvailable = true, rewardedAdStates = [state] }.IsRewardedAdAvailable(rules.id).motive
            is AdsStateData.AvailableMotive.COOLDOWN_SHORT or AdsStateData.AvailableMotive.COOLDOWN_NEXT_DAY);
    }
}
