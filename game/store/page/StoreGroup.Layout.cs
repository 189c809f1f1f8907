namespace Vantor.UI;

partial class StoreGroup
{
    public const float ShopHeight = 560;

    const float ShopWidth = 620, WallHeight = 300, CounterHeight = 190, SignWidth = 330, SignHeight = 54,
        ShopkeeperSize = 206, CardGap = 10, SideMargin = 22, SecondsBetweenShines = 0.8f, BubbleWidth = 200, AwningStripCount = 14;

    /// <summary>The width of a shop, including the pillar between two shops.</summary>
    const float ShopWidthWithPillar = ShopWidth + 24;

    /// <summary>The height of the roof picture above a shop. It also fills the space above the shop on very tall screens.</summary>
    const float RoofHeight = 276;

    /// <summary>The height of the floor picture below a shop's wall. It also fills the space below the shop on very tall screens.</summary>
    const float FloorHeight = 420;

    /// <summary>Distance from the upper edge of the shop's area to the picture of the wall behind the shopkeeper.</summary>
    const float WallOffset = 26;

    /// <summary>Distance from the top of the shop to its counter.</summary>
    const float CounterOffset = 216;

    /// <summary>Distance from the bottom of the shop to the product cards.</summary>
    const float CardsBottomMargin = 8;

    static readonly BoxStyle
        signStyle = new()
        {
            FillColour = Colour.FromHex("FFF8E8"),
            GradientBottomColour = Colour.FromHex("F3E2BE"),
            CornerRadius = 16,
            BorderWidth = 4,
            ShadowWidth = 10,
            ShadowOffset = 4,
        },
        pillarStyle = new() { FillColour = Colour.FromHex("F4E3C0"), GradientBottomColour = Colour.FromHex("DDC79B") },
        awningShadowStyle = new() { FillColour = new(0, 0, 0, 0.22f), GradientBottomColour = new(0, 0, 0, 0) };

    ShopStyle shopStyle = null!;
    SceneObject cardRow = null!;

    public static StoreGroup Build(SceneObject parent, GroupData data, GroupVisualData visuals, StoreAvailabilityData? availability)
    {
        var shop = parent.AddChild(data.groupId).SetSize(ShopWidth, ShopHeight);
        shop.Rect!.SizeDelta = new(ShopWidth, ShopHeight);
        return shop.Add<StoreGroup>(group =>
        {
            (group.GroupData, group.GroupVisualData, group.shopStyle) = (data, visuals, ShopStyle.GetStyle(visuals));
            group.requirements = new(data.showWhen, data.hideWhen, availability) { ResettableGroup = data };
            group.BuildShop(shop);
        });
    }

