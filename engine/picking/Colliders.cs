namespace Engine;

/// <summary>The invisible boxes around the objects of a world. Rays can hit them, for example to find the object that the player taps.</summary>
public sealed class Colliders
{
    readonly List<BoxCollider> colliders = [];

    /// <summary>The models of one object. This list is kept because a new one for each object would take memory.</summary>
    readonly List<ModelView> models = [];

    public List<BoxCollider>.Enumerator GetEnumerator() => colliders.GetEnumerator();

    internal void Add(BoxCollider collider) => colliders.Add(collider);

    internal void Remove(BoxCollider collider) => colliders.Remove(collider);

    /// <summary>Returns the nearest object whose invisible box a ray hits, or null.</summary>
    /// <param name="layerMask">Bit mask of the layers that count; -1 for all.</param>
    /// <param name="rayRadius">Half the thickness of the ray.</param>
    public RayHit? CastRayAtBoxes(in Ray ray, int layerMask = -1, float maxDistance = float.MaxValue, float rayRadius = 0)
    {
        RayHit? nearest = null;
        foreach (var collider in colliders)
        {
            if (!IsInLayers(collider, layerMask))
                continue;

            var distance = collider.FindHitDistance(ray, rayRadius);
            if (distance is null || distance > maxDistance)
                continue;

            // from now on, objects behind this one don't count
            maxDistance = distance.Value;
            nearest = new RayHit(collider, ray.GetPoint(distance.Value), distance.Value);
        }

        return nearest;
    }

    static bool IsInLayers(BoxCollider collider, int layerMask) => (layerMask >> collider.Object.Layer & 1) != 0;

    /// <summary>Returns the nearest object that the player sees along a ray, or null. If an object has models, the ray must hit one of them, not only
    /// the object's box.</summary>
    public RayHit? CastRayAtModels(in Ray ray, int layerMask = -1)
    {
        RayHit? nearest = null;
        foreach (var collider in colliders)
        {
            if (!IsInLayers(collider, layerMask))
                continue;

            var distance = FindVisibleHitDistance(collider, ray);
            if (distance is null || distance >= nearest?.Distance)
                continue;
            nearest = new RayHit(collider, ray.GetPoint(distance.Value), distance.Value);
        }

        return nearest;
    }

    /// <summary>Returns the distance at which a ray hits the nearest model of an object or, if it has no models, its box. Returns null if the ray hits
    /// none.</summary>
    float? FindVisibleHitDistance(BoxCollider collider, in Ray ray)
    {
        models.Clear();
        collider.Object.GetAllInBranch(results: models);
        if (models.Count == 0)
            return collider.FindHitDistance(ray, rayRadius: 0);

        float? nearestDistance = null;
        foreach (var model in models)
        {
            var distance = model.FindHitDistance(ray);
            var isNearest = nearestDistance is null || distance < nearestDistance;
            if (isNearest)
                nearestDistance = distance;
        }

        return nearestDistance;
    }
}

/// <summary>The collider that a ray has hit, the point where it was hit, and the distance from the start of the ray.</summary>
public readonly record struct RayHit(BoxCollider Collider, Vector3 Point, float Distance)
{
    public SceneObject HitObject => Collider.Object;

    /// <summary>Returns the nearest component of a type on the object that was hit or above it, or null.</summary>
    public T? FindComponent<T>() where T : class => HitObject.GetInParents<T>();
}
