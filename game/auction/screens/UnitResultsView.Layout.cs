namespace Vantor.UI;

partial class UnitResultsView
{
    const float FindSize = 84, PersonSize = 452, BulbStep = 44;

    static readonly Vector2 boardSize = new(800, 424);

    static readonly (string Key, AudioList Sound)[] verdicts =
    [
        ("profit_none", AudioList.AUCTION_RESULTS_LOSS), ("profit_little", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_small", AudioList.AUCTION_RESULTS_WINNER), ("profit_good", AudioList.AUCTION_RESULTS_WINNER),
        ("profit_high", AudioList.AUCTION_RESULTS_HIGH_PROFIT), ("profit_mega", AudioList.AUCTION_RESULTS_MEGA_PROFIT),
    ];

    static readonly TextStyle verdict = Theme.TextOnColour(42, Theme.Ink) with { Wraps = false, OutlineWidth = 3 };

    static readonly BoxStyle
        board = new()
        {
            Fill = Colour.FromHex("2C4272"),
            FillBelow = Colour.FromHex("16223E"),
            Radius = 36,
            Border = 14,
            BorderColour = Colour.FromHex("E59A12"),
            Shadow = 40,
            ShadowDrop = 14,
        },
        bulb = new() { Fill = Colour.FromHex("FFF6D0"), FillBelow = Theme.GoldLight, Radius = 8, Shadow = 8, ShadowColour = Colour.FromHex("FFE9A6C0") };

    /// <param name="onClose">Called when the player leaves the page.</param>
    public static UnitResultsView Build(SceneObject canvas, Action onClose)
    {
        var root = canvas.Child("unit results").FillParent();
        return root.Add<UnitResultsView>(view =>
        {
            var window = root.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var scene = window.Child("scene").FillParent();
            var light = scene.Icon("glow", 980);
            light.Object.PinAt(new(0.5f), new(1500, 1000), new(120, 40));
            view.lightBoxShadow = light;
            view.BuildBoard(scene.Child("board").PinAt(new(0.5f), boardSize, new(130, 42)));
            view.BuildBuyer(scene);
            scene.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Auction, "go_on"), onClose, 260, name: "go on").PressOnEnter().Object
                .PinAt(new(0.5f), new(260, Theme.ButtonHeight), new(130, -214));
            var transition = root.AddWindowTransition(window, scene);
            view.resultsPage = root.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    void BuildBoard(SceneObject parent)
    {
        parent.Add<BoxGraphic>(static shape => shape.Style = board);
        BuildBulbs(parent);
        buyerText = parent.Text("", Theme.TextOnColour(28, Theme.Ink) with { Wraps = false });
        buyerText.Object.PinAt(new(0.5f, 1), new(boardSize.X - 80, 38), new(0, -80));
        foreach (var (key, sound) in verdicts)
        {
            var text = parent.Text(new LocalizedText(Texts.Auction, key), verdict);
            text.Object.PinAt(new(0.5f, 1), new(boardSize.X - 80, 56), new(0, -24));
            profitGameObjects.Add(text.Object);
            profitSounds.Add(new() { audioClip = sound });
        }
        rivalResultText = parent.Text("", verdict);
        rivalResultText.Object.PinAt(new(0.5f, 1), new(boardSize.X - 80, 56), new(0, -24));
        var tiles = parent.Row(null, Theme.SpacingXS, name: "tiles").CentreChildren();
        tiles.PinAt(new(0.5f, 1), new(boardSize.X - 60, 100), new(0, -122));
        tiles.Get<RowLayout>()!.Alignment = new(0.5f);
        profitUpdatableValue = tiles.Add<AuctionResultUpdatableValue>(value => value.content = tiles);
        accountText = parent.Text("", Theme.TextOnGlass with { Size = 20 });
        accountText.Object.PinAt(new(0.5f, 1), new(boardSize.X - 80, 30), new(0, -228));
        findsText = parent.Text("", Theme.TextOnGlass with { Size = 16, Colour = Colour.FromHex("A9BEE6") });
        findsText.Object.PinAt(new(0.5f, 1), new(boardSize.X - 80, 24), new(0, -268));
        finds = ItemStrip.Build(parent, MostFinds, FindSize, Theme.TextOnGlass);
        finds.Object.PinAt(new(0.5f, 1), new(boardSize.X - 60, FindSize), new(0, -298));
    }

    /// <summary>Builds two rows of light bulbs around the board, which light up in turn.</summary>
    static void BuildBulbs(SceneObject parent)
    {
        CanvasGroup[] chains = [Chain("bulbs"), Chain("other bulbs")];
        var (across, down) = ((int)(boardSize.X / BulbStep) - 1, (int)(boardSize.Y / BulbStep) - 1);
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
            ShowAt = progress =>
            {
                chains[0].Alpha = progress < 0.5f ? 1 : 0.35f;
                chains[1].Alpha = progress < 0.5f ? 0.35f : 1;
            },
        });

        CanvasGroup Chain(string name)
        {
            var chain = parent.Child(name).FillParent();
            chain.Add<TextureLayer>();
            return chain.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        }

        void Hang(Vector2 anchor, Vector2 offset) =>
            chains[number++ % 2].Object.Child("bulb").PinAt(anchor, new(11), offset).Add<BoxGraphic>(static shape => shape.Style = bulb);
    }

    void BuildBuyer(SceneObject window)
    {
        ownPicture = window.Picture(null, PersonSize);
        ownPicture.Object.PinAt(Vector2.Zero, new(PersonSize), new(-36, 0));
        rival = window.Person(CharacterType.NONE, size: PersonSize, framing: CharacterSize.HALF);
        rival.onAwake = false;
        rival.Object.PinAt(Vector2.Zero, new(PersonSize), new(-36, 0));
        balloon = window.Child("balloon").PinAt(Vector2.Zero, new(290, 88), new(Theme.SpacingL, PersonSize + Theme.SpacingXS));
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { Radius = 30, Edge = 0 });
        lineText = balloon.Text("", Theme.Heading with { Size = 19, Align = TextAlign.Centre });
        lineText.Object.FillParent(Theme.SpacingS);
    }
}
