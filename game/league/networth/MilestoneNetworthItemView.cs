namespace Vantor.NetworthViews;

/// <summary>A section of the net worth road, for one level: a piece of landscape, a sign with the required net worth, and a mystery box.</summary>
public sealed class MilestoneNetworthItemView : FancyScrollRectCell<MilestoneNetworthData, ContextMilestonesNetworth>
{
    public const float Width = 904, Height = 108;

    const int SectionsPerPicture = 5, CollectedMilliseconds = 1000;

    /// <summary>Horizontal distance from the centre of the section to the road's bend.</summary>
    const float BendOffset = 0.2f * Width;

    const float SignOffset = 40, BoxSize = 78, CollectWidth = 126;

    Image landscape = null!, box = null!, tier = null!;
    SceneObject sign = null!, pin = null!, van = null!, check = null!, collectButton = null!;
    Text networthTierText = null!, networthText = null!;
    BoxGraphic fog = null!;
    readonly SingleTaskRunner collecting = new();

    public MilestoneNetworthData? milestoneData { get; private set; }

    static PlayerStatusData Status => DataContainers.Get<RuntimePlayerStatusScriptable>().Data;

    static PlayerMilestonesNetworthData Milestones => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerMilestones;

    public static readonly PooledTemplate<FancyCell<MilestoneNetworthData, ContextMilestonesNetworth>> Cell = new("bend", static parent =>
    {
        var section = parent.Child("bend");
        section.Rect!.SizeDelta = new(Width, Height);
        section.Add<TextureLayer>();
        return section.Add<MilestoneNetworthItemView>(view => view.BuildParts(section));
    });

    void BuildParts(SceneObject section)
    {
        // the picture is slightly higher than the section, so that no gap is visible between two of them
        landscape = section.Picture(null, new Vector2(Width, Height + 2));
        landscape.Object.PinAt(new(0.5f), new(Width, Height + 2));
        fog = section.Child("mist").PinAt(new(0.5f), new(Width, Height + 2)).AddBackground(BoxStyle.Plain);
        van = section.Picture(Icons.Portrait("van_city"), 96).Object.PinAt(new(0.5f), new(96));
        pin = section.Child("pin").PinAt(new(0.5f), new(BoxSize));
        pin.AddBackground(Theme.Card with { Radius = 40, Edge = 4 });
        box = pin.Picture(null, BoxSize - 16);
        box.Object.PinAt(new(0.5f), new(BoxSize - 16), new(0, 3));
        check = pin.Icon("check_circle", 34).Object.PinAt(new(1, 0), new(34), new(4, -2));
        sign = section.Child("sign").PinAt(new(0.5f), new(246, 62));
        sign.AddBackground(Theme.Tip);
        tier = sign.Picture(null, 50);
        tier.Object.PinAt(new(0, 0.5f), new(50), new(6, 0));
        networthTierText = sign.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 9, Align = TextAlign.Left });
        networthTierText.Object.PinAt(new(0, 1), new(180, 24), new(62, -7));
        networthText = sign.Text("", Theme.TextOnGlass with { Size = 15, Align = TextAlign.Left });
        networthText.Object.PinAt(new(0, 0), new(180, 22), new(62, 7));
        collectButton = section.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => CollectReward().Forget(), CollectWidth, 50).Object
            .PinAt(new(0.5f), new(CollectWidth, 50));
    }

    public override void UpdateContent(MilestoneNetworthData itemData)
    {
        if (milestoneData is { } previousMilestone)
            Context?.milestoneDictionary.Remove(previousMilestone);
        milestoneData = itemData;
        if (Context is { } context)
            context.milestoneDictionary[itemData] = this;
        var (pictureIndex, bendIndex) = ((itemData.level - 1) / SectionsPerPicture, (itemData.level - 1) % SectionsPerPicture);
        var side = (itemData.level - 1) % 2 == 0 ? -1 : 1;
        landscape.Picture = Icons.Portrait($"road_{pictureIndex + 1}-view");
        landscape.Style = landscapeParts[bendIndex];
        // mirrors every second picture, so that the road continues
        landscape.Object.LocalScale = new(pictureIndex % 2 == 0 ? 1 : -1, 1, 1);
        var isPlayerLevel = itemData.level == Status.levelNetworth;
        van.SetActive(isPlayerLevel);
        van.LocalScale = new(side, 1, 1);
        Move(van, side * BendOffset);
        // moves the box farther out at the player's own level, because his van stands on the road there
        var boxOffset = isPlayerLevel ? BendOffset + 92 : BendOffset;
        Move(pin, side * boxOffset);
        Move(sign, side * -SignOffset);
        Move(collectButton, side * (boxOffset + (BoxSize + CollectWidth) / 2 + Theme.SpacingXS));
        tier.Picture = Icons.Portrait(itemData.GetIconAddress());
        networthTierText.Content = StringTables.Get(Texts.NetworthLevels, $"networth_level{itemData.level}");
        networthText.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)} {HelperConvertAndFormat.FormatNumber(itemData.networth)}";
        var levelsAhead = itemData.level - Status.highestLevelNetworth;
        fog.Object.SetActive(levelsAhead > 0);
        if (levelsAhead > 0)
            fog.Style = BoxStyle.Plain with
            {
                Fill = new(0.93f, 0.96f, 1, GetFogStrength(levelsAhead + 1)),
                FillBelow = new(0.93f, 0.96f, 1, GetFogStrength(levelsAhead)),
            };
        ShowBox(itemData);
    }

    static readonly PictureStyle[] landscapeParts = [.. Enumerable.Range(0, SectionsPerPicture).Select(static bendIndex =>
        PictureStyle.Stretch with { Part = new Box2(new(0, (float)bendIndex / SectionsPerPicture), new(1, (bendIndex + 1f) / SectionsPerPicture)) })];

    static float GetFogStrength(int levelsAhead) => Math.Clamp(0.12f * (levelsAhead - 1), 0, 0.78f);

    static void Move(SceneObject part, float x) => part.Rect!.AnchoredPosition = new(x, 0);

    void ShowBox(MilestoneNetworthData milestone)
    {
        var isCollected = Milestones.HasCollected(milestone.level);
        pin.SetActive(milestone.rewards is { Length: > 0 });
        box.Picture = NetworthLevelUpFX.GetBoxPicture(milestone);
        box.Tint = isCollected ? new(1, 1, 1, 0.45f) : Colour.White;
        check.SetActive(isCollected);
        collectButton.SetActive(CanCollectBox(milestone));
    }

    /// <summary>True if the player has reached the level, but hasn't collected its mystery box.</summary>
    public static bool CanCollectBox(MilestoneNetworthData milestone) =>
        !Milestones.HasCollected(milestone.level) && Status.highestLevelNetworth >= milestone.level && milestone.rewards is { Length: > 0 };

    Task CollectReward() => collecting.Run(async () =>
    {
        if (milestoneData is not { } milestone)
            return;
        if (await RankingRequests.PostCollectMilestone(milestone.level) is null)
            return;
        Send(new OnNetworthBoxCollected(milestone.level));
        HelperCore.TriggerAudio("networth_collect");
        if (milestoneData == milestone)
            collectButton.SetActive(false);
        await Wait.Milliseconds(CollectedMilliseconds);
        if (!IsDestroyed && milestoneData == milestone)
            ShowBox(milestone);
        Context?.Collected?.Invoke();
    });
}
