namespace Vantor;

/// <summary>Looks at a building from near by. Each time it is switched on, it stands where nothing hides the building and its front is seen.</summary>
public sealed class CloseUp : VirtualCamera
{
    /// <summary>Degrees beside the front and above the ground from which a building looks best.</summary>
    const float BestSide = 33, BestHeight = 24;

    /// <summary>What a wholly hidden building weighs against each degree higher, and against the square of those aside.</summary>
    const float Hidden = 130, PerDegreeUp = 0.7f, Aside = 0.03f;

    /// <summary>Metres: what is lower hides nothing, what is wider is land.</summary>
    const float LeastHeight = 2, MostWidth = 30;

    static readonly float[] sides = [-33, 33, -20, 20, -46, 46, 0, -60, 60], heights = [24, 33, 42, 50];

    /// <summary>The building's own.</summary>
    public Vector3 size;

    readonly List<Box3> inTheWay = [];

    protected override void OnEnabled()
    {
        Stand();
        base.OnEnabled();
    }

    void Stand()
    {
        var building = Object.Parent!;
        var (middle, distance) = (Follow!.Position, 15 + size.Y * 1.5f);
        FindNeighbours(building, middle, distance);
        Vector3[] seen = [.. from x in (float[])[-0.35f, 0, 0.35f] from y in (float[])[0.25f, 0.6f, 0.95f] select Vector3.Transform(new Vector3(x, y, 0.45f) * size, building.ToWorld)];
        var (best, least) = (Vector3.UnitZ, float.MaxValue);
        foreach (var side in sides)
            foreach (var height in heights)
            {
                var way = Vector3.Normalize(Vector3.TransformNormal(WayTo(side, height), building.ToWorld));
                var place = middle + way * distance;
                var cost = MathF.Pow(MathF.Abs(side) - BestSide, 2) * Aside + (height - BestHeight) * PerDegreeUp + Hidden * seen.Count(point => IsHidden(point, place)) / seen.Length;
                if (cost < least)
                    (best, least) = (way, cost);
            }
        (Object.Position, Object.Rotation) = (middle + best * distance, Maths.LookAlong(-best));
    }

    static Vector3 WayTo(float side, float height)
    {
        var (across, forth) = MathF.SinCos(side * MathF.PI / 180);
        var (up, along) = MathF.SinCos(height * MathF.PI / 180);
        return new(across * along, up, forth * along);
    }

    void FindNeighbours(SceneObject building, Vector3 middle, float distance)
    {
        inTheWay.Clear();
        var own = building.GetInParents<BuildingView>();
        foreach (var view in World.Scenes.FindAll<ModelView>())
        {
            if (view.IsRestless || !view.IsVisible || Vector3.DistanceSquared(view.Object.Position, middle) > distance * distance || view.ModelName.Length == 0)
                continue;
            var box = view.Bounds;
            if (box.Size.Y > LeastHeight && MathF.Max(box.Size.X, box.Size.Z) < MostWidth && view.Object.GetInParents<BuildingView>() != own)
                inTheWay.Add(box);
        }
    }

    bool IsHidden(Vector3 point, Vector3 eye)
    {
        var way = eye - point;
        var length = way.Length();
        var ray = new Ray(point, way / length);
        foreach (var box in inTheWay)
            if (ray.Meet(box) < length)
                return true;
        return false;
    }
}
