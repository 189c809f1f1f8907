namespace Vantor.UI;

/// <summary>The card with the estimated price of an item that the player has inspected. It appears above the item and
/// points at it, rises and fades.</summary>
public class InspectItemCard : Component
{
    /// <summary>The scale of a card that has arrived at the total. It is invisible there, so that it covers neither an icon nor a portrait.</summary>
    const float LandedScale = 0.01f;

    /// <summary>How long a card fades that makes space for something else.</summary>
    const float EarlyFadeSeconds = 0.12f;

    /// <summary>The space between an item and its card, in layout units. The card's pointer fills it.</summary>
    const float PointerLength = 14;

    /// <summary>How far from its usual places above and below the item the card may appear, in widths and heights of the card. This is just enough for a place
    /// beside the item.</summary>
    static readonly Vector2 maxDistanceInCards = new(0.9f, 1);

    /// <summary>How far the card may move aside if it must clearly belong to the item, in widths and heights of the card.</summary>
    static readonly Vector2 maxDistanceAtItem = new(0.125f, 0);

    /// <summary>The traits of an item that have an icon. The card shows the icon of the first one that the item has.</summary>
    static readonly InspectRuleType[] iconRules = [InspectRuleType.COLLECTION, InspectRuleType.BROKEN, InspectRuleType.DIRTY, InspectRuleType.NORMAL];

    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsScriptable = new();
    public CanvasGroup canvasGroup = null!;
    public Text cardText = null!;
    public BoxGraphic cardBg = null!;

    /// <summary>The corner that sticks out of the card and points at the item.</summary>
    public BoxGraphic pointer = null!;
    public Image ruleImage = null!;
    public SceneObject collectionNotification = null!;

    /// <summary>How long the card rises, in seconds.</summary>
    public float animationDuration = 2.2f;

    /// <summary>How far the card rises, in layout units. The pointer of a card above its item would leave the item if the card rose further.</summary>
    public float animationDistance = 6;

    public Dictionary<InspectRuleType, Picture?> ruleIcon = [];
    public Dictionary<Rarity, BoxStyle> rarityBgs = [];

    /// <summary>The picture that shows a trait of the item, for example that it is broken.</summary>
    Image TraitImage { get => ruleImage; set => ruleImage = value; }

    /// <summary>The icons for the traits of an item.</summary>
    Dictionary<InspectRuleType, Picture?> TraitIcons { get => ruleIcon; set => ruleIcon = value; }

    /// <summary>The area that the card covers from its appearance until it has risen, in pixels.</summary>
    Box2 coveredArea;

    /// <summary>The way on the screen from the item to the card before it rises, in pixels.</summary>
    Vector2 wayFromItem;

    /// <summary>When the card has appeared, in seconds.</summary>
    double appearanceTime;

    /// <summary>Called when the card of an inspected item has disappeared.</summary>
    Action? onDisappeared;

    /// <summary>The items whose prices the player has seen already. The card rather covers one of them than an item that the player still has to examine.</summary>
    public List<RuntimeItemData> ExaminedItems { get; set; } = [];

    /// <summary>True if the card always touches its item, and older cards fade to make space for it. False if the card moves aside to a free place.</summary>
    protected virtual bool ReplacesOtherCards => true;

    protected ItemView itemView { get; private set; } = null!;

    protected InspectConfig Config => settingsScriptable.Value.Data.inspectConfig;

    /// <summary>Fills the card with the data of an item, and makes it visible again if it has faded before.</summary>
    public void SetItem(ItemView item)
    {
        itemView = item;
        World.Tweens.Kill(this);
        World.Tweens.Kill(canvasGroup);
        canvasGroup.Alpha = 1;

        var data = item.itemData!;
        if (rarityBgs.TryGetValue(data.Definition.rarity, out var style))
        {
            cardBg.Style = style;
            pointer.Style = pointer.Style with { FillColour = style.BorderColour };
        }

        cardText.Content = GetTextString();
        ShowIcon();

        collectionNotification.SetActive(data.Definition.HasCollection());
        collectionNotification.Get<CollectionStatusIcon>()!.ShowItemStatus(data);
    }

