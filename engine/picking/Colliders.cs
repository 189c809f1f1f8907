namespace Engine;

/// <summary>The invisible boxes around the objects of a world. Rays can hit them, for example to find the object that the player taps.</summary>
public sealed class Colliders
{
    readonly List<BoxCollider> colliders = [];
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
            if ((layerMask >> collider.Object.Layer & 1) == 0 || collider.FindHitDistance(ray, rayRadius) is not { } distance || distance > maxDistance)
                continue;
            (maxDistance, nearest) = (distance, new RayHit(collider, ray.GetPoint(distance), distance));
        }

        return nearest;
    }

    /// <summary>Returns the nearest object that the player sees along a ray, or null. If an object has models, the ray must hit one of them, not only
    /// the object's box.</summary>
    public RayHit? CastRayAtModels(in Ray ray, int layerMask = -1)
    {
        RayHit? nearest = null;
        foreach (var collider in colliders)
        {
            if ((layerMask >> collider.Object.Layer & 1) == 0)
                continue;
            models.Clear();
            collider.Object.GetAllInBranch(results: models);
            var distance = models.Count == 0 ? collider.FindHitDistance(ray, 0) : null;
            foreach (var model in models)
                if (model.FindHitDistance(ray) is { } modelDistance && !(modelDistance > distance))
                    distance = modelDistance;
            if (distance < (nearest?.Distance ?? float.MaxValue))
                nearest = new RayHit(collider, ray.GetPoint(distance.Value), distance.Value);
        }

        return nearest;
    }
}

/// <summary>The collider that a ray has hit, the point where it was hit, and the distance from the start of the ray.</summary>
public readonly record struct RayHit(BoxCollider Collider, Vector3 Point, float Distance)
{
    public SceneObject HitObject => Collider.Object;

    /// <summary>Returns the nearest component of a type on the object that was hit or above it, or null.</summary>
    public T? FindComponent<T>() where T : class => HitObject.GetInParents<T>();
}
