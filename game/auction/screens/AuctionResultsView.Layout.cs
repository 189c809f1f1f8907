namespace Vantor.UI;

partial class AuctionResultsView
{
    /// <summary>The heights of the podium's steps, from the highest profit to the lowest.</summary>
    static readonly float[] stepHeights = [206, 194, 182, 170, 158];

    /// <summary>The distances of the bidders from the middle of the podium, in columns. The last one is the player, in the middle.</summary>
    static readonly float[] bidderColumns = [-1, 1, -2, 2, 0];

    static readonly AudioList[] resultSounds =
    [
        AudioList.AUCTION_RESULTS_LOSS, AudioList.AUCTION_RESULTS_WINNER, AudioList.AUCTION_RESULTS_WINNER, AudioList.AUCTION_RESULTS_WINNER,
        AudioList.AUCTION_RESULTS_HIGH_PROFIT, AudioList.AUCTION_RESULTS_MEGA_PROFIT, AudioList.AUCTION_RESULTS_MEGA_PROFIT,
    ];

    static readonly BoxStyle
        backgroundStyle = Theme.CurtainNight with { FillColour = Colour.FromHex("2A3F66E6"), GradientBottomColour = Colour.FromHex("10192CF2") },
        floorStyle = new()
        {
            FillColour = Colour.FromHex("3A4D78"),
            GradientBottomColour = Colour.FromHex("141E36"),
            BorderWidth = 3,
            BorderColour = Colour.FromHex("5672A8"),
        };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("results").FillParent();
        var veil = root.AddChild("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = backgroundStyle);
        BuildStage(veil);
        return root.Add<AuctionResultsView>(view =>
        {
            view.openingSound = [.. resultSounds.Select(static sound => new PlayAudioData { audioClip = sound })];
            var rivals = root.AddChild("rivals").FillParent();
            view.botGroup = rivals.Add<CanvasGroup>();
            view.bidderResultDetails = [.. bidderColumns.Select((column, index) => index < bidderColumns.Length - 1
                ? AuctionResultDetails.Build(rivals, column, isPlayer: false)
                : AuctionResultDetails.Build(root, column, isPlayer: true))];
            view.playerGroup = view.bidderResultDetails[^1].Rect;
            var title = root.AddText(new LocalizedText(TextTables.Auction, "results_title"),
                Theme.CreateTextOnColour(36, Theme.DarkBrown) with { Wraps = false }).Object
                .PinAt(Anchor.Top, size: new(800, 46), offset: new(0, -14));
            view.continueButton = root.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Auction, "go_on"), view.Continue, 240, name: "go on")
                .PressOnEnterKey().Object.PinAt(Anchor.Bottom, size: new(240, Theme.ButtonHeight), offset: new(0, 6));
            view.confetti = root.AddChild("confetti").PinAt(Anchor.Centre, size: new(10), offset: new(0, 40)).Add<Confetti>();
            view.preTransitions = [veil.AddFadeTransition(), title.AddScaleTransition(),
                .. view.bidderResultDetails.Select(static panel => panel.Object.AddScaleTransition())];
            view.transitions = [.. view.bidderResultDetails
                .SelectMany(static panel => (BaseTransition[])[panel.numberGroup.AddFadeTransition(), panel.titleGroup.AddScaleTransition()])];
            view.SetTransitions(false, instant: true);
            var page = root.Add<UIPage>(uiPage => uiPage.showOn = [AuctionPageNames.Results]);
            page.transitions = [view.continueButton.AddFadeTransition()];
            page.onEnterPage.Add(() => view.FillView().Forget());
            page.onExitPage.Add(view.SetPageOff);
        }).Object.Get<UIPage>()!;
    }

    /// <summary>Builds the floor of the stage, and spotlights on both sides.</summary>
    static void BuildStage(SceneObject hall)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            var beam = hall.AddIcon("beam", 700);
            beam.Style = PictureStyle.Stretch;
            beam.PinAt(Anchor.Top, size: new(460, 900), offset: new(side * 500, 60));
            beam.Object.LocalEulerAngles = new(0, 0, side * -24);
            beam.Tint = Colour.FromHex("9CC2FF").WithAlpha(0.4f);
        }

        var boards = hall.AddChild("boards");
        boards.Add<BoxGraphic>(static shape => shape.Style = floorStyle);
        boards.FillParent();
        boards.Rect!.AnchorMax = new(1, 0);
        boards.Rect.SizeDelta = new(12, 120);
        boards.Rect.AnchoredPosition = new(0, 54);
    }

    /// <summary>Places bidders with a higher profit on higher steps. Bidders with the same profit stand at the same height.</summary>
    void ShowRanks()
    {
        foreach (var panel in bidderResultDetails)
        {
            var rank = bidderResultDetails.Count(other => other.profit > panel.profit);
            panel.SetPodiumStep(stepHeights[rank], rank);
        }
    }
}
