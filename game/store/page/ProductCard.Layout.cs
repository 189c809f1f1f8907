using static Vantor.StoreSettings;

namespace Vantor.UI;

partial class ProductCard
{
    const float HeaderHeight = 40, ButtonHeight = 46, RewardHeight = 24, ItemSize = 32;

    /// <summary>The height of the area at the bottom that contains the buy button.</summary>
    const float FooterHeight = ButtonHeight + 14;

    /// <summary>The colours that belong to the colour names in the store's settings.</summary>
    public static readonly Dictionary<StoreColor, (Colour Top, Colour Bottom)> GradientsByColourName = new()
    {
        [StoreColor.DEFAULT] = (Theme.Teal, Theme.TealBottom),
        [StoreColor.GOLD] = (Colour.FromHex("F0A72E"), Colour.FromHex("DB8A16")),
        [StoreColor.BLUE] = (Theme.Blue, Theme.BlueBottom),
        [StoreColor.PURPLE] = (Colour.FromHex("9A6BE6"), Theme.Violet),
        [StoreColor.GREEN] = (Theme.Green, Theme.GreenBottom),
        [StoreColor.PINK] = (Colour.FromHex("F28DB6"), Colour.FromHex("DE5C92")),
    };

    static readonly BoxStyle
        bestOfferStyle = new()
        {
            FillColour = Theme.Red,
            GradientBottomColour = Theme.RedEdge,
            CornerRadius = 12,
            BorderWidth = 2,
            BorderColour = Colour.White,
        },
        bonusStyle = new()
        {
            FillColour = Theme.Green,
            GradientBottomColour = Theme.GreenBottom,
            CornerRadius = 12,
            BorderWidth = 2,
            BorderColour = Colour.White,
        },
        newTagStyle = new()
        {
            FillColour = Theme.Orange,
            GradientBottomColour = Theme.OrangeBottom,
            CornerRadius = 12,
            BorderWidth = 2,
            BorderColour = Colour.White,
        },
        strikeThroughStyle = new() { FillColour = Colour.White, CornerRadius = 2 };

    /// <summary>Builds the card of a product. It is visible only while the product is available.</summary>
    /// <param name="size">The size of the card. Larger packs have larger cards.</param>
    /// <param name="availability">Stores when the product became available and when it ended; null if it has no rules.</param>
    public static ProductCard Build(SceneObject parent, ProductData product, ProductVisualData visuals,
        Vector2 size, StoreAvailabilityData? availability, Action<ProductCard> onBuy)
    {
        var cardObject = parent.AddChild(product.gameProductId).SetFixedSize(size.X, size.Y);
        cardObject.Add<CachedUiLayer>();
        return cardObject.Add<ProductCard>(card =>
        {
            var isPaidWithMoney = product.productCostType == CurrencyType.REAL_MONEY;
            card.ProductData = product;
            card.requirements = new(product.showWhen, product.hideWhen, availability, needsPayments: isPaidWithMoney);
            card.BuildContent(cardObject, visuals, size, onBuy);
            card.visibilityTransition = cardObject.AddScaleTransition();
        });
    }

    void BuildContent(SceneObject cardObject, ProductVisualData visuals, Vector2 size, Action<ProductCard> onBuy)
    {
        cardObject.AddBackground(GetBackgroundStyle(visuals.backgroundColor));
        BuildHeader(cardObject, visuals.headerColor, size.X);
        BuildPicture(cardObject, visuals, size);
        if (ProductData.HasExactlyOneTypeOfMysteryBox)
            AddMysteryBoxInfoButton(cardObject);

        if (ProductData.rewards.Count > 1)
            AddRewardList(cardObject, ProductData.rewards, size);
        else if (HasSingleAmount)
            AddRewardAmount(cardObject, ProductData.rewards[0], visuals, size);

        BuildBuyButton(cardObject, visuals, size.X, onBuy);
        AddTags(cardObject, visuals);
        if (ProductData.HasAnyTimerRule)
            BuildOfferEndTimer(cardObject);
    }

    static BoxStyle GetBackgroundStyle(StoreColor colour)
    {
        if (colour == StoreColor.DEFAULT)
            return Theme.Card;

        var lightColour = Colour.Lerp(Colour.White, GradientsByColourName[colour].Top, 0.45f);
        return Theme.Card with { GradientBottomColour = lightColour };
    }

