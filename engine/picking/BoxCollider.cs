namespace Engine;

/// <summary>An invisible box around an object, which rays can hit. It moves and rotates with the object.</summary>
public class BoxCollider : Component
{
    public Vector3 Centre { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>The box in the coordinates of its object.</summary>
    public Box3 LocalBounds => Box3.FromCentre(Centre, Size);

    /// <summary>The axis-aligned box that encloses this one, in world coordinates.</summary>
    public Box3 WorldBounds => LocalBounds.Transform(Object.LocalToWorld);

    /// <summary>Sets this invisible box so that it encloses all models of this component's object and its child objects.</summary>
    public void FitToModels()
    {
        var bounds = Box3.Empty;
        foreach (var view in Object.GetAllInBranch<ModelView>(withInactive: true))
        {
            var modelToObject = view.Object.LocalToWorld * Object.WorldToLocal;
            bounds = bounds.Union(view.Model.Bounds.Transform(modelToObject));
        }

        if (bounds.IsEmpty)
            return;

        Centre = bounds.Centre;
        Size = bounds.Size;
    }

    protected internal override void OnEnabled() => World.Colliders.Add(this);

    protected internal override void OnDisabled() => World.Colliders.Remove(this);

    /// <summary>Returns the distance at which a ray hits the box, or null. A radius above 0 makes the ray thicker.</summary>
    internal float? FindHitDistance(in Ray ray, float rayRadius)
    {
        // instead of making the ray thicker, enlarges the box
        if (rayRadius > 0)
            return ray.FindDistanceTo(WorldBounds.Grow(rayRadius));

        var localRay = ray.ToLocal(Object.WorldToLocal, out var localUnitsPerMetre);
        var distanceInLocalUnits = localRay?.FindDistanceTo(LocalBounds);
        return distanceInLocalUnits / localUnitsPerMetre;
    }
}
