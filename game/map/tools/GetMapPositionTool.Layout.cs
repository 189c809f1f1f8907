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
        var marker = MapLandscapeBuilder.AddModel(map, "skin_pin", Vector3.Zero, scale: 4).Object;
        // adds an invisible ground plane, so that a tap anywhere on the map has a position
        marker.Add<BoxCollider>(static ground => ground.Size = new(GroundSize, 0, GroundSize));

        // the text with the coordinates is at the right of the button
        const float offsetY = -62, buttonSize = 52, textX = Theme.SpacingS + buttonSize + 10;
        var view = canvas.AddChild("position").PinAt(Anchor.Left, size: new(190, buttonSize), offset: new(textX, offsetY));
        view.AddBackground(Theme.Pill);
        var tool = canvas.Add<GetMapPositionTool>(tool =>
        {
            tool.pinTestPosition = marker;
            tool.getMapPositionToolView = view;
            tool.Enabled = false;
            tool.SetToolVisible(false);
            tool.getMapPositionToolText = view.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Centre });
            tool.getMapPositionToolText.FillParent();
        });

        canvas.AddIconButton(ButtonStyle.Navigation, "map", () => tool.Enabled = !tool.Enabled, buttonSize, "map position button")
            .PinAt(Anchor.Left, size: new(buttonSize), offset: new(Theme.SpacingS, offsetY));
    }
}
