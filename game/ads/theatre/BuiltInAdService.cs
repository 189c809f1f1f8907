using Vantor.Ads;

namespace Vantor.Theatre;

/// <summary>The game's own ad service: short puppet plays that advertise buildings of the town. It works without a network connection.</summary>
public sealed class BuiltInAdService : IAdService
{
    BuiltInBannerAd? banner;

    public bool IsReady(AdType type) => type is AdType.VIDEO or AdType.INTERSTITIAL;

    public async Task<AdResult> Show(AdType type)
    {
        var play = ChooseNextPlay();
        var isWatched = await FakeMediationCanvas.OpenTheatre(play, isFree: type == AdType.INTERSTITIAL).Completion;
        var id = Guid.NewGuid().ToString();
        return new(isWatched,
            new("Theatre", id, id, "Theatre", type == AdType.VIDEO ? "rewardedvideo" : "interstitial", "Theatre", "", 0, 0, play.TextKey, "USD", "Theatre"));
    }

    public void ShowOrHideBanner(bool isShown, BannerPosition position)
    {
        banner.NullIfDestroyed()?.Object.Destroy();
        banner = isShown ? BuiltInBannerAd.ShowBannerAd(position) : null;
    }

    /// <summary>Selects a random play. None is repeated before all others have been shown.</summary>
    static PuppetPlay ChooseNextPlay()
    {
        var seenNames = GameData.Get<RuntimeSeenPuppetPlaysScriptable>().Data.names;
        var unseenPlays = PuppetPlay.AllPlays.Where(play => !seenNames.Contains(play.TextKey)).ToArray();
        if (unseenPlays.Length == 0)
        {
            // forgets the names of all puppet plays that were shown, except the last one, so that the same play isn't shown twice in a row
            seenNames.RemoveRange(0, seenNames.Count - 1);
            unseenPlays = [.. PuppetPlay.AllPlays.Where(play => !seenNames.Contains(play.TextKey))];
        }

        var next = unseenPlays[Random.Shared.Next(unseenPlays.Length)];
        seenNames.Add(next.TextKey);
        return next;
    }
}