    /// <summary>Builds the coloured strip at the top, with the product's name and sometimes a second line below it.</summary>
    void BuildHeader(SceneObject cardObject, StoreColor colour, float width)
    {
        var head = cardObject.AddChild("head").PinAt(Anchor.Top, size: new(width, HeaderHeight));
        var (topColour, bottomColour) = GradientsByColourName[colour];
        head.AddBackground(new() { FillColour = topColour, GradientBottomColour = bottomColour, CornerRadius = 16, RoundsTopOnly = true });

        // the texts have an outline in a darker shade of the background's colour
        var outlineColour = bottomColour * new Colour(0.7f, 0.7f, 0.7f);
        var textStyle = Theme.CreateTextOnColour(size: 15, outlineColour) with { MinFontSize = 10 };
        var name = head.AddText(ProductPresentation.GetName(ProductData), textStyle);
        if (!HasSubtitle)
        {
            name.FillParent(Theme.SpacingXS);
            return;
        }

        name.PinAt(Anchor.Top, size: new(width - 16, 22), offset: new(0, -3));
        head.AddText(new LocalizedText(TextTables.Store, ProductData.subTitleLocalizationKey!), textStyle with { FontSize = 12 })
            .PinAt(Anchor.Bottom, size: new(width - 16, 15), offset: new(0, 2));
    }

    bool HasSubtitle => !string.IsNullOrEmpty(ProductData.subTitleLocalizationKey);

    /// <summary>Builds the product's picture in the space between the header and the rewards.</summary>
    void BuildPicture(SceneObject cardObject, ProductVisualData visuals, Vector2 size)
    {
        const float marginAbove = 2, marginBelow = 6, sideMargin = 6;
        var freeHeight = size.Y - HeaderHeight - FooterHeight - RewardRowCount * RewardHeight - (marginAbove + marginBelow);

        // the transparent edges of the picture may overlap a header without a subtitle
        var largestHeight = HasSubtitle ? freeHeight : freeHeight * 1.2f;
        var pictureSize = MathF.Min(largestHeight, size.X - 2 * sideMargin);

        // the picture is in the middle of the free space
        var distanceFromTop = HeaderHeight + marginAbove + (freeHeight - pictureSize) / 2;
        if (visuals.hasIconGlow)
            AddGlow(cardObject, pictureSize, distanceFromTop);

        var picture = cardObject.AddEmptyPicture(pictureSize);
        ShowProductPicture(picture);
        pictureObject = picture.Object.PinAt(Anchor.Top, size: new(pictureSize), offset: new(0, -distanceFromTop - pictureSize / 2));

        // the picture shrinks and grows around its middle
        pictureObject.Rect!.Pivot = Anchor.Centre;
        if (visuals.isShining)
            pictureObject.Add<ShineEffect>();
    }

    /// <summary>Adds a glow behind the product's picture. It has the same centre, and is 1.5 times as large.</summary>
    void AddGlow(SceneObject cardObject, float pictureSize, float distanceFromTop)
    {
        var glow = cardObject.AddIcon("glow", pictureSize * 1.5f);
        glow.Tint = Theme.GoldLight;
        glow.PinAt(Anchor.Top, size: new(pictureSize * 1.5f), offset: new(0, pictureSize * 0.25f - distanceFromTop));
    }

    /// <summary>Shows the product's own picture, or loads it from the web if the settings give an address.</summary>
    void ShowProductPicture(Image picture)
    {
        var iconId = ProductData.iconId;
        var isWebAddress = iconId is not null && (iconId.Contains("https://") || iconId.Contains("www."));
        if (isWebAddress)
            picture.Object.Add<UIWebLoadedImageComponent>(loader => loader.image = picture).LoadImage(iconId!);
        else
            picture.Picture = ProductPresentation.GetPicture(ProductData);
    }

    /// <summary>Adds a small button that shows what the product's mystery box can contain.</summary>
    void AddMysteryBoxInfoButton(SceneObject cardObject)
    {
        var button = cardObject.AddIconButton(ButtonStyle.Navigation, "info",
            () => Send(new TriggerMysteryBoxInfo(ProductData.GetMysteryBoxId()!)), Theme.MinTouchSize, "what is in it");
        button.PinAt(Anchor.TopRight, size: new(Theme.MinTouchSize), offset: new(-6, -HeaderHeight - 6));
    }

