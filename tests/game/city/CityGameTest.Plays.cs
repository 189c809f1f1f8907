using Vantor.Theatre;

namespace Tests.Game.City;

/// <summary>Helpers for watching rewarded ads.</summary>
partial class CityGameTest
{
    readonly List<string> watched = [];

    static AdsStateData Ads => DataContainers.Get<RuntimeAdsStateScriptable>().Data;

    /// <summary>Waits until the ad can be closed, and closes it.</summary>
    protected void WatchAd()
    {
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { closeButton.ActiveSelf: true });
        RunSteps(30);
        Press(World.Scenes.Find<FakeMediationCanvas>()!.closeButton.Get<Button>()!);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
    }

    /// <summary>Taps a button that offers an ad, and checks that the reward is correct and the ad is counted.</summary>
    /// <param name="measure">Returns the value that the ad changes.</param>
    protected void WatchAdAt(string location, Func<double> measure, double change, double tolerance = 0.001, bool isCountedLater = false)
    {
        AdButton? button = null;
        for (var steps = 0; button is null; steps++, Step(1))
        {
            Assert.True(steps < 600, $"nobody offers {location}");
            button = World.Scenes.FindAll<AdButton>().Find(one => one.adLocation == location
                && Target(one).Object.GetInParents<Button>() is { Interactable: true, CanBeTapped: true });
        }
        // popups may still be opening
        RunSteps(40);
        var before = measure();
        Press(Target(button));
        WatchAd();
        for (var steps = 0; measure() == before; steps++, Step(1))
            Assert.True(steps < 1200, $"{location} brings nothing");
        RunSteps(30);
        Assert.True(Math.Abs(measure() - before - change) <= tolerance, $"{location}: {measure() - before} instead of {change}");
        if (!isCountedLater)
            AssertAdCounted(location);

        // if a button has both a price and an ad, the price is the part to tap
        static Component Target(AdButton button) => (Component?)button.Object.Get<AdCostButtonUI>() ?? button;
    }

    protected void AssertAdCounted(string location)
    {
        var state = Ads.GetRewardedAdState(location)!;
        Assert.True(state.dailyAmountUsed == 1 && state.stock == Math.Min(state.config!.maxPerCooldown, state.config.maxPerDay) - 1,
            $"{location}: the play isn't counted");
        watched.Add(location);
    }

    /// <summary>Checks that a place with a single ad has to wait for the next one, and that all ads are available again a day later.</summary>
    protected void AssertAdsReturnNextDay()
    {
        Assert.All(watched,
            static location => Assert.Equal(Ads.GetRewardedAdState(location)!.config!.maxPerCooldown > 1, Ads.IsRewardedAdAvailable(location).isAvailable));
        SpendTimeInBackground(TimeSpan.FromDays(1));
        Assert.All(watched, static location => Assert.True(Ads.IsRewardedAdAvailable(location).isAvailable, location));
    }
}
