namespace Vantor;

/// <summary>Builds the labels and icons of the pins on the map.</summary>
static class MapPinLabelBuilder
{
    const float LabelWidth = 270, TagHeight = 24, IconSize = 30;

    static readonly Vector2 cityPictureSize = new(240, 134);

    static readonly BoxStyle greenBadge = Theme.RoundSign with { FillColour = Theme.GreenBottom };

    /// <summary>All rarities, in the order of their colours in <see cref="rarityStyles"/>.</summary>
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];
    static readonly BoxStyle[] rarityStyles =
        [.. rarities.Select(static rarity => Theme.RoundSign with { FillColour = HelperConvertAndFormat.GetRarityColor(rarity) })];

    static MapSignLabels MapLabelContainer => GameData.MapPins.mapController!.mapLabels;

    /// <summary>Builds the icons on the sign, the texts below it, and the picture of the city above the house.</summary>
    /// <param name="signFace">The part of the sign that is hidden while the picture of the city is shown.</param>
    /// <param name="objectToScaleWith">The object whose scale determines the size of the icons and texts. It changes when the player zooms.</param>
    public static void BuildAllLabels(
        GameplayPinReferencesComponent references, SceneObject pinSign, SceneObject signFace, SceneObject objectToScaleWith, MapPinType type)
    {
        var iconLabel = AddLabelOnSign(signFace, objectToScaleWith);
        BuildIcons(references, iconLabel, type);

        // the texts begin at this point and continue downwards
        references.topOfLabelsPoint = new SceneObject("foot", pinSign) { LocalPosition = MapPinFactory.SignLabelOffsetFromPin };
        var textLabel = MapLabelContainer.AddLabel(references.topOfLabelsPoint, objectToScaleWith, minScale: 0.74f, maxScale: 1.08f, isName: true);
        BuildTextLabels(references, textLabel);

        // the picture always has its normal size, unlike the icons and texts
        var pictureLabel = MapLabelContainer.AddLabel(references.roofPoint, objectToScaleWith: references.roofPoint, minScale: 1, maxScale: 1);
        BuildCityPicture(references, pictureLabel);
    }

    /// <summary>Adds an area for icons to the centre of a pin's sign. It grows and shrinks with the sign.</summary>
    static SceneObject AddLabelOnSign(SceneObject signFace, SceneObject objectToScaleWith)
    {
        var signBoard = MapPinFactory.GetOrCreateSignBoard(signFace);
        return MapLabelContainer.AddLabel(signBoard, objectToScaleWith, minScale: 0.5f, maxScale: 1.6f);
    }

    /// <summary>Builds the icons around the centre of a pin's sign. Their positions are relative to this centre.</summary>
    static void BuildIcons(GameplayPinReferencesComponent references, SceneObject label, MapPinType type)
    {
        references.pinIcon = BuildPinIcon(label, type);

        // the number of a pin on the main trail
        references.trailCountGroup = AddBadge(label, "number", new(40, -34), Theme.OrangeSign);
        references.trailNumberText = references.trailCountGroup.AddEmptyText(Theme.CreateTextOnColour(17, Theme.OrangeEdge) with { Wraps = false });
        references.trailNumberText.FillParent(2);
        references.notCurrentPinColor = Colour.White;
        references.currentPinColor = Theme.SelectedColour;

        // marks a new pin
        references.newNotification = AddBadge(label, "new", new(42, 40), Theme.Badge);
        references.newNotification.AddText("!", Theme.TextOnGlass with { FontSize = 18 }).FillParent(2);

        // shown while the reward of the pin's scavenger hunt can be collected
        references.genericNotification = AddBadge(label, "reward", new(-42, 40), greenBadge);
        references.genericNotification.AddIcon("season").PinAt(Anchor.Centre, size: new(19));

        references.missionNotification = BuildMissionPortrait(label);

        // shown after this reward was collected
        references.completeCheck = AddBadge(label, "done", new(-42, -34), greenBadge);
        references.completeCheck.AddIcon("check").PinAt(Anchor.Centre, size: new(15));

        references.textUpgradeFeedback = BuildUpgradeArrow(label);
    }

    /// <summary>Builds the picture that shows what the map pin sells. Its position depends on the sign's model.</summary>
    static Image BuildPinIcon(SceneObject label, MapPinType type)
    {
        // relative to the centre of the sign
        Vector2 middle = new(0, -6), upperLeft = new(-40, 36), upperRight = new(40, 36);
        var (size, position) = type switch
        {
            MapPinType.CATEGORY => (50, middle),
            MapPinType.BIG_FIVE => (44, upperLeft),
            _ => (44, upperRight),
        };
        var icon = label.AddEmptyPicture(size);
        icon.PinAt(Anchor.Centre, size: new(size), offset: position);
        return icon;
    }

    /// <summary>Builds a small round background for an icon or a number. It is hidden at first.</summary>
    static SceneObject AddBadge(SceneObject label, string name, Vector2 position, BoxStyle style)
    {
        var badge = label.AddChild(name).PinAt(Anchor.Centre, size: new(IconSize), offset: position);
        badge.AddBackground(style);
        badge.SetActive(false);
        return badge;
    }

    /// <summary>Builds the portrait of the character who gave the current mission. It is hidden until the pin chooses the character.</summary>
    static UICharacter BuildMissionPortrait(SceneObject label)
    {
        var portrait = label.AddRoundPortrait(CharacterType.NONE, size: 44);
        portrait.onAwake = false;
        portrait.PinAt(Anchor.Centre, size: new(44), offset: new(0, 62));
        portrait.Object.SetActive(false);
        return portrait;
    }

    /// <summary>Builds the arrow that rises from a map pin's sign when the pin has been upgraded.</summary>
    static SceneObject BuildUpgradeArrow(SceneObject label)
    {
        var arrow = label.AddChild("rise").PinAt(Anchor.Centre, size: new(48));
        arrow.SetActive(false);
        arrow.Add<BoxGraphic>(static shape => shape.Style = greenBadge);
        arrow.AddIcon("arrow_up").PinAt(Anchor.Centre, size: new(26));

        var group = arrow.Add<CanvasGroup>();
        var animator = arrow.Add<Animator>().AddState(new("rise", 1.4f) { ShowAtProgress = ShowRise });
        arrow.Add<EndAnimationHide>(component => component.animation = animator);
        return arrow;

        void ShowRise(float progress)
        {
            const float startHeight = 50, riseHeight = 46;
            arrow.Rect!.AnchoredPosition = new(0, startHeight + riseHeight * Ease.QuadOut.GetProgress(progress));

            // fades the arrow out in the last third of the animation
            group.Alpha = MathF.Min(1, (1 - progress) * 3);
        }
    }

    /// <summary>Builds the labels below a map pin's sign. The name is at the top, followed by the lock, the investment, the progress and the timers.</summary>
    static void BuildTextLabels(GameplayPinReferencesComponent references, SceneObject label)
    {
        // the column begins at its upper edge and grows downwards
        var column = label.AddColumn(spacing: 3, name: "words").PinAt(Anchor.Top, size: new(LabelWidth, 120));
        column.Rect!.Pivot = new(0.5f, 1);
        column.AlignChildren(Anchor.Top);

        (references.contentLabelName, references.labelName) = AddTag(column, "name", icon: null);
        (references.contentBlockedLevel, references.blockedLevelText) = AddTag(column, "level", "lock");
        references.contentBlocked = AddTag(column, "closed", "lock").Tag;
        (references.contentInvestmentText, references.investmentText) = AddTag(column, "investment", icon: null);
        BuildProgressLabels(references, column);
        references.startsInTimer = column.AddTimer(width: 126, isOnDarkBackground: true);
        references.endsInTimer = column.AddTimer(width: 126, isOnDarkBackground: true);

        HideAllExceptName(references);
    }

    /// <summary>Hides the labels that a map pin only shows when it needs them. Its name is always visible.</summary>
    static void HideAllExceptName(GameplayPinReferencesComponent references)
    {
        SceneObject[] hiddenLabels =
        [
            references.contentBlockedLevel, references.contentBlocked, references.contentInvestmentText, references.contentCountText,
            references.contentBarCount, references.startsInTimer.Object, references.endsInTimer.Object,
        ];
        Array.ForEach(hiddenLabels, static hiddenLabel => hiddenLabel.SetActive(false));
    }

    /// <summary>Builds the number and the bar for the player's progress, for example how many of the possible items are in the player's catalogue.</summary>
    static void BuildProgressLabels(GameplayPinReferencesComponent references, SceneObject column)
    {
        // a label with an icon and a number
        var (numberLabel, number) = AddTag(column, "count", icon: "book");
        var icon = numberLabel.GetInBranch<Image>(withInactive: true)!;
        references.contentCountText = numberLabel;
        references.countIcon = icon;
        references.countText = number.Object.Add<UpdatableValue>(value => value.valueText = number);

        // a bar whose fill is scaled from its left end. It is empty until the pin shows its progress for the first time
        var barFill = column.AddProgressBar(fraction: 1, Theme.Green, Theme.GreenBottom, height: 9, isOnDarkBackground: true, width: 84);
        barFill.Pivot = new(0, 0.5f);
        barFill.Object.LocalScale = new(0, 1, 1);
        var wholeBar = barFill.Object.Parent!;
        references.contentBarCount = wholeBar;
        references.barCount = barFill.Object;
    }

    /// <summary>Adds a text on a dark background. If an icon is given, it stands before the text.</summary>
    static (SceneObject Tag, Text Text) AddTag(SceneObject column, string name, string? icon)
    {
        var tag = column.AddRow(spacing: 4, padding: new Insets(10, 2), name: name).SetSize(height: TagHeight);
        tag.CentreChildrenHorizontally();
        tag.AddBackground(Theme.Pill);

        if (icon is not null)
            tag.AddIcon(icon, 16);
        var text = tag.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        return (tag, text);
    }

    /// <summary>Builds a slightly tilted postcard with a picture of the city, for the place above the map pin's house. It points at the house, and is hidden at
    /// first.</summary>
    static void BuildCityPicture(GameplayPinReferencesComponent references, SceneObject label)
    {
        const float borderWidth = 8, tiltDegrees = 2.5f;
        var card = label.AddChild("postcard").PinAt(Anchor.Bottom, size: cityPictureSize + new Vector2(2 * borderWidth));
        card.LocalEulerAngles = new(0, 0, tiltDegrees);
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        references.cityCard = card.Add<CanvasGroup>(static group => group.Alpha = 0);

        // a square that stands on its corner, in the middle of the card's lower edge. The picture covers its upper half
        var pointer = card.AddChild("pointer");
        pointer.Rect!.PlaceAtAnchor(Anchor.Bottom, new(24));
        pointer.Rect.Pivot = Anchor.Centre;
        pointer.LocalEulerAngles = new(0, 0, 45);
        pointer.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Theme.Card.EdgeColour });

        references.cityImage = card.AddEmptyPicture(cityPictureSize);
        references.cityImage.PinAt(Anchor.Centre, size: cityPictureSize);
        references.cityImage.Style = PictureStyle.Stretch;
        card.SetActive(false);
    }

    /// <summary>Adds the badge with the rarity of a collection to the sign of its pin.</summary>
    public static void AddRarityBadge(CollectionGameplayPin pin, SceneObject signFace, SceneObject objectToScaleWith)
    {
        var label = AddLabelOnSign(signFace, objectToScaleWith);
        var lowerRightCorner = new Vector2(42, -34);
        var badge = label.AddChild("rarity").PinAt(Anchor.Centre, size: new(IconSize), offset: lowerRightCorner);
        pin.rarityBgImage = badge.Add<BoxGraphic>(static shape => shape.Style = rarityStyles[0]);
        pin.rarityIconImage = badge.AddIcon("star_white");
        pin.rarityIconImage.PinAt(Anchor.Centre, size: new(18));

        // the pin chooses the background for the rarity of its collection from these
        pin.raritiesBgImages = rarityStyles;
    }
}
