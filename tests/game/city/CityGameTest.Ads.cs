using Vantor.Theatre;

namespace Tests.Game.City;

/// <summary>Methods for tests that watch rewarded ads.</summary>
partial class CityGameTest
{
    readonly List<string> watchedLocations = [];

    /// <summary>Waits until the running ad can be closed, and closes it.</summary>
    protected void WatchAd()
    {
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { closeButton.IsActiveSelf: true });
        RunSeconds(0.5f);
        Press(World.Scenes.Find<FakeMediationCanvas>()!.closeButton.Get<Button>()!);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is null);
    }

    /// <summary>
    /// Presses the back key until no ad is open. While an ad is playing, this key only opens and closes the question whether to leave the ad.
    /// </summary>
    protected void CloseAd()
    {
        while (World.Scenes.Find<FakeMediationCanvas>() is not null)
            Press(Key.Escape, stepsAfterwards: 30);
    }

    /// <summary>Watches the ad that a button offers for this location. Checks that the reward is correct and that the ad is counted.</summary>
    /// <param name="measure">Returns the value that the reward changes, such as the player's energy.</param>
    /// <param name="change">By how much the value must change.</param>
    /// <param name="isCountedLater">True if the game counts the ad only later. The test must check this itself then.</param>
    protected void AssertAdReward(string location, Func<double> measure, double change, double tolerance = 0.001, bool isCountedLater = false)
    {
        var button = WaitForAdButton(location);

        // waits until popups have finished opening
        RunSteps(40);
        var valueBeforeAd = measure();
        Press(GetTapTarget(button));
        WatchAd();

        // waits for the reward
        for (var steps = 0; measure() == valueBeforeAd; steps++)
        {
            Assert.True(steps < 1200, $"{location} brings nothing");
            StepWorld(1);
        }

        // half a second later, the value must have changed by the right amount
        RunSeconds(0.5f);
        var actualChange = measure() - valueBeforeAd;
        Assert.True(Math.Abs(actualChange - change) <= tolerance, $"{location}: {actualChange} instead of {change}");
        if (!isCountedLater)
            AssertAdCounted(location);
    }

    /// <summary>Waits until a button that can be tapped offers the ad for this location.</summary>
    AdButton WaitForAdButton(string location)
    {
        AdButton? button = null;
        for (var steps = 0; button is null; steps++)
        {
            Assert.True(steps < 600, $"nobody offers {location}");
            button = World.Scenes.FindAll<AdButton>().Find(adButton => adButton.adLocation == location && IsUsable(adButton));
            StepWorld(1);
        }

        return button;

        static bool IsUsable(AdButton adButton) =>
            GetTapTarget(adButton).Object.GetInParents<Button>() is { IsInteractable: true, CanBeTapped: true };
    }

    /// <summary>Returns the part of the button to tap. If it has both a price and an ad, that is the price.</summary>
    static Component GetTapTarget(AdButton button) => (Component?)button.Object.Get<AdCostButtonUI>() ?? button;

    /// <summary>Checks that the game has counted one ad for this location, and remembers the location for <see cref="AssertAdsReturnNextDay"/>.</summary>
    protected void AssertAdCounted(string location)
    {
        var state = GameData.AdsState.GetRewardedAdState(location)!;
        Assert.True(state.dailyAmountUsed == 1, $"{location}: the ad isn't counted");
        var fullStock = Math.Min(state.config!.maxPerCooldown, state.config.maxPerDay);
        Assert.True(state.stock == fullStock - 1, $"{location}: {state.stock} of {fullStock} ads are left");
        watchedLocations.Add(location);
    }

    /// <summary>Checks when the player can watch the next ad at each location where the test has already watched one.</summary>
    protected void AssertAdsReturnNextDay()
    {
        // a location must offer the next ad at once only if its settings allow several ads in a row
        foreach (var location in watchedLocations)
        {
            var allowsSeveralAds = GameData.AdsState.GetRewardedAdState(location)!.config!.maxPerCooldown > 1;
            var offersNextAd = GameData.AdsState.CanWatchAd(location);
            Assert.True(offersNextAd == allowsSeveralAds, location);
        }

        // a day later, all locations must offer ads again
        SpendTimeInBackground(TimeSpan.FromDays(1));
        Assert.All(watchedLocations, static location => Assert.True(GameData.AdsState.CanWatchAd(location), location));
    }
}
