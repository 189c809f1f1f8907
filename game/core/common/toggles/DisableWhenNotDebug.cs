namespace Vantor;

/// <summary>Deactivates its object at the start, because the object is only meant for developers.</summary>
public class DisableWhenNotDebug : Component
{
    protected override void OnStarted() => Object.SetActive(false);
}
