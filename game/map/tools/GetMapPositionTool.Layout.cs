namespace Vantor;

public partial class GetMapPositionTool
{
    const float GroundSize = 1000;

    /// <summary>Builds the tool together with the map, for staff only. Its button switches it on and off.</summary>
    public static void Build(SceneObject country)
    {
        var canvas = Canvas.Create("map position", CanvasSortOrder.Popups, country).Object;
        var pin = MapLandscapeBuilder.AddModel(country, "skin_pin", Vector3.Zero, scale: 4).Object;
        // the ground that the player's taps hit
        pin.Add<BoxCollider>(static ground => ground.Size = new(GroundSize, 0, GroundSize));
        var view = canvas.Child("position").PinAt(new(0, 0.5f), new(190, 52), new(Theme.SpacingS + 62, -62));
        view.AddBackground(Theme.Pill);
        var tool = canvas.Add<GetMapPositionTool>(tool =>
        {
            (tool.pinTestPosition, tool.getMapPositionToolView, tool.Enabled) = (pin, view, false);
            tool.Show(false);
            tool.getMapPositionToolText = view.Text("", Theme.TextOnGlass with { Align = TextAlign.Centre });
            tool.getMapPositionToolText.Object.FillParent();
        });
        canvas.IconButton(ButtonStyle.See, "map", () => tool.Enabled = !tool.Enabled, 52, "map position button").Object
            .PinAt(new(0, 0.5f), new(52), new(Theme.SpacingS, -62));
    }
}
