namespace Tests.Game.Purchases;

public sealed class AdButtonTimerTests : WorldTest
{
    [Theory]
    [InlineData(40, 30)]
    [InlineData(20, 20)]
    public void A_button_without_a_play_counts_the_minutes_to_the_next_one_which_comes_with_the_new_day_at_the_latest(int minutesUntilReset,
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
