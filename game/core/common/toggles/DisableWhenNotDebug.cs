namespace Vantor;

/// <summary>Deactivates its object, which is only meant for developers.</summary>
public class DisableWhenNotDebug : Component
{
    protected override void OnStarted() => Object.SetActive(false);
}
