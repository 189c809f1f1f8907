namespace Vantor;

/// <summary>Leaves out what a platform can't do.</summary>
public class DisableOnPlatform : Component
{
    /// <summary>Its own object unless the layout names another.</summary>
    public SceneObject? target;

    public bool disableOnAndroid;
    public bool disableOnIOS;

    protected override void OnStarted()
    {
        if ((disableOnAndroid && OperatingSystem.IsAndroid()) || (disableOnIOS && OperatingSystem.IsIOS()))
            (target ?? Object).SetActive(false);
    }
}
