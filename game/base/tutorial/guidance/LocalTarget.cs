namespace Vantor;

/// <summary>An object at which tutorials can point. It is set directly, set later by a scene, or found by a function.</summary>
public class LocalTarget : TargetObject, ISetTarget
{
    /// <summary>True if a scene sets the object later by calling SetTarget.</summary>
    public bool waitReference;
    public SceneObject? target;

    /// <summary>Finds the target object each time it is needed. If this function is set, the field <c>target</c> isn't used.</summary>
    public Func<SceneObject?>? findTarget;

    public override bool CanGetTarget() => !waitReference && findTarget is null || GetTarget() is { IsActiveInHierarchy: true };
    public override SceneObject? GetTarget() => findTarget is null ? target.NullIfDestroyed() : findTarget();
    public override void Release() { }

    public void SetTarget(TargetReferencesSettings reference)
    {
        if (waitReference)
            target = reference.target;
    }
}
