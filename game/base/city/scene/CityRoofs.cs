namespace Vantor;

/// <summary>The bounding boxes of the city's buildings, to find out what they hide.</summary>
static class CityRoofs
{
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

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

    public static bool AreBetween(List<Box3> boxes, Vector3 eye, Vector3 place)
    {
        var direction = place - eye;
        var length = direction.Length();
        var ray = new Ray(eye, direction / length);
        foreach (var box in boxes)
            if (ray.Meet(box) < length)
                return true;
        return false;
    }

    /// <summary>Returns the distance at which a ray from the ground has left the last box in its way; 0 if it hits none.</summary>
    public static float Leave(List<Box3> boxes, in Ray ray)
    {
        var farthest = 0f;
        foreach (var box in boxes)
            if (ray.Meet(box) is not null)
                // a ray in the opposite direction enters the box where this one leaves it
                farthest = MathF.Max(farthest, Reach - (new Ray(ray.At(Reach), -ray.Direction).Meet(box) ?? Reach));
        return farthest;
    }

    const float Reach = 200;
}