    /// <summary>Shows whether the item belongs to a collection, is broken or dirty, or is in a normal state.</summary>
    void ShowIcon()
    {
        var shownTrait = Array.Find(iconRules, trait => DoesRuleApply(trait));
        var icon = TraitIcons.GetValueOrDefault(shownTrait);
        TraitImage.Picture = icon;

        var sign = TraitImage.Object.Parent!;
        sign.SetActive(icon is not null);
    }

    /// <summary>Places the card just above or below an item. A card that doesn't replace others may also appear beside the item, if it would cover something else
    /// there. The card stays within its parent.</summary>
    /// <param name="itemViews">All items of the storage unit. The card moves aside a little to cover less of them.</param>
    /// <param name="areasToKeepFree">The areas of the screen that the card covers only if there is no space elsewhere, in pixels.</param>
    public void PlaceOverItem(ItemView item, List<ItemView> itemViews, params ReadOnlySpan<Box2> areasToKeepFree)
    {
        // the card's centre must keep this distance from the edges of the parent
        var size = Rect.WorldBounds.Size;
        var allowedArea = Object.Parent!.Rect!.WorldBounds.Grow(-size / 2);

        var itemBounds = item.GetCollider()?.WorldBounds ?? new Box3(item.Object.Position, item.Object.Position);
        var topOfItem = World.Cameras.WorldToScreen(itemBounds.Centre with { Y = itemBounds.Max.Y });

        // an item behind the camera has no area on the screen
        var itemArea = World.Cameras.WorldToScreen(itemBounds);
        var bottomOfItem = MathF.Min(topOfItem.Y, itemArea?.Min.Y ?? topOfItem.Y);

        var distanceFromItem = size.Y / 2 + PointerLength * PixelsPerLayoutUnit;
        var positionAbove = Vector2.Clamp(new(topOfItem.X, topOfItem.Y + distanceFromItem), allowedArea.Min, allowedArea.Max);

        // a card below the item rises towards it. It leaves no space for its pointer, because the lower edge of the item's area lies in front of the item
        var lowestPosition = bottomOfItem - size.Y / 2 - animationDistance * PixelsPerLayoutUnit;
        var positionBelow = Vector2.Clamp(new(topOfItem.X, lowestPosition), allowedArea.Min, allowedArea.Max);

        var otherCards = Object.Parent!.GetAllInBranch<InspectItemCard>().FindAll(card => card != this);
        var gap = Theme.SpacingXS * PixelsPerLayoutUnit;
        var areasOfOtherCards = otherCards.Select(card => card.coveredArea.Grow(gap));
        Box2[] occupiedAreas = [.. areasToKeepFree, .. ReplacesOtherCards ? [] : areasOfOtherCards];
        var areasOfItem = GetAreasOnScreen([item]);

        // the items in closed boxes aren't visible
        var otherItems = itemViews.FindAll(view => view != item && view.box is null);
        var areasOfExaminedItems = GetAreasOnScreen(otherItems.FindAll(IsExamined));
        var areasOfOtherItems = GetAreasOnScreen(otherItems.FindAll(view => !IsExamined(view)));

        var maxDistance = size * (ReplacesOtherCards ? maxDistanceAtItem : maxDistanceInCards);
        var areaNearItem = allowedArea.Intersect(new(positionBelow - maxDistance, positionAbove + maxDistance));
        var position = FindFreePosition(positionAbove, positionBelow.Y, areaNearItem, size, occupiedAreas, areasOfItem, areasOfExaminedItems, areasOfOtherItems);
        coveredArea = GetCoveredArea(position, size);
        if (ReplacesOtherCards)
            otherCards.ForEach(MakeSpace);
        Object.Position = new(position, 0);
        wayFromItem = position - GetPositionOnScreen(item);
        PointAtItem();
    }

    bool IsExamined(ItemView view) => view.itemData is { } item && ExaminedItems.Contains(item);

