namespace Vantor.NetworthViews;

/// <summary>One level on the road of net worth levels: a piece of landscape, a sign with the required net worth, and a mystery box.</summary>
public sealed class MilestoneNetworthItemView : FancyScrollRectCell<MilestoneNetworthData, ContextMilestonesNetworth>
{
    public const float SectionWidth = 904, SectionHeight = 108;

    const int SectionsPerPicture = 5, CollectedPauseMilliseconds = 1000;

    /// <summary>Horizontal distance from the centre of the section to the road's bend.</summary>
    const float BendOffset = 0.2f * SectionWidth;

    const float SignOffset = 40, BoxSize = 78, CollectButtonWidth = 126;

    Image landscape = null!, boxImage = null!, tierIcon = null!;
    SceneObject signPanel = null!, boxDisc = null!, vanObject = null!, collectedMark = null!, collectButton = null!;
    Text networthTierText = null!, networthText = null!;
    BoxGraphic fog = null!;
    readonly SingleTaskRunner collectRunner = new();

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
        // the picture is slightly higher than the section, so that no gap is visible between two sections
        landscape = section.AddEmptyPicture(new Vector2(SectionWidth, SectionHeight + 2));
        landscape.PinAt(Anchor.Centre, size: new(SectionWidth, SectionHeight + 2));
        fog = section.AddChild("mist").PinAt(Anchor.Centre, size: new(SectionWidth, SectionHeight + 2)).AddBackground(BoxStyle.Plain);
        vanObject = section.AddPicture(Icons.GetPortrait("van_city"), 96).Object.PinAt(Anchor.Centre, size: new(96));
        boxDisc = section.AddChild("pin").PinAt(Anchor.Centre, size: new(BoxSize));
        boxDisc.AddBackground(Theme.Card with { CornerRadius = 40, EdgeHeight = 4 });
        boxImage = boxDisc.AddEmptyPicture(BoxSize - 16);
        boxImage.PinAt(Anchor.Centre, size: new(BoxSize - 16), offset: new(0, 3));
        collectedMark = boxDisc.AddIcon("check_circle", 34).Object.PinAt(Anchor.BottomRight, size: new(34), offset: new(4, -2));
        signPanel = section.AddChild("sign").PinAt(Anchor.Centre, size: new(246, 62));
        signPanel.AddBackground(Theme.Tooltip);
        tierIcon = signPanel.AddEmptyPicture(50);
        tierIcon.PinAt(Anchor.Left, size: new(50), offset: new(6, 0));
        networthTierText = signPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Align = TextAlign.Left });
        networthTierText.PinAt(Anchor.TopLeft, size: new(180, 24), offset: new(62, -7));
        networthText = signPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Align = TextAlign.Left });
        networthText.PinAt(Anchor.BottomLeft, size: new(180, 22), offset: new(62, 7));
        collectButton = section.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => CollectReward().Forget(), CollectButtonWidth, 50).Object
            .PinAt(Anchor.Centre, size: new(CollectButtonWidth, 50));
    }

    public override void UpdateContent(MilestoneNetworthData itemData)
    {
        if (milestoneData is { } previousMilestone)
            Context?.milestoneDictionary.Remove(previousMilestone);
        milestoneData = itemData;
        if (Context is { } context)
            context.milestoneDictionary[itemData] = this;
        var pictureIndex = (itemData.level - 1) / SectionsPerPicture;
        var bendIndex = (itemData.level - 1) % SectionsPerPicture;
        var side = (itemData.level - 1) % 2 == 0 ? -1 : 1;
        landscape.Picture = Icons.GetPortrait($"road_{pictureIndex + 1}-view");
        landscape.Style = landscapeStyles[bendIndex];

        // mirrors every second picture, so that the road continues
        landscape.Object.LocalScale = new(pictureIndex % 2 == 0 ? 1 : -1, 1, 1);
        var isPlayerLevel = itemData.level == GameData.PlayerStatus.levelNetworth;
        vanObject.SetActive(isPlayerLevel);
        vanObject.LocalScale = new(side, 1, 1);
        SetHorizontalPosition(vanObject, side * BendOffset);

        // moves the mystery box farther to the side at the player's own level, because the player's van stands on the road there
        var boxOffset = isPlayerLevel ? BendOffset + 92 : BendOffset;
        SetHorizontalPosition(boxDisc, side * boxOffset);
        SetHorizontalPosition(signPanel, side * -SignOffset);
        SetHorizontalPosition(collectButton, side * (boxOffset + (BoxSize + CollectButtonWidth) / 2 + Theme.SpacingXS));
        tierIcon.Picture = Icons.GetPortrait(itemData.GetIconAddress());
        networthTierText.Content = StringTables.Get(TextTables.NetworthLevels, $"networth_level{itemData.level}");
        networthText.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)} {HelperConvertAndFormat.FormatNumber(itemData.networth)}";
        var levelsAhead = itemData.level - GameData.PlayerStatus.highestLevelNetworth;
        fog.Object.SetActive(levelsAhead > 0);
        if (levelsAhead > 0)
            fog.Style = BoxStyle.Plain with
            {
                FillColour = new(0.93f, 0.96f, 1, GetFogStrength(levelsAhead + 1)),
                GradientBottomColour = new(0.93f, 0.96f, 1, GetFogStrength(levelsAhead)),
            };
        ShowBox(itemData);
    }

    static readonly PictureStyle[] landscapeStyles = [.. Enumerable.Range(0, SectionsPerPicture).Select(static bendIndex =>
        PictureStyle.Stretch with { VisiblePart = new Box2(new(0, (float)bendIndex / SectionsPerPicture), new(1, (bendIndex + 1f) / SectionsPerPicture)) })];

    static float GetFogStrength(int levelsAhead) => Math.Clamp(0.12f * (levelsAhead - 1), 0, 0.78f);

    static void SetHorizontalPosition(SceneObject part, float x) => part.Rect!.AnchoredPosition = new(x, 0);

    void ShowBox(MilestoneNetworthData milestone)
    {
        var isCollected = PlayerMilestones.HasCollected(milestone.level);
        boxDisc.SetActive(milestone.rewards is { Length: > 0 });
        boxImage.Picture = NetworthLevelUpFX.GetBoxPicture(milestone);
        boxImage.Tint = isCollected ? new(1, 1, 1, 0.45f) : Colour.White;
        collectedMark.SetActive(isCollected);
        collectButton.SetActive(CanCollectBox(milestone));
    }

    /// <summary>True if the player has reached the level, but hasn't collected its mystery box.</summary>
    public static bool CanCollectBox(MilestoneNetworthData milestone) =>
        !PlayerMilestones.HasCollected(milestone.level)
        && GameData.PlayerStatus.highestLevelNetworth >= milestone.level && milestone.rewards is { Length: > 0 };

    Task CollectReward() => collectRunner.RunUnlessBusy(async () =>
    {
        if (milestoneData is not { } milestone)
            return;
        if (await RankingRequests.PostCollectMilestone(milestone.level) is null)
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
