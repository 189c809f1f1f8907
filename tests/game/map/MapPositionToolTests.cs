namespace Tests.Game.Map;

public sealed class MapPositionToolTests : UiTest
{
    [Theory]
    [InlineData(MyCameraType.MAP, true, "x = 3.00, y = -4.00")]
    [InlineData(MyCameraType.CITY, true, "x = 0.00, y = 0.00")] // the city is open instead of the map
    [InlineData(MyCameraType.MAP, false, "x = 0.00, y = 0.00")] // there is no ground at the tapped position
    public void Map_position_tool_shows_the_coordinates_of_a_tap_on_the_map(MyCameraType activeCamera, bool hasGround, string expectedText)
    {
        // the camera looks straight down, so the point of the map at the middle of the screen has the same x and z as the camera
        new SceneObject("camera") { Position = new(3, 10, -4), LocalEulerAngles = new(90, 0, 0) }.Add<VirtualCamera>();
        GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera = activeCamera;

        // the marker at the last tapped position must be hidden until the tool is switched on
        GetMapPositionTool.Build(new("country"));
        var tool = World.Scenes.Find<GetMapPositionTool>()!;
        var marker = tool.pinTestPosition;
        Assert.False(marker.IsActiveSelf);
        var toolButton = World.Scenes.FindObject("map position button")!.Get<Button>()!;
        toolButton.Click();

        // the visible marker also has an invisible ground, which covers the whole map and receives the taps
        var ground = marker.Get<BoxCollider>()!;
        ground.Enabled = hasGround;
        StepWorld();

        TapMiddleOfMap();
        Assert.Equal(expectedText, tool.getMapPositionToolText.Content);
        Assert.Equal(0, marker.Position.Y);

        // switches the tool off
        toolButton.Click();
        Assert.False(marker.IsActiveSelf);
    }

    /// <summary>Moves the pointer to the middle of the screen, and sends the event of a tap there.</summary>
    void TapMiddleOfMap()
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, World.Ui.ScreenSizeInPixels / 2));
        StepWorld();
        EventManager.Instance.DispatchEvent(new OnTap(isPointerOverUIObject: false, touchData: default));
    }
}
