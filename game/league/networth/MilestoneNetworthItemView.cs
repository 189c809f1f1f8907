namespace Vantor.NetworthViews;

/// <summary>A section of the net worth road: a piece of landscape, a sign with the level's net worth, and a mystery box.</summary>
public sealed class MilestoneNetworthItemView : FancyScrollRectCell<MilestoneNetworthData, ContextMilestonesNetworth>
{
    public const float Width = 904, Height = 108;

    const int SectionsPerPicture = 5, CollectedMilliseconds = 1000;

    /// <summary>Distance from the centre of the cell to the road's bend. The signs are on the inner side of the bend.</summary>
    const float BendOffset = 0.2f * Width, SignOffset = 40, BoxSize = 78, CollectWidth = 126;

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
        var home = parent.Child("bend");
        home.Rect!.SizeDelta = new(Width, Height);
        home.Add<TextureLayer>();
        return home.Add<MilestoneNetworthItemView>(view => view.BuildParts(home));
    });

    void BuildParts(SceneObject home)
    {
        // slightly larger than the cell, so that no gap is visible between two sections
        landscape = home.Picture(null, new Vector2(Width, Height + 2));
        landscape.Object.PinAt(new(0.5f), new(Width, Height + 2));
        fog = home.Child("mist").PinAt(new(0.5f), new(Width, Height + 2)).AddBackground(BoxStyle.Plain);
        van = home.Picture(Icons.Portrait("van_city"), 96).Object.PinAt(new(0.5f), new(96));
        pin = home.Child("pin").PinAt(new(0.5f), new(BoxSize));
        pin.AddBackground(Theme.Card with { Radius = 40, Edge = 4 });
        box = pin.Picture(null, BoxSize - 16);
        box.Object.PinAt(new(0.5f), new(BoxSize - 16), new(0, 3));
        check = pin.Icon("check_circle", 34).Object.PinAt(new(1, 0), new(34), new(4, -2));
        sign = home.Child("sign").PinAt(new(0.5f), new(246, 62));
        sign.AddBackground(Theme.Tip);
        tier = sign.Picture(null, 50);
        tier.Object.PinAt(new(0, 0.5f), new(50), new(6, 0));
        networthTierText = sign.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 9, Align = TextAlign.Left });
        networthTierText.Object.PinAt(new(0, 1), new(180, 24), new(62, -7));
        networthText = sign.Text("", Theme.TextOnGlass with { Size = 15, Align = TextAlign.Left });
        networthText.Object.PinAt(new(0, 0), new(180, 22), new(62, 7));
        collectButton = home.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => CollectReward().Forget(), CollectWidth, 50).Object
            .PinAt(new(0.5f), new(CollectWidth, 50));
    }

    public override void UpdateContent(MilestoneNetworthData itemData)
    {
        if (milestoneData is { } before)
            Context?.milestoneDictionary.Remove(before);
        milestoneData = itemData;
        if (Context is { } context)
            context.milestoneDictionary[itemData] = this;
        var (place, bend) = ((itemData.level - 1) / SectionsPerPicture, (itemData.level - 1) % SectionsPerPicture);
        var side = (itemData.level - 1) % 2 == 0 ? -1 : 1;
        landscape.Picture = Icons.Portrait($"road_{place + 1}-view");
        landscape.Style = landscapeParts[bend];
        // mirrors every second picture, so that the road continues
        landscape.Object.LocalScale = new(place % 2 == 0 ? 1 : -1, 1, 1);
        var isHere = itemData.level == Status.levelNetworth;
        van.SetActive(isHere);
        van.LocalScale = new(side, 1, 1);
        Move(van, side * BendOffset);
        // moves the box aside if the van is on the road, and places the button beside the box
        var boxPlace = isHere ? BendOffset + 92 : BendOffset;
        Move(pin, side * boxPlace);
        Move(sign, side * -SignOffset);
        Move(collectButton, side * (boxPlace + (BoxSize + CollectWidth) / 2 + Theme.SpacingXS));
        tier.Picture = Icons.Portrait(itemData.GetIconAddress());
        networthTierText.Content = StringTables.Get(Texts.NetworthLevels, $"networth_level{itemData.level}");
        networthText.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)} {HelperConvertAndFormat.FormatNumber(itemData.networth)}";
        var ahead = itemData.level - Status.highestLevelNetworth;
        fog.Object.SetActive(ahead > 0);
        if (ahead > 0)
            fog.Style = BoxStyle.Plain with { Fill = new(0.93f, 0.96f, 1, GetFogStrength(ahead + 1)), FillBelow = new(0.93f, 0.96f, 1, GetFogStrength(ahead)) };
        ShowBox(itemData);
    }

    static readonly PictureStyle[] landscapeParts = [.. Enumerable.Range(0, SectionsPerPicture).Select(static bend =>
        PictureStyle.Stretch with { Part = new Box2(new(0, (float)bend / SectionsPerPicture), new(1, (bend + 1f) / SectionsPerPicture)) })];

    static float GetFogStrength(int ahead) => Math.Clamp(0.12f * (ahead - 1), 0, 0.78f);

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
