namespace Tests.Game.Map;

public sealed class MapPositionToolTests : UiTest
{
    [Theory]
    [InlineData(MyCameraType.MAP, true, "x = 3.00, y = -4.00")]
    [InlineData(MyCameraType.CITY, true, "x = 0.00, y = 0.00")]
    [InlineData(MyCameraType.MAP, false, "x = 0.00, y = 0.00")]
    public void A_tap_on_the_map_moves_the_pin_and_tells_its_place(MyCameraType camera, bool hasGround, string expected)
    {
        new SceneObject("camera") { Position = new(3, 10, -4), LocalAngles = new(90, 0, 0) }.Add<VirtualCamera>();
        new SceneObject("ground").Add<BoxCollider>(ground => (ground.Size, ground.Enabled) = (new(100, 0, 100), hasGround));
        Containers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera = camera;
        var pin = new SceneObject("pin") { Position = new(0, 7, 0) };
        var tool = new SceneObject("tool").Add<GetMapPositionTool>(tool =>
        {
            (tool.pinTestPosition, tool.getMapPositionToolView) = (pin, new SceneObject("view"));
            tool.getMapPositionToolText = Box(Screen, "text", new(100, 20)).Add<Text>();
        });
        Step();
        World.Input.Add(new InputEvent(InputKind.PointerMove, World.Ui.ScreenSize / 2));
        Step();
        EventManager.Instance.DispatchEvent(new OnTap(false, default));
        Assert.Equal(expected, tool.getMapPositionToolText.Content);
        Assert.Equal(7, pin.Position.Y);
        tool.Enabled = false;
        Assert.False(pin.ActiveSelf);
    }
}
