namespace Vantor;

/// <summary>A rule that finds an object on the screen or in the world, once it is there.</summary>
public abstract class TargetObject
{
    public bool isInitialized;

    public abstract bool CanGetTarget();
    public abstract SceneObject? GetTarget();
    public abstract void Release();

    /// <summary>The player has scrolled it out of the picture, and would look for it in vain.</summary>
    public virtual void LeadBack() { }

    /// <summary>Called once, before the first question.</summary>
    protected virtual void Initialize() => isInitialized = true;

    public void CheckIsInitialized()
    {
        if (!isInitialized)
            Initialize();
    }
}
