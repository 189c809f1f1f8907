using static Vantor.StoreSettings;

namespace Vantor.UI;

partial class ProductCard
{
    const float HeadHeight = 40, ButtonHeight = 46, RewardHeight = 24, ItemSize = 32;

    /// <summary>The colours that belong to the colour names in the store's settings.</summary>
    public static readonly Dictionary<StoreColor, (Colour Above, Colour Below)> Colours = new()
    {
        [StoreColor.DEFAULT] = (Theme.Teal, Theme.TealBelow),
        [StoreColor.GOLD] = (Colour.FromHex("F0A72E"), Colour.FromHex("DB8A16")),
        [StoreColor.BLUE] = (Theme.Blue, Theme.BlueBelow),
        [StoreColor.PURPLE] = (Colour.FromHex("9A6BE6"), Theme.Violet),
        [StoreColor.GREEN] = (Theme.Green, Theme.GreenBelow),
        [StoreColor.PINK] = (Colour.FromHex("F28DB6"), Colour.FromHex("DE5C92")),
    };

    static readonly BoxStyle
        best = new() { Fill = Theme.Red, FillBelow = Theme.RedEdge, Radius = 12, Border = 2, BorderColour = Colour.White },
        bonus = new() { Fill = Theme.Green, FillBelow = Theme.GreenBelow, Radius = 12, Border = 2, BorderColour = Colour.White },
        fresh = new() { Fill = Theme.Orange, FillBelow = Theme.OrangeBelow, Radius = 12, Border = 2, BorderColour = Colour.White },
        strike = new() { Fill = Colour.White, Radius = 2 };

    /// <param name="size">The size of the card. Larger packs have larger cards.</param>
    public static ProductCard Build(SceneObject parent, ProductData product, ProductVisualData visuals,
        Vector2 size, StoreAvailabilityData? availability, Action<ProductCard> onBuy)
    {
        var cardObject = parent.Child(product.gameProductId).SetSize(size.X, size.Y);
        cardObject.Rect!.SizeDelta = size;
        cardObject.Add<TextureLayer>();
        return cardObject.Add<ProductCard>(card =>
        {
            card.ProductData = product;
            card.requirements = new(product.showWhen, product.hideWhen, availability, needsPayments: product.productCostType == CurrencyType.REAL_MONEY);
            card.Fill(cardObject, product, visuals, size, onBuy);
            card.transition = cardObject.AddScaleTransition();
        });
    }

