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

    /// <param name="size">Size of the card. Larger packs have larger cards.</param>
    public static ProductCard Build(SceneObject parent, ProductData product, ProductVisualData look,
        Vector2 size, StoreAvailabilityData? window, Action<ProductCard> buy)
    {
        var place = parent.Child(product.gameProductId).SetSize(size.X, size.Y);
        place.Rect!.SizeDelta = size;
        place.Add<TextureLayer>();
        return place.Add<ProductCard>(card =>
        {
            card.ProductData = product;
            card.requirements = new(product.showWhen, product.hideWhen, window, needsPayments: product.productCostType == CurrencyType.REAL_MONEY);
            card.Fill(place, product, look, size, buy);
            card.transition = place.AddScaleTransition();
        });
    }

    void Fill(SceneObject place, ProductData product, ProductVisualData look, Vector2 size, Action<ProductCard> buy)
    {
        place.AddBackground(look.backgroundColor == StoreColor.DEFAULT ? Theme.Card
            : Theme.Card with { FillBelow = Colour.Lerp(Colour.White, Colours[look.backgroundColor].Above, 0.45f) });
        var head = place.Child("head").PinAt(new(0.5f, 1), new(size.X, HeadHeight));
        var (above, below) = Colours[look.headerColor];
        head.AddBackground(new() { Fill = above, FillBelow = below, Radius = 16, RoundTopOnly = true });
        var letters = Theme.TextOnColour(15, below * new Colour(0.7f, 0.7f, 0.7f)) with { MinSize = 10 };
        var name = head.Text(ProductPresentation.GetName(product), letters).Object;
        if (product.subTitleLocalizationKey is { Length: > 0 } subTitle)
        {
            name.PinAt(new(0.5f, 1), new(size.X - 16, 22), new(0, -3));
            head.Text(new LocalizedText(Texts.Store, subTitle), letters with { Size = 12 }).Object.PinAt(new(0.5f, 0), new(size.X - 16, 15), new(0, 2));
        }
        else
            name.FillParent(Theme.SpacingXS);

        var bonusTag = look.tags.Find(static tag => tag.type == TagType.REWARDS_BONUS);
        var rewards = product.rewards;
        var isList = rewards.Count > 1;
        const float foot = ButtonHeight + 14;
        var hasAmount = rewards is [{ rewardType: not (EnumType.MYSTERY_BOX or EnumType.HAUL_CAR or EnumType.SKIN) }]
            and not [{ rewardType: EnumType.ITEM, value: 1 }];
        var lines = isList ? (rewards.Count + 1) / 2 : hasAmount ? 1 : 0;
        var room = size.Y - HeadHeight - foot - lines * RewardHeight - 8;
        // pictures have transparent edges, which may overlap the empty part of the header
        var wide = MathF.Min(product.subTitleLocalizationKey is { Length: > 0 } ? room : room * 1.2f, size.X - 12);
        var top = -HeadHeight - 2 - (room - wide) / 2;
        if (look.hasIconGlow)
        {
            var glow = place.Icon("glow", wide * 1.5f);
            glow.Tint = Theme.GoldLight;
            glow.Object.PinAt(new(0.5f, 1), new(wide * 1.5f), new(0, top + wide * 0.25f));
        }
        var picture = place.Picture(null, wide);
        if (product.iconId is { } address && (address.Contains("https://") || address.Contains("www.")))
            picture.Object.Add<UIWebLoadedImageComponent>(web => web.image = picture).LoadImage(address);
        else
            picture.Picture = ProductPresentation.GetPicture(product);
        picturePosition = new(0, top);
        pictureObject = picture.Object.PinAt(new(0.5f, 1), new(wide), picturePosition);
        if (look.isShining)
            picture.Object.Add<ShineEffect>();
        if (product.HasExactlyOneTypeOfMysteryBox)
            place.IconButton(ButtonStyle.See, "info", () => Send(new TriggerMysteryBoxInfo(product.GetMysteryBoxId()!)),
                Theme.MinTouchSize, "what is in it").Object.PinAt(new(1, 1), new(Theme.MinTouchSize), new(-6, -HeadHeight - 6));
        if (isList)
            FillList(place, rewards, size, foot);
        else if (hasAmount)
            FillAmount(place, rewards[0], bonusTag, size, foot);

        var button = place.ActionButton(product.productCostType == CurrencyType.HC ? ButtonStyle.Gems : ButtonStyle.Buy, "", height: ButtonHeight, name: "buy");
        button.Object.PinAt(new(0.5f, 0), new(size.X - 16, ButtonHeight), new(0, 11));
        buyButton = button.Object.Add<BuyButtonStore>(one =>
        {
            one.button = button;
            // the full price stands at the right end of the button
            var old = button.Object.Child("full price").PinAt(new(1, 0.5f), new(44, 22), new(-4, 2));
            one.oldPriceText = old.Text("", Theme.TextOnColour(14, Theme.GreenEdge) with { Wraps = false });
            one.oldPriceText.Object.FillParent();
            old.Child("line").PinAt(new(0.5f), new(40, 2.5f)).AddBackground(strike);
            one.priceDealBadge = Tag(place, best, "", new(0, 1), new(-8, -HeadHeight - 8), 66).GetInBranch<Text>()!;
        });
        buyButton.InitializeButton(product, _ => buy(this), look.tags.Find(static tag => tag.type == TagType.PRODUCT_DISCOUNT_PROMO));

        if (bonusTag is not null)
            Tag(place, bonus, $"+{HelperConvertAndFormat.FormatNumber((int)MathF.Round(bonusTag.value))}", new(1, 1), new(-4, -HeadHeight - 2), 54);
        if (look.tags.Exists(static tag => tag.type == TagType.MULTIPLIER_X2))
            Tag(place, bonus, "×2", new(0, 1), new(4, -HeadHeight - 22), 46);
        if (look.tags.Exists(static tag => tag.type == TagType.BEST_OFFER))
            Tag(place, best, StringTables.Get(Texts.Store, "best_offer"), new(0.5f, 1), new(0, 20), 96);
        newTag = Tag(place, fresh, StringTables.Get(Texts.Store, "new"), new(0, 1), new(-6, -HeadHeight + 8), 54);
        newTag.SetActive(false);
        if (product.HasAnyTimerRule)
        {
            var clock = place.Child("time").PinAt(new(0.5f, 1), new(104, 24), new(0, 12));
            clock.AddBackground(Theme.Pill);
            var left = clock.Text("", Theme.TextOnGlass with { Size = 13 });
            left.Object.FillParent(4);
            timer = clock.Add<TimerUI>(one => one.timerText = left);
        }
    }

    static SceneObject Tag(SceneObject place, BoxStyle style, string words, Vector2 corner, Vector2 offset, float width)
    {
        var tag = place.Child("tag").PinAt(corner, new(width, 26), offset);
        tag.AddBackground(style);
        tag.Text(words, Theme.TextOnGlass with { Size = 14, MinSize = 9 }).Object.FillParent(3);
        return tag;
    }

    /// <summary>Shows the amount of the only reward, without its bonus, which has a label of its own.</summary>
    static void FillAmount(SceneObject place, RewardValueDataWithString reward, Tag? bonusTag, Vector2 size, float foot)
    {
        var amount = reward.value - (int)MathF.Round(bonusTag?.value ?? 0);
        place.Text(GetAmountText(reward, amount), Theme.Number with { Size = 20, Align = TextAlign.Centre })
            .Object.PinAt(new(0.5f, 0), new(size.X - 12, RewardHeight + 2), new(0, foot + 1));
    }

    static string GetAmountText(RewardValueDataWithString reward, int amount) =>
        $"{(reward.rewardType == EnumType.ITEM ? "×" : HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType ?? "") + " ")}{HelperConvertAndFormat.FormatNumber(amount)}";

    static void FillList(SceneObject place, List<RewardValueDataWithString> rewards, Vector2 size, float foot)
    {
        var cell = new Vector2((size.X - 16) / 2, RewardHeight);
        var lines = (rewards.Count + 1) / 2;
        for (var index = 0; index < rewards.Count; index++)
        {
            var reward = rewards[index];
            var text = place.Text(GetAmountText(reward, reward.value), Theme.CardName with { Size = 16, Wraps = false });
            // centres the last reward if it is alone in its line
            var at = new Vector2(index == rewards.Count - 1 && index % 2 == 0 ? 0 : (index % 2 - 0.5f) * cell.X, foot + (lines - 1 - index / 2) * RewardHeight);
            text.Object.PinAt(new(0.5f, 0), cell, at);
            if (reward.rewardType != EnumType.ITEM)
                continue;
            // an item has no text icon, so its picture is shown beside the amount
            text.Rect.AnchoredPosition += new Vector2(ItemSize / 2, 0);
            place.Picture(ProductPresentation.GetPicture(reward), ItemSize).Object
                .PinAt(new(0.5f, 0), new(ItemSize), at - new Vector2(ItemSize / 2, (ItemSize - RewardHeight) / 2));
        }
    }
}
