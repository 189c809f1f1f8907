namespace Engine;

/// <summary>How much room an object and everything below it takes in the world.</summary>
public static class Bounds
{
    /// <summary>The box around all models that are on; empty when there is none. Particles don't count.</summary>
    public static Box3 GetModelBounds(this SceneObject one)
    {
        var bounds = Box3.Empty;
        foreach (var view in one.GetAllInBranch<ModelView>())
            bounds = bounds.Union(view.Bounds);
        return bounds;
    }

    /// <summary>The box around all colliders that are on; empty when there is none.</summary>
    public static Box3 GetColliderBounds(this SceneObject one)
    {
        var bounds = Box3.Empty;
        foreach (var collider in one.GetAllInBranch<BoxCollider>())
            if (collider.IsActiveAndEnabled)
                bounds = bounds.Union(collider.Bounds);
        return bounds;
    }
}
