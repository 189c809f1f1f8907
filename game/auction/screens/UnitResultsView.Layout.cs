namespace Vantor.UI;

partial class UnitResultsView
{
    /// <summary>How far the board and the button are to the right of the middle, because the buyer stands on the left.</summary>
    const float DistanceFromMiddle = 130;

    const float ItemSize = 84, PersonSize = 452, BulbDistance = 44, ResultTextY = -24, ResultTextHeight = 56;

    static readonly Vector2 boardSize = new(800, 424);

    /// <summary>The text and the sound for each result: first for a loss, then for each profit range.</summary>
    static readonly (string TextKey, AudioList Sound)[] resultTextsAndSounds =
    [
        ("profit_none", AudioList.AUCTION_RESULTS_LOSS), ("profit_little", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_small", AudioList.AUCTION_RESULTS_WINNER), ("profit_good", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_high", AudioList.AUCTION_RESULTS_HIGH_PROFIT), ("profit_mega", AudioList.AUCTION_RESULTS_MEGA_PROFIT),
    ];

    static readonly TextStyle resultTextStyle = Theme.CreateTextOnColour(size: 42, Theme.DarkBrown) with { Wraps = false, OutlineWidth = 3 };

    static readonly BoxStyle
        boardStyle = new()
        {
            FillColour = Colour.FromHex("2C4272"),
            GradientBottomColour = Colour.FromHex("16223E"),
            CornerRadius = 36,
            BorderWidth = 14,
            BorderColour = Colour.FromHex("E59A12"),
            ShadowWidth = 40,
            ShadowOffset = 14,
        },
        bulbStyle = new()
        {
            FillColour = Colour.FromHex("FFF6D0"),
            GradientBottomColour = Theme.GoldLight,
            CornerRadius = 8,
            ShadowWidth = 8,
            ShadowColour = Colour.FromHex("FFE9A6C0"),
        };