    void BuildShop(SceneObject shop)
    {
        // the background is a layer of its own, so that scrolling doesn't render it again
        var background = shop.AddChild("house").FillParent();
        background.Add<CachedUiLayer>();
        background.AddPicture(Icons.GetPortrait("store_roof"), new Vector2(ShopWidthWithPillar, RoofHeight))
            .PinAt(Anchor.Top, size: new(ShopWidthWithPillar, RoofHeight), offset: new(0, RoofHeight - WallOffset));
        background.AddPicture(Icons.GetPortrait("store_floor"), new Vector2(ShopWidthWithPillar, FloorHeight))
            .PinAt(Anchor.Top, size: new(ShopWidthWithPillar, FloorHeight), offset: new(0, 3 - WallOffset - WallHeight));
        background.AddChild("pillar").PinAt(Anchor.Top, size: new(ShopWidthWithPillar, WallHeight), offset: new(0, -WallOffset)).AddBackground(pillarStyle);
        AddPicture(background, shopStyle.WallModelName, WallHeight, WallOffset);
        shopkeeper = background.AddCharacter(shopStyle.Shopkeeper, ExpressionType.THOUGHTFUL, ShopkeeperSize, CharacterSize.HALF);
        shopkeeper.PinAt(Anchor.Top, size: new(ShopkeeperSize), offset: new(shopStyle.ShopkeeperOffset, -WallOffset - 54));

        // the shopkeeper has a separate layer, so that a new facial expression doesn't render the background again
        shopkeeper.Object.Add<CachedUiLayer>();
        AddPicture(background, shopStyle.CounterModelName, CounterHeight, CounterOffset);

        if (shopStyle.SteamOffset is { } steamX)
            SteamAnimation.AddSteam(shop, new(steamX, -CounterOffset - 20));

        var bubble = shop.AddChild("words").PinAt(Anchor.Top, new(BubbleWidth, 72), new(shopStyle.ShopkeeperOffset + BubbleWidth / 2 + 62, -WallOffset - 66));
        bubble.AddBackground(Theme.Card with { CornerRadius = 20, EdgeHeight = 0 });
        bubble.AddText(new LocalizedText(TextTables.Store, GetDescriptionKey(GroupVisualData)), Theme.CardName with { FontSize = 16 })
            .FillParent(Theme.SpacingS);
        speechBubble = bubble.AddScaleTransition();

        awningObject = shop.AddChild("awning").PinAt(Anchor.Top, size: new(ShopWidth, 64), offset: new(0, -WallOffset));
        awningObject.Add<CachedUiLayer>();
        var colour = Colour.FromHex(shopStyle.AwningColour);
        var stripe = Colour.FromHex(shopStyle.StripeColour);
        awningObject.AddChild("shade").PinAt(Anchor.Top, size: new(ShopWidth - 8, 84)).AddBackground(awningShadowStyle);
        for (var index = 0; index < AwningStripCount; index++)
        {
            var strip = index % 2 == 0 ? colour : stripe;
            awningObject.AddChild("strip").PinAt(Anchor.TopLeft, new(ShopWidth / AwningStripCount + 0.5f, 62), new(index * ShopWidth / AwningStripCount, 0))
                .AddBackground(new()
                {
                    FillColour = strip,
                    GradientBottomColour = strip * new Colour(0.88f, 0.88f, 0.9f),
                    CornerRadius = ShopWidth / AwningStripCount / 2,
                    RoundsBottomOnly = true,
                });
        }

        var signBoard = shop.AddChild("sign").PinAt(Anchor.Top, size: new(SignWidth, SignHeight));
        signBoard.Add<CachedUiLayer>();
        signBoard.AddBackground(signStyle with { BorderColour = colour });
        signBoard.AddText(new LocalizedText(TextTables.Store, GetTitleKey(GroupVisualData)),
            Theme.Heading with { FontSize = 26, Align = TextAlign.Centre, Wraps = false }).FillParent(Theme.SpacingXS);

        cardRow = shop.AddChild("wares").FillParent();
    }

    static void AddPicture(SceneObject parent, string pictureName, float height, float topOffset)
    {
        var picture = parent.AddPicture(Icons.GetPortrait(pictureName), new Vector2(ShopWidth, height));
        picture.PinAt(Anchor.Top, size: new(ShopWidth, height), offset: new(0, -topOffset));
    }

    /// <summary>Adds a product's card in front of the counter.</summary>
    /// <param name="rank">The position among similar packs, ordered by size: 0 for the smallest. Larger packs have larger cards.</param>
    public ProductCard AddCard(ProductData product, ProductVisualData visuals, float width,
        int rank, StoreAvailabilityData? availability, Action<ProductCard> onBuy)
    {
        var card = ProductCard.Build(cardRow, product, visuals, new(width, 212 + 16 * Math.Min(rank, 2)), availability, onBuy);
        card.OnNewAvailable += RaiseNewProduct;

        // delays the shine effect, so that the products shine one after another
        card.pictureObject.Get<ShineEffect>()?.PhaseOffsetSeconds = rank * SecondsBetweenShines;
        cards.Add(card);
        return card;
    }

    /// <summary>Returns the width that a card can have if the given number of cards stand side by side.</summary>
    public static float GetCardWidth(int count) => MathF.Min(176, (ShopWidth - 2 * SideMargin - (count - 1) * CardGap) / count);

    /// <summary>Places the visible cards side by side in the middle.</summary>
    void PositionCards()
    {
        var width = -CardGap;
        foreach (var card in cards)
            width += card.IsProductShown ? card.Rect.Width + CardGap : 0;
        var x = -width / 2;
        foreach (var card in cards)
            if (card.IsProductShown)
            {
                card.PinAt(Anchor.Bottom, size: card.Rect.SizeDelta, offset: new(x + card.Rect.Width / 2, CardsBottomMargin));
                x += card.Rect.Width + CardGap;
            }
    }
}
