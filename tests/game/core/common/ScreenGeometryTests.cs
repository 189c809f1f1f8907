namespace Tests.Game.Core.Common;

public sealed class ScreenGeometryTests : UiTest
{
    /// <summary>A cube whose sides are 2 metres long.</summary>
    static readonly Box3 testBox = Box3.FromCentre(Vector3.Zero, new(2));

    /// <summary>Adds a camera that looks at the origin from a distance of 20 metres.</summary>
    public ScreenGeometryTests()
    {
        new SceneObject("eye") { Position = new(0, 0, 20), Rotation = Maths.DirectionToRotation(-Vector3.UnitZ) }.Add<VirtualCamera>();
        StepWorld();
    }

    /// <param name="x">How far the box lies to the right of the middle of the view, in metres.</param>
    /// <param name="z">How far the box lies towards the camera, in metres. The camera is at 20, so a box at 60 is behind it.</param>
    /// <param name="touchesEdge">Whether the right edge of the screen cuts off a part of the box.</param>
    [Theory]
    [InlineData(0, 0, false, false)]
    [InlineData(10.6f, 0, false, true)]
    [InlineData(30, 0, true, false)]
    [InlineData(0, 60, true, false)]
    public void Screen_rectangle_of_a_box_covers_only_its_visible_part(float x, float z, bool isOffScreen, bool touchesEdge)
    {
        var target = new SceneObject("thing") { Position = new(x, 0, z), LocalEulerAngles = new(0, 20, 0) };
        var visibleRect = TransformUtills.CalculateScreenRectFromBound(target, World.Cameras, testBox, out var outOfScreen);
        Assert.Equal(isOffScreen, outOfScreen);
        Assert.Equal(isOffScreen, visibleRect == default);
        if (isOffScreen)
            return;

        var screenSize = World.Ui.ScreenSizeInPixels;
        Assert.Equal(touchesEdge, visibleRect.Max.X == screenSize.X);

        // the box lies in the middle of the screen's height; its 2 metres are about 100 pixels at this distance
        Assert.Equal(screenSize.Y / 2, visibleRect.Centre.Y, 0.1);
        Assert.InRange(visibleRect.Height, 90, 130);
        AssertCanBeCombined(visibleRect);
    }

    /// <summary>Checks that a rectangle at the lower left corner of the screen is extended by this one, but not by an empty one.</summary>
    static void AssertCanBeCombined(Box2 rect)
    {
        var cornerRect = new Box2(new(0, 0), new(10, 10));
        var combined = cornerRect;
        TransformUtills.CalculateCombineRect(ref combined, default);
        Assert.Equal(cornerRect, combined);

        TransformUtills.CalculateCombineRect(ref combined, rect);
        Assert.Equal(new Box2(cornerRect.Min, rect.Max), combined);
    }

    [Fact]
    public void Interface_rectangles_are_converted_to_screen_coordinates_and_back()
    {
        const float Width = 200, OtherWidth = 50, Height = 100;
        var panel = AddBox(Screen, "panel", new(Width, Height)).Rect!;
        var other = AddBox(Screen, "other", new(OtherWidth, Height)).Rect!;

        // the second rectangle stands beside the first one, and touches it without overlapping
        var touchingDistance = Width / 2 + OtherWidth / 2;
        other.AnchoredPosition = new(touchingDistance, 0);
        Assert.False(panel.WorldSpaceOverlaps(other));

        // one unit nearer, they overlap
        other.AnchoredPosition = new(touchingDistance - 1, 0);
        Assert.True(panel.WorldSpaceOverlaps(other));

        // converts the first rectangle to screen coordinates and back
        var screenRect = TransformUtills.CalculateScreenRect(panel, camera: null, cutDecimals: false);
        Assert.Equal(panel.WorldBounds, screenRect);
        Assert.True(TransformUtills.ScreenRectToLocalRectInRectangle(panel, screenRect, camera: null, out var localRect));
        Assert.Equal(panel.LocalBounds, localRect);

        // the box around both rectangles is narrower than their two widths by the unit that overlaps
        var boxAroundBoth = TransformUtills.CalculateBounds([panel.Object, other.Object]);
        Assert.Equal(new Vector3(Width + OtherWidth - 1, Height, 0), boxAroundBoth.Size);

        // an object without a size must have a box at its position
        var emptyObject = new SceneObject("nothing") { Position = new(3, 4, 5) };
        Assert.Equal(emptyObject.Position, TransformUtills.CalculateBounds(emptyObject).Centre);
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

        // a thin ray must miss the coin, and a thick one must hit it
        Assert.Null(HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM));
        Assert.Same(coin, HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM, sphereRaycast: true));

        // some of many random rays near the pointer must hit the coin, but only if they look for items
        Assert.Contains(coin, HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.ITEM));
        Assert.Empty(HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.GROUND));
    }
}
