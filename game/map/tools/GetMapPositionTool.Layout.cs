namespace Vantor;

public partial class GetMapPositionTool
{
    const float GroundSize = 1000;

    /// <summary>Builds the tool together with the map, for staff only. Its button switches it on and off.</summary>
    public static void Build(SceneObject country)
    {
        var canvas = Canvas.Create("map position", ScreenOrder.Popups, country).Object;
        var pin = MapCountry.Put(country, "skin_pin", Vector3.Zero, scale: 4).Object;
        // the ground that the player's taps hit
        pin.Add<BoxCollider>(static ground => ground.Size = new(GroundSize, 0, GroundSize));
        var view = canvas.Child("position").Pinned(new(0, 0.5f), new(190, 52), new(Theme.Space + 62, -62));
        view.Painted(Theme.Pill);
        var tool = canvas.Add<GetMapPositionTool>(tool =>
        {
            (tool.pinTestPosition, tool.getMapPositionToolView, tool.Enabled) = (pin, view, false);
            tool.Show(false);
            tool.getMapPositionToolText = view.Text("", Theme.OnGlass with { Align = TextAlign.Centre });
            tool.getMapPositionToolText.Object.Filling();
        });
        canvas.IconButton(Style.See, "map", () => tool.Enabled = !tool.Enabled, 52, "map position button").Object.Pinned(new(0, 0.5f), new(52), new(Theme.Space, -62));
    }
}
