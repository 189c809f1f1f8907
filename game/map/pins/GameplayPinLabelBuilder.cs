namespace Vantor;

/// <summary>Builds the labels and icons on and below the signs of the map.</summary>
static class GameplayPinLabelBuilder
{
    const float Width = 270, TagHeight = 24, IconSize = 30;

    static readonly Vector2 picture = new(236, 132);

    /// <summary>Rarities in the order of their colours on a collection's badge.</summary>
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];
    static readonly BoxStyle[] rarityStyles = [.. rarities.Select(static rarity => Theme.Sign with { Fill = HelperConvertAndFormat.GetRarityColor(rarity) })];

    static MapLabels Labels => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.mapController!.mapLabels;

    public static void Build(GameplayPinReferencesComponent parts, SceneObject body, SceneObject frame, MapPinType type)
    {
        var board = Labels.AddLabel(GameplayPinFactory.GetBoard(body), frame, 0.5f, 1.6f);
        BuildIcons(parts, board, type);
        parts.disableOnSelect = [.. parts.disableOnSelect, board];
        parts.labelPoint = new SceneObject("foot", body) { LocalPosition = GameplayPinFactory.SignLabelOffset };
        BuildLabels(parts, Labels.AddLabel(parts.labelPoint, frame, 0.74f, 1.08f));
        BuildPicture(parts, Labels.AddLabel(parts.roofPoint, parts.roofPoint, 1, 1));
    }

    /// <summary>Builds the icons around the centre of the sign.</summary>
    static void BuildIcons(GameplayPinReferencesComponent parts, SceneObject label, MapPinType type)
    {
        var (size, place) = type switch
        {
            MapPinType.CATEGORY => (50, new Vector2(0, -6)),
            MapPinType.BIG_FIVE => (44, new Vector2(-40, 36)),
            _ => (44, new Vector2(40, 36)),
        };
        var icon = label.Picture(null, size);
        icon.Object.PinAt(new(0.5f), new(size), place);
        parts.pinIcon = icon;
        parts.trailCountGroup = Badge("number", new(40, -34), Theme.StopReached);
        parts.trailNumberText = parts.trailCountGroup.Text("", Theme.TextOnColour(17, Theme.OrangeEdge) with { Wraps = false });
        parts.trailNumberText.Object.FillParent(2);
        parts.notCurrentPinColor = Colour.White;
        parts.currentPinColor = Theme.Selected;
        parts.newNotification = Badge("new", new(42, 40), Theme.Badge);
        parts.newNotification.Text("!", Theme.TextOnGlass with { Size = 18 }).Object.FillParent(2);
        parts.genericNotification = Badge("reward", new(-42, 40), Theme.Sign with { Fill = Theme.GreenBelow });
        parts.genericNotification.Icon("season").Object.PinAt(new(0.5f), new(19));
        parts.missionNotification = label.Portrait(CharacterType.NONE, size: 44);
        parts.missionNotification.onAwake = false;
        parts.missionNotification.Object.PinAt(new(0.5f), new(44), new(0, 62));
        parts.missionNotification.Object.SetActive(false);
        parts.completeCheck = Badge("done", new(-42, -34), Theme.Sign with { Fill = Theme.GreenBelow });
        parts.completeCheck.Icon("check").Object.PinAt(new(0.5f), new(15));
        parts.textUpgradeFeedback = BuildUpgradeArrow(label);

        SceneObject Badge(string name, Vector2 at, BoxStyle style)
        {
            var badge = label.Child(name).PinAt(new(0.5f), new(IconSize), at);
            badge.AddBackground(style);
            badge.SetActive(false);
            return badge;
        }
    }

    /// <summary>Builds the arrow that rises from a sign when its pin has been upgraded.</summary>
    static SceneObject BuildUpgradeArrow(SceneObject label)
    {
        var rise = label.Child("rise").PinAt(new(0.5f), new(48), new(0, 60));
        rise.SetActive(false);
        rise.Add<BoxGraphic>(static shape => shape.Style = Theme.Sign with { Fill = Theme.GreenBelow });
        rise.Icon("arrow_up").Object.PinAt(new(0.5f), new(26));
        var group = rise.Add<CanvasGroup>();
        var animator = rise.Add<Animator>().AddState(new("rise", 1.4f)
        {
            ShowAt = share =>
            {
                rise.Rect!.AnchoredPosition = new(0, 50 + 46 * Ease.QuadOut.At(share));
                group.Alpha = MathF.Min(1, (1 - share) * 3);
            },
        });
        rise.Add<EndAnimationHide>(end => end.animation = animator);
        return rise;
    }

    /// <summary>Builds the labels below the sign: the name first, then lock, investment, progress and timers.</summary>
    static void BuildLabels(GameplayPinReferencesComponent parts, SceneObject label)
    {
        var column = label.Column(null, 3, name: "words").PinAt(new(0.5f, 1), new(Width, 120));
        column.Rect!.Pivot = new(0.5f, 1);
        column.Get<ColumnLayout>()!.StretchesChildren = false;
        column.Get<ColumnLayout>()!.Alignment = new(0.5f, 1);
        (parts.contentLabelName, parts.labelName) = Tag(column, "name", null);
        (parts.contentBlockedLevel, parts.blockedLevelText) = Tag(column, "level", "lock");
        parts.contentBlocked = Tag(column, "closed", "lock").Tag;
        (parts.contentInvestmentText, parts.investmentText) = Tag(column, "investment", null);
        // number of items from this pin that are in the player's catalogue
        (parts.contentCountText, var count) = Tag(column, "count", "book");
        parts.countIcon = parts.contentCountText.GetInBranch<Image>(withInactive: true)!;
        parts.countText = count.Object.Add<UpdatableValue>(value => value.valueText = count);
        var fill = column.Bar(1, Theme.Green, Theme.GreenBelow, 9, isOnDarkBackground: true, width: 84);
        fill.Pivot = new(0, 0.5f);
        parts.barCount = fill.Object;
        parts.contentBarCount = fill.Object.Parent!;
        parts.startsInTimer = column.Timer(104, isOnDarkBackground: true);
        parts.endsInTimer = column.Timer(104, isOnDarkBackground: true);
        foreach (var one in (ReadOnlySpan<SceneObject>)[parts.contentBlockedLevel, parts.contentBlocked, parts.contentInvestmentText,
            parts.contentCountText, parts.contentBarCount, parts.startsInTimer.Object, parts.endsInTimer.Object])
            one.SetActive(false);
    }

    static (SceneObject Tag, Text Text) Tag(SceneObject column, string name, string? icon)
    {
        var tag = column.Row(null, 4, new Insets(10, 2), name).SetSize(height: TagHeight);
        tag.Get<RowLayout>()!.Alignment = new(0.5f);
        tag.AddBackground(Theme.Pill);
        if (icon is not null)
            tag.Icon(icon, 16);
        return (tag, tag.Text("", Theme.TextOnGlass with { Size = 15 }));
    }

    /// <summary>Builds the picture of the place, which looks like a postcard above its house.</summary>
    static void BuildPicture(GameplayPinReferencesComponent parts, SceneObject label)
    {
        var card = label.Child("postcard").PinAt(new(0.5f, 0), picture + new Vector2(16));
        card.LocalAngles = new(0, 0, 2.5f);
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        parts.cityImage = card.Picture(null, picture);
        parts.cityImage.Object.PinAt(new(0.5f), picture);
        parts.cityImage.Style = PictureStyle.Stretch;
        card.SetActive(false);
    }

    public static void AddRarity(CollectionGameplayPin pin, SceneObject body, SceneObject frame)
    {
        var board = Labels.AddLabel(GameplayPinFactory.GetBoard(body), frame, 0.5f, 1.6f);
        pin.pinReferences.disableOnSelect = [.. pin.pinReferences.disableOnSelect, board];
        var badge = board.Child("rarity").PinAt(new(0.5f), new(IconSize), new(42, -34));
        pin.rarityBgImage = badge.Add<BoxGraphic>(static shape => shape.Style = rarityStyles[0]);
        pin.rarityIconImage = badge.Icon("star_white");
        pin.rarityIconImage.Object.PinAt(new(0.5f), new(18));
        pin.raritiesBgImages = rarityStyles;
    }
}
