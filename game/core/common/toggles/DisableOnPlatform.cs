namespace Vantor;

/// <summary>Deactivates an object on certain platforms.</summary>
public class DisableOnPlatform : Component
{
    /// <summary>The object to deactivate. Null stands for the component's own object.</summary>
    public SceneObject? target;

    public bool disableOnAndroid;
    public bool disableOnIOS;

    protected override void OnStarted()
    {
        if ((disableOnAndroid && OperatingSystem.IsAndroid()) || (disableOnIOS && OperatingSystem.IsIOS()))
            (target ?? Object).SetActive(false);
    }
}