    /// <summary>Lets an older card fade: at once if this one covers it, otherwise as soon as the player has read it.</summary>
    void MakeSpace(InspectItemCard other)
    {
        if (IsCoveredByThis(other))
            other.FadeOutEarly();
        else
            other.FadeOutWhenRead();
    }

    /// <summary>Checks whether more than the edge of another card lies behind this one.</summary>
    bool IsCoveredByThis(InspectItemCard other)
    {
        const float edgeFraction = 0.05f;
        return GetCoveredFraction(other.coveredArea, [coveredArea]) > edgeFraction;
    }

    /// <summary>Returns the areas in which the player sees these items, in pixels. Leaves out items that are hidden or outside the view.</summary>
    static Box2[] GetAreasOnScreen(List<ItemView> items) =>
        [.. items.Where(static item => !item.IsDestroyed && item.Object.IsActiveInHierarchy)
            .Select(static item => item.GetCollider()).OfType<BoxCollider>()
            .Select(static collider => World.Current.Cameras.WorldToScreen(collider.WorldBounds)).OfType<Box2>()];

    /// <summary>Returns the middle of an item on the screen, in pixels.</summary>
    Vector2 GetPositionOnScreen(ItemView item)
    {
        var position = World.Cameras.WorldToScreen(item.GetCollider()?.WorldBounds.Centre ?? item.Object.Position);
        return new(position.X, position.Y);
    }

    /// <summary>Moves the pointer to the place on the card's edge that is nearest to the item.</summary>
    void PointAtItem()
    {
        const float cornerWidth = 34;
        var wayToItem = -wayFromItem / PixelsPerLayoutUnit;
        var maxDistance = Rect.SizeDelta / 2;

        // on the upper and lower edge, the pointer keeps away from the round corners. The other edges are too short for that
        var isOnUpperOrLowerEdge = MathF.Abs(wayToItem.Y) >= maxDistance.Y;
        if (isOnUpperOrLowerEdge)
            maxDistance.X -= cornerWidth;
        pointer.Rect.AnchoredPosition = Vector2.Clamp(wayToItem, -maxDistance, maxDistance);
    }

    /// <summary>Returns the position near the item where the card covers as little as possible. The place above the item is a little better than the one below it.
    /// </summary>
    /// <param name="positionAbove">The best position, just above the item.</param>
    /// <param name="lowestY">The height of the position just below the item.</param>
    Vector2 FindFreePosition(Vector2 positionAbove, float lowestY, Box2 allowedArea, Vector2 size,
        Box2[] occupiedAreas, Box2[] areasOfItem, Box2[] areasOfExaminedItems, Box2[] areasOfOtherItems)
    {
        var bestPosition = positionAbove;
        var lowestCost = GetCost(positionAbove);
        var step = size / 8;
        float[] heights = ReplacesOtherCards ? [positionAbove.Y, lowestY] : [.. GetSteps(allowedArea.Min.Y, allowedArea.Max.Y, step.Y)];
        foreach (var x in GetSteps(allowedArea.Min.X, allowedArea.Max.X, step.X))
        {
            foreach (var y in heights)
            {
                var cost = GetCost(new(x, y));
                if (cost >= lowestCost)
                    continue;

                (bestPosition, lowestCost) = (new(x, y), cost);
            }
        }

        return bestPosition;

        // rather moves the card sideways by its height than to cover an occupied area with a fortieth of the card, or other items with a sixteenth
        float GetCost(Vector2 position)
        {
            const float costOfWholeCard = 100, costOnExaminedItems = 20, costOnOtherItems = 40;
            var costOnItem = ReplacesOtherCards ? 20 : 60;
            var coveredArea = GetCoveredArea(position, size);
            var costOfItems = costOnExaminedItems * GetCoveredFraction(coveredArea, areasOfExaminedItems)
                + costOnOtherItems * GetCoveredFraction(coveredArea, areasOfOtherItems);

            // below its own item, the card would seem to belong to another item that it covers
            if (ReplacesOtherCards && position.Y < positionAbove.Y)
                costOfItems *= 2;
            return GetDistance(position) + costOfItems + costOfWholeCard * GetCoveredFraction(coveredArea, occupiedAreas)
                + costOnItem * GetCoveredFraction(coveredArea, areasOfItem);
        }

        // in heights of the card. The way beyond the places above and below the item counts more, because the card would seem to belong to something between them
        float GetDistance(Vector2 position)
        {
            const float widthFactor = 2.5f, heightFactor = 4, costBelowItem = 0.5f;
            var nearestY = Math.Clamp(position.Y, lowestY, positionAbove.Y);
            var distance = new Vector2((position.X - positionAbove.X) * widthFactor, (position.Y - nearestY) * heightFactor).Length() / size.Y;
            return nearestY < positionAbove.Y ? distance + costBelowItem : distance;
        }
    }

