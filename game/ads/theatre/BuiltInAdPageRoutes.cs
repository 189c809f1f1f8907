namespace Vantor.Theatre;

/// <summary>Routes to the game's own ads, which are short puppet plays, and to the popup that asks whether to leave an ad without its reward. For tests and
/// screenshots.</summary>
public sealed class BuiltInAdPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        // an ad with a reward has ended after 10 seconds
        .. PuppetPlay.AllPlays.Select(static play => new PageRoute($"play {play.TextKey}", () => ShowPlay(play, isFree: false, seconds: 10.5f))),
        new("play between screens", static () => ShowPlay(PuppetPlay.AllPlays[0], isFree: true, seconds: 2.5f)),
        new("play left", LeavePlayEarly),
    ];

    /// <summary>Opens an ad, and waits until a certain part of it is visible.</summary>
    static async Task ShowPlay(PuppetPlay play, bool isFree, float seconds)
    {
        FakeMediationCanvas.OpenTheatre(play, isFree);
        await Wait.Seconds(seconds);
    }

    static async Task LeavePlayEarly()
    {
        var theatre = FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: false);
        await Wait.Seconds(4.5f);
        theatre.RequestClose();
    }
}
