namespace Vantor;

/// <summary>The bounding boxes of the city's buildings, to find out what they hide.</summary>
static class BuildingBounds
{
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public static void Collect(List<Box3> into)
    {
        into.Clear();
        foreach (var building in City.BuildingsView)
            Add(building);
        foreach (var statue in City.StatueBuildingsView)
            Add(statue);

        void Add(BuildingView view)
        {
            if (view.modelComponent is { IsDestroyed: false, mainCollider: { } box } model && box.Bounds is var bounds)
                into.Add(bounds with { Max = bounds.Max with { Y = model.Object.Position.Y + model.height } });
        }
    }

    public static bool IsViewBlocked(List<Box3> boxes, Vector3 eye, Vector3 place)
    {
        var direction = place - eye;
        var length = direction.Length();
        var ray = new Ray(eye, direction / length);
        foreach (var box in boxes)
            if (ray.Intersect(box) < length)
                return true;
        return false;
    }

    /// <summary>Returns the distance at which a ray from the ground has left the last box in its way; 0 if it hits none.</summary>
    public static float GetExitDistance(List<Box3> boxes, in Ray ray)
    {
        var farthest = 0f;
        foreach (var box in boxes)
            if (ray.Intersect(box) is not null)
                // a ray in the opposite direction enters the box where this one leaves it
                farthest = MathF.Max(farthest, MaxDistance - (new Ray(ray.At(MaxDistance), -ray.Direction).Intersect(box) ?? MaxDistance));
        return farthest;
    }

    const float MaxDistance = 200;
}
