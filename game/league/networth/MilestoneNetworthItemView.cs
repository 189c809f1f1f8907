namespace Vantor.NetworthViews;

/// <summary>One level on the road of net worth levels: a piece of landscape, a sign with the required net worth, and a mystery box.</summary>
public sealed class MilestoneNetworthItemView : FancyScrollRectCell<MilestoneNetworthData, ContextMilestonesNetworth>
{
    public const float SectionWidth = 904, SectionHeight = 108;

    const int SectionsPerPicture = 5, CollectedPauseMilliseconds = 1000;

    /// <summary>Horizontal distance from the centre of the section to the road's bend.</summary>
    const float BendOffset = 0.2f * SectionWidth;

    /// <summary>How much further to the side the mystery box is at the player's own level, where the player's van stands at the bend.</summary>
    const float BoxOffsetBesideVan = 92;

    const float SignOffset = 40, BoxSize = 78, CollectButtonWidth = 126;

    Image landscape = null!, boxImage = null!, levelPicture = null!;
    SceneObject signPanel = null!, boxDisc = null!, vanObject = null!, collectedMark = null!, collectButton = null!;
    Text networthTierText = null!, networthText = null!;
    BoxGraphic fog = null!;
    readonly SingleTaskRunner collectRunner = new();

    /// <summary>For each part of a picture of the road, the style that shows only this part. The first part is at the bottom.</summary>
    static readonly PictureStyle[] landscapeStyles = [.. Enumerable.Range(0, SectionsPerPicture).Select(CreateLandscapeStyle)];

    static PictureStyle CreateLandscapeStyle(int partIndex)
    {
        var start = new Vector2(0, (float)partIndex / SectionsPerPicture);
        var end = new Vector2(1, (partIndex + 1f) / SectionsPerPicture);
        return PictureStyle.Stretch with { VisiblePart = new Box2(start, end) };
    }

    Text LevelNameText { get => networthTierText; set => networthTierText = value; }

    public MilestoneNetworthData? milestoneData { get; private set; }

    static PlayerMilestonesNetworthData PlayerMilestones => GameData.Player.playerMilestones;

    public static readonly PooledTemplate<ReusableCell<MilestoneNetworthData, ContextMilestonesNetworth>> CellTemplate = new("bend", static parent =>
    {
        var section = parent.AddChild("bend");
        section.Rect!.SizeDelta = new(SectionWidth, SectionHeight);
        section.Add<CachedUiLayer>();
        return section.Add<MilestoneNetworthItemView>(view => view.BuildSection(section));
    });

    void BuildSection(SceneObject section)
    {
        // the landscape is slightly higher than the section, so that no gap is visible between two sections
        var landscapeSize = new Vector2(SectionWidth, SectionHeight + 2);
        landscape = section.AddEmptyPicture(landscapeSize).PinAt(Anchor.Centre, landscapeSize);
        fog = section.AddChild("mist").PinAt(Anchor.Centre, landscapeSize).AddBackground(BoxStyle.Plain);

        // PlaceObjectsAtBend moves these objects from the centre to the side
        const float vanSize = 96;
        vanObject = section.AddPicture(Icons.GetModelPicture("van_city"), vanSize).Object.PinAt(Anchor.Centre, size: new(vanSize));
        BuildBox(section);
        BuildSign(section);
        BuildCollectButton(section);
    }

    void BuildCollectButton(SceneObject section)
    {
        const float height = 50;
        var text = new LocalizedText(TextTables.Common, "collect");
        collectButton = section.AddActionButton(ButtonStyle.Primary, text, () => CollectReward().Forget(), CollectButtonWidth, height).Object;
        collectButton.PinAt(Anchor.Centre, size: new(CollectButtonWidth, height));
    }

    /// <summary>Adds the mystery box on a white disc.</summary>
    void BuildBox(SceneObject section)
    {
        boxDisc = section.AddChild("pin").PinAt(Anchor.Centre, size: new(BoxSize));
        boxDisc.AddBackground(Theme.Card with { CornerRadius = 40, EdgeHeight = 4 });
        boxImage = boxDisc.AddEmptyPicture(BoxSize - 16);
        boxImage.PinAt(Anchor.Centre, size: new(BoxSize - 16), offset: new(0, 3));
        collectedMark = boxDisc.AddIcon("check_circle", 34).Object.PinAt(Anchor.BottomRight, size: new(34), offset: new(4, -2));
    }