    /// <param name="onClose">Called when the player leaves the page.</param>
    public static UnitResultsView Build(SceneObject canvas, Action onClose)
    {
        var root = canvas.AddChild("unit results").FillParent();
        return root.Add<UnitResultsView>(view =>
        {
            // the background can be shown before the rest of the page
            var background = root.AddChild("background").FillParent();
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            view.backgroundTransition = background.AddFadeTransition();
            var window = root.AddChild("window").FillParent();

            // a coloured light behind the board
            var scene = window.AddChild("scene").FillParent();
            var light = scene.AddIcon("glow", 980);
            light.PinAt(Anchor.Centre, size: new(1500, 1000), offset: new(120, 40));
            view.lightBoxShadow = light;

            var board = scene.AddChild("board").PinAt(Anchor.Centre, size: boardSize, offset: new(DistanceFromMiddle, 42));
            view.BuildBoard(board);
            MoveToMiddleInTallWindow(board);
            view.BuildBuyer(scene);

            var continueButton = scene.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Auction, "go_on"), onClose, width: 260, name: "go on");
            continueButton.PressOnEnterKey().PinAt(Anchor.Centre, size: new(260, Theme.ButtonHeight), offset: new(DistanceFromMiddle, -214));
            MoveToMiddleInTallWindow(continueButton.Object);

            var transition = root.AddWindowTransition(window, scene);
            view.resultsPage = root.Add<UIPage>(page => page.transitions = [view.backgroundTransition, transition]);
        });
    }

    /// <summary>In a tall window, the buyer stands below the board instead of beside it.</summary>
    static void MoveToMiddleInTallWindow(SceneObject element) => element.Add<TallWindowShift>(static shift => shift.Way = new(-DistanceFromMiddle, 0));

    /// <summary>Builds the board, from top to bottom: the result, the buyer, the profit, the cost and the worth, and pictures of the items.</summary>
    void BuildBoard(SceneObject board)
    {
        board.Add<BoxGraphic>(static shape => shape.Style = boardStyle);
        BuildBulbs(board);
        buyerText = AddBoardText(board, Theme.CreateTextOnColour(size: 28, Theme.DarkBrown) with { Wraps = false }, y: -80, height: 38);
        BuildResultTexts(board);

        // the profit is shown on tiles, one for each digit
        var tiles = board.AddRow(spacing: Theme.SpacingXS, name: "tiles").AlignChildren(Anchor.Centre);
        tiles.PinAt(Anchor.Top, size: new(boardSize.X - 60, 100), offset: new(0, -122));
        profitUpdatableValue = tiles.Add<AuctionResultUpdatableValue>(value => value.content = tiles);

        costAndWorthText = AddBoardText(board, Theme.TextOnGlass with { FontSize = 20 }, y: -228, height: 30);
        itemsHeadingText = AddBoardText(board, Theme.TextOnGlass with { FontSize = 16, Colour = Colour.FromHex("A9BEE6") }, y: -268, height: 24);
        itemPictures = ItemPictureRow.Build(board, MaxItems, ItemSize, Theme.TextOnGlass);
        itemPictures.PinAt(Anchor.Top, size: new(boardSize.X - 60, ItemSize), offset: new(0, -298));
    }

    /// <summary>Builds a text for each result of the player, and one for the result of a rival. Only one of them is visible at a time.</summary>
    void BuildResultTexts(SceneObject board)
    {
        foreach (var (textKey, sound) in resultTextsAndSounds)
        {
            var text = AddBoardText(board, resultTextStyle, ResultTextY, ResultTextHeight);
            text.Localize(new(TextTables.Auction, textKey));
            PlayerResultTexts.Add(text.Object);
            profitSounds.Add(new() { audioClip = sound });
        }

        rivalResultText = AddBoardText(board, resultTextStyle, ResultTextY, ResultTextHeight);
    }

    /// <param name="y">The position of the text's upper edge, relative to the upper edge of the board. Negative values are below it.</param>
    static Text AddBoardText(SceneObject board, TextStyle style, float y, float height)
    {
        var text = board.AddEmptyText(style);
        text.PinAt(Anchor.Top, size: new(boardSize.X - 80, height), offset: new(0, y));
        return text;
    }

    /// <summary>Builds two chains of light bulbs around the edge of a board. The two chains light up in turn.</summary>
    static void BuildBulbs(SceneObject board)
    {
        // neighbouring bulbs belong to different chains
        CanvasGroup[] chains = [AddBulbChain(board, "bulbs"), AddBulbChain(board, "other bulbs")];
        foreach (var (index, (anchor, offset)) in GetBulbPositions().Index())
        {
            var chain = chains[index % 2];
            var bulb = chain.Object.AddChild("bulb").PinAt(anchor, size: new(11), offset: offset);
            bulb.Add<BoxGraphic>(static shape => shape.Style = bulbStyle);
        }

        board.Add<Animator>().AddState(new("twinkle", Seconds: 1.1f) { Loops = true, ShowAtProgress = Twinkle });

        void Twinkle(float progress)
        {
            const float dimmedAlpha = 0.35f;
            var isFirstChainLit = progress < 0.5f;
            chains[0].Alpha = isFirstChainLit ? 1 : dimmedAlpha;
            chains[1].Alpha = isFirstChainLit ? dimmedAlpha : 1;
        }
    }

    /// <summary>Returns the positions of the bulbs clockwise, beginning at the upper left corner. The offsets move them from the edge inwards.</summary>
    static IEnumerable<(Vector2 Anchor, Vector2 Offset)> GetBulbPositions()
    {
        // there are no bulbs in the corners
        var columns = (int)(boardSize.X / BulbDistance) - 1;
        var rows = (int)(boardSize.Y / BulbDistance) - 1;

        // the upper edge, the right one, the lower one and the left one
        for (var column = 0; column < columns; column++)
            yield return (new(GetFractionOfEdge(column, columns), 1), new(0, -2));
        for (var row = 0; row < rows; row++)
            yield return (new(1, 1 - GetFractionOfEdge(row, rows)), new(-2, 0));
        for (var column = 0; column < columns; column++)
            yield return (new(1 - GetFractionOfEdge(column, columns), 0), new(0, 2));
        for (var row = 0; row < rows; row++)
            yield return (new(0, GetFractionOfEdge(row, rows)), new(2, 0));

        static float GetFractionOfEdge(int bulb, int bulbCount) => (bulb + 1f) / (bulbCount + 1);
    }

    static CanvasGroup AddBulbChain(SceneObject board, string name)
    {
        var chain = board.AddChild(name).FillParent();
        chain.Add<CachedUiLayer>();
        return chain.Add<CanvasGroup>(static group => group.CatchesTouches = false);
    }

    /// <summary>Builds a large picture for the player and one for a rival, both in the lower left corner. <see cref="ShowBuyer"/> hides one of them. Above the
    /// rival is a balloon for a comment.</summary>
    void BuildBuyer(SceneObject window)
    {
        // the pictures extend a little beyond the left edge
        var personOffset = new Vector2(-36, 0);
        playerPicture = window.AddEmptyPicture(PersonSize);
        playerPicture.PinAt(Anchor.BottomLeft, size: new(PersonSize), personOffset);
        rivalPicture = window.AddEmptyCharacter(PersonSize, CharacterSize.HALF);
        rivalPicture.PinAt(Anchor.BottomLeft, size: new(PersonSize), personOffset);

        var balloonOffset = new Vector2(Theme.SpacingL, PersonSize + Theme.SpacingXS);
        commentBalloon = window.AddChild("balloon").PinAt(Anchor.BottomLeft, size: new(290, 88), balloonOffset);

        // in a tall window, the balloon would cover the board. There is space to the right of the rival's head
        commentBalloon.Add<TallWindowShift>(static shift => shift.Way = new(330, -190));
        commentBalloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 30, EdgeHeight = 0 });
        commentText = commentBalloon.AddEmptyText(Theme.Heading with { FontSize = 19, Align = TextAlign.Centre });
        commentText.FillParent(Theme.SpacingS);
    }
}