    /// <summary>Adds the buy button at the lower edge of the card. For a product with a discount, it also shows the old price and the discount.</summary>
    void BuildBuyButton(SceneObject cardObject, ProductVisualData visuals, float cardWidth, Action<ProductCard> onBuy)
    {
        var buttonStyle = ProductData.productCostType == CurrencyType.HC ? ButtonStyle.Gems : ButtonStyle.Primary;
        var button = cardObject.AddActionButton(buttonStyle, "", height: ButtonHeight, name: "buy");
        button.PinAt(Anchor.Bottom, size: new(cardWidth - 16, ButtonHeight), offset: new(0, 11));

        buyButton = button.Object.Add<BuyButtonStore>(created =>
        {
            created.button = button;
            created.affordableStyle = buttonStyle;
            created.oldPriceText = AddOldPriceText(button.Object);
            created.priceDealBadge = AddDiscountBadge(cardObject);
        });

        var discountTag = visuals.tags.Find(static tag => tag.type == TagType.PRODUCT_DISCOUNT_PROMO);
        buyButton.InitializeButton(ProductData, callbackBuy: _ => onBuy(this), discountTag);
    }

    /// <summary>Adds the text for the old price at the right end of the button, with a line through it.</summary>
    static Text AddOldPriceText(SceneObject buttonObject)
    {
        var oldPrice = buttonObject.AddChild("full price").PinAt(Anchor.Right, size: new(44, 22), offset: new(-4, 2));
        var text = oldPrice.AddEmptyText(Theme.CreateTextOnColour(14, Theme.GreenEdge) with { Wraps = false });
        text.FillParent();
        oldPrice.AddChild("line").PinAt(Anchor.Centre, size: new(40, 2.5f)).AddBackground(strikeThroughStyle);
        return text;
    }

    /// <summary>Adds a badge for the discount at the upper left corner of the card, and returns its text.</summary>
    static Text AddDiscountBadge(SceneObject cardObject)
    {
        var badge = AddTag(cardObject, bestOfferStyle, text: "", Anchor.TopLeft, offset: new(-8, -HeaderHeight - 8), width: 66);
        return badge.GetInBranch<Text>()!;
    }

    /// <summary>Adds the labels that the settings give to the product, and the label "new", which is hidden at first.</summary>
    void AddTags(SceneObject cardObject, ProductVisualData visuals)
    {
        if (FindBonusTag(visuals) is { } bonusTag)
        {
            var bonusAmount = HelperConvertAndFormat.FormatNumber((int)MathF.Round(bonusTag.value));
            AddTag(cardObject, bonusStyle, $"+{bonusAmount}", Anchor.TopRight, offset: new(-4, -HeaderHeight - 2), width: 54);
        }

        if (HasTag(TagType.MULTIPLIER_X2))
            AddTag(cardObject, bonusStyle, "×2", Anchor.TopLeft, offset: new(4, -HeaderHeight - 22), width: 46);

        if (HasTag(TagType.BEST_OFFER))
            AddTag(cardObject, bestOfferStyle, StringTables.Get(TextTables.Store, "best_offer"), Anchor.Top, offset: new(0, 20), width: 96);

        newTag = AddTag(cardObject, newTagStyle, StringTables.Get(TextTables.Store, "new"), Anchor.TopLeft, offset: new(-6, -HeaderHeight + 8), width: 54);
        newTag.SetActive(false);

        bool HasTag(TagType type) => visuals.tags.Exists(tag => tag.type == type);
    }

    /// <summary>Returns the tag with the part of the reward that is a bonus, or null if there is none.</summary>
    static Tag? FindBonusTag(ProductVisualData visuals) => visuals.tags.Find(static tag => tag.type == TagType.REWARDS_BONUS);

