using System.Numerics;
using Engine;
using Engine.Platform;

namespace Tests.Engine;

public sealed class CameraTests : WorldTest
{
    public CameraTests() => World.Ui.ScreenSize = new(1600, 900);

    VirtualCamera Add(string name, Vector3 place, int priority = 0) =>
        new SceneObject(name) { Position = place, Rotation = Maths.LookAlong(-Vector3.UnitZ) }.Add<VirtualCamera>(camera => (camera.Priority, camera.BlendTime) = (priority, 0.5f));

    [Fact]
    public void The_camera_that_counts_most_is_reached_by_a_blend()
    {
        Add("first", new(0, 0, 10));
        Step();
        Assert.Equal(10, World.Cameras.View.Position.Z);
        var second = Add("second", new(0, 0, 30), priority: 5);
        Add("third", new(0, 0, 99), priority: 1);
        Step(15);
        Assert.InRange(World.Cameras.View.Position.Z, 15, 25);
        Step(20);
        Assert.Equal((30, false), (World.Cameras.View.Position.Z, World.Cameras.IsBlending));
        second.Object.SetActive(false);
        Step(40);
        Assert.Equal(99, World.Cameras.View.Position.Z);
    }

    [Fact]
    public void Pixels_and_places_turn_into_each_other()
    {
        Add("camera", new(0, 5, 20));
        Step();
        var cameras = World.Cameras;
        var pixel = cameras.ToScreen(new Vector3(3, 6, 0));
        Assert.True(pixel.X > 800 && pixel.Y > 450 && MathF.Abs(pixel.Z - 20) < 0.001f);
        Assert.True(Vector3.Distance(new(3, 6, 0), cameras.ToWorld(new(pixel.X, pixel.Y), pixel.Z)) < 0.001f);
        Assert.True(cameras.ToScreen(new Vector3(0, 5, 30)).Z < 0);
        Assert.Null(cameras.ToScreen(Box3.Around(new(0, 5, 40), new(2))));
        Assert.True(cameras.ToScreen(Box3.Around(new(0, 5, 0), new(2)))!.Value.Contains(new(800, 450)));
    }

    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0.25f, 0.7f)]
    public void A_followed_object_appears_where_it_is_wanted(float x, float y)
    {
        var target = new SceneObject("target") { Position = new(40, 2, -7) };
        var camera = Add("camera", Vector3.Zero);
        (camera.Follow, camera.Offset, camera.ScreenPosition) = (target, new(0, 10, 12), new(x, y));
        Step();
        var point = World.Cameras.ToViewport(target.Position);
        Assert.Equal(x, point.X, 0.001);
        Assert.Equal(y, point.Y, 0.001);
    }

    [Fact]
    public void Dragging_holds_the_ground_under_the_pointer_and_bounds_hold_the_camera()
    {
        var camera = new SceneObject("camera").Add<GroundCamera>(camera => camera.Bounds = new(new(-50), new(50)));
        Step();
        var start = new Vector2(700, 400);
        var grabbed = Ground(start);
        World.Input.Add(new InputEvent(InputKind.PointerDown, start));
        Step();
        for (var move = 1; move <= 5; move++)
        {
            World.Input.Add(new InputEvent(InputKind.PointerMove, start + new Vector2(30, 10) * move));
            Step();
        }
        Assert.True(Vector3.Distance(grabbed, Ground(start + new Vector2(150, 50))) < 0.5f);
        for (var move = 0; move < 200; move++)
        {
            World.Input.Add(new InputEvent(InputKind.PointerMove, new Vector2(700 + move % 2 * 400, 400)));
            World.Input.Add(new InputEvent(move % 2 == 0 ? InputKind.PointerDown : InputKind.PointerUp, new Vector2(700 + move % 2 * 400, 400)));
            Step();
        }
        Assert.True(camera.Bounds.Contains(new(camera.Focus.X, camera.Focus.Z)));

        Vector3 Ground(Vector2 pixel)
        {
            var ray = World.Cameras.RayAt(pixel);
            return ray.At(ray.Meet(0)!.Value);
        }
    }

    [Fact]
    public void A_journey_reports_its_end_once_also_when_another_takes_over()
    {
        var camera = new SceneObject("camera").Add<GroundCamera>();
        var ends = new List<string>();
        camera.GoTo(new(20, 0, 0), arrived: () => ends.Add("first"));
        Step(10);
        camera.GoTo(new(-20, 0, 5), arrived: () => ends.Add("second"));
        Assert.Equal(["first"], ends);
        Step(90);
        Assert.Equal(["first", "second"], ends);
        Assert.Equal(new Vector3(-20, 0, 5), camera.Focus);
    }
}
