namespace Tests.Game.Map;

public sealed class MapPositionToolTests : UiTest
{
    /// <summary>The coordinates stay 0 if the city is open instead of the map, or if there is no ground at the tapped position.</summary>
    [Theory]
    [InlineData(MyCameraType.MAP, true, "x = 3.00, y = -4.00")]
    [InlineData(MyCameraType.CITY, true, "x = 0.00, y = 0.00")]
    [InlineData(MyCameraType.MAP, false, "x = 0.00, y = 0.00")]
    public void Map_position_tool_shows_the_coordinates_of_a_tap_on_the_map(MyCameraType activeCamera, bool hasGround, string expectedText)
    {
        // the camera looks straight down at x = 3, z = -4
        new SceneObject("camera") { Position = new(3, 10, -4), LocalEulerAngles = new(90, 0, 0) }.Add<VirtualCamera>();
        GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera = activeCamera;
        GetMapPositionTool.Build(new("country"));
        var tool = World.Scenes.Find<GetMapPositionTool>()!;
        var button = World.Scenes.FindObject("map position button")!.Get<Button>()!;
        var marker = tool.pinTestPosition;
        Assert.False(marker.IsActiveSelf);

        // switches the tool on, and taps the middle of the screen
        button.Click();
        marker.Get<BoxCollider>()!.Enabled = hasGround;
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, World.Ui.ScreenSizeInPixels / 2));
        StepWorld();
        EventManager.Instance.DispatchEvent(new OnTap(isPointerOverUIObject: false, touchData: default));
        Assert.Equal(expectedText, tool.getMapPositionToolText.Content);
        Assert.Equal(0, marker.Position.Y);

        // switches the tool off
        button.Click();
        Assert.False(marker.IsActiveSelf);
    }
}