    void BuildOfferEndTimer(SceneObject cardObject)
    {
        var timerPanel = cardObject.AddChild("time").PinAt(Anchor.Top, size: new(104, 24), offset: new(0, 12));
        timerPanel.AddBackground(Theme.Pill);
        var timerText = timerPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13 });
        timerText.FillParent(4);
        offerEndTimer = timerPanel.Add<TimerUI>(timer => timer.timerText = timerText);
    }

    static SceneObject AddTag(SceneObject parent, BoxStyle style, string text, Vector2 anchor, Vector2 offset, float width)
    {
        var tag = parent.AddChild("tag").PinAt(anchor, size: new(width, 26), offset: offset);
        tag.AddBackground(style);
        tag.AddText(text, Theme.TextOnGlass with { FontSize = 14, MinFontSize = 9 }).FillParent(3);
        return tag;
    }

    /// <summary>True if the product has only one reward, and the card must show its amount. A single object needs no amount.</summary>
    bool HasSingleAmount
    {
        get
        {
            if (ProductData.rewards.Count != 1)
                return false;

            var reward = ProductData.rewards[0];
            return reward.rewardType switch
            {
                EnumType.MYSTERY_BOX or EnumType.HAUL_CAR or EnumType.SKIN => false,
                EnumType.ITEM => reward.value != 1,
                _ => true,
            };
        }
    }

    /// <summary>The number of text lines with rewards below the product's picture. Two rewards of a list share a line.</summary>
    int RewardRowCount
    {
        get
        {
            if (ProductData.rewards.Count > 1)
                return (ProductData.rewards.Count + 1) / 2;
            return HasSingleAmount ? 1 : 0;
        }
    }

    /// <summary>Shows the amount of a product's only reward. The bonus isn't included, because it has a label of its own.</summary>
    static void AddRewardAmount(SceneObject parent, RewardValueDataWithString reward, ProductVisualData visuals, Vector2 cardSize)
    {
        var bonusAmount = (int)MathF.Round(FindBonusTag(visuals)?.value ?? 0);
        parent.AddText(GetAmountText(reward, reward.value - bonusAmount), Theme.Number with { FontSize = 20, Align = TextAlign.Centre })
            .PinAt(Anchor.Bottom, size: new(cardSize.X - 12, RewardHeight + 2), offset: new(0, FooterHeight + 1));
    }

    /// <summary>Returns an amount with the icon of its currency. Items have no such icon.</summary>
    static string GetAmountText(RewardValueDataWithString reward, int amount)
    {
        var amountText = HelperConvertAndFormat.FormatNumber(amount);
        if (reward.rewardType == EnumType.ITEM)
            return $"×{amountText}";
        return $"{HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType ?? "")} {amountText}";
    }

    /// <summary>Shows the amounts of several rewards in two columns above the buy button.</summary>
    static void AddRewardList(SceneObject parent, List<RewardValueDataWithString> rewards, Vector2 cardSize)
    {
        var cellSize = new Vector2((cardSize.X - 16) / 2, RewardHeight);
        var lastRow = (rewards.Count - 1) / 2;
        for (var index = 0; index < rewards.Count; index++)
        {
            var (row, column) = (index / 2, index % 2);

            // an odd last reward is in the middle between the two columns
            var isAloneInRow = column == 0 && index == rewards.Count - 1;
            var x = isAloneInRow ? 0 : (column - 0.5f) * cellSize.X;

            // the last row is directly above the button
            var y = FooterHeight + (lastRow - row) * RewardHeight;
            AddRewardToList(parent, rewards[index], new(x, y), cellSize);
        }
    }

    /// <param name="position">The position relative to the middle of the card's lower edge.</param>
    static void AddRewardToList(SceneObject parent, RewardValueDataWithString reward, Vector2 position, Vector2 cellSize)
    {
        var text = parent.AddText(GetAmountText(reward, reward.value), Theme.CardName with { FontSize = 16, Wraps = false });
        text.PinAt(Anchor.Bottom, size: cellSize, offset: position);
        if (reward.rewardType != EnumType.ITEM)
            return;

        // an item has no text icon, so the amount makes room for the item's picture on its left
        text.Rect.AnchoredPosition += new Vector2(ItemSize / 2, 0);
        var pictureOffset = new Vector2(-ItemSize / 2, (RewardHeight - ItemSize) / 2);
        parent.AddPicture(ProductPresentation.GetPicture(reward), ItemSize)
            .PinAt(Anchor.Bottom, size: new(ItemSize), offset: position + pictureOffset);
    }
}
