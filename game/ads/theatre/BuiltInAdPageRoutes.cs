namespace Vantor.Theatre;

/// <summary>Routes to the game's own ads, which are short puppet plays, and to the popup that asks whether to leave an ad without its reward. For tests and
/// screenshots.</summary>
public sealed class BuiltInAdPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        .. PuppetPlay.AllPlays.Select(static play => new PageRoute($"play {play.TextKey}", async () =>
        {
            FakeMediationCanvas.OpenTheatre(play, isFree: false);
            await Wait.Seconds(10.5f);
        })),
        new("play between screens", static async () =>
        {
            FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: true);
            await Wait.Seconds(2.5f);
        }),
        new("play left", static async () =>
        {
            var stage = FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: false);
            await Wait.Seconds(4.5f);
            stage.RequestClose();
        }),
    ];
}
