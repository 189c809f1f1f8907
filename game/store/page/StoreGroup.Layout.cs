namespace Vantor.UI;

partial class StoreGroup
{
    public const float ShopHeight = 560;

    const float ShopWidth = 620, WallHeight = 300, CounterHeight = 190, SignWidth = 330, SignHeight = 54,
        ShopkeeperSize = 206, CardGap = 10, SideMargin = 22, SecondsBetweenShines = 0.8f, BalloonWidth = 200,
        AwningStripCount = 14, AwningStripWidth = ShopWidth / AwningStripCount;

    /// <summary>The width of a shop, including the pillar between two shops.</summary>
    public const float ShopWidthWithPillar = ShopWidth + 24;

    /// <summary>The height of the roof picture above a shop.</summary>
    const float RoofHeight = 276;

    /// <summary>The height of the floor picture below a shop's wall, and of the one that continues it in tall windows.</summary>
    const float FloorHeight = 420, NearFloorHeight = 280;

    /// <summary>Distance from the upper edge of the shop's area to the picture of the wall behind the shopkeeper.</summary>
    const float WallOffset = 26;

    /// <summary>Distance from the upper edge of the shop's area to the floor, which overlaps the lower edge of the wall a little.</summary>
    const float FloorOffset = WallOffset + WallHeight - 3;

    /// <summary>Distance from the top of the shop to its counter.</summary>
    const float CounterOffset = 216;

    /// <summary>The height of the cards for the smallest packs, and how much is added for each larger one.</summary>
    const float SmallestCardHeight = 212, CardHeightStep = 16;

    /// <summary>The rank of the largest cards. Cards with a higher rank have the same height.</summary>
    public const int LargestCardRank = 2;

