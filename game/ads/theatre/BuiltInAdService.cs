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
        return new(isWatched, CreateAdInfo(type, play));
    }

    /// <summary>Describes a shown ad for the analytics services. The game's own ads earn no money.</summary>
    static AdInfo CreateAdInfo(AdType type, PuppetPlay play)
    {
        const string serviceName = "Theatre";
        var id = Guid.NewGuid().ToString();
        return new(
            AdPlatform: serviceName,
            ImpressionId: id,
            AdAuctionId: id,
            AdInstanceName: serviceName,
            AdFormat: type == AdType.VIDEO ? "rewardedvideo" : "interstitial",
            NetworkName: serviceName,
            Placement: "",
            Revenue: 0,
            ECPM: 0,
            CreativeIdentifier: play.TextKey,
            Currency: "USD",
            MetaMediation: serviceName);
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
        var unseenPlays = FindPlaysExcept(seenNames);
        if (unseenPlays.Length == 0)
        {
            // keeps the name of the last play, so that the same play isn't shown twice in a row
            seenNames.RemoveRange(0, seenNames.Count - 1);
            unseenPlays = FindPlaysExcept(seenNames);
        }

        var next = unseenPlays[Random.Shared.Next(unseenPlays.Length)];
        seenNames.Add(next.TextKey);
        return next;
    }

    static PuppetPlay[] FindPlaysExcept(List<string> names) => [.. PuppetPlay.AllPlays.Where(play => !names.Contains(play.TextKey))];
}
