namespace Vantor;

/// <summary>A target object that is given directly, searched for, or passed later by a scene.</summary>
public class LocalTarget : TargetObject, ISetTarget
{
    /// <summary>True while the object is still to be passed by <see cref="SetTarget"/>.</summary>
    public bool waitReference;
    public SceneObject? target;

    /// <summary>Searches for the object each time it is needed. Replaces <see cref="target"/>.</summary>
    public Func<SceneObject?>? find;

    public override bool CanGetTarget() => !waitReference && find is null || GetTarget() is { ActiveInHierarchy: true };
    public override SceneObject? GetTarget() => find is null ? target.OrNull() : find();
    public override void Release() { }

    public void SetTarget(TargetReferencesSettings reference)
    {
        if (waitReference)
            target = reference.target;
    }
}
