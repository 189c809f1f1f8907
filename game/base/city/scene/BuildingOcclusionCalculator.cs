namespace Vantor;

/// <summary>Uses the bounding boxes of the city's buildings to find out whether a building is in the way of the camera.</summary>
static class BuildingOcclusionCalculator
{
    const float MaxRayLength = 200;

    /// <summary>Replaces the content of the list by the bounding boxes of all buildings whose model is loaded.</summary>
    public static void CollectBuildingBoxes(List<Box3> boxes)
    {
        boxes.Clear();
        foreach (var building in GameData.City.BuildingsView)
            AddBox(building);
        foreach (var statue in GameData.City.StatueBuildingsView)
            AddBox(statue);

        void AddBox(BuildingView view)
        {
            var model = view.modelComponent.NullIfDestroyed();
            if (model?.mainCollider is not { } collider)
                return;

            // use the height of the model, because the settings can give the collider another height
            var bounds = collider.WorldBounds;
            var top = model.Object.Position.Y + model.height;
            boxes.Add(bounds with { Max = bounds.Max with { Y = top } });
        }
    }

    /// <summary>Returns whether one of the boxes is between the camera and the target.</summary>
    public static bool IsViewBlocked(List<Box3> boxes, Vector3 cameraPosition, Vector3 target)
    {
        var toTarget = target - cameraPosition;
        var distanceToTarget = toTarget.Length();
        var ray = new Ray(cameraPosition, toTarget / distanceToTarget);
        foreach (var box in boxes)
            if (ray.FindDistanceTo(box) < distanceToTarget)
                return true;
        return false;
    }

    /// <summary>
    /// Returns the distance from the start of a ray to the point where the ray leaves the last box. Returns 0 if the ray hits none of the boxes.
    /// </summary>
    public static float GetDistanceUntilRayLeavesBoxes(List<Box3> boxes, in Ray ray)
    {
        var farthestExit = 0f;
        foreach (var box in boxes)
            farthestExit = MathF.Max(farthestExit, GetExitDistance(ray, box));
        return farthestExit;
    }

    /// <summary>Returns the distance from the start of a ray to the point where it leaves a box. Returns 0 if it doesn't hit the box.</summary>
    static float GetExitDistance(in Ray ray, in Box3 box)
    {
        if (ray.FindDistanceTo(box) is null)
            return 0;

        // on the way back from its end, the ray enters the box at the point where it has left the box before
        var wayBack = new Ray(ray.GetPoint(MaxRayLength), -ray.Direction);
        var distanceFromEnd = wayBack.FindDistanceTo(box);
        if (distanceFromEnd is null)
            return 0;

        return MaxRayLength - distanceFromEnd.Value;
    }
}
