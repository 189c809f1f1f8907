namespace Vantor.UI;

/// <summary>Tells when a finger comes down on a button, and when it is lifted.</summary>
public sealed class HoldButton : Component, IPressable
{
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }

    void IPressable.OnPress(Pointer pointer) => Pressed?.Invoke();

    void IPressable.OnRelease(Pointer pointer, bool cancelled) => Released?.Invoke();
}
