namespace Vantor;

/// <summary>Base class for the ways to find an object at which tutorials point, in the interface or in the 3D world.</summary>
public abstract class TargetObject
{
    public bool isInitialized;

    /// <summary>Returns whether the search is over. Called in every frame until it returns true. The tutorial then shows its effects.</summary>
    public abstract bool CanGetTarget();

    /// <summary>Returns the object at which the tutorial points. If this is null, the tutorial shows no effects for this target.</summary>
    public abstract SceneObject? GetTarget();

    /// <summary>Called when the tutorial no longer points at the object. Overrides undo what they have changed in the game.</summary>
    public abstract void Release();

    /// <summary>Called when an object of the 3D world has been out of sight for some time. Overrides move the camera back to it.</summary>
    public virtual void MoveIntoView() { }

    /// <summary>Called once, before the object at which the tutorial points is first searched for.</summary>
    protected virtual void Initialize() => isInitialized = true;

    /// <summary>Calls <see cref="Initialize"/>, unless this has already happened.</summary>
    public void CheckIsInitialized()
    {
        if (!isInitialized)
            Initialize();
    }
}
