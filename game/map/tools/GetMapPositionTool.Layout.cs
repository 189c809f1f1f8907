namespace Vantor;

public partial class GetMapPositionTool
{
    const float GroundSize = 1000, ButtonSize = 52;

    /// <summary>Vertical position of the tool's button and of the coordinates, measured from the middle of the screen.</summary>
    const float OffsetY = -62;

    /// <summary>
    /// Builds the tool that shows the map coordinates of a tap, with a button that switches the tool on and off. Only called if the player is a member of
    /// staff.
    /// </summary>
    public static void Build(SceneObject map)
    {
        var canvas = Canvas.Create("map position", CanvasSortOrder.Popups, map).Object;
        var marker = BuildMarker(map);
        var coordinates = BuildCoordinatesArea(canvas);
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

        canvas.AddIconButton(ButtonStyle.Navigation, "map", () => tool.Enabled = !tool.Enabled, ButtonSize, "map position button")
            .PinAt(Anchor.Left, size: new(ButtonSize), offset: new(Theme.SpacingS, OffsetY));
    }

    /// <summary>Builds the background of the coordinates, at the right of the tool's button.</summary>
    static SceneObject BuildCoordinatesArea(SceneObject canvas)
    {
        const float distanceFromLeftEdge = Theme.SpacingS + ButtonSize + 10;
        var area = canvas.AddChild("position").PinAt(Anchor.Left, size: new(190, ButtonSize), offset: new(distanceFromLeftEdge, OffsetY));
        area.AddBackground(Theme.Pill);
        return area;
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
