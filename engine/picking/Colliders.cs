namespace Engine;

/// <summary>All boxes that rays can hit.</summary>
public sealed class Colliders
{
    readonly List<BoxCollider> colliders = [];
    readonly List<ModelView> models = [];

    public List<BoxCollider>.Enumerator GetEnumerator() => colliders.GetEnumerator();

    internal void Add(BoxCollider collider) => colliders.Add(collider);

    internal void Remove(BoxCollider collider) => colliders.Remove(collider);

    /// <summary>The nearest box on the way of a ray.</summary>
    /// <param name="layers">A bit for each layer that counts.</param>
    /// <param name="radius">Above 0 the ray is a ball that rolls along it.</param>
    public RayHit? Cast(in Ray ray, int layers = -1, float reach = float.MaxValue, float radius = 0)
    {
        RayHit? nearest = null;
        foreach (var collider in colliders)
        {
            if ((layers >> collider.Object.Layer & 1) == 0 || collider.Meet(ray, radius) is not { } distance || distance > reach)
                continue;
            (reach, nearest) = (distance, new RayHit(collider, ray.At(distance), distance));
        }
        return nearest;
    }

    /// <summary>What the eye sees on the way of a ray. The boxes of things that have models don't count, the models do.</summary>
    public RayHit? CastAtModels(in Ray ray, int layers = -1)
    {
        RayHit? nearest = null;
        foreach (var collider in colliders)
        {
            if ((layers >> collider.Object.Layer & 1) == 0)
                continue;
            models.Clear();
            collider.Object.GetAllInBranch(into: models);
            var distance = models.Count == 0 ? collider.Meet(ray, 0) : null;
            foreach (var model in models)
                if (model.Meet(ray) is { } met && !(met > distance))
                    distance = met;
            if (distance < (nearest?.Distance ?? float.MaxValue))
                nearest = new RayHit(collider, ray.At(distance.Value), distance.Value);
        }
        return nearest;
    }
}

/// <summary>What a ray has hit.</summary>
public readonly record struct RayHit(BoxCollider Collider, Vector3 Point, float Distance)
{
    public SceneObject Object => Collider.Object;

    /// <summary>The nearest component of a kind on the object that was hit or above it.</summary>
    public T? Find<T>() where T : class => Object.GetInParents<T>();
}
