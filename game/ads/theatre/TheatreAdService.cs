using Vantor.Ads;

namespace Vantor.Theatre;

/// <summary>The game's own ad service: short puppet plays that advertise buildings of the town. It works without a network connection.</summary>
public sealed class TheatreAdService : IAdService
{
    TheatreBanner? playbill;

    public bool IsReady(AdType type) => type is AdType.VIDEO or AdType.INTERSTITIAL;

    public async Task<AdResult> Show(AdType type)
    {
        var play = ChooseNext();
        var isWatched = await FakeMediationCanvas.Open(play, isFree: type == AdType.INTERSTITIAL).Ended;
        var id = Guid.NewGuid().ToString();
        return new(isWatched,
            new("Theatre", id, id, "Theatre", type == AdType.VIDEO ? "rewardedvideo" : "interstitial", "Theatre", "", 0, 0, play.Name, "USD", "Theatre"));
    }

    public void ShowBanner(bool isShown, BannerPosition position)
    {
        playbill.OrNull()?.Object.Destroy();
        playbill = isShown ? TheatreBanner.Open(position) : null;
    }

    /// <summary>Selects a random play. None is repeated before all others have been shown.</summary>
    static TheatrePlay ChooseNext()
    {
        var seen = DataContainers.Get<RuntimePlaysSeenScriptable>().Data.names;
        var others = TheatrePlay.All.Where(play => !seen.Contains(play.Name)).ToArray();
        if (others.Length == 0)
        {
            // keeps the last play in the list, so that it isn't the first one of the next round
            seen.RemoveRange(0, seen.Count - 1);
            others = [.. TheatrePlay.All.Where(play => !seen.Contains(play.Name))];
        }
        var next = others[Random.Shared.Next(others.Length)];
        seen.Add(next.Name);
        return next;
    }
}
