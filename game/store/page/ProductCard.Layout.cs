using static Vantor.StoreSettings;

namespace Vantor.UI;

partial class ProductCard
{
    const float HeaderHeight = 40, ButtonHeight = 46, RewardHeight = 24, ItemSize = 32;

    /// <summary>The colours that belong to the colour names in the store's settings.</summary>
    public static readonly Dictionary<StoreColor, (Colour Above, Colour Below)> GradientsByColourName = new()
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

    /// <param name="size">The size of the card. Larger packs have larger cards.</param>
    public static ProductCard Build(SceneObject parent, ProductData product, ProductVisualData visuals,
        Vector2 size, StoreAvailabilityData? availability, Action<ProductCard> onBuy)
    {
        var cardObject = parent.AddChild(product.gameProductId).SetSize(size.X, size.Y);
        cardObject.Rect!.SizeDelta = size;
        cardObject.Add<CachedUiLayer>();
        return cardObject.Add<ProductCard>(card =>
        {
            card.ProductData = product;
            card.requirements = new(product.showWhen, product.hideWhen, availability, needsPayments: product.productCostType == CurrencyType.REAL_MONEY);
            card.BuildContent(cardObject, product, visuals, size, onBuy);
            card.visibilityTransition = cardObject.AddScaleTransition();
        });
    }