    static IEnumerable<float> GetSteps(float min, float max, float step)
    {
        for (var value = min; value <= max; value += step)
            yield return value;
    }

    /// <summary>Returns the area that the card covers if it appears at a position and then rises.</summary>
    Box2 GetCoveredArea(Vector2 position, Vector2 size) =>
        new(position - size / 2, position + size / 2 + new Vector2(0, animationDistance * PixelsPerLayoutUnit));

    /// <summary>Returns which part of an area lies in these other areas. Parts that lie in several of them count several times.</summary>
    static float GetCoveredFraction(Box2 area, Box2[] otherAreas)
    {
        var coveredPixels = 0f;
        foreach (var otherArea in otherAreas)
        {
            var overlap = area.Intersect(otherArea);
            if (!overlap.IsEmpty)
                coveredPixels += overlap.Width * overlap.Height;
        }

        return coveredPixels / (area.Width * area.Height);
    }

    /// <summary>Returns the text of the card: the item's estimated price, and a remark if a rule has one for such items.</summary>
    protected virtual string GetTextString()
    {
        var estimatedPrice = itemView.itemData!.GetEstimatedPrice(Config.minEstimationVariation, Config.maxEstimationVariation, World.Random);
        var priceText = HelperConvertAndFormat.GetTextIcon(EnumIcons.SC) + HelperConvertAndFormat.FormatNumber(estimatedPrice);
        var ruleWithRemarks = Array.Find(Config.rules, rule => DoesRuleApply(rule.type) && rule.localizationKeys.Length > 0);
        if (ruleWithRemarks is null)
            return priceText;

        // each remark has a placeholder for the price
        var remarkKey = RandomUtils.GetRandomFromArray(ruleWithRemarks.localizationKeys);
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, remarkKey), priceText);
    }

    /// <summary>Checks whether the item has the trait that a rule is about. The traits decide which icon and which remark the card shows.</summary>
    bool DoesRuleApply(InspectRuleType rule)
    {
        var item = itemView.itemData!;
        var kind = item.Definition;
        return rule switch
        {
            InspectRuleType.BOX => item.isBox,
            InspectRuleType.NEW => item.IsNewExtraordinaryItem(),
            InspectRuleType.LOW_PRICE => item.price <= Config.lowPriceValue,
            InspectRuleType.HIGH_PRICE => item.price >= Config.highPriceValue,
            InspectRuleType.RARE => kind.rarity == Rarity.RARE,
            InspectRuleType.EPIC => kind.rarity == Rarity.EPIC,
            InspectRuleType.LEGENDARY => kind.rarity == Rarity.LEGENDARY,
            InspectRuleType.DEFAULT => true,
            InspectRuleType.COLLECTION => kind.HasCollection(),
            InspectRuleType.NORMAL => item.state == ItemState.NORMAL,
            InspectRuleType.BROKEN => item.state == ItemState.BROKEN,
            InspectRuleType.DIRTY => item.state == ItemState.DIRTY,
            InspectRuleType.BOX_COLLECTION => item.isBox && HelperBoxes.HasCollectionItem(itemView),
            InspectRuleType.BOX_COMMON => item.isBox && HelperBoxes.HasCommonItem(itemView),
            InspectRuleType.BOX_UNCOMMON => item.isBox && HelperBoxes.HasUncommonItem(itemView),
            InspectRuleType.BOX_RARE => item.isBox && HelperBoxes.HasRareItem(itemView),
            InspectRuleType.BOX_EPIC => item.isBox && HelperBoxes.HasEpicItem(itemView),
            InspectRuleType.BOX_LEGENDARY => item.isBox && HelperBoxes.HasLegendaryItem(itemView),
            _ => throw new ArgumentOutOfRangeException(nameof(rule), rule, "there is no such rule"),
        };
    }

    /// <summary>Lets the card pop up, rise and fade.</summary>
    /// <param name="onComplete">Called when the card has disappeared.</param>
    public void Animate(Action? onComplete = null)
    {
        onDisappeared = onComplete;
        appearanceTime = World.Time.ScaledSeconds;
        Object.SetAsLastSibling();
        Object.LocalScale = new(0.5f);
        Object.TweenScale(Vector3.One, seconds: 0.25f, Ease.BackOut);
        this.TweenValue(static () => 0f, animationDistance * PixelsPerLayoutUnit, FollowItem, animationDuration, Ease.Linear);
        FadeOut(animationDuration, onComplete);
    }

    /// <summary>Lets the card fade at once, because the player now needs to see something else.</summary>
    public void FadeOutEarly()
    {
        World.Tweens.Kill(this);
        World.Tweens.Kill(canvasGroup);
        FadeOut(EarlyFadeSeconds, onDisappeared);
    }

    /// <summary>Lets the card fade because the next one appears. If it has only just appeared itself, the player has time to read it first.</summary>
    void FadeOutWhenRead()
    {
        const float readingSeconds = 0.9f;
        var shownSeconds = (float)(World.Time.ScaledSeconds - appearanceTime);
        World.Tweens.Kill(canvasGroup);
        FadeOut(MathF.Max(EarlyFadeSeconds, readingSeconds - shownSeconds), onDisappeared);
    }

    /// <summary>Keeps the card beside its item while the player turns the view.</summary>
    /// <param name="risenPixels">How far the card has risen.</param>
    void FollowItem(float risenPixels)
    {
        if (!itemView.IsDestroyed)
            Object.Position = new(GetPositionOnScreen(itemView) + wayFromItem + new Vector2(0, risenPixels), 0);
    }

    /// <summary>The number of pixels in a layout unit.</summary>
    protected float PixelsPerLayoutUnit => Object.WorldScale.Y;

    protected void FadeOut(float seconds, Action? onComplete) => canvasGroup.TweenAlpha(0, seconds, Ease.ExpoIn).OnEnd = onComplete;

    /// <summary>Lets the card rise, then moves it to the position where its value is added to the total.</summary>
    public async Task AnimateToPosition(Vector3 position, Action? onComplete)
    {
        // the card rises during the first half of the time. After a pause, it flies during the rest
        const float landingSeconds = 0.1f;
        var riseSeconds = animationDuration * 0.5f;
        var pauseSeconds = animationDuration * 0.25f;
        var flightSeconds = animationDuration - riseSeconds - pauseSeconds;

        Object.SetAsLastSibling();
        await Object.TweenPosition(Object.Position + new Vector3(0, animationDistance * PixelsPerLayoutUnit, 0), riseSeconds, Ease.Linear);
        await Wait.Seconds(pauseSeconds);
        if (IsDestroyed)
            return;

        // the card shrinks while it moves
        _ = Object.TweenScale(new(LandedScale), flightSeconds, Ease.QuadIn);
        await Object.TweenPosition(position, flightSeconds, Ease.BackIn);
        await Wait.Seconds(landingSeconds);
        if (!IsDestroyed)
            FadeOut(flightSeconds, onComplete);
    }

    public static readonly PooledTemplate<InspectItemCard> Template = new("inspect card", static parent => Build<InspectItemCard>(parent));

    protected static T Build<T>(SceneObject parent) where T : InspectItemCard, new()
    {
        var card = parent.AddChild("item card");
        card.Rect!.PlaceAtAnchor(new(0.5f), size: new(264, 72));
        card.Add<CachedUiLayer>();
        var group = card.Add<CanvasGroup>(static group => group.CatchesTouches = false);

        // the background covers the inner half of the pointer
        var pointer = UIAuctionDialogView.AddTail(card, SpeechBalloonTailSide.Down, Theme.Card);
        pointer.Rect.AnchorMin = pointer.Rect.AnchorMax = Anchor.Centre;
        var background = card.AddChild("background").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var text = AddCardText(card);
        var iconImage = AddIconSign(card);
        var collectionMark = CollectionStatusIcon.Build(card, "star_white", CollectionStatusIcon.TealIconStyles, size: 30)
            .PinAt(Anchor.TopRight, size: new(30), offset: new(8, 8));

        return card.Add<T>(itemCard =>
        {
            itemCard.canvasGroup = group;
            itemCard.cardText = text;
            itemCard.cardBg = background;
            itemCard.pointer = pointer;
            itemCard.TraitImage = iconImage;
            itemCard.TraitIcons = GetTraitIcons();
            itemCard.collectionNotification = collectionMark;
            foreach (var rarity in (ReadOnlySpan<Rarity>)[Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY])
                itemCard.rarityBgs[rarity] = CreateCardStyle(rarity);
        });
    }

    static Dictionary<InspectRuleType, Picture?> GetTraitIcons() => new()
    {
        [InspectRuleType.COLLECTION] = Icons.Get("collection"),
        [InspectRuleType.BROKEN] = Icons.Get("broken"),
        [InspectRuleType.DIRTY] = Icons.Get("dirty"),
        [InspectRuleType.NORMAL] = Icons.Get("check"),
    };

    static Text AddCardText(SceneObject card)
    {
        var text = card.AddEmptyText(
            Theme.Body with { FontSize = 18, MinFontSize = 12, Weight = FontWeight.Bold, Align = TextAlign.Centre, LineHeightFactor = 1.08f });
        text.FillParent(Theme.SpacingXS);

        // leaves space for the icon on the left
        text.Rect.OffsetMin = new(48, Theme.SpacingXS + Theme.Card.EdgeHeight);
        return text;
    }

    /// <summary>Adds the round sign on the left of the card, and returns the picture on it, which is still empty.</summary>
    static Image AddIconSign(SceneObject card)
    {
        var disc = card.AddChild("sign").PinAt(Anchor.Left, size: new(34), offset: new(10, 2));
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Teal });
        var icon = disc.AddEmptyPicture(20);
        icon.PinAt(Anchor.Centre, size: new(20));
        return icon;
    }

    static BoxStyle CreateCardStyle(Rarity rarity)
    {
        var colour = HelperConvertAndFormat.GetRarityColor(rarity);
        return Theme.Card with
        {
            CornerRadius = 22,
            BorderWidth = 3,
            BorderColour = colour,
            EdgeColour = Colour.Lerp(colour, Colour.Black, 0.15f),
            GradientBottomColour = Colour.Lerp(Colour.White, colour, 0.2f),
        };
    }
}

/// <summary>The card with the name and the real price of a collected item.</summary>
public class CollectItemCard : InspectItemCard
{
    const string TEXT_FORMAT = "<size=-20>{0}</size><br><sprite=0>{1}";

    protected override bool ReplacesOtherCards => false;

    protected override string GetTextString()
    {
        var item = itemView.itemData!;
        return string.Format(CultureInfo.InvariantCulture, TEXT_FORMAT, item.GetItemName(), HelperConvertAndFormat.FormatNumber(item.price));
    }

    public static new readonly PooledTemplate<InspectItemCard> Template = new("collect card", static parent =>
    {
        var card = Build<CollectItemCard>(parent);
        card.animationDuration = 1;
        card.animationDistance = 24;
        card.Rect!.SizeDelta = new(264, 92);
        card.cardText.Style = card.cardText.Style with { FontSize = 37, LineHeightFactor = 1 };

        // moves the text up to centre it, because its small first line takes as much height as the second
        card.cardText.Rect.AnchoredPosition += new Vector2(0, 7);
        return card;
    });
}
