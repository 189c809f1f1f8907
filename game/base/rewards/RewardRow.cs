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
        grid.Get<GridLayout>()!.Alignment = Anchor.Centre;

        // keeps the space for one row while there are no rewards
        grid.Add<LayoutElement>(static element => element.MinHeight = CellHeight);
        return grid.Add<RewardRow>();
    }

    public void ShowRewards(IEnumerable<RewardValueDataWithString> rewards)
    {
        foreach (var cell in cells)
            cell.Destroy();
        cells.Clear();

        foreach (var reward in rewards)
            cells.Add(BuildCell(reward));
    }

    /// <summary>Adds a cell with the picture of a reward, and its amount below the picture.</summary>
    SceneObject BuildCell(RewardValueDataWithString reward)
    {
        var cell = Object.AddChild("gift");
        cell.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);

        const float pictureSize = 64;
        var picture = cell.AddPicture(RewardPictures.GetPicture(reward), pictureSize);
        picture.PinAt(Anchor.Top, size: new(pictureSize), offset: new(0, -5));

        var amount = cell.AddText(HelperConvertAndFormat.FormatNumber(reward.value), Theme.CardName with { FontSize = 17, Wraps = false });
        amount.PinAt(Anchor.Bottom, size: new(CellWidth - 10, 24), offset: new(0, 6));

        if (hasMysteryBoxInfoButtons && reward.rewardType == EnumType.MYSTERY_BOX)
            AddInfoButton(cell, mysteryBoxId: reward.rewardSubType!);
        return cell;
    }

    static void AddInfoButton(SceneObject cell, string mysteryBoxId)
    {
        var button = cell.AddIconButton(ButtonStyle.Navigation, "info", () => Send(new TriggerMysteryBoxInfo(mysteryBoxId)), InfoButtonSize, "what is in it");
        button.PinAt(Anchor.TopRight, size: new(InfoButtonSize), offset: new(8, 8));
    }
}
