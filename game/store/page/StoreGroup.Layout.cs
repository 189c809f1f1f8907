namespace Vantor.UI;

partial class StoreGroup
{
    public const float Height = 560;

    const float Width = 620, WallHeight = 300, CounterHeight = 190, SignWidth = 330, SignHeight = 54,
        KeeperSize = 206, CardGap = 10, Side = 22, GlintSeconds = 0.8f, BubbleWidth = 200, Strips = 14;

    // the background includes the pillar between two shops, and fills even the highest screen
    const float Segment = Width + 24, GroundHeight = 276, FloorHeight = 420;

    // wall and counter from the top of the shop, cards from its bottom
    const float WallTop = 26, CounterTop = 216, CardsBottom = 8;

    static readonly BoxStyle
        sign = new() { Fill = Colour.FromHex("FFF8E8"), FillBelow = Colour.FromHex("F3E2BE"), Radius = 16, Border = 4, Shadow = 10, ShadowDrop = 4 },
        pillar = new() { Fill = Colour.FromHex("F4E3C0"), FillBelow = Colour.FromHex("DDC79B") },
        awningShade = new() { Fill = new(0, 0, 0, 0.22f), FillBelow = new(0, 0, 0, 0) };

    ShopStyle front = null!;
    SceneObject row = null!;

    public static StoreGroup Build(SceneObject parent, GroupData data, GroupVisualData look, StoreAvailabilityData? window)
    {
        var shop = parent.Child(data.groupId).SetSize(Width, Height);
        shop.Rect!.SizeDelta = new(Width, Height);
        return shop.Add<StoreGroup>(group =>
        {
            (group.GroupData, group.GroupVisualData, group.front) = (data, look, ShopStyle.GetStyle(look));
            group.requirements = new(data.showWhen, data.hideWhen, window) { Resettable = data };
            group.Fill(shop);
        });
    }

    void Fill(SceneObject shop)
    {
        // the background is a layer of its own, so that scrolling doesn't render it again
        var house = shop.Child("house").FillParent();
        house.Add<TextureLayer>();
        house.Picture(Icons.Portrait("store_roof"), new Vector2(Segment, GroundHeight)).Object
            .PinAt(new(0.5f, 1), new(Segment, GroundHeight), new(0, GroundHeight - WallTop));
        house.Picture(Icons.Portrait("store_floor"), new Vector2(Segment, FloorHeight)).Object
            .PinAt(new(0.5f, 1), new(Segment, FloorHeight), new(0, 3 - WallTop - WallHeight));
        house.Child("pillar").PinAt(new(0.5f, 1), new(Segment, WallHeight), new(0, -WallTop)).AddBackground(pillar);
        Picture(house, front.Wall, WallHeight, WallTop);
        keeper = house.Person(front.Shopkeeper, ExpressionType.THOUGHTFUL, KeeperSize, CharacterSize.HALF);
        keeper.Object.PinAt(new(0.5f, 1), new(KeeperSize), new(front.ShopkeeperOffset, -WallTop - 54));
        // the keeper is a layer of his own, so that a new expression doesn't render the background again
        keeper.Object.Add<TextureLayer>();
        Picture(house, front.Counter, CounterHeight, CounterTop);

        if (front.SteamOffset is { } spout)
            SteamAnimation.Build(shop, new(spout, -CounterTop - 20));

        var bubble = shop.Child("words").PinAt(new(0.5f, 1), new(BubbleWidth, 72), new(front.ShopkeeperOffset + BubbleWidth / 2 + 62, -WallTop - 66));
        bubble.AddBackground(Theme.Card with { Radius = 20, Edge = 0 });
        bubble.Text(new LocalizedText(Texts.Store, GetDescriptionKey(GroupVisualData)), Theme.CardName with { Size = 16 }).Object.FillParent(Theme.SpacingS);
        speechBubble = bubble.AddScaleTransition();

        awning = shop.Child("awning").PinAt(new(0.5f, 1), new(Width, 64), new(0, -WallTop));
        awning.Add<TextureLayer>();
        var (colour, stripe) = (Colour.FromHex(front.AwningColour), Colour.FromHex(front.StripeColour));
        awning.Child("shade").PinAt(new(0.5f, 1), new(Width - 8, 84)).AddBackground(awningShade);
        for (var index = 0; index < Strips; index++)
        {
            var strip = index % 2 == 0 ? colour : stripe;
            awning.Child("strip").PinAt(new(0, 1), new(Width / Strips + 0.5f, 62), new(index * Width / Strips, 0))
                .AddBackground(new() { Fill = strip, FillBelow = strip * new Colour(0.88f, 0.88f, 0.9f), Radius = Width / Strips / 2, RoundBottomOnly = true });
        }
        var board = shop.Child("sign").PinAt(new(0.5f, 1), new(SignWidth, SignHeight));
        board.Add<TextureLayer>();
        board.AddBackground(sign with { BorderColour = colour });
        board.Text(new LocalizedText(Texts.Store, GetTitleKey(GroupVisualData)),
            Theme.Heading with { Size = 26, Align = TextAlign.Centre, Wraps = false }).Object.FillParent(Theme.SpacingXS);

        row = shop.Child("wares").FillParent();
    }

    static void Picture(SceneObject house, string model, float height, float top)
    {
        var picture = house.Picture(Icons.Portrait(model), new Vector2(Width, height));
        picture.Object.PinAt(new(0.5f, 1), new(Width, height), new(0, -top));
    }

    /// <summary>Adds a product's card in front of the counter.</summary>
    /// <param name="rank">0 for the smallest pack of its kind. Larger packs have larger cards.</param>
    public ProductCard AddCard(ProductData product, ProductVisualData look, float width, int rank, StoreAvailabilityData? window, Action<ProductCard> buy)
    {
        var card = ProductCard.Build(row, product, look, new(width, 212 + 16 * Math.Min(rank, 2)), window, buy);
        card.OnNewAvailable += RaiseNewProduct;
        // the products shine one after another
        card.pictureObject.Get<ShineEffect>()?.Delay = rank * GlintSeconds;
        cards.Add(card);
        return card;
    }

    /// <summary>Returns the width of a card if the given number of them stand side by side.</summary>
    public static float GetCardWidth(int count) => MathF.Min(176, (Width - 2 * Side - (count - 1) * CardGap) / count);

    /// <summary>Places the visible cards side by side in the middle.</summary>
    void PositionCards()
    {
        var width = -CardGap;
        foreach (var card in cards)
            width += card.IsShown ? card.Rect.Width + CardGap : 0;
        var x = -width / 2;
        foreach (var card in cards)
            if (card.IsShown)
            {
                card.Object.PinAt(new(0.5f, 0), card.Rect.SizeDelta, new(x + card.Rect.Width / 2, CardsBottom));
                x += card.Rect.Width + CardGap;
            }
    }
}
