namespace Vantor.UI;

partial class CellCollectionView
{
    public const float CellGap = 12;

    const float Metal = 26;

    /// <summary>The size of a normal cell, including the gap to its neighbours.</summary>
    public static readonly Vector2 Size = new(386, 150);

    /// <summary>The size of a cell for a Big Five collection, including the gap to its neighbours.</summary>
    public static readonly Vector2 LargeSize = new(579, 330);

    static readonly BoxStyle[] windows = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityGradientColors((Rarity)rarity))
        .Select(static pair => new BoxStyle
        {
            Fill = Colour.Lerp(pair.Second, Colour.White, 0.4f),
            FillBelow = Colour.Lerp(pair.First, Colour.White, 0.25f),
            Radius = 46,
            Border = 5,
            BorderColour = Theme.Gold,
        })];

    static readonly BoxStyle[] cards = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => Theme.Card with { Border = 2, BorderColour = colour, EdgeColour = Colour.Lerp(colour, Colour.Black, 0.12f) })];

    /// <summary>The card of a collection whose reward can be collected. It is the brightest one in the grid.</summary>
    static readonly BoxStyle rewardCard = Theme.Card with
    {
        Fill = Colour.FromHex("FFF3B8"), FillBelow = Colour.FromHex("FFC53D"), Border = 4,
        BorderColour = Colour.White, EdgeColour = Theme.OrangeEdge, Gloss = 0.3f,
    };

    /// <summary>The card of a collection that has an empty slot for an item in the storage.</summary>
    static readonly BoxStyle placeableCard = Theme.Card with
    {
        Fill = Colour.White,
        FillBelow = Theme.GoldLight,
        Border = 4,
        BorderColour = Theme.GoldRim,
        EdgeColour = Theme.OrangeEdge,
        Shadow = 22,
        ShadowDrop = 0,
        ShadowColour = Theme.GoldRim.WithAlpha(0.9f),
    };

    static readonly Colour[] metals = [Colour.FromHex("D08A5C"), Colour.FromHex("B4C0CE"), Colour.FromHex("F4BE4A")];

    public static readonly PooledTemplate<FancyCell<CollectionItemData, CollectionContext>>
        Cell = new("collection", static parent => Build(parent, Size - new Vector2(CellGap), 118)),
        LargeCell = new("great collection", static parent => Build(parent, LargeSize - new Vector2(CellGap), 290));

    static CellCollectionView Build(SceneObject parent, Vector2 size, float pictureSize)
    {
        var body = parent.Child("collection");
        body.Rect!.SizeDelta = size;
        body.Add<TextureLayer>();
        var card = body.Add<BoxGraphic>(static shape => shape.Style = cards[0]);
        var frame = body.Child("window").PinAt(new(0, 0.5f), new(pictureSize), new(8, 2));
        var background = frame.AddBackground(windows[0]);
        var statue = frame.Picture(null, pictureSize - 6);
        statue.Object.PinAt(new(0.5f), new(pictureSize - 6), new(0, 2));
        var locked = frame.Icon("lock", 46);
        locked.Object.PinAt(new(1, 0), new(42), new(4, -4));
        var number = frame.Child("number").PinAt(new(0, 1), new(30), new(-4, 4));
        number.AddBackground(Theme.Pill);
        var numberText = number.Text("", Theme.TextOnGlass with { Size = 16 });
        numberText.Object.FillParent();
        var right = new Vector2(size.X - pictureSize - 32, 0);
        // on a large card, the texts move towards the middle of the picture
        var spareHeight = (size.Y - Size.Y + CellGap) / 2;
        var name = body.Text("", Theme.Heading with { Size = spareHeight > 0 ? 24 : 19, MinSize = 13, LineHeight = 1.05f });
        name.Object.PinAt(new(1, 1), new(right.X, 50), new(-12, -8 - spareHeight * 0.85f));
        var unlocked = body.Child("progress").PinAt(new(1, 0), new(right.X, 70), new(-12, 10 + spareHeight));
        var bar = unlocked.AnimatedBar(Theme.Green, Theme.GreenBelow, 24, right.X);
        bar.Object.PinAt(new(0.5f, 1), new(right.X, 24), new(0, -4));
        bar.text = bar.Object.Text("", Theme.CardName with { Wraps = false });
        bar.text.Object.FillParent();
        var trail = unlocked.Row(null, Theme.SpacingXS, name: "metals");
        trail.PinAt(new(0, 0), new(120, Metal), new(0, 4));
        var slots = Array.ConvertAll(metals, metal => Metals(trail, metal));
        var state = body.Text("", Theme.Label with { Size = 15 });
        state.Object.PinAt(new(1, 0), new(right.X, 24), new(-12, 42 + spareHeight));
        var badge = body.Badge("!").Object.Parent!;
        badge.Rect!.AnchoredPosition = new(-6, -6);
        CellCollectionView cell = null!;
        var button = body.Add<Button>(one =>
        {
            one.Clicked.Add(() => cell.OpenCollectionPopup());
            one.StateChanged = controlState => card.Tint = Theme.GetTint(controlState == ControlState.Off ? ControlState.Normal : controlState);
        }).AddClickSound();
        return cell = body.Add<CellCollectionView>(one =>
        {
            one.collectionName = name;
            one.collectionNumber = numberText;
            one.stateText = state;
            one.collectionImage = statue;
            one.collectionBar = bar;
            one.statueTrail = slots;
            one.collectionButton = button;
            one.lockedGroup = locked.Object;
            one.unlockedGroup = unlocked;
            one.notification = badge;
            one.backgroundGradient = background;
            one.card = card;
        });
    }

    static CollectionStatueTrailSlot Metals(SceneObject trail, Colour metal)
    {
        var slot = trail.Child("metal").SetSize(Metal, Metal);
        var locked = Disc("locked", Theme.Track);
        var unlocked = Disc("unlocked", metal);
        unlocked.Icon("star_white", 15).Object.PinAt(new(0.5f), new(15));
        return new() { parent = slot, locked = locked, unlocked = unlocked };

        SceneObject Disc(string name, Colour colour)
        {
            var disc = slot.Child(name).FillParent();
            disc.AddBackground(Theme.Sign with { Fill = Colour.Lerp(colour, Colour.White, 0.2f), FillBelow = colour });
            return disc;
        }
    }

    void ShowRarity(Rarity rarity, bool isOpen)
    {
        var style = Math.Clamp((int)rarity, 0, windows.Length - 1);
        backgroundGradient.Style = isOpen ? windows[style] : Theme.WindowOff;
        card.Style = collectionState == CollectionState.REWARD ? rewardCard : notification.ActiveSelf ? placeableCard : isOpen ? cards[style] : Theme.CardOff;
    }
}
