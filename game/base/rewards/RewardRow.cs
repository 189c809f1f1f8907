namespace Vantor.UI;

/// <summary>Shows rewards of any type side by side, each as a picture with its amount. Rewards that don't fit into a row continue below it.</summary>
public sealed class RewardRow : Component
{
    const float CellWidth = 92, CellHeight = 102, InfoButtonSize = 40;

    readonly List<SceneObject> cells = [];

    /// <summary>
    /// True adds a button to each mystery box. The button shows what the box can contain. Used for rewards that the player hasn't bought yet.
    /// </summary>
    public bool hasMysteryBoxInfoButtons;

    public static RewardRow Build(SceneObject parent)
    {
        var grid = parent.AddGrid(new(CellWidth, CellHeight), spacing: Theme.SpacingXS, name: "gifts");
        grid.Get<GridLayout>()!.Alignment = new(0.5f);

        // keeps the space for one row while there are no rewards
        grid.Add<LayoutElement>(static element => element.MinHeight = CellHeight);
        return grid.Add<RewardRow>();
    }

    public void ShowRewards(IEnumerable<RewardValueDataWithString> rewards)
    {
        cells.ForEach(static cell => cell.Destroy());
        cells.Clear();
        foreach (var reward in rewards)
            cells.Add(BuildCell(reward));
    }

    SceneObject BuildCell(RewardValueDataWithString reward)
    {
        var well = Object.AddChild("gift");
        well.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        well.AddPicture(RewardPictures.GetPicture(reward), 64).PinAt(Anchor.Top, size: new(64), offset: new(0, -5));
        well.AddText(HelperConvertAndFormat.FormatNumber(reward.value), Theme.CardName with { FontSize = 17, Wraps = false })
            .PinAt(Anchor.Bottom, size: new(CellWidth - 10, 24), offset: new(0, 6));
        if (hasMysteryBoxInfoButtons && reward.rewardType == EnumType.MYSTERY_BOX)
            well.AddIconButton(ButtonStyle.Navigation, "info",
                () => Send(new TriggerMysteryBoxInfo(reward.rewardSubType!)), InfoButtonSize, "what is in it")
                .PinAt(Anchor.TopRight, size: new(InfoButtonSize), offset: new(8, 8));
        return well;
    }
}
