namespace Vantor;

/// <summary>An object that is known, or that a scene hands over later.</summary>
public class LocalTarget : TargetObject, ISetTarget
{
    /// <summary>The object is still to be handed over.</summary>
    public bool waitReference;
    public SceneObject? target;

    /// <summary>Looks for the object whenever it is needed.</summary>
    public Func<SceneObject?>? find;

    public override bool CanGetTarget() => !waitReference && find is null || GetTarget() is { ActiveInHierarchy: true };
    public override SceneObject? GetTarget() => find is null ? target.OrNone() : find();
    public override void Release() { }

    public void SetTarget(TargetReferencesSettings reference)
    {
        if (waitReference)
            target = reference.target;
    }
}
