namespace Vantor.Assemble;

/// <summary>A speech bubble that tells the player where to find the frames or parts of a kind of vehicle.</summary>
public class AssembleInfoBalloon : Component
{
    public string addFrameTitle = "add_frame_where_to_find_title", addFrameDesc = "add_frame_where_to_find_desc";
    public Text? titleTxt;
    public Text descTxt = null!;

    public static AssembleInfoBalloon Build(SceneObject parent)
    {
        var root = parent.Child("where to find");
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Tip);
        return root.Add<AssembleInfoBalloon>(balloon => root.Column(column =>
        {
            balloon.titleTxt = column.Text("", Theme.TextOnGlass with { Size = 17, Wraps = true });
            balloon.descTxt = column.Text("", Theme.TextOnGlass with { Size = 14, Weight = FontWeight.Medium, Wraps = true });
        }, Theme.SpacingXS, new Insets(Theme.SpacingM, Theme.SpacingS)).FillParent());
    }

    public void FillInfo(FrameType frameType)
    {
        var name = HelperCore.GetLocalizedFrameType(frameType, false);
        titleTxt?.Content = TextFormat.Fill(StringTables.Get(Texts.Assemble, addFrameTitle), name);
        descTxt.Content = TextFormat.Fill(StringTables.Get(Texts.Assemble, addFrameDesc), name);
    }
}
