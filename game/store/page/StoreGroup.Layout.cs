namespace Vantor.UI;

partial class StoreGroup
{
    public const float Height = 560;

    const float Width = 620, WallHeight = 300, CounterHeight = 190, SignWidth = 330, SignHeight = 54,
        KeeperSize = 206, CardGap = 10, Side = 22, GlintSeconds = 0.8f, BubbleWidth = 200, Strips = 14;

    /// <summary>The width of a shop, including the pillar between two shops.</summary>
    const float Segment = Width + 24;

    /// <summary>The height of the roof above a shop. It is enough for the highest screens.</summary>
    const float GroundHeight = 276;

    /// <summary>The height of the floor in front of a shop. It is enough for the highest screens.</summary>
    const float FloorHeight = 420;

    /// <summary>Distance from the top of the shop to its wall.</summary>
    const float WallTop = 26;

    /// <summary>Distance from the top of the shop to its counter.</summary>
    const float CounterTop = 216;

    /// <summary>Distance from the bottom of the shop to the product cards.</summary>
    const float CardsBottom = 8;

    static readonly BoxStyle
        sign = new() { Fill = Colour.FromHex("FFF8E8"), FillBelow = Colour.FromHex("F3E2BE"), Radius = 16, Border = 4, Shadow = 10, ShadowDrop = 4 },
        pillar = new() { Fill = Colour.FromHex("F4E3C0"), FillBelow = Colour.FromHex("DDC79B") },
        awningShade = new() { Fill = new(0, 0, 0, 0.22f), FillBelow = new(0, 0, 0, 0) };

    ShopStyle front = null!;
    SceneObject row = null!;

    public static StoreGroup Build(SceneObject parent, GroupData data, GroupVisualData visuals, StoreAvailabilityData? availability)
    {
        var shop = parent.Child(data.groupId).SetSize(Width, Height);
        shop.Rect!.SizeDelta = new(Width, Height);
        return shop.Add<StoreGroup>(group =>
        {
            (group.GroupData, group.GroupVisualData, group.front) = (data, visuals, ShopStyle.GetStyle(visuals));
            group.requirements = new(data.showWhen, data.hideWhen, availability) { Resettable = data };
            group.Fill(shop);
        });
    }

    void Fill(SceneObject shop)
    {
        // the background is a layer of its own, so that scrolling doesn't render it again
        var background = shop.Child("house").FillParent();
        background.Add<TextureLayer>();
        background.Picture(Icons.Portrait("store_roof"), new Vector2(Segment, GroundHeight)).Object
            .PinAt(new(0.5f, 1), new(Segment, GroundHeight), new(0, GroundHeight - WallTop));
        background.Picture(Icons.Portrait("store_floor"), new Vector2(Segment, FloorHeight)).Object
            .PinAt(new(0.5f, 1), new(Segment, FloorHeight), new(0, 3 - WallTop - WallHeight));
        background.Child("pillar").PinAt(new(0.5f, 1), new(Segment, WallHeight), new(0, -WallTop)).AddBackground(pillar);
        Picture(background, front.Wall, WallHeight, WallTop);
        keeper = background.Person(front.Shopkeeper, ExpressionType.THOUGHTFUL, KeeperSize, CharacterSize.HALF);
        keeper.Object.PinAt(new(0.5f, 1), new(KeeperSize), new(front.ShopkeeperOffset, -WallTop - 54));
        // the keeper is a layer of his own, so that a new expression doesn't render the background again
        keeper.Object.Add<TextureLayer>();
        Picture(background, front.Counter, CounterHeight, CounterTop);

        if (front.SteamOffset is { } steamX)
            SteamAnimation.Build(shop, new(steamX, -CounterTop - 20));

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
        var signBoard = shop.Child("sign").PinAt(new(0.5f, 1), new(SignWidth, SignHeight));
        signBoard.Add<TextureLayer>();
        signBoard.AddBackground(sign with { BorderColour = colour });
        signBoard.Text(new LocalizedText(Texts.Store, GetTitleKey(GroupVisualData)),
            Theme.Heading with { Size = 26, Align = TextAlign.Centre, Wraps = false }).Object.FillParent(Theme.SpacingXS);

        row = shop.Child("wares").FillParent();
    }

    static void Picture(SceneObject parent, string pictureName, float height, float topOffset)
    {
        var picture = parent.Picture(Icons.Portrait(pictureName), new Vector2(Width, height));
        picture.Object.PinAt(new(0.5f, 1), new(Width, height), new(0, -topOffset));
    }

    /// <summary>Adds a product's card in front of the counter.</summary>
    /// <param name="rank">The position among similar packs, ordered by size: 0 for the smallest. Larger packs have larger cards.</param>
    public ProductCard AddCard(ProductData product, ProductVisualData visuals, float width,
        int rank, StoreAvailabilityData? availability, Action<ProductCard> onBuy)
    {
        var card = ProductCard.Build(row, product, visuals, new(width, 212 + 16 * Math.Min(rank, 2)), availability, onBuy);
        card.OnNewAvailable += RaiseNewProduct;
        // delays the shine effect, so that the products shine one after another
        card.pictureObject.Get<ShineEffect>()?.Delay = rank * GlintSeconds;
        cards.Add(card);
        return card;
    }

    /// <summary>Returns the width that a card can have if the given number of cards stand side by side.</summary>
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