    const float MaxCardWidth = 176;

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
        var shop = parent.AddChild(data.groupId).SetFixedSize(ShopWidth, ShopHeight);
        return shop.Add<StoreGroup>(group =>
        {
            group.GroupData = data;
            group.GroupVisualData = visuals;
            group.shopStyle = ShopStyle.GetStyle(visuals);
            group.requirements = new(data.showWhen, data.hideWhen, availability) { ProductGroup = data };
            group.BuildShop(shop);
        });
    }

    void BuildShop(SceneObject shop)
    {
        BuildExtensions(shop);
        BuildBackground(shop);

        // some shops have a steaming cup on the counter
        if (shopStyle.SteamOffset is { } cupX)
        {
            const float cupDistanceFromTop = CounterOffset + 20;
            SteamAnimation.AddSteam(shop, new(cupX, -cupDistanceFromTop));
        }

        BuildAwning(shop);
        BuildSign(shop);
        BuildSpeechBalloon(shop);
        cardRow = shop.AddChild("wares").FillParent();
    }

    /// <summary>Builds a second section of the roof above the first one, and the part of the floor that is nearer to the player.</summary>
    void BuildExtensions(SceneObject shop)
    {
        extensions = shop.AddChild("extensions").FillParent();
        extensions.Add<CachedUiLayer>();
        AddPicture(extensions, "store_roof", ShopWidthWithPillar, RoofHeight, distanceFromTop: WallOffset - 2 * RoofHeight);
        AddPicture(extensions, "store_floor_near", ShopWidthWithPillar, NearFloorHeight, distanceFromTop: FloorOffset + FloorHeight);
    }

    /// <summary>Builds the shop from back to front: roof, floor and wall, the shopkeeper, and the counter.</summary>
    void BuildBackground(SceneObject shop)
    {
        // the background is a layer of its own, so that scrolling doesn't render it again
        var background = shop.AddChild("house").FillParent();
        background.Add<CachedUiLayer>();
        AddPicture(background, "store_roof", ShopWidthWithPillar, RoofHeight, distanceFromTop: WallOffset - RoofHeight);
        AddPicture(background, "store_floor", ShopWidthWithPillar, FloorHeight, distanceFromTop: FloorOffset);

        // the wall covers the pillar, except for a strip on each side
        background.AddChild("pillar").PinAt(Anchor.Top, size: new(ShopWidthWithPillar, WallHeight), offset: new(0, -WallOffset)).AddBackground(pillarStyle);
        AddPicture(background, shopStyle.WallModelName, ShopWidth, WallHeight, distanceFromTop: WallOffset);
        BuildShopkeeper(background);
        AddPicture(background, shopStyle.CounterModelName, ShopWidth, CounterHeight, distanceFromTop: CounterOffset);
    }

    void BuildShopkeeper(SceneObject background)
    {
        const float distanceFromTop = WallOffset + 54;
        shopkeeper = background.AddCharacter(shopStyle.Shopkeeper, ExpressionType.THOUGHTFUL, ShopkeeperSize, CharacterSize.HALF);
        shopkeeper.PinAt(Anchor.Top, size: new(ShopkeeperSize), offset: new(shopStyle.ShopkeeperOffset, -distanceFromTop));

        // a layer of its own, so that a new facial expression doesn't render the background again
        shopkeeper.Object.Add<CachedUiLayer>();
    }

    /// <summary>Builds the speech balloon, which describes the shop's products.</summary>
    void BuildSpeechBalloon(SceneObject shop)
    {
        var balloon = shop.AddChild("words");
        if (shopStyle.SpeaksAboveHead)
            PlaceBalloonAboveHead(balloon);
        else
            PlaceBalloonBesideHead(balloon);
        balloon.AddBackground(Theme.Card with { CornerRadius = 20, EdgeHeight = 0 });
        balloon.AddText(new LocalizedText(TextTables.Store, GetDescriptionKey(GroupVisualData)), Theme.CardName with { FontSize = 16 })
            .FillParent(Theme.SpacingS);
        speechBalloon = balloon.AddScaleTransition();
    }

    void PlaceBalloonBesideHead(SceneObject balloon)
    {
        const float distanceFromShopkeeper = 62, distanceFromTop = WallOffset + 66;
        var middleOfBalloon = shopStyle.ShopkeeperOffset + BalloonWidth / 2 + distanceFromShopkeeper;
        balloon.PinAt(Anchor.Top, size: new(BalloonWidth, 72), offset: new(middleOfBalloon, -distanceFromTop));
    }

    /// <summary>Places the balloon in front of the awning, below the sign with the shop's name.</summary>
    void PlaceBalloonAboveHead(SceneObject balloon)
    {
        const float width = 176, distanceFromTop = SignHeight + 4;
        balloon.PinAt(Anchor.Top, size: new(width, 60), offset: new(shopStyle.ShopkeeperOffset - 24, -distanceFromTop));
    }

    /// <summary>Builds the striped awning above the counter. Its strips have two colours in turn.</summary>
    void BuildAwning(SceneObject shop)
    {
        // the shadow reaches below the awning
        const float awningHeight = 64, shadowHeight = 84, stripHeight = 62;
        awningObject = shop.AddChild("awning").PinAt(Anchor.Top, size: new(ShopWidth, awningHeight), offset: new(0, -WallOffset));
        awningObject.Add<CachedUiLayer>();
        awningObject.AddChild("shade").PinAt(Anchor.Top, size: new(ShopWidth - 8, shadowHeight)).AddBackground(awningShadowStyle);

        var evenStripStyle = CreateAwningStripStyle(shopStyle.AwningColour);
        var oddStripStyle = CreateAwningStripStyle(shopStyle.StripeColour);
        for (var index = 0; index < AwningStripCount; index++)
        {
            // the strips overlap a little, so that there are no gaps between them
            const float overlap = 0.5f;
            var left = index * ShopWidth / AwningStripCount;
            var strip = awningObject.AddChild("strip").PinAt(Anchor.TopLeft, size: new(AwningStripWidth + overlap, stripHeight), offset: new(left, 0));
            strip.AddBackground(index % 2 == 0 ? evenStripStyle : oddStripStyle);
        }
    }

    /// <summary>Returns the style of an awning strip. The strip becomes darker towards its lower end, which is a half circle.</summary>
    static BoxStyle CreateAwningStripStyle(string hexColour)
    {
        var colour = Colour.FromHex(hexColour);
        var darkerColour = colour * new Colour(0.88f, 0.88f, 0.9f);
        return new()
        {
            FillColour = colour,
            GradientBottomColour = darkerColour,
            CornerRadius = AwningStripWidth / 2,
            RoundsBottomOnly = true,
        };
    }

    /// <summary>Builds the sign with the name of the shop.</summary>
    void BuildSign(SceneObject shop)
    {
        var signBoard = shop.AddChild("sign").PinAt(Anchor.Top, size: new(SignWidth, SignHeight));
        signBoard.Add<CachedUiLayer>();
        signBoard.AddBackground(signStyle with { BorderColour = Colour.FromHex(shopStyle.AwningColour) });
        signBoard.AddText(new LocalizedText(TextTables.Store, GetTitleKey(GroupVisualData)),
            Theme.Heading with { FontSize = 26, Align = TextAlign.Centre, Wraps = false }).FillParent(Theme.SpacingXS);
    }

    /// <param name="distanceFromTop">The distance from the upper edge of the shop's area to the picture. It is negative for a picture above the area.</param>
    static void AddPicture(SceneObject parent, string pictureName, float width, float height, float distanceFromTop)
    {
        var picture = parent.AddPicture(Icons.GetModelPicture(pictureName), new Vector2(width, height));
        picture.PinAt(Anchor.Top, size: new(width, height), offset: new(0, -distanceFromTop));
    }

    /// <summary>Adds a product's card in front of the counter.</summary>
    /// <param name="rank">The position among similar packs, ordered by size: 0 for the smallest. Larger packs have larger cards.</param>
    public ProductCard AddCard(ProductData product, ProductVisualData visuals, float width,
        int rank, StoreAvailabilityData? availability, Action<ProductCard> onBuy)
    {
        var height = SmallestCardHeight + CardHeightStep * Math.Min(rank, LargestCardRank);
        var card = ProductCard.Build(cardRow, product, visuals, new(width, height), availability, onBuy);
        card.OnNewAvailable += RaiseNewProduct;

        // delays the shine effect, so that the products shine one after another
        card.pictureObject.Get<ShineEffect>()?.PhaseOffsetSeconds = rank * SecondsBetweenShines;
        cards.Add(card);
        return card;
    }

    /// <summary>Returns the width that a card can have if the given number of cards stand side by side.</summary>
    public static float GetCardWidth(int count)
    {
        var widthWithoutGaps = ShopWidth - 2 * SideMargin - (count - 1) * CardGap;
        return MathF.Min(MaxCardWidth, widthWithoutGaps / count);
    }

    /// <summary>Places the visible cards side by side in the middle.</summary>
    void PositionCards()
    {
        // there is no gap before the first card
        var totalWidth = -CardGap;
        foreach (var card in cards)
            if (card.IsProductShown)
                totalWidth += card.Rect.Width + CardGap;

        var left = -totalWidth / 2;
        foreach (var card in cards)
            if (card.IsProductShown)
            {
                card.PinAt(Anchor.Bottom, size: card.Rect.SizeDelta, offset: new(left + card.Rect.Width / 2, CardsBottomMargin));
                left += card.Rect.Width + CardGap;
            }
    }
}
