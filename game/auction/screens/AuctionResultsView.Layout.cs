namespace Vantor.UI;

partial class AuctionResultsView
{
    /// <summary>The heights of the podium's steps, from the highest profit to the lowest.</summary>
    static readonly float[] stepHeights = [206, 194, 182, 170, 158];

    /// <summary>How much higher the podium stands in a tall window.</summary>
    const float TallWindowRise = 460;

    /// <summary>The distances of the rivals from the middle of the podium, in columns. The player stands in the middle.</summary>
    static readonly float[] rivalColumns = [-1, 1, -2, 2];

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
        var background = root.AddChild("veil").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = backgroundStyle);
        BuildStage(background);

        root.Add<AuctionResultsView>(view => view.BuildPage(root, background));
        return root.Get<UIPage>()!;
    }

    void BuildPage(SceneObject root, SceneObject background)
    {
        openingSound = [.. resultSounds.Select(static sound => new PlayAudioData { audioClip = sound })];
        BuildBidders(root);

        var titleStyle = Theme.CreateTextOnColour(size: 36, Theme.DarkBrown) with { Wraps = false };
        var title = root.AddText(new LocalizedText(TextTables.Auction, "results_title"), titleStyle);
        title.PinAt(Anchor.Top, size: new(800, 46), offset: new(0, -14));
        MoveInTallWindow(title.Object, height: -TallWindowRise / 2);

        var continueLabel = new LocalizedText(TextTables.Auction, "go_on");
        var button = root.AddActionButton(ButtonStyle.Accent, continueLabel, Continue, width: 240, name: "go on").PressOnEnterKey();
        continueButton = button.Object.PinAt(Anchor.Bottom, size: new(240, Theme.ButtonHeight), offset: new(0, 6));
        MoveInTallWindow(continueButton, height: TallWindowRise / 2);

        confetti = root.AddChild("confetti").PinAt(Anchor.Centre, size: new(10), offset: new(0, 40)).Add<Confetti>();
        AddTransitions(background, title.Object);

        // the button appears together with the page; FillView shows the other parts one after another
        var page = root.Add<UIPage>(static uiPage => uiPage.showOn = [AuctionPageNames.Results]);
        page.transitions = [continueButton.AddFadeTransition()];
        page.onEnterPage.Add(() => FillView().Forget());
        page.onExitPage.Add(SetPageOff);
    }

    /// <summary>Builds the panels of the rivals, then that of the player. The rivals have a parent of their own, because they can be hidden together.</summary>
    void BuildBidders(SceneObject root)
    {
        var podium = root.AddChild("podium").FillParent();
        MoveInTallWindow(podium, TallWindowRise);
        var rivals = podium.AddChild("rivals").FillParent();
        botGroup = rivals.Add<CanvasGroup>();
        foreach (var column in rivalColumns)
            bidderResultDetails.Add(AuctionResultDetails.Build(rivals, column, isPlayer: false));

        var playerPanel = AuctionResultDetails.Build(podium, column: 0, isPlayer: true);
        bidderResultDetails.Add(playerPanel);
        playerGroup = playerPanel.Rect;
    }

    /// <summary>Prepares the animations with which the parts of the page appear, and hides these parts.</summary>
    void AddTransitions(SceneObject background, SceneObject heading)
    {
        var panels = bidderResultDetails.Select(static panel => panel.Object.AddScaleTransition());
        FirstParts = [background.AddFadeTransition(), confetti.Object.AddFadeTransition(), heading.AddScaleTransition(), .. panels];

        var panelDetails = new List<BaseTransition>();
        foreach (var panel in bidderResultDetails)
        {
            panelDetails.Add(panel.numberGroup.AddFadeTransition());
            panelDetails.Add(panel.tagGroup.AddScaleTransition());
        }

        LaterParts = [.. panelDetails];
        SetTransitions(doEnable: false, instant: true);
    }

    /// <summary>Builds the floor of the stage, and a spotlight on each side.</summary>
    static void BuildStage(SceneObject background)
    {
        AddSpotlight(background, side: -1);
        AddSpotlight(background, side: 1);

        var floor = background.AddChild("boards");
        floor.Add<BoxGraphic>(static shape => shape.Style = floorStyle);
        floor.FillParent();

        // the floor covers the lower edge of the screen. Only its upper border is visible
        const float visibleHeight = 114, hiddenBorder = 6;
        floor.Rect!.AnchorMax = Anchor.BottomRight;
        floor.Rect.OffsetMin = new(-hiddenBorder, -hiddenBorder - TallWindowRise);
        floor.Rect.OffsetMax = new(hiddenBorder, visibleHeight);
        MoveInTallWindow(floor, TallWindowRise);
    }

    /// <summary>Moves a part of the page up or down in a tall window, which would otherwise be empty above the podium.</summary>
    static void MoveInTallWindow(SceneObject part, float height) => part.Add<TallWindowShift>(shift => shift.Way = new(0, height));

    /// <summary>Adds a beam of light that falls from the upper edge towards the middle of the stage.</summary>
    /// <param name="side">The side of the stage: -1 for left, 1 for right.</param>
    static void AddSpotlight(SceneObject background, float side)
    {
        var beam = background.AddIcon("beam", 700);
        beam.Style = PictureStyle.Stretch;
        beam.PinAt(Anchor.Top, size: new(460, 900), offset: new(side * 500, 60));
        beam.Object.LocalEulerAngles = new(0, 0, side * -24);
        beam.Tint = Colour.FromHex("9CC2FF").WithAlpha(0.4f);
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