    void BuildContent(SceneObject cardObject, ProductData product, ProductVisualData visuals, Vector2 size, Action<ProductCard> onBuy)
    {
        cardObject.AddBackground(visuals.backgroundColor == StoreColor.DEFAULT ? Theme.Card
            : Theme.Card with { GradientBottomColour = Colour.Lerp(Colour.White, GradientsByColourName[visuals.backgroundColor].Above, 0.45f) });
        var head = cardObject.AddChild("head").PinAt(Anchor.Top, size: new(size.X, HeaderHeight));
        var (above, below) = GradientsByColourName[visuals.headerColor];
        head.AddBackground(new() { FillColour = above, GradientBottomColour = below, CornerRadius = 16, RoundsTopOnly = true });
        var textStyle = Theme.CreateTextOnColour(15, below * new Colour(0.7f, 0.7f, 0.7f)) with { MinFontSize = 10 };
        var name = head.AddText(ProductPresentation.GetName(product), textStyle).Object;
        if (product.subTitleLocalizationKey is { Length: > 0 } subTitle)
        {
            name.PinAt(Anchor.Top, size: new(size.X - 16, 22), offset: new(0, -3));
            head.AddText(new LocalizedText(TextTables.Store, subTitle), textStyle with { FontSize = 12 })
                .PinAt(Anchor.Bottom, size: new(size.X - 16, 15), offset: new(0, 2));
        }
        else
            name.FillParent(Theme.SpacingXS);

        var bonusTag = visuals.tags.Find(static tag => tag.type == TagType.REWARDS_BONUS);
        var rewards = product.rewards;
        var isList = rewards.Count > 1;
        const float footHeight = ButtonHeight + 14;
        var hasAmount = rewards is [{ rewardType: not (EnumType.MYSTERY_BOX or EnumType.HAUL_CAR or EnumType.SKIN) }]
            and not [{ rewardType: EnumType.ITEM, value: 1 }];
        var lines = isList ? (rewards.Count + 1) / 2 : hasAmount ? 1 : 0;
        var freeHeight = size.Y - HeaderHeight - footHeight - lines * RewardHeight - 8;

        // the picture may be larger than the free space, because its transparent edges may overlap the card's header
        var pictureSize = MathF.Min(product.subTitleLocalizationKey is { Length: > 0 } ? freeHeight : freeHeight * 1.2f, size.X - 12);
        var top = -HeaderHeight - 2 - (freeHeight - pictureSize) / 2;
        if (visuals.hasIconGlow)
        {
            var glow = cardObject.AddIcon("glow", pictureSize * 1.5f);
            glow.Tint = Theme.GoldLight;
            glow.PinAt(Anchor.Top, size: new(pictureSize * 1.5f), offset: new(0, top + pictureSize * 0.25f));
        }

        var picture = cardObject.AddEmptyPicture(pictureSize);
        if (product.iconId is { } address && (address.Contains("https://") || address.Contains("www.")))
            picture.Object.Add<UIWebLoadedImageComponent>(loader => loader.image = picture).LoadImage(address);
        else
            picture.Picture = ProductPresentation.GetPicture(product);
        picturePosition = new(0, top);
        pictureObject = picture.Object.PinAt(Anchor.Top, size: new(pictureSize), offset: picturePosition);
        if (visuals.isShining)
            picture.Object.Add<ShineEffect>();
        if (product.HasExactlyOneTypeOfMysteryBox)
            cardObject.AddIconButton(ButtonStyle.Navigation, "info", () => Send(new TriggerMysteryBoxInfo(product.GetMysteryBoxId()!)),
                Theme.MinTouchSize, "what is in it").PinAt(Anchor.TopRight, size: new(Theme.MinTouchSize), offset: new(-6, -HeaderHeight - 6));
        if (isList)
            AddRewardList(cardObject, rewards, size, footHeight);
        else if (hasAmount)
            AddRewardAmount(cardObject, rewards[0], bonusTag, size, footHeight);

        var buttonStyle = product.productCostType == CurrencyType.HC ? ButtonStyle.Gems : ButtonStyle.Primary;
        var button = cardObject.AddActionButton(buttonStyle, "", height: ButtonHeight, name: "buy");
        button.PinAt(Anchor.Bottom, size: new(size.X - 16, ButtonHeight), offset: new(0, 11));
        buyButton = button.Object.Add<BuyButtonStore>(created =>
        {
            created.button = button;
            created.affordableStyle = buttonStyle;

            // shows the crossed-out full price at the right end of the button
            var fullPrice = button.Object.AddChild("full price").PinAt(Anchor.Right, size: new(44, 22), offset: new(-4, 2));
            created.oldPriceText = fullPrice.AddEmptyText(Theme.CreateTextOnColour(14, Theme.GreenEdge) with { Wraps = false });
            created.oldPriceText.FillParent();
            fullPrice.AddChild("line").PinAt(Anchor.Centre, size: new(40, 2.5f)).AddBackground(strikeThroughStyle);
            created.priceDealBadge = AddTag(cardObject, bestOfferStyle, "", new(0, 1), new(-8, -HeaderHeight - 8), 66).GetInBranch<Text>()!;
        });
        buyButton.InitializeButton(product, _ => onBuy(this), visuals.tags.Find(static tag => tag.type == TagType.PRODUCT_DISCOUNT_PROMO));

        if (bonusTag is not null)
            AddTag(cardObject, bonusStyle, $"+{HelperConvertAndFormat.FormatNumber((int)MathF.Round(bonusTag.value))}",
                new(1, 1), new(-4, -HeaderHeight - 2), 54);
        if (visuals.tags.Exists(static tag => tag.type == TagType.MULTIPLIER_X2))
            AddTag(cardObject, bonusStyle, "×2", new(0, 1), new(4, -HeaderHeight - 22), 46);
        if (visuals.tags.Exists(static tag => tag.type == TagType.BEST_OFFER))
            AddTag(cardObject, bestOfferStyle, StringTables.Get(TextTables.Store, "best_offer"), new(0.5f, 1), new(0, 20), 96);
        newTag = AddTag(cardObject, newTagStyle, StringTables.Get(TextTables.Store, "new"), new(0, 1), new(-6, -HeaderHeight + 8), 54);
        newTag.SetActive(false);
        if (product.HasAnyTimerRule)
        {
            var timerPanel = cardObject.AddChild("time").PinAt(Anchor.Top, size: new(104, 24), offset: new(0, 12));
            timerPanel.AddBackground(Theme.Pill);
            var timerText = timerPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13 });
            timerText.FillParent(4);
            offerEndTimer = timerPanel.Add<TimerUI>(created => created.timerText = timerText);
        }
    }

    static SceneObject AddTag(SceneObject parent, BoxStyle style, string text, Vector2 anchor, Vector2 offset, float width)
    {
        var tag = parent.AddChild("tag").PinAt(anchor, size: new(width, 26), offset: offset);
        tag.AddBackground(style);
        tag.AddText(text, Theme.TextOnGlass with { FontSize = 14, MinFontSize = 9 }).FillParent(3);
        return tag;
    }

    /// <summary>Shows the amount of a product's only reward. The bonus isn't included, because it has a label of its own.</summary>
    static void AddRewardAmount(SceneObject parent, RewardValueDataWithString reward, Tag? bonusTag, Vector2 size, float bottomMargin)
    {
        var amount = reward.value - (int)MathF.Round(bonusTag?.value ?? 0);
        parent.AddText(GetAmountText(reward, amount), Theme.Number with { FontSize = 20, Align = TextAlign.Centre })
            .PinAt(Anchor.Bottom, size: new(size.X - 12, RewardHeight + 2), offset: new(0, bottomMargin + 1));
    }

    static string GetAmountText(RewardValueDataWithString reward, int amount) =>
        $"{(reward.rewardType == EnumType.ITEM ? "×" : HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType ?? "") + " ")}{HelperConvertAndFormat.FormatNumber(amount)}";

    static void AddRewardList(SceneObject parent, List<RewardValueDataWithString> rewards, Vector2 size, float bottomMargin)
    {
        var cellSize = new Vector2((size.X - 16) / 2, RewardHeight);
        var rowCount = (rewards.Count + 1) / 2;
        for (var index = 0; index < rewards.Count; index++)
        {
            var reward = rewards[index];
            var text = parent.AddText(GetAmountText(reward, reward.value), Theme.CardName with { FontSize = 16, Wraps = false });

            // centres the last reward if it is alone in its row
            var position = new Vector2(index == rewards.Count - 1 && index % 2 == 0 ? 0 : (index % 2 - 0.5f) * cellSize.X,
                bottomMargin + (rowCount - 1 - index / 2) * RewardHeight);
            text.PinAt(Anchor.Bottom, size: cellSize, offset: position);
            if (reward.rewardType != EnumType.ITEM)
                continue;

            // an item has no text icon, so its picture is shown beside the amount
            text.Rect.AnchoredPosition += new Vector2(ItemSize / 2, 0);
            parent.AddPicture(ProductPresentation.GetPicture(reward), ItemSize)
                .PinAt(Anchor.Bottom, size: new(ItemSize), offset: position - new Vector2(ItemSize / 2, (ItemSize - RewardHeight) / 2));
        }
    }
}
