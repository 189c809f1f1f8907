namespace Vantor.UI;

/// <summary>Shows rewards of any type side by side, each as a picture with its amount.</summary>
public sealed class RewardRow : Component
{
    const float Size = 92, InfoSize = 40;

    readonly List<SceneObject> cells = [];

    /// <summary>True adds a button to each mystery box that shows what it can contain. Used for rewards that the player hasn't bought yet.</summary>
    public bool explainsBoxes;

    public static RewardRow Build(SceneObject parent)
    {
        var row = parent.Row(null, Theme.SpacingXS, name: "gifts").SetSize(height: Size + 10);
        row.Get<RowLayout>()!.StretchesChildren = false;
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<RewardRow>();
    }

    public void Fill(IEnumerable<RewardValueDataWithString> rewards)
    {
        cells.ForEach(static cell => cell.Destroy());
        cells.Clear();
        foreach (var reward in rewards)
            cells.Add(BuildCell(reward));
    }

    SceneObject BuildCell(RewardValueDataWithString reward)
    {
        var well = Object.Child("gift").SetSize(Size, Size + 10);
        well.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        well.Picture(RewardPictures.GetPicture(reward), 64).Object.PinAt(new(0.5f, 1), new(64), new(0, -5));
        well.Text(HelperConvertAndFormat.FormatNumber(reward.value), Theme.CardName with { Size = 17, Wraps = false }).Object
            .PinAt(new(0.5f, 0), new(Size - 10, 24), new(0, 6));
        if (explainsBoxes && reward.rewardType == EnumType.MYSTERY_BOX)
            well.IconButton(ButtonStyle.See, "info", () => Send(new TriggerMysteryBoxInfo(reward.rewardSubType!)), InfoSize, "what is in it").Object
                .PinAt(new(1, 1), new(InfoSize), new(8, 8));
        return well;
    }
}
