using Vantor.Ads;

namespace Vantor.Theatre;

/// <summary>The game's own ads: short plays on a cardboard stage that praise the shops of the town. It's always open, and needs no network.</summary>
public sealed class PaperTheatre : IAdService
{
    Playbill? playbill;

    public bool IsReady(AdType type) => type is AdType.VIDEO or AdType.INTERSTITIAL;

    public async Task<AdView> Show(AdType type)
    {
        var play = ChooseNext();
        var isWatched = await FakeMediationCanvas.Open(play, isFree: type == AdType.INTERSTITIAL).Ended;
        var id = Guid.NewGuid().ToString();
        return new(isWatched, new("Theatre", id, id, "Theatre", type == AdType.VIDEO ? "rewardedvideo" : "interstitial", "Theatre", "", 0, 0, play.Name, "USD", "Theatre"));
    }

    public void ShowBanner(bool isShown, BannerPosition position)
    {
        playbill.OrNone()?.Object.Destroy();
        playbill = isShown ? Playbill.Open(position) : null;
    }

    /// <summary>None comes back before all were seen.</summary>
    static Play ChooseNext()
    {
        var seen = Containers.Get<RuntimePlaysSeenScriptable>().Data.names;
        var others = Play.All.Where(play => !seen.Contains(play.Name)).ToArray();
        if (others.Length == 0)
        {
            // nor does the last one begin the next round
            seen.RemoveRange(0, seen.Count - 1);
            others = [.. Play.All.Where(play => !seen.Contains(play.Name))];
        }
        var next = others[Random.Shared.Next(others.Length)];
        seen.Add(next.Name);
        return next;
    }
}
