namespace Tests.Game.Core.Common;

public sealed class ScreenGeometryTests : UiTest
{
    /// <summary>Adds a camera that looks at the origin from a distance of 20 metres.</summary>
    public ScreenGeometryTests()
    {
        new SceneObject("eye") { Position = new(0, 0, 20), Rotation = Maths.DirectionToRotation(-Vector3.UnitZ) }.Add<VirtualCamera>();
        StepWorld();
    }

    [Theory]
    [InlineData(0, 0, true, false)] // in the middle of the screen
    [InlineData(10.6f, 0, true, true)] // at the right edge of the screen, which cuts off a part of the cube
    [InlineData(30, 0, false, false)] // beyond the right edge
    [InlineData(0, 60, false, false)] // behind the camera
    public void Screen_rectangle_of_a_cube_covers_only_its_visible_part(float x, float z, bool isVisible, bool isCutOff)
    {
        const float CubeSize = 2;
        var cube = new SceneObject("cube") { Position = new(x, 0, z), LocalEulerAngles = new(0, 20, 0) };
        var bounds = Box3.FromCentre(Vector3.Zero, new(CubeSize));
        var visibleRect = TransformUtills.CalculateScreenRectFromBound(cube, World.Cameras, bounds, out var isOffScreen);
        Assert.Equal(!isVisible, isOffScreen);
        Assert.Equal(!isVisible, visibleRect == default);
        if (isVisible)
            AssertRectCoversCube(visibleRect, isCutOff);
    }

    /// <summary>Checks the rectangle of a cube at half the height of the screen.</summary>
    /// <param name="isCutOff">True if the right edge of the screen cuts off a part of the cube.</param>
    void AssertRectCoversCube(Box2 rect, bool isCutOff)
    {
        var screenSize = World.Ui.ScreenSizeInPixels;
        Assert.Equal(isCutOff, rect.Max.X == screenSize.X);
        Assert.Equal(screenSize.Y / 2, rect.Centre.Y, 0.1);

        // from this distance, the cube appears about 100 pixels high
        Assert.InRange(rect.Height, 90, 130);
        AssertCanBeCombinedWithLowerLeftRect(rect);
    }

    /// <summary>Combines a rectangle with a small one in the lower left corner of the screen. The result must reach from this corner to the rectangle's upper
    /// right corner.</summary>
    static void AssertCanBeCombinedWithLowerLeftRect(Box2 rect)
    {
        var lowerLeftRect = new Box2(new(0, 0), new(10, 10));
        var combinedRect = lowerLeftRect;

        // an empty rectangle must change nothing
        TransformUtills.CalculateCombineRect(ref combinedRect, default);
        Assert.Equal(lowerLeftRect, combinedRect);

        TransformUtills.CalculateCombineRect(ref combinedRect, rect);
        Assert.Equal(new Box2(lowerLeftRect.Min, rect.Max), combinedRect);
    }

    [Fact]
    public void Interface_rectangles_are_converted_checked_for_overlaps_and_enclosed_by_boxes()
    {
        // a rectangle must be the same after a conversion to screen coordinates and back
        var panel = AddBox(Screen, "panel", new(200, 100)).Rect!;
        var screenRect = TransformUtills.CalculateScreenRect(panel, camera: null, cutDecimals: false);
        Assert.Equal(panel.WorldBounds, screenRect);

        Assert.True(TransformUtills.ScreenRectToLocalRectInRectangle(panel, screenRect, camera: null, out var localRect));
        Assert.Equal(panel.LocalBounds, localRect);

        AssertOverlapIsFoundAndEnclosed(panel);
        AssertEmptyObjectHasBox();
    }

    /// <summary>Moves a smaller rectangle from the right side of this one to the left, until they overlap.</summary>
    void AssertOverlapIsFoundAndEnclosed(AnchoredRect rect)
    {
        var smallRect = AddBox(Screen, "small", new(50, rect.Height)).Rect!;

        // both are centred, so half of each width lies between their centres when they touch
        var touchingDistance = rect.Width / 2 + smallRect.Width / 2;
        smallRect.AnchoredPosition = new(touchingDistance, 0);
        Assert.False(rect.WorldSpaceOverlaps(smallRect));

        const int Overlap = 1;
        smallRect.AnchoredPosition = new(touchingDistance - Overlap, 0);
        Assert.True(rect.WorldSpaceOverlaps(smallRect));

        // the box around both is as wide as both together, except for the part that overlaps
        var boxAroundBoth = TransformUtills.CalculateBounds([rect.Object, smallRect.Object]);
        Assert.Equal(new Vector3(rect.Width + smallRect.Width - Overlap, rect.Height, 0), boxAroundBoth.Size);
    }

    /// <summary>Checks that an object without a size has a box at its position.</summary>
    static void AssertEmptyObjectHasBox()
    {
        var emptyObject = new SceneObject("nothing") { Position = new(3, 4, 5) };
        Assert.Equal(emptyObject.Position, TransformUtills.CalculateBounds(emptyObject).Centre);
    }

    [Fact]
    public void Sphere_raycast_finds_small_objects_near_the_pointer()
    {
        var coin = new SceneObject("coin") { Layer = (int)LayerType.ITEM };
        coin.Add<BoxCollider>(static box => box.Size = new(0.6f));

        // the coin ends 0.3 metres from its centre, so the pointer is just beside it
        var pointer = World.Cameras.WorldToScreen(new Vector3(0.32f, 0, 0));
        World.Input.AddEvent(new(global::Engine.Platform.InputKind.PointerMove, new(pointer.X, pointer.Y)));
        StepWorld();

        // a thin ray must miss the coin, and a thick one must hit it
        Assert.Null(HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM));
        Assert.Same(coin, HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM, sphereRaycast: true));

        // this sends many rays around the pointer; they must hit the coin, but only if they look for items
        Assert.Contains(coin, HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.ITEM));
        Assert.Empty(HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.GROUND));
    }
}
