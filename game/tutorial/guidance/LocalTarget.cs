namespace Vantor;

/// <summary>An object that is known, or that a scene hands over later.</summary>
public class LocalTarget : TargetObject, ISetTarget
{
    /// <summary>The object is still to be handed over.</summary>
    public bool waitReference;
    public SceneObject? target;

    public override bool CanGetTarget() => !waitReference || target.OrNone() is not null;
    public override SceneObject? GetTarget() => target.OrNone();
    public override void Release() { }

    public void SetTarget(TargetReferencesSettings reference)
    {
        if (waitReference)
            target = reference.target;
    }
}
