namespace Vantor.UI;

partial class UnitResultsView
{
    static readonly (string Key, AudioList Sound)[] verdicts =
    [
        ("profit_none", AudioList.AUCTION_RESULTS_LOSS), ("profit_little", AudioList.AUCTION_RESULTS_WINNER), ("profit_small", AudioList.AUCTION_RESULTS_WINNER), ("profit_good", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_high", AudioList.AUCTION_RESULTS_HIGH_PROFIT), ("profit_mega", AudioList.AUCTION_RESULTS_MEGA_PROFIT),
    ];

    /// <param name="close">The player goes on.</param>
    public static UnitResultsView Build(SceneObject canvas, Action close)
    {
        var home = canvas.Child("unit results").Filling();
        return home.Add<UnitResultsView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var light = window.Icon("glow", 980);
            light.Object.Pinned(new(0.5f), new(980, 620), new(0, 30));
            view.lightBoxShadow = light;
            foreach (var (key, sound) in verdicts)
            {
                var text = window.Text(new LocalizedText(Texts.Auction, key), Theme.OnColour(46, Theme.Ink) with { Wraps = false, OutlineWidth = 3 });
                text.Object.Pinned(new(0.5f), new(900, 70), new(0, 130));
                view.profitGameObjects.Add(text.Object);
                view.profitSounds.Add(new() { audioClip = sound });
            }
            var tiles = window.Row(null, Theme.Gap, name: "tiles").Centred();
            tiles.Pinned(new(0.5f), new(900, 100), new(0, 30));
            tiles.Get<RowGroup>()!.Alignment = new(0.5f);
            view.profitUpdatableValue = tiles.Add<AuctionResultUpdatableValue>(value => value.content = tiles);
            window.ActionButton(Style.Go, new LocalizedText(Texts.Auction, "go_on"), close, 260, name: "go on").OnEnter().Object.Pinned(new(0.5f), new(260, Theme.ButtonHeight), new(0, -90));
            var shown = home.Appearing(window, window);
            view.resultsPage = home.Add<UIPage>(page => page.transitions = [shown]);
        });
    }
}
