namespace Vantor;

/// <summary>A close-up camera for a building. When activated, it moves to where other buildings hide the least of the building's front.</summary>
public sealed class CloseUpCamera : VirtualCamera
{
    /// <summary>Preferred angles of the camera in degrees: to the side of the building's front, and above the ground.</summary>
    const float PreferredSideAngle = 33, PreferredHeightAngle = 24;

    /// <summary>
    /// Penalties of a camera position: for a fully hidden building, per degree above the preferred height, and per squared degree beside the preferred side.
    /// </summary>
    const float HiddenCost = 130, HeightCost = 0.7f, SideCost = 0.03f;

    /// <summary>Size limits in metres for models that can hide a building: lower ones hide nothing, and wider ones are terrain.</summary>
    const float MinNeighbourHeight = 2, MaxNeighbourWidth = 30;

    static readonly float[] sides = [-33, 33, -20, 20, -46, 46, 0, -60, 60], heights = [24, 33, 42, 50];

    /// <summary>The size of the building in metres.</summary>
    public Vector3 size;

    readonly List<Box3> neighbours = [];

    protected override void OnEnabled()
    {
        ChoosePosition();
        base.OnEnabled();
    }

    void ChoosePosition()
    {
        var building = Object.Parent!;
        var (middle, distance) = (Follow!.Position, 15 + size.Y * 1.5f);
        FindNeighbours(building, middle, distance);
        Vector3[] seen = [.. from x in (float[])[-0.35f, 0, 0.35f]
                             from y in (float[])[0.25f, 0.6f, 0.95f]
                             select Vector3.Transform(new Vector3(x, y, 0.45f) * size, building.LocalToWorld)];
        var (best, least) = (Vector3.UnitZ, float.MaxValue);
        foreach (var side in sides)
            foreach (var height in heights)
            {
                var direction = Vector3.Normalize(Vector3.TransformNormal(GetDirection(side, height), building.LocalToWorld));
                var place = middle + direction * distance;
                var cost = MathF.Pow(MathF.Abs(side) - PreferredSideAngle, 2) * SideCost + (height - PreferredHeightAngle) * HeightCost
                    + HiddenCost * seen.Count(point => IsHidden(point, place)) / seen.Length;
                if (cost < least)
                    (best, least) = (direction, cost);
            }
        (Object.Position, Object.Rotation) = (middle + best * distance, Maths.LookAlong(-best));
    }

    static Vector3 GetDirection(float side, float height)
    {
        var (across, forth) = MathF.SinCos(side * MathF.PI / 180);
        var (up, along) = MathF.SinCos(height * MathF.PI / 180);
        return new(across * along, up, forth * along);
    }

    void FindNeighbours(SceneObject building, Vector3 middle, float distance)
    {
        neighbours.Clear();
        var own = building.GetInParents<BuildingView>();
        foreach (var view in World.Scenes.FindAll<ModelView>())
        {
            if (view.MovesConstantly || !view.IsVisible
                || Vector3.DistanceSquared(view.Object.Position, middle) > distance * distance || view.ModelName.Length == 0)
                continue;
            var box = view.Bounds;
            if (box.Size.Y > MinNeighbourHeight && MathF.Max(box.Size.X, box.Size.Z) < MaxNeighbourWidth && view.Object.GetInParents<BuildingView>() != own)
                neighbours.Add(box);
        }
    }

    bool IsHidden(Vector3 point, Vector3 eye)
    {
        var direction = eye - point;
        var length = direction.Length();
        var ray = new Ray(point, direction / length);
        foreach (var box in neighbours)
            if (ray.Intersect(box) < length)
                return true;
        return false;
    }
}
