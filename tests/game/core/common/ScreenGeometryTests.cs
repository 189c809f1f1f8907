namespace Tests.Game.Core.Common;

public sealed class ScreenGeometryTests : UiTest
{
    static readonly Box3 testBox = Box3.FromCentre(Vector3.Zero, new(2));

    /// <summary>Adds a camera that looks at the origin from a distance of 20 metres.</summary>
    public ScreenGeometryTests()
    {
        new SceneObject("eye") { Position = new(0, 0, 20), Rotation = Maths.DirectionToRotation(-Vector3.UnitZ) }.Add<VirtualCamera>();
        StepWorld();
    }

    /// <param name="x">How many metres the box lies beside the middle of the view.</param>
    /// <param name="z">How many metres the box lies in front of the middle. At 60, it is behind the camera.</param>
    /// <param name="touchesEdge">Whether the right edge of the screen cuts off the box.</param>
    [Theory]
    [InlineData(0, 0, false, false)]
    [InlineData(10.6f, 0, false, true)]
    [InlineData(30, 0, true, false)]
    [InlineData(0, 60, true, false)]
    public void Screen_rectangle_of_a_box_covers_only_its_visible_part(float x, float z, bool isOffScreen, bool touchesEdge)
    {
        var target = new SceneObject("thing") { Position = new(x, 0, z), LocalEulerAngles = new(0, 20, 0) };
        var rect = TransformUtills.CalculateScreenRectFromBound(target, World.Cameras, testBox, out var outOfScreen);
        Assert.Equal(isOffScreen, outOfScreen);
        Assert.Equal(isOffScreen, rect == default);
        if (isOffScreen)
            return;

        // the box is two metres high, which is about 100 pixels at this distance
        Assert.Equal(touchesEdge, rect.Max.X == World.Ui.ScreenSizeInPixels.X);
        Assert.InRange(rect.Height, 90, 130);
        Assert.Equal(World.Ui.ScreenSizeInPixels.Y / 2, rect.Centre.Y, 0.1);

        // an empty rectangle must not change a combined one, but the box's rectangle must extend it
        var combined = new Box2(new(0, 0), new(10, 10));
        TransformUtills.CalculateCombineRect(ref combined, default);
        Assert.Equal(new Box2(new(0, 0), new(10, 10)), combined);
        TransformUtills.CalculateCombineRect(ref combined, rect);
        Assert.Equal(new Box2(new(0, 0), rect.Max), combined);
    }

    [Fact]
    public void Interface_rectangles_are_converted_to_screen_coordinates_and_back()
    {
        var panel = AddBox(Screen, "panel", new(200, 100)).Rect!;
        var beside = AddBox(Screen, "beside", new(50, 100)).Rect!;

        // the two rectangles touch at a distance of 125 units, which is half of both widths, and overlap at a smaller one
        beside.AnchoredPosition = new(125, 0);
        Assert.False(panel.WorldSpaceOverlaps(beside));
        beside.AnchoredPosition = new(124, 0);
        Assert.True(panel.WorldSpaceOverlaps(beside));

        var screenRect = TransformUtills.CalculateScreenRect(panel, camera: null, cutDecimals: false);
        Assert.Equal(panel.WorldBounds, screenRect);
        Assert.True(TransformUtills.ScreenRectToLocalRectInRectangle(panel, screenRect, camera: null, out var localRect));
        Assert.Equal(panel.LocalBounds, localRect);

        // both rectangles together are 200 + 50 - 1 units wide
        Assert.Equal(new(249, 100, 0), TransformUtills.CalculateBounds([panel.Object, beside.Object]).Size);
        Assert.Equal(new Vector3(3, 4, 5), TransformUtills.CalculateBounds(new SceneObject("nothing") { Position = new(3, 4, 5) }).Centre);
    }

    [Fact]
    public void Sphere_raycast_finds_small_objects_near_the_pointer()
    {
        var coin = new SceneObject("coin") { Layer = (int)LayerType.ITEM };
        coin.Add<BoxCollider>(static box => box.Size = new(0.6f));

        // moves the pointer to a place that is 2 centimetres beside the coin
        var pixel = World.Cameras.WorldToScreen(new Vector3(0.32f, 0, 0));
        World.Input.AddEvent(new(global::Engine.Platform.InputKind.PointerMove, new(pixel.X, pixel.Y)));
        StepWorld();

        Assert.Null(HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM));
        Assert.Same(coin, HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM, sphereRaycast: true));
        Assert.Contains(coin, HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.ITEM));
        Assert.Empty(HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.GROUND));
    }
}
