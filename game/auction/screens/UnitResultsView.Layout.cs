namespace Vantor.UI;

partial class UnitResultsView
{
    const float ItemSize = 84, PersonSize = 452, BulbDistance = 44;

    static readonly Vector2 boardSize = new(800, 424);

    static readonly (string Key, AudioList Sound)[] profitResults =
    [
        ("profit_none", AudioList.AUCTION_RESULTS_LOSS), ("profit_little", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_small", AudioList.AUCTION_RESULTS_WINNER), ("profit_good", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_high", AudioList.AUCTION_RESULTS_HIGH_PROFIT), ("profit_mega", AudioList.AUCTION_RESULTS_MEGA_PROFIT),
    ];

    static readonly TextStyle resultTextStyle = Theme.CreateTextOnColour(42, Theme.DarkBrown) with { Wraps = false, OutlineWidth = 3 };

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
            var window = root.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var scene = window.AddChild("scene").FillParent();
            var light = scene.AddIcon("glow", 980);
            light.PinAt(Anchor.Centre, size: new(1500, 1000), offset: new(120, 40));
            view.lightBoxShadow = light;
            view.BuildBoard(scene.AddChild("board").PinAt(Anchor.Centre, size: boardSize, offset: new(130, 42)));
            view.BuildBuyer(scene);
            scene.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Auction, "go_on"), onClose, 260, name: "go on").PressOnEnterKey()
                .PinAt(Anchor.Centre, size: new(260, Theme.ButtonHeight), offset: new(130, -214));
            var transition = root.AddWindowTransition(window, scene);
            view.resultsPage = root.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    void BuildBoard(SceneObject parent)
    {
        parent.Add<BoxGraphic>(static shape => shape.Style = boardStyle);
        BuildBulbs(parent);
        buyerText = parent.AddEmptyText(Theme.CreateTextOnColour(28, Theme.DarkBrown) with { Wraps = false });
        buyerText.PinAt(Anchor.Top, size: new(boardSize.X - 80, 38), offset: new(0, -80));
        foreach (var (key, sound) in profitResults)
        {
            var text = parent.AddText(new LocalizedText(TextTables.Auction, key), resultTextStyle);
            text.PinAt(Anchor.Top, size: new(boardSize.X - 80, 56), offset: new(0, -24));
            profitGameObjects.Add(text.Object);
            profitSounds.Add(new() { audioClip = sound });
        }
        rivalResultText = parent.AddEmptyText(resultTextStyle);
        rivalResultText.PinAt(Anchor.Top, size: new(boardSize.X - 80, 56), offset: new(0, -24));
        var tiles = parent.AddRow(spacing: Theme.SpacingXS, name: "tiles").AlignChildren(Anchor.Centre);
        tiles.PinAt(Anchor.Top, size: new(boardSize.X - 60, 100), offset: new(0, -122));
        profitUpdatableValue = tiles.Add<AuctionResultUpdatableValue>(value => value.content = tiles);
        costAndWorthText = parent.AddEmptyText(Theme.TextOnGlass with { FontSize = 20 });
        costAndWorthText.PinAt(Anchor.Top, size: new(boardSize.X - 80, 30), offset: new(0, -228));
        itemsHeadingText = parent.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, Colour = Colour.FromHex("A9BEE6") });
        itemsHeadingText.PinAt(Anchor.Top, size: new(boardSize.X - 80, 24), offset: new(0, -268));
        itemPictures = ItemPictureRow.Build(parent, MaxItems, ItemSize, Theme.TextOnGlass);
        itemPictures.PinAt(Anchor.Top, size: new(boardSize.X - 60, ItemSize), offset: new(0, -298));
    }

    /// <summary>Builds two chains of light bulbs around the edge of a board. The two chains light up in turn.</summary>
    static void BuildBulbs(SceneObject parent)
    {
        CanvasGroup[] chains = [Chain("bulbs"), Chain("other bulbs")];
        var across = (int)(boardSize.X / BulbDistance) - 1;
        var down = (int)(boardSize.Y / BulbDistance) - 1;
        var number = 0;
        for (var x = 0; x < across; x++)
            Hang(new((x + 1f) / (across + 1), 1), new(0, -2));
        for (var y = 0; y < down; y++)
            Hang(new(1, 1 - (y + 1f) / (down + 1)), new(-2, 0));
        for (var x = 0; x < across; x++)
            Hang(new(1 - (x + 1f) / (across + 1), 0), new(0, 2));
        for (var y = 0; y < down; y++)
            Hang(new(0, (y + 1f) / (down + 1)), new(2, 0));
        parent.Add<Animator>().AddState(new("twinkle", 1.1f)
        {
            Loops = true,
            ShowAtProgress = progress =>
            {
                chains[0].Alpha = progress < 0.5f ? 1 : 0.35f;
                chains[1].Alpha = progress < 0.5f ? 0.35f : 1;
            },
        });

        CanvasGroup Chain(string name)
        {
            var chain = parent.AddChild(name).FillParent();
            chain.Add<CachedUiLayer>();
            return chain.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        }

        void Hang(Vector2 anchor, Vector2 offset) =>
            chains[number++ % 2].Object.AddChild("bulb").PinAt(anchor, size: new(11), offset: offset).Add<BoxGraphic>(static shape => shape.Style = bulbStyle);
    }

    void BuildBuyer(SceneObject window)
    {
        playerPicture = window.AddEmptyPicture(PersonSize);
        playerPicture.PinAt(Anchor.BottomLeft, size: new(PersonSize), offset: new(-36, 0));
        rivalPicture = window.AddCharacter(CharacterType.NONE, size: PersonSize, framing: CharacterSize.HALF);
        rivalPicture.onAwake = false;
        rivalPicture.PinAt(Anchor.BottomLeft, size: new(PersonSize), offset: new(-36, 0));
        commentBalloon = window.AddChild("balloon").PinAt(Anchor.BottomLeft, size: new(290, 88), offset: new(Theme.SpacingL, PersonSize + Theme.SpacingXS));
        commentBalloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 30, EdgeHeight = 0 });
        commentText = commentBalloon.AddEmptyText(Theme.Heading with { FontSize = 19, Align = TextAlign.Centre });
        commentText.FillParent(Theme.SpacingS);
    }
}
