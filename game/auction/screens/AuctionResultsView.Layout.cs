namespace Vantor.UI;

partial class AuctionResultsView
{
    /// <summary>Steps of the podium, the best first.</summary>
    static readonly float[] heights = [272, 228, 194, 164, 138];

    /// <summary>From the middle, in columns: the player stands in it.</summary>
    static readonly float[] places = [-1, 1, -2, 2, 0];

    static readonly AudioList[] verdicts =
    [
        AudioList.AUCTION_RESULTS_LOSS, AudioList.AUCTION_RESULTS_WINNER, AudioList.AUCTION_RESULTS_WINNER, AudioList.AUCTION_RESULTS_WINNER,
        AudioList.AUCTION_RESULTS_HIGH_PROFIT, AudioList.AUCTION_RESULTS_MEGA_PROFIT, AudioList.AUCTION_RESULTS_MEGA_PROFIT,
    ];

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("results").Filling();
        var veil = home.Child("veil").Filling();
        veil.Add<Shape>(static shape => shape.Style = Theme.CurtainNight with { Fill = Colour.FromHex("2A3F66E6"), FillBelow = Colour.FromHex("10192CF2") });
        return home.Add<AuctionResultsView>(view =>
        {
            view.openingSound = [.. verdicts.Select(static sound => new PlayAudioData { audioClip = sound })];
            view.bidderResultDetails = [.. places.Select((place, index) => AuctionResultDetails.Build(home, place, isPlayer: index == places.Length - 1))];
            var title = home.Text(new LocalizedText(Texts.Auction, "results_title"), Theme.OnColour(42, Theme.Ink) with { Wraps = false }).Object.Pinned(new(0.5f, 1), new(800, 56), new(0, -22));
            var next = home.ActionButton(Style.Go, new LocalizedText(Texts.Auction, "go_on"), view.Continue, 240, name: "go on").OnEnter().Object.Pinned(new(0.5f, 0), new(240, Theme.ButtonHeight), new(0, 16));
            view.preTransitions = [veil.Fading(), title.Popping(), .. view.bidderResultDetails.Select(static panel => panel.Object.Popping())];
            view.transitions = [.. view.bidderResultDetails.SelectMany(static panel => (BaseTransition[])[panel.figures.Fading(), panel.titles.Popping()])];
            view.SetTransitions(false, instant: true);
            var page = home.Add<UIPage>(one => one.showOn = [AuctionPages.Results]);
            page.transitions = [next.Fading()];
            page.onEnterPage.Add(() => view.FillView().Forget());
            page.onExitPage.Add(view.SetPageOff);
        }).Object.Get<UIPage>()!;
    }

    /// <summary>Whoever earned more stands higher.</summary>
    void ShowRanks()
    {
        foreach (var (rank, panel) in bidderResultDetails.OrderByDescending(static panel => panel.profit).ThenByDescending(static panel => panel.isPlayer).Index())
            panel.SetHeight(heights[Math.Min(rank, heights.Length - 1)], rank);
    }
}
