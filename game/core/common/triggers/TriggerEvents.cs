namespace Vantor;

/// <summary>Invokes callbacks when its object is pressed, released or clicked.</summary>
public class TriggerEvents : Component, IPressable, IClickable
{
    public CallbackList OnPointerDownEvent = new();
    public CallbackList OnPointerUpEvent = new();
    public CallbackList OnClickEvent = new();

    void IPressable.OnPress(Pointer pointer) => OnPointerDownEvent.Invoke();

    void IPressable.OnRelease(Pointer pointer, bool cancelled) => OnPointerUpEvent.Invoke();

    void IClickable.OnClick(Pointer pointer) => OnClickEvent.Invoke();
}
