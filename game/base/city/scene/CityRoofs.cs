namespace Vantor;

/// <summary>The boxes around all that stands on the city's lots.</summary>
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
        var way = place - eye;
        var length = way.Length();
        var ray = new Ray(eye, way / length);
        foreach (var box in boxes)
            if (ray.Meet(box) < length)
                return true;
        return false;
    }

    /// <summary>How far a ray from the ground goes before it has left the last of them.</summary>
    public static float Leave(List<Box3> boxes, in Ray ray)
    {
        var farthest = 0f;
        foreach (var box in boxes)
            if (ray.Meet(box) is not null)
                // from its far end back the same ray meets where it leaves
                farthest = MathF.Max(farthest, Reach - (new Ray(ray.At(Reach), -ray.Direction).Meet(box) ?? Reach));
        return farthest;
    }

    const float Reach = 200;
}