    /// <summary>Adds the sign with the level's name and the required net worth.</summary>
    void BuildSign(SceneObject section)
    {
        signPanel = section.AddChild("sign").PinAt(Anchor.Centre, size: new(246, 62));
        signPanel.AddBackground(Theme.Tooltip);

        const float pictureSize = 50, pictureMargin = 6;
        levelPicture = signPanel.AddEmptyPicture(pictureSize);
        levelPicture.PinAt(Anchor.Left, size: new(pictureSize), offset: new(pictureMargin, 0));

        // both texts are at the right of the picture: the level's name above, and the net worth below
        const float textX = pictureSize + 2 * pictureMargin, textWidth = 180, distanceFromEdge = 7;
        LevelNameText = signPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Align = TextAlign.Left });
        LevelNameText.PinAt(Anchor.TopLeft, size: new(textWidth, 24), offset: new(textX, -distanceFromEdge));
        networthText = signPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Align = TextAlign.Left });
        networthText.PinAt(Anchor.BottomLeft, size: new(textWidth, 22), offset: new(textX, distanceFromEdge));
    }

    /// <summary>Shows another level, because the list uses this view again while the player scrolls.</summary>
    public override void UpdateContent(MilestoneNetworthData itemData)
    {
        RegisterAsViewOf(itemData);
        milestoneData = itemData;
        ShowLandscape(itemData.level);
        ShowFog(itemData.level);
        PlaceObjectsAtBend(itemData.level);
        FillSign(itemData);
        ShowBox(itemData);
    }

    void FillSign(MilestoneNetworthData milestone)
    {
        var networthIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH);
        levelPicture.Picture = Icons.GetModelPicture(milestone.GetIconAddress());
        LevelNameText.Content = StringTables.Get(TextTables.NetworthLevels, $"networth_level{milestone.level}");
        networthText.Content = $"{networthIcon} {HelperConvertAndFormat.FormatNumber(milestone.networth)}";
    }

    /// <summary>Stores in the list's shared data that this view now shows this level, and no longer the previous one.</summary>
    void RegisterAsViewOf(MilestoneNetworthData newMilestone)
    {
        if (Context is null)
            return;

        var previousMilestone = milestoneData;
        if (previousMilestone is not null)
            Context.milestoneDictionary.Remove(previousMilestone);
        Context.milestoneDictionary[newMilestone] = this;
    }

    /// <summary>Shows the level's part of the road. Each picture of the road is divided among five levels.</summary>
    void ShowLandscape(int level)
    {
        var pictureIndex = (level - 1) / SectionsPerPicture;
        var partIndex = (level - 1) % SectionsPerPicture;
        landscape.Picture = Icons.GetModelPicture($"road_{pictureIndex + 1}-view");
        landscape.Style = landscapeStyles[partIndex];

        // mirrors every second picture, so that the road continues
        landscape.Object.LocalScale = new(pictureIndex % 2 == 0 ? 1 : -1, 1, 1);
    }

    /// <summary>Covers the levels above the player's highest one with fog. It gets denser with the distance, also within one level.</summary>
    void ShowFog(int level)
    {
        var levelsAhead = level - GameData.PlayerStatus.highestLevelNetworth;
        fog.Object.SetActive(levelsAhead > 0);
        if (levelsAhead <= 0)
            return;

        // the upper edge has the same colour as the lower edge of the next level above it
        fog.Style = BoxStyle.Plain with
        {
            FillColour = new(0.93f, 0.96f, 1, GetFogStrength(levelsAhead + 1)),
            GradientBottomColour = new(0.93f, 0.96f, 1, GetFogStrength(levelsAhead)),
        };
    }

    static float GetFogStrength(int levelsAhead) => Math.Clamp(0.12f * (levelsAhead - 1), 0, 0.78f);

    /// <summary>Places the van, the mystery box and the sign. The road bends to the left and to the right by turns.</summary>
    void PlaceObjectsAtBend(int level)
    {
        // the road bends to the right (1) at even levels, and to the left (-1) at odd ones
        var side = level % 2 == 0 ? 1 : -1;

        // the van stands at the bend of the player's own level. At the left, its picture is mirrored
        var isPlayerLevel = level == GameData.PlayerStatus.levelNetworth;
        vanObject.SetActive(isPlayerLevel);
        vanObject.LocalScale = new(side, 1, 1);
        SetHorizontalPosition(vanObject, side * BendOffset);

        // the mystery box is also at the bend, but makes room for the van. The button is beside the box
        var boxOffset = isPlayerLevel ? BendOffset + BoxOffsetBesideVan : BendOffset;
        var buttonOffset = boxOffset + (BoxSize + CollectButtonWidth) / 2 + Theme.SpacingXS;
        SetHorizontalPosition(boxDisc, side * boxOffset);
        SetHorizontalPosition(collectButton, side * buttonOffset);

        // the sign is on the other side of the section
        SetHorizontalPosition(signPanel, -side * SignOffset);
    }

    static void SetHorizontalPosition(SceneObject part, float x) => part.Rect!.AnchoredPosition = new(x, 0);

    /// <summary>Shows the level's mystery box, if it has one. A collected box is pale and has a check mark.</summary>
    void ShowBox(MilestoneNetworthData milestone)
    {
        var hasBox = milestone.rewards is { Length: > 0 };
        var isCollected = PlayerMilestones.HasCollected(milestone.level);

        // the disc contains the box and the check mark, so it hides them, too
        boxDisc.SetActive(hasBox);
        boxImage.Picture = NetworthLevelUpFX.GetBoxPicture(milestone);
        boxImage.Tint = isCollected ? Colour.White.WithAlpha(0.45f) : Colour.White;
        collectedMark.SetActive(isCollected);
        collectButton.SetActive(CanCollectBox(milestone));
    }

    /// <summary>Returns true if the player has reached the level, but hasn't collected its mystery box.</summary>
    public static bool CanCollectBox(MilestoneNetworthData milestone)
    {
        var hasBox = milestone.rewards is { Length: > 0 };
        var isReached = GameData.PlayerStatus.highestLevelNetworth >= milestone.level;
        return hasBox && isReached && !PlayerMilestones.HasCollected(milestone.level);
    }

    Task CollectReward() => collectRunner.RunUnlessBusy(async () =>
    {
        // the list may let this view show another level while the request is running
        var milestone = milestoneData;
        if (milestone is null)
            return;

        var response = await RankingRequests.PostCollectMilestone(milestone.level);
        if (response is null)
            return;

        Send(new OnNetworthBoxCollected(milestone.level));
        HelperCore.TriggerAudio("networth_collect");
        if (milestoneData == milestone)
            collectButton.SetActive(false);
        await Wait.Milliseconds(CollectedPauseMilliseconds);

        if (!IsDestroyed && milestoneData == milestone)
            ShowBox(milestone);
        Context?.OnBoxCollected?.Invoke();
    });
}
