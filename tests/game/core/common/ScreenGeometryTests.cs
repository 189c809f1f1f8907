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

    [Theory]
    [InlineData(0, 0, true, false)] // in the middle of the screen
    [InlineData(10.6f, 0, true, true)] // at the right edge of the screen, which cuts off a part of the box
    [InlineData(30, 0, false, false)] // beyond the right edge
    [InlineData(0, 60, false, false)] // behind the camera
    public void Screen_rectangle_of_a_box_covers_only_its_visible_part(float x, float z, bool isVisible, bool isCutOff)
    {
        var target = new SceneObject("thing") { Position = new(x, 0, z), LocalEulerAngles = new(0, 20, 0) };
        var visibleRect = TransformUtills.CalculateScreenRectFromBound(target, World.Cameras, testBox, out var isOffScreen);
        Assert.Equal(!isVisible, isOffScreen);
        Assert.Equal(!isVisible, visibleRect == default);
        if (!isVisible)
            return;

        // only a rectangle that is cut off ends exactly at the right edge of the screen
        var screenSize = World.Ui.ScreenSizeInPixels;
        Assert.Equal(isCutOff, visibleRect.Max.X == screenSize.X);

        // the box is at half the height of the screen, and about 100 pixels high
        Assert.Equal(screenSize.Y / 2, visibleRect.Centre.Y, 0.1);
        Assert.InRange(visibleRect.Height, 90, 130);
        AssertOtherRectCanBeExtendedTo(visibleRect);
    }

    static void AssertOtherRectCanBeExtendedTo(Box2 rect)
    {
        var cornerRect = new Box2(new(0, 0), new(10, 10));
        var extendedRect = cornerRect;

        // an empty rectangle must change nothing
        TransformUtills.CalculateCombineRect(ref extendedRect, default);
        Assert.Equal(cornerRect, extendedRect);

        TransformUtills.CalculateCombineRect(ref extendedRect, rect);
        Assert.Equal(new Box2(cornerRect.Min, rect.Max), extendedRect);
    }

    [Fact]
    public void Interface_rectangles_are_converted_to_screen_coordinates_and_back()
    {
        var panel = AddBox(Screen, "panel", new(200, 100)).Rect!;
        var screenRect = TransformUtills.CalculateScreenRect(panel, camera: null, cutDecimals: false);
        Assert.Equal(panel.WorldBounds, screenRect);

        Assert.True(TransformUtills.ScreenRectToLocalRectInRectangle(panel, screenRect, camera: null, out var localRect));
        Assert.Equal(panel.LocalBounds, localRect);

        AssertOverlapIsFound(panel);
        AssertEmptyObjectHasBox();
    }

    /// <summary>Moves a smaller rectangle from the right side of this one to the left, until they overlap.</summary>
    void AssertOverlapIsFound(AnchoredRect rect)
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
