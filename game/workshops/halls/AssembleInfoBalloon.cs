namespace Vantor.Assemble;

/// <summary>A speech balloon that tells the player where to find frames or parts for a kind of vehicle.</summary>
public class AssembleInfoBalloon : Component
{
    /// <summary>The keys of the texts. They are about vehicle frames, unless the creator of the balloon changes them.</summary>
    public string addFrameTitle = "add_frame_where_to_find_title", addFrameDesc = "add_frame_where_to_find_desc";
    public Text? titleTxt;
    public Text descTxt = null!;

    public static AssembleInfoBalloon Build(SceneObject parent)
    {
        var root = parent.AddChild("where to find");
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);
        return root.Add<AssembleInfoBalloon>(balloon => root.AddColumn(column =>
        {
            balloon.titleTxt = column.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Wraps = true });
            balloon.descTxt = column.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Weight = FontWeight.Medium, Wraps = true });
        }, Theme.SpacingXS, new Insets(Theme.SpacingM, Theme.SpacingS)).FillParent());
    }

    public void FillInfo(FrameType frameType)
    {
        var vehicleType = HelperCore.GetLocalizedFrameType(frameType, firstLetterUppercase: false);
        titleTxt?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, addFrameTitle), vehicleType);
        descTxt.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, addFrameDesc), vehicleType);
    }
}
