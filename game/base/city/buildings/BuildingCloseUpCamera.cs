namespace Vantor;

/// <summary>A close-up camera for a building. When it is activated, it chooses the position from which other buildings hide the least of this one.</summary>
public sealed class BuildingCloseUpCamera : VirtualCamera
{
    /// <summary>The preferred angle in degrees between the building's front and the camera, seen from above.</summary>
    const float PreferredSideAngle = 33;

    /// <summary>The preferred angle in degrees by which the camera looks down on the building.</summary>
    const float PreferredHeightAngle = 24;

    /// <summary>
    /// The cost of a camera position from which other buildings hide this one completely. The camera chooses the position with the lowest total cost.
    /// </summary>
    const float HiddenCost = 130;

    /// <summary>The cost that is added for each degree by which a camera position is steeper than PreferredHeightAngle.</summary>
    const float HeightCost = 0.7f;

    /// <summary>
    /// The camera chooses the position with the lowest cost. This factor, multiplied by the squared difference from PreferredSideAngle in degrees, is added to
    /// the cost.
    /// </summary>
    const float SideCost = 0.03f;

    /// <summary>Models that are lower than this can't hide the building. In metres.</summary>
    const float MinNeighbourHeight = 2;

    /// <summary>Models that are wider than this are ignored as obstacles, because they are terrain. In metres.</summary>
    const float MaxNeighbourWidth = 30;

    static readonly float[] possibleSideAngles = [-33, 33, -20, 20, -46, 46, 0, -60, 60], possibleHeightAngles = [24, 33, 42, 50];

    readonly List<Box3> neighbours = [];

    /// <summary>The size of the building in metres.</summary>
    Vector3 buildingSize;

    /// <summary>Sets the size of the building in metres. If the camera is active, it moves to a suitable position at once.</summary>
    public void SetBuildingSize(Vector3 size)
    {
        buildingSize = size;
        // the point of the building that the camera keeps in view
        FollowedObject!.LocalPosition = new(0, size.Y * 0.42f, 0);
        if (IsActiveAndEnabled)
            ChoosePosition();
    }

    protected override void OnEnabled()
    {
        ChoosePosition();
        base.OnEnabled();
    }

    void ChoosePosition()
    {
        var building = Object.Parent!;
        var middle = FollowedObject!.Position;
        var distance = 15 + buildingSize.Y * 1.5f;
        FindNeighbours(building, middle, distance);
        Vector3[] frontPoints = [.. from x in (float[])[-0.35f, 0, 0.35f]
                             from y in (float[])[0.25f, 0.6f, 0.95f]
                             select Vector3.Transform(new Vector3(x, y, 0.45f) * buildingSize, building.LocalToWorld)];
        var bestDirection = Vector3.UnitZ;
        var lowestCost = float.MaxValue;
        foreach (var sideAngle in possibleSideAngles)
            foreach (var heightAngle in possibleHeightAngles)
            {
                var direction = Vector3.Normalize(Vector3.TransformNormal(GetDirection(sideAngle, heightAngle), building.LocalToWorld));
                var position = middle + direction * distance;
                var cost = MathF.Pow(MathF.Abs(sideAngle) - PreferredSideAngle, 2) * SideCost + (heightAngle - PreferredHeightAngle) * HeightCost
                    + HiddenCost * frontPoints.Count(point => IsPointHidden(point, position)) / frontPoints.Length;
                if (cost < lowestCost)
                {
                    bestDirection = direction;
                    lowestCost = cost;
                }
            }

        (Object.Position, Object.Rotation) = (middle + bestDirection * distance, Maths.DirectionToRotation(-bestDirection));
    }

    static Vector3 GetDirection(float sideAngle, float heightAngle)
    {
        var (across, forth) = MathF.SinCos(sideAngle * MathF.PI / 180);
        var (up, along) = MathF.SinCos(heightAngle * MathF.PI / 180);
        return new(across * along, up, forth * along);
    }

    void FindNeighbours(SceneObject building, Vector3 middle, float distance)
    {
        neighbours.Clear();
        var ownView = building.GetInParents<BuildingView>();
        foreach (var view in World.Scenes.FindAll<ModelView>())
        {
            if (view.MovesConstantly || !view.IsVisible
                || Vector3.DistanceSquared(view.Object.Position, middle) > distance * distance || view.ModelName.Length == 0)
                continue;
            var box = view.WorldBounds;
            if (box.Size.Y > MinNeighbourHeight && MathF.Max(box.Size.X, box.Size.Z) < MaxNeighbourWidth && view.Object.GetInParents<BuildingView>() != ownView)
                neighbours.Add(box);
        }
    }

    bool IsPointHidden(Vector3 point, Vector3 cameraPosition)
    {
        var direction = cameraPosition - point;
        var length = direction.Length();
        var ray = new Ray(point, direction / length);
        foreach (var box in neighbours)
            if (ray.FindDistanceTo(box) < length)
                return true;
        return false;
    }
}
