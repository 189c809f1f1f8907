namespace Vantor.UI;

/// <summary>Invokes a callback as soon as the object is touched, before the finger is lifted.</summary>
public class MoreButtonCallbacks : Component, IPressable
{
    public CallbackList onPress = new();

    void IPressable.OnPress(Pointer pointer) => onPress.Invoke();

    void IPressable.OnRelease(Pointer pointer, bool cancelled) { }
}
