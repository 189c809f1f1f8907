using Vantor.Theatre;

namespace Tests.Game.City;

/// <summary>Plays are watched wherever they are offered.</summary>
partial class CityGameTest
{
    readonly List<string> watched = [];

    static AdsStateData Ads => Containers.Get<RuntimeAdsStateScriptable>().Data;

    /// <summary>Looks on until the play is over, and takes what it brings.</summary>
    protected void WatchPlay()
    {
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { wayOut.ActiveSelf: true });
        Rest(30);
        Press(World.Scenes.Find<FakeMediationCanvas>()!.wayOut.Get<Button>()!);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
    }

    /// <summary>Taps a button that offers a play, and sees that this brings what it says and is counted.</summary>
    /// <param name="measure">What the play changes.</param>
    protected void WatchAt(string location, Func<double> measure, double change, double tolerance = 0.001, bool isCountedLater = false)
    {
        AdButton? button = null;
        for (var steps = 0; button is null; steps++, Step(1))
        {
            Assert.True(steps < 600, $"nobody offers {location}");
            button = World.Scenes.FindAll<AdButton>().Find(one => one.adLocation == location && Target(one).Object.GetInParents<Button>() is { Interactable: true, IsWithinReach: true });
        }
        // windows spring up first
        Rest(40);
        var before = measure();
        Press(Target(button));
        WatchPlay();
        for (var steps = 0; measure() == before; steps++, Step(1))
            Assert.True(steps < 1200, $"{location} brings nothing");
        Rest(30);
        Assert.True(Math.Abs(measure() - before - change) <= tolerance, $"{location}: {measure() - before} instead of {change}");
        if (!isCountedLater)
            Count(location);

        // where a price and a play belong together, the price is what is tapped
        static Component Target(AdButton button) => (Component?)button.Object.Get<AdCostButtonUI>() ?? button;
    }

    protected void Count(string location)
    {
        var state = Ads.GetRewardedAdState(location)!;
        Assert.True(state.dailyAmountUsed == 1 && state.stock == Math.Min(state.config!.maxPerCooldown, state.config.maxPerDay) - 1, $"{location}: the play isn't counted");
        watched.Add(location);
    }

    /// <summary>Where there was only one, a clock tells when the next one comes; a day later all are there again.</summary>
    protected void ComeBackForMorePlays()
    {
        Assert.All(watched, static location => Assert.Equal(Ads.GetRewardedAdState(location)!.config!.maxPerCooldown > 1, Ads.IsRewardedAdAvailable(location).isAvailable));
        LeaveFor(TimeSpan.FromDays(1));
        Assert.All(watched, static location => Assert.True(Ads.IsRewardedAdAvailable(location).isAvailable, location));
    }
}
