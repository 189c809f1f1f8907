namespace Tests.Engine;

public sealed class PickingTests : WorldTest
{
    [Theory]
    [InlineData(0, "near")]
    [InlineData(1.4f, "near")] // just hits the corner of the turned box
    [InlineData(2.2f, "far")] // passes the near box
    [InlineData(6, null)] // passes both boxes
    public void Ray_hits_the_nearest_box_and_respects_its_rotation(float rayX, string? expectedName)
    {
        // this box has edges of 2 metres, but reaches 1.41 metres to each side, because it is turned by 45 degrees
        var near = AddBox("near", position: Vector3.Zero, size: new(2));
        near.LocalEulerAngles = new(0, 45, 0);

        // the far box is behind the near one, and reaches 4 metres to each side
        AddBox("far", position: new(0, 0, -10), size: new(8, 8, 0));

        var ray = new Ray(new(rayX, 0, 20), -Vector3.UnitZ);
        Assert.Equal(expectedName, World.Colliders.CastRayAtBoxes(ray)?.HitObject.Name);
    }

    [Fact]
    public void Ray_cast_respects_its_layer_mask_maximum_distance_and_radius()
    {
        // the ray begins at z = 20 and leads through the front box to the back box, which it reaches after 19 metres
        const int frontLayer = 3, backLayer = 4;
        var ray = new Ray(new(0, 0, 20), -Vector3.UnitZ);
        var front = AddBox("front", position: new(0, 0, 5), size: new(2), frontLayer);
        AddBox("back", position: Vector3.Zero, size: new(2), backLayer);

        // with a layer mask, the ray ignores the front box, and hits the back box if this isn't too far away
        Assert.Equal("back", World.Colliders.CastRayAtBoxes(ray, layerMask: 1 << backLayer)?.HitObject.Name);
        Assert.Null(World.Colliders.CastRayAtBoxes(ray, layerMask: 1 << backLayer, maxDistance: 18));

        // the ray also ignores an inactive box
        front.SetActive(false);
        Assert.Equal("back", World.Colliders.CastRayAtBoxes(ray)?.HitObject.Name);

        // the ray hits a moved box at its new place, where the side of the box is 1 metre in front of its centre
        front.SetActive(true);
        front.Position = new(0, 0, 5.5f);
        Assert.Equal(20 - (5.5f + 1), World.Colliders.CastRayAtBoxes(ray)!.Value.Distance, 0.001);

        // a ray that passes the boxes at a distance of 0.2 metres only hits them if it is thick enough
        var rayBesideBoxes = ray with { Origin = new(1.2f, 0, 20) };
        Assert.Null(World.Colliders.CastRayAtBoxes(rayBesideBoxes));
        Assert.Equal("front", World.Colliders.CastRayAtBoxes(rayBesideBoxes, rayRadius: 0.3f)?.HitObject.Name);
    }

    static SceneObject AddBox(string name, Vector3 position, Vector3 size, int layer = 0)
    {
        var target = new SceneObject(name) { Position = position, Layer = layer };
        target.Add<BoxCollider>(box => box.Size = size);
        return target;
    }
}
