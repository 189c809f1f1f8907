namespace Vantor;

/// <summary>Deactivates an object that is only meant for developers. This happens in every build, even in a debug build.</summary>
public class DisableWhenNotDebug : Component
{
    protected override void OnStarted() => Object.SetActive(false);
}
