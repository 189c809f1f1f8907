namespace Vantor.Assemble;

/// <summary>A speech bubble that says where the player finds frames or parts for a kind of vehicle.</summary>
public class AssembleInfoBalloon : Component
{
    public string addFrameTitle = "add_frame_where_to_find_title", addFrameDesc = "add_frame_where_to_find_desc";
    public Text? titleTxt;
    public Text descTxt = null!;

    public static AssembleInfoBalloon Build(SceneObject parent)
    {
        var home = parent.Child("where to find");
        home.Add<BoxGraphic>(static shape => shape.Style = Theme.Tip);
        return home.Add<AssembleInfoBalloon>(one => home.Column(column =>
        {
            one.titleTxt = column.Text("", Theme.TextOnGlass with { Size = 17, Wraps = true });
            one.descTxt = column.Text("", Theme.TextOnGlass with { Size = 14, Weight = FontWeight.Medium, Wraps = true });
        }, Theme.SpacingXS, new Insets(Theme.SpacingM, Theme.SpacingS)).FillParent());
    }

    public void FillInfo(FrameType frameType)
    {
        var name = HelperCore.GetLocalizedFrameType(frameType, false);
        titleTxt?.Content = TextFormat.Fill(StringTables.Get(Texts.Assemble, addFrameTitle), name);
        descTxt.Content = TextFormat.Fill(StringTables.Get(Texts.Assemble, addFrameDesc), name);
    }
}
