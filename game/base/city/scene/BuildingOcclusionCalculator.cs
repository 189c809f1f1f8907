namespace Vantor;

/// <summary>Uses the bounding boxes of the city's buildings to find out whether a building is in the way of the camera.</summary>
static class BuildingOcclusionCalculator
{
    public static void CollectBuildingBoxes(List<Box3> boxes)
    {
        boxes.Clear();
        foreach (var building in GameData.City.BuildingsView)
            Add(building);
        foreach (var statue in GameData.City.StatueBuildingsView)
            Add(statue);

        void Add(BuildingView view)
        {
            if (view.modelComponent is { IsDestroyed: false, mainCollider: { } box } model && box.WorldBounds is var bounds)
                boxes.Add(bounds with { Max = bounds.Max with { Y = model.Object.Position.Y + model.height } });
        }
    }

    public static bool IsViewBlocked(List<Box3> boxes, Vector3 cameraPosition, Vector3 target)
    {
        var direction = target - cameraPosition;
        var length = direction.Length();
        var ray = new Ray(cameraPosition, direction / length);
        foreach (var box in boxes)
            if (ray.FindDistanceTo(box) < length)
                return true;
        return false;
    }

    /// <summary>
    /// Returns the distance from the start of a ray to the point where the ray leaves the last box. Returns 0 if the ray hits none of the boxes.
    /// </summary>
    public static float GetDistanceUntilRayLeavesBoxes(List<Box3> boxes, in Ray ray)
    {
        var farthest = 0f;
        foreach (var box in boxes)
            if (ray.FindDistanceTo(box) is not null)
                // follow the ray backwards from its end: where the reversed ray enters the box, the original ray leaves the box
                farthest = MathF.Max(farthest, MaxRayLength - (new Ray(ray.GetPoint(MaxRayLength), -ray.Direction).FindDistanceTo(box) ?? MaxRayLength));
        return farthest;
    }

    const float MaxRayLength = 200;
}
