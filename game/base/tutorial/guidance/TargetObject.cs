namespace Vantor;

/// <summary>Base class for the ways to find an object at which tutorials point, in the interface or in the 3D world.</summary>
public abstract class TargetObject
{
    public bool isInitialized;

    public abstract bool CanGetTarget();
    public abstract SceneObject? GetTarget();
    public abstract void Release();

    /// <summary>Moves the view back to the tutorial's target object after the player has scrolled it out of sight.</summary>
    public virtual void MoveIntoView() { }

    /// <summary>Called once, before the object at which the tutorial points is first searched for.</summary>
    protected virtual void Initialize() => isInitialized = true;

    public void CheckIsInitialized()
    {
        if (!isInitialized)
            Initialize();
    }
}
