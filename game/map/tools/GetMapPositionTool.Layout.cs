namespace Vantor;

public partial class GetMapPositionTool
{
    const float GroundSize = 1000;

    /// <summary>
    /// Builds the tool that shows the map coordinates of a tap, with a button that switches the tool on and off. Only called if the player is a member of
    /// staff.
    /// </summary>
    public static void Build(SceneObject map)
    {
        var canvas = Canvas.Create("map position", CanvasSortOrder.Popups, map).Object;
        var marker = BuildMarker(map);

        // the button is at the left edge of the screen, and the coordinates are at the right of it
        const float offsetY = -62, buttonSize = 52, coordinatesX = Theme.SpacingS + buttonSize + 10;
        var coordinates = canvas.AddChild("position").PinAt(Anchor.Left, size: new(190, buttonSize), offset: new(coordinatesX, offsetY));
        coordinates.AddBackground(Theme.Pill);
        var tool = canvas.Add<GetMapPositionTool>(tool =>
        {
            tool.pinTestPosition = marker;
            tool.getMapPositionToolView = coordinates;

            // the tool is switched off and invisible until the button is pressed
            tool.Enabled = false;
            tool.SetToolVisible(false);
            tool.getMapPositionToolText = coordinates.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Centre });
            tool.getMapPositionToolText.FillParent();
        });

        canvas.AddIconButton(ButtonStyle.Navigation, "map", () => tool.Enabled = !tool.Enabled, buttonSize, "map position button")
            .PinAt(Anchor.Left, size: new(buttonSize), offset: new(Theme.SpacingS, offsetY));
    }

    /// <summary>Builds the marker that shows the position of the last tap.</summary>
    static SceneObject BuildMarker(SceneObject map)
    {
        var marker = MapLandscapeBuilder.AddModel(map, "skin_pin", Vector3.Zero, scale: 4).Object;

        // adds an invisible ground plane that covers the whole map, because the position of a tap is the point at which it hits an object
        marker.Add<BoxCollider>(static ground => ground.Size = new(GroundSize, 0, GroundSize));
        return marker;
    }
}
