namespace Engine;

/// <summary>A box, turning with its object, that rays can hit.</summary>
public class BoxCollider : Component
{
    public Vector3 Centre { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>In its object's own coordinates.</summary>
    public Box3 Local => Box3.Around(Centre, Size);

    /// <summary>The upright box around it in the world, as it stands right now.</summary>
    public Box3 Bounds => Local.Transform(Object.ToWorld);

    /// <summary>Takes the size of everything that is drawn below its object.</summary>
    public void FitToModels()
    {
        var bounds = Box3.Empty;
        foreach (var view in Object.GetAllInBranch<ModelView>(withInactive: true))
            bounds = bounds.Union(view.Model.Bounds.Transform(view.Object.ToWorld * Object.FromWorld));
        if (bounds.IsEmpty)
            return;
        (Centre, Size) = (bounds.Centre, bounds.Size);
    }

    protected internal override void OnEnabled() => World.Colliders.Add(this);

    protected internal override void OnDisabled() => World.Colliders.Remove(this);

    /// <summary>How far along the ray it is hit.</summary>
    internal float? Meet(in Ray ray, float radius)
    {
        if (radius > 0)
        {
            // a thick ray hits what a thin one hits of a box that is larger by its radius
            var bounds = Bounds;
            return ray.Meet(new Box3(bounds.Min - new Vector3(radius), bounds.Max + new Vector3(radius)));
        }
        return ray.Into(Object.FromWorld, out var length)?.Meet(Local) / length;
    }
}
