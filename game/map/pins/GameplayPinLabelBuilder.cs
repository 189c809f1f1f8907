namespace Vantor;

/// <summary>Builds the labels and icons of the pins on the map.</summary>
static class GameplayPinLabelBuilder
{
    const float Width = 270, TagHeight = 24, IconSize = 30;

    static readonly Vector2 picture = new(236, 132);

    /// <summary>All rarities, in the order of their colours in <see cref="rarityStyles"/>.</summary>
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];
    static readonly BoxStyle[] rarityStyles = [.. rarities.Select(static rarity => Theme.Sign with { Fill = HelperConvertAndFormat.GetRarityColor(rarity) })];

    static MapLabels Labels => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.mapController!.mapLabels;

    public static void Build(GameplayPinReferencesComponent references, SceneObject body, SceneObject frame, MapPinType type)
    {
        var board = Labels.AddLabel(GameplayPinFactory.GetBoard(body), frame, 0.5f, 1.6f);
        BuildIcons(references, board, type);
        references.disableOnSelect = [.. references.disableOnSelect, board];
        references.labelPoint = new SceneObject("foot", body) { LocalPosition = GameplayPinFactory.SignLabelOffset };
        BuildLabels(references, Labels.AddLabel(references.labelPoint, frame, 0.74f, 1.08f));
        BuildPicture(references, Labels.AddLabel(references.roofPoint, references.roofPoint, 1, 1));
    }

    /// <summary>Builds the icons around the centre of a pin's sign.</summary>
    static void BuildIcons(GameplayPinReferencesComponent references, SceneObject label, MapPinType type)
    {
        var (size, position) = type switch
        {
            MapPinType.CATEGORY => (50, new Vector2(0, -6)),
            MapPinType.BIG_FIVE => (44, new Vector2(-40, 36)),
            _ => (44, new Vector2(40, 36)),
        };
        var icon = label.Picture(null, size);
        icon.Object.PinAt(new(0.5f), new(size), position);
        references.pinIcon = icon;
        references.trailCountGroup = AddBadge("number", new(40, -34), Theme.StopReached);
        references.trailNumberText = references.trailCountGroup.Text("", Theme.TextOnColour(17, Theme.OrangeEdge) with { Wraps = false });
        references.trailNumberText.Object.FillParent(2);
        references.notCurrentPinColor = Colour.White;
        references.currentPinColor = Theme.Selected;
        references.newNotification = AddBadge("new", new(42, 40), Theme.Badge);
        references.newNotification.Text("!", Theme.TextOnGlass with { Size = 18 }).Object.FillParent(2);
        references.genericNotification = AddBadge("reward", new(-42, 40), Theme.Sign with { Fill = Theme.GreenBelow });
        references.genericNotification.Icon("season").Object.PinAt(new(0.5f), new(19));
        references.missionNotification = label.Portrait(CharacterType.NONE, size: 44);
        references.missionNotification.onAwake = false;
        references.missionNotification.Object.PinAt(new(0.5f), new(44), new(0, 62));
        references.missionNotification.Object.SetActive(false);
        references.completeCheck = AddBadge("done", new(-42, -34), Theme.Sign with { Fill = Theme.GreenBelow });
        references.completeCheck.Icon("check").Object.PinAt(new(0.5f), new(15));
        references.textUpgradeFeedback = BuildUpgradeArrow(label);

        SceneObject AddBadge(string name, Vector2 position, BoxStyle style)
        {
            var badge = label.Child(name).PinAt(new(0.5f), new(IconSize), position);
            badge.AddBackground(style);
            badge.SetActive(false);
            return badge;
        }
    }

    /// <summary>Builds the arrow that rises from a pin's sign when the pin has been upgraded.</summary>
    static SceneObject BuildUpgradeArrow(SceneObject label)
    {
        var arrow = label.Child("rise").PinAt(new(0.5f), new(48), new(0, 60));
        arrow.SetActive(false);
        arrow.Add<BoxGraphic>(static shape => shape.Style = Theme.Sign with { Fill = Theme.GreenBelow });
        arrow.Icon("arrow_up").Object.PinAt(new(0.5f), new(26));
        var group = arrow.Add<CanvasGroup>();
        var animator = arrow.Add<Animator>().AddState(new("rise", 1.4f)
        {
            ShowAt = progress =>
            {
                arrow.Rect!.AnchoredPosition = new(0, 50 + 46 * Ease.QuadOut.At(progress));
                group.Alpha = MathF.Min(1, (1 - progress) * 3);
            },
        });
        arrow.Add<EndAnimationHide>(component => component.animation = animator);
        return arrow;
    }

    /// <summary>Builds the labels below a pin's sign. The name is at the top, followed by the lock, the investment, the progress and the timers.</summary>
    static void BuildLabels(GameplayPinReferencesComponent references, SceneObject label)
    {
        var column = label.Column(null, 3, name: "words").PinAt(new(0.5f, 1), new(Width, 120));
        column.Rect!.Pivot = new(0.5f, 1);
        column.Get<ColumnLayout>()!.StretchesChildren = false;
        column.Get<ColumnLayout>()!.Alignment = new(0.5f, 1);
        (references.contentLabelName, references.labelName) = Tag(column, "name", null);
        (references.contentBlockedLevel, references.blockedLevelText) = Tag(column, "level", "lock");
        references.contentBlocked = Tag(column, "closed", "lock").Tag;
        (references.contentInvestmentText, references.investmentText) = Tag(column, "investment", null);
        // shows how many of the pin's possible items are in the player's catalogue
        (references.contentCountText, var count) = Tag(column, "count", "book");
        references.countIcon = references.contentCountText.GetInBranch<Image>(withInactive: true)!;
        references.countText = count.Object.Add<UpdatableValue>(value => value.valueText = count);
        var fill = column.Bar(1, Theme.Green, Theme.GreenBelow, 9, isOnDarkBackground: true, width: 84);
        fill.Pivot = new(0, 0.5f);
        references.barCount = fill.Object;
        references.contentBarCount = fill.Object.Parent!;
        references.startsInTimer = column.Timer(104, isOnDarkBackground: true);
        references.endsInTimer = column.Timer(104, isOnDarkBackground: true);
        foreach (var element in (ReadOnlySpan<SceneObject>)[references.contentBlockedLevel, references.contentBlocked, references.contentInvestmentText,
            references.contentCountText, references.contentBarCount, references.startsInTimer.Object, references.endsInTimer.Object])
            element.SetActive(false);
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

    /// <summary>Builds the picture of the pin's place, which looks like a postcard above the house.</summary>
    static void BuildPicture(GameplayPinReferencesComponent references, SceneObject label)
    {
        var card = label.Child("postcard").PinAt(new(0.5f, 0), picture + new Vector2(16));
        card.LocalAngles = new(0, 0, 2.5f);
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        references.cityImage = card.Picture(null, picture);
        references.cityImage.Object.PinAt(new(0.5f), picture);
        references.cityImage.Style = PictureStyle.Stretch;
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
