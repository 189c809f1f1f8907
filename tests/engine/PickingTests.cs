namespace Tests.Engine;

public sealed class PickingTests : WorldTest
{
    [Theory]
    [InlineData(0, "near")]
    [InlineData(1.4f, "near")]
    [InlineData(2.2f, "far")]
    [InlineData(6, null)]
    public void Ray_hits_the_nearest_box_and_respects_its_rotation(float rayX, string? expectedName)
    {
        // turns a box with edges of length 2 by 45 degrees, so that it reaches 1.41 to each side
        AddBox("near", new(0, 0, 0), 1, new(2)).LocalEulerAngles = new(0, 45, 0);
        AddBox("far", new(0, 0, -10), 1, new(8, 8, 0));
        Assert.Equal(expectedName, World.Colliders.CastRayAtBoxes(new Ray(new(rayX, 0, 20), -Vector3.UnitZ))?.HitObject.Name);
    }

    [Fact]
    public void Ray_cast_respects_its_layer_mask_maximum_distance_and_radius()
    {
        var ray = new Ray(new(0, 0, 20), -Vector3.UnitZ);
        var front = AddBox("front", new(0, 0, 5), 3, new(2));
        AddBox("back", Vector3.Zero, 4, new(2));
        Assert.Equal("back", World.Colliders.CastRayAtBoxes(ray, layerMask: 1 << 4)?.HitObject.Name);
        Assert.Null(World.Colliders.CastRayAtBoxes(ray, layerMask: 1 << 4, maxDistance: 18));
        front.SetActive(false);
        Assert.Equal("back", World.Colliders.CastRayAtBoxes(ray)?.HitObject.Name);
        front.SetActive(true);
        front.Position = new(0, 0, 5.5f);
        Assert.Equal(13.5f, World.Colliders.CastRayAtBoxes(ray)!.Value.Distance, 0.001);
        var aside = ray with { Origin = new(1.2f, 0, 20) };
        Assert.Null(World.Colliders.CastRayAtBoxes(aside));
        Assert.Equal("front", World.Colliders.CastRayAtBoxes(aside, rayRadius: 0.3f)?.HitObject.Name);
    }

    static SceneObject AddBox(string name, Vector3 position, int layer, Vector3 size)
    {
        var target = new SceneObject(name) { Position = position, Layer = layer };
        target.Add<BoxCollider>(box => box.Size = size);
        return target;
    }
}