    void Fill(SceneObject cardObject, ProductData product, ProductVisualData visuals, Vector2 size, Action<ProductCard> onBuy)
    {
        cardObject.AddBackground(visuals.backgroundColor == StoreColor.DEFAULT ? Theme.Card
            : Theme.Card with { FillBelow = Colour.Lerp(Colour.White, Colours[visuals.backgroundColor].Above, 0.45f) });
        var head = cardObject.Child("head").PinAt(new(0.5f, 1), new(size.X, HeadHeight));
        var (above, below) = Colours[visuals.headerColor];
        head.AddBackground(new() { Fill = above, FillBelow = below, Radius = 16, RoundTopOnly = true });
        var textStyle = Theme.TextOnColour(15, below * new Colour(0.7f, 0.7f, 0.7f)) with { MinSize = 10 };
        var name = head.Text(ProductPresentation.GetName(product), textStyle).Object;
        if (product.subTitleLocalizationKey is { Length: > 0 } subTitle)
        {
            name.PinAt(new(0.5f, 1), new(size.X - 16, 22), new(0, -3));
            head.Text(new LocalizedText(Texts.Store, subTitle), textStyle with { Size = 12 }).Object.PinAt(new(0.5f, 0), new(size.X - 16, 15), new(0, 2));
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
        var freeHeight = size.Y - HeadHeight - footHeight - lines * RewardHeight - 8;
        // the picture may be larger than the free space, because its transparent edges may overlap the header
        var pictureSize = MathF.Min(product.subTitleLocalizationKey is { Length: > 0 } ? freeHeight : freeHeight * 1.2f, size.X - 12);
        var top = -HeadHeight - 2 - (freeHeight - pictureSize) / 2;
        if (visuals.hasIconGlow)
        {
            var glow = cardObject.Icon("glow", pictureSize * 1.5f);
            glow.Tint = Theme.GoldLight;
            glow.Object.PinAt(new(0.5f, 1), new(pictureSize * 1.5f), new(0, top + pictureSize * 0.25f));
        }
        var picture = cardObject.Picture(null, pictureSize);
        if (product.iconId is { } address && (address.Contains("https://") || address.Contains("www.")))
            picture.Object.Add<UIWebLoadedImageComponent>(loader => loader.image = picture).LoadImage(address);
        else
            picture.Picture = ProductPresentation.GetPicture(product);
        picturePosition = new(0, top);
        pictureObject = picture.Object.PinAt(new(0.5f, 1), new(pictureSize), picturePosition);
        if (visuals.isShining)
            picture.Object.Add<ShineEffect>();
        if (product.HasExactlyOneTypeOfMysteryBox)
            cardObject.IconButton(ButtonStyle.See, "info", () => Send(new TriggerMysteryBoxInfo(product.GetMysteryBoxId()!)),
                Theme.MinTouchSize, "what is in it").Object.PinAt(new(1, 1), new(Theme.MinTouchSize), new(-6, -HeadHeight - 6));
        if (isList)
            FillList(cardObject, rewards, size, footHeight);
        else if (hasAmount)
            FillAmount(cardObject, rewards[0], bonusTag, size, footHeight);

        var button = cardObject.ActionButton(product.productCostType == CurrencyType.HC ? ButtonStyle.Gems : ButtonStyle.Buy, "",
            height: ButtonHeight, name: "buy");
        button.Object.PinAt(new(0.5f, 0), new(size.X - 16, ButtonHeight), new(0, 11));
        buyButton = button.Object.Add<BuyButtonStore>(created =>
        {
            created.button = button;
            // shows the crossed-out full price at the right end of the button
            var fullPrice = button.Object.Child("full price").PinAt(new(1, 0.5f), new(44, 22), new(-4, 2));
            created.oldPriceText = fullPrice.Text("", Theme.TextOnColour(14, Theme.GreenEdge) with { Wraps = false });
            created.oldPriceText.Object.FillParent();
            fullPrice.Child("line").PinAt(new(0.5f), new(40, 2.5f)).AddBackground(strike);
            created.priceDealBadge = Tag(cardObject, best, "", new(0, 1), new(-8, -HeadHeight - 8), 66).GetInBranch<Text>()!;
        });
        buyButton.InitializeButton(product, _ => onBuy(this), visuals.tags.Find(static tag => tag.type == TagType.PRODUCT_DISCOUNT_PROMO));

        if (bonusTag is not null)
            Tag(cardObject, bonus, $"+{HelperConvertAndFormat.FormatNumber((int)MathF.Round(bonusTag.value))}", new(1, 1), new(-4, -HeadHeight - 2), 54);
        if (visuals.tags.Exists(static tag => tag.type == TagType.MULTIPLIER_X2))
            Tag(cardObject, bonus, "×2", new(0, 1), new(4, -HeadHeight - 22), 46);
        if (visuals.tags.Exists(static tag => tag.type == TagType.BEST_OFFER))
            Tag(cardObject, best, StringTables.Get(Texts.Store, "best_offer"), new(0.5f, 1), new(0, 20), 96);
        newTag = Tag(cardObject, fresh, StringTables.Get(Texts.Store, "new"), new(0, 1), new(-6, -HeadHeight + 8), 54);
        newTag.SetActive(false);
        if (product.HasAnyTimerRule)
        {
            var timerPanel = cardObject.Child("time").PinAt(new(0.5f, 1), new(104, 24), new(0, 12));
            timerPanel.AddBackground(Theme.Pill);
            var timerText = timerPanel.Text("", Theme.TextOnGlass with { Size = 13 });
            timerText.Object.FillParent(4);
            timer = timerPanel.Add<TimerUI>(created => created.timerText = timerText);
        }
    }

    static SceneObject Tag(SceneObject parent, BoxStyle style, string text, Vector2 anchor, Vector2 offset, float width)
    {
        var tag = parent.Child("tag").PinAt(anchor, new(width, 26), offset);
        tag.AddBackground(style);
        tag.Text(text, Theme.TextOnGlass with { Size = 14, MinSize = 9 }).Object.FillParent(3);
        return tag;
    }

    /// <summary>Shows the amount of a product's only reward. The bonus isn't included, because it has a label of its own.</summary>
    static void FillAmount(SceneObject parent, RewardValueDataWithString reward, Tag? bonusTag, Vector2 size, float bottomMargin)
    {
        var amount = reward.value - (int)MathF.Round(bonusTag?.value ?? 0);
        parent.Text(GetAmountText(reward, amount), Theme.Number with { Size = 20, Align = TextAlign.Centre })
            .Object.PinAt(new(0.5f, 0), new(size.X - 12, RewardHeight + 2), new(0, bottomMargin + 1));
    }

    static string GetAmountText(RewardValueDataWithString reward, int amount) =>
        $"{(reward.rewardType == EnumType.ITEM ? "×" : HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType ?? "") + " ")}{HelperConvertAndFormat.FormatNumber(amount)}";

    static void FillList(SceneObject parent, List<RewardValueDataWithString> rewards, Vector2 size, float bottomMargin)
    {
        var cellSize = new Vector2((size.X - 16) / 2, RewardHeight);
        var rowCount = (rewards.Count + 1) / 2;
        for (var index = 0; index < rewards.Count; index++)
        {
            var reward = rewards[index];
            var text = parent.Text(GetAmountText(reward, reward.value), Theme.CardName with { Size = 16, Wraps = false });
            // centres the last reward if it is alone in its row
            var position = new Vector2(index == rewards.Count - 1 && index % 2 == 0 ? 0 : (index % 2 - 0.5f) * cellSize.X,
                bottomMargin + (rowCount - 1 - index / 2) * RewardHeight);
            text.Object.PinAt(new(0.5f, 0), cellSize, position);
            if (reward.rewardType != EnumType.ITEM)
                continue;
            // an item has no text icon, so its picture is shown beside the amount
            text.Rect.AnchoredPosition += new Vector2(ItemSize / 2, 0);
            parent.Picture(ProductPresentation.GetPicture(reward), ItemSize).Object
                .PinAt(new(0.5f, 0), new(ItemSize), position - new Vector2(ItemSize / 2, (ItemSize - RewardHeight) / 2));
        }
    }
}
