namespace Tests.Game.Purchases;

public sealed class AdButtonTimerTests : WorldTest
{
    [Theory]
    [InlineData(40, 30, AdsStateData.AvailableMotive.COOLDOWN_SHORT)]
    [InlineData(20, 20, AdsStateData.AvailableMotive.COOLDOWN_NEXT_DAY)]
    public void Ad_cooldown_ends_at_the_daily_reset_at_the_latest(
        int minutesUntilReset, int expectedWaitMinutes, AdsStateData.AvailableMotive expectedReason)
    {
        // the player may watch three ads a day, with a break of 30 minutes after each
        var now = GameTimeController.GetServerCurrentTime();
        var adConfig = new RewardedAdConfig { id = "any place", active = true, maxPerDay = 3, maxPerCooldown = 1, cooldownMins = 30 };
        var adState = new RewardedAdState { adControlId = adConfig.id, config = adConfig };
        var isCounted = adState.TryCountWatchedAd(adConfig, now, nextReset: now.AddMinutes(minutesUntilReset));
        Assert.True(isCounted);
        Assert.Equal(now.AddMinutes(expectedWaitMinutes), adState.nextAvailableOn);

        // the ad button must ask the player to wait, instead of saying that there are no ads
        var allAds = new AdsStateData { hasRewardedAdAvailable = true, rewardedAdStates = [adState] };
        var reason = allAds.IsRewardedAdAvailable(adConfig.id).motive;
        Assert.Equal(expectedReason, reason);
    }
}
