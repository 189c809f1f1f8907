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

    /// <summary>The cost that is added for a side angle that differs from PreferredSideAngle by one degree.
    /// It grows with the square of the difference.</summary>
    const float SideCost = 0.03f;

    /// <summary>Models that are lower than this can't hide the building. In metres.</summary>
    const float MinNeighbourHeight = 2;

    /// <summary>Models that are wider than this are ignored as obstacles, because they are terrain. In metres.</summary>
    const float MaxNeighbourWidth = 30;

    /// <summary>The distance between the camera and a building without any height, in metres. It grows with each metre of the building's height.</summary>
    const float BaseDistance = 15, DistancePerMetreOfHeight = 1.5f;

    /// <summary>The angles from which the camera can choose, in degrees.</summary>
    static readonly float[] possibleSideAngles = [-33, 33, -20, 20, -46, 46, 0], possibleHeightAngles = [24, 33, 42, 50];

    /// <summary>The areas of all objects near the building that can hide it.</summary>
    readonly List<Box3> neighbours = [];

    /// <summary>The size of the building in metres.</summary>
    Vector3 buildingSize;

    /// <summary>Sets the size of the building in metres. If the camera is active, it moves to a suitable position at once.</summary>
    public void SetBuildingSize(Vector3 size)
    {
        buildingSize = size;

        // the camera looks at a point a little below the middle of the building's height
        FollowedObject!.LocalPosition = new(0, size.Y * 0.42f, 0);
        if (IsActiveAndEnabled)
            ChoosePosition();
    }

    protected override void OnEnabled()
    {
        ChoosePosition();
        base.OnEnabled();
    }

    /// <summary>Compares all possible positions, and moves the camera to the one with the lowest cost.</summary>
    void ChoosePosition()
    {
        var building = Object.Parent!;
        var target = FollowedObject!.Position;
        var distance = GetDistance();
        var turnDegrees = GetTurnTowardsScreenPosition();
        CollectNeighbours(building, target, distance);
        var frontPoints = GetFrontPoints(building);

        var bestDirection = Vector3.UnitZ;
        var lowestCost = float.MaxValue;
        foreach (var sideAngle in possibleSideAngles)
            foreach (var heightAngle in possibleHeightAngles)
            {
                var direction = GetDirectionToCamera(building, sideAngle, heightAngle);
                var cameraPosition = target + direction * distance;
                var cost = GetAngleCost(sideAngle, heightAngle) + GetHiddenCost(frontPoints, cameraPosition);
                if (cost < lowestCost)
                {
                    bestDirection = GetDirectionToCamera(building, sideAngle + turnDegrees, heightAngle);
                    lowestCost = cost;
                }
            }

        Object.Position = target + bestDirection * distance;
        Object.Rotation = Maths.DirectionToRotation(-bestDirection);
    }

    float HalfHeightAtOneMetre => MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360);

    static float GetAspectRatio(Vector2 screenSize) => screenSize.X / screenSize.Y;

    /// <summary>Returns the distance at which the whole building is visible. On an upright screen, its width decides.</summary>
    float GetDistance()
    {
        // a scaffold is wider than the building
        const float margin = 1.3f;
        var usualDistance = BaseDistance + buildingSize.Y * DistancePerMetreOfHeight;
        var visibleWidthAtOneMetre = 2 * HalfHeightAtOneMetre * GetAspectRatio(World.Ui.ScreenSizeInPixels);
        var groundDiagonal = new Vector2(buildingSize.X, buildingSize.Z).Length();
        return MathF.Max(usualDistance, groundDiagonal * margin / visibleWidthAtOneMetre);
    }

    /// <summary>
    /// Returns by how many degrees the camera must turn around the building so that it still sees the chosen side when the building isn't in the middle of the
    /// screen. To show the building further right, the camera moves to the left, and would otherwise see more of the left wall than of the front.
    /// </summary>
    float GetTurnTowardsScreenPosition()
    {
        var halfWidthAtOneMetre = HalfHeightAtOneMetre * GetAspectRatio(World.Ui.ScreenSizeInPixels);
        var movementAtOneMetre = (TargetScreenPosition.X - 0.5f) * 2 * halfWidthAtOneMetre;
        return MathF.Atan(movementAtOneMetre) * 180 / MathF.PI;
    }

    /// <summary>Returns nine points that are spread over the building's front. The camera should see as many of them as possible.</summary>
    Vector3[] GetFrontPoints(SceneObject building)
    {
        // fractions of the building's width, height and depth. (0, 0, 0) is the middle of its ground, and positive depths are at the front
        float[] columns = [-0.48f, 0, 0.48f], rows = [0.25f, 0.6f, 0.95f];
        const float front = 0.45f;
        return
        [
            .. from x in columns
               from y in rows
               select Vector3.Transform(new Vector3(x, y, front) * buildingSize, building.LocalToWorld),
        ];
    }

    /// <summary>Returns the cost of looking at the building from unusual angles.</summary>
    static float GetAngleCost(float sideAngle, float heightAngle)
    {
        var sideDifference = MathF.Abs(sideAngle) - PreferredSideAngle;
        return MathF.Pow(sideDifference, 2) * SideCost + (heightAngle - PreferredHeightAngle) * HeightCost;
    }

    /// <summary>Returns the direction from the building to the camera. The angles are in degrees, and relative to the building's front.</summary>
    static Vector3 GetDirectionToCamera(SceneObject building, float sideAngle, float heightAngle)
    {
        var (sideways, forwards) = MathF.SinCos(sideAngle * MathF.PI / 180);
        var (upwards, horizontal) = MathF.SinCos(heightAngle * MathF.PI / 180);
        var directionFromFront = new Vector3(sideways * horizontal, upwards, forwards * horizontal);
        return Vector3.Normalize(Vector3.TransformNormal(directionFromFront, building.LocalToWorld));
    }

    /// <summary>Collects the areas of all objects near the building that can hide it from the camera.</summary>
    void CollectNeighbours(SceneObject building, Vector3 target, float distance)
    {
        neighbours.Clear();
        var ownView = building.GetInParents<BuildingView>();
        foreach (var view in World.Scenes.FindAll<ModelView>())
        {
            // objects that move, such as cars, don't count
            var isNear = Vector3.DistanceSquared(view.Object.Position, target) <= distance * distance;
            var isVisible = view.IsVisible && view.ModelName.Length > 0;
            if (!isNear || !isVisible || view.MovesConstantly)
                continue;

            var box = view.WorldBounds;
            var isHighEnough = box.Size.Y > MinNeighbourHeight;
            var isTerrain = MathF.Max(box.Size.X, box.Size.Z) >= MaxNeighbourWidth;
            if (!isHighEnough || isTerrain)
                continue;

            var isPartOfBuilding = view.Object.GetInParents<BuildingView>() == ownView;
            if (!isPartOfBuilding)
                neighbours.Add(box);
        }
    }

    /// <summary>Returns the cost of a camera position from which neighbours hide some of these points.</summary>
    float GetHiddenCost(Vector3[] frontPoints, Vector3 cameraPosition)
    {
        var hiddenPointCount = frontPoints.Count(point => IsPointHidden(point, cameraPosition));
        return HiddenCost * hiddenPointCount / frontPoints.Length;
    }

    /// <summary>Returns whether a neighbour is between the point and the camera.</summary>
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
