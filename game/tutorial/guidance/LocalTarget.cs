namespace Vantor;

/// <summary>An object that is known, or that a scene hands over later.</summary>
public class LocalTarget : TargetObject
{
    /// <summary>The object is still to be handed over.</summary>
    public bool waitReference;
    public SceneObject? target;

    public override bool CanGetTarget() => !waitReference || target is not null;
    public override SceneObject? GetTarget() => target;
    public override void Release() { }
}
