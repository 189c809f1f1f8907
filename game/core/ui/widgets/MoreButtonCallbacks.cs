namespace Vantor.UI;

/// <summary>Calls what is bound to it as soon as it is touched, before the finger is lifted.</summary>
public class MoreButtonCallbacks : Component, IPressable
{
    public CallbackList onPress = new();

    void IPressable.OnPress(Pointer pointer) => onPress.Invoke();

    void IPressable.OnRelease(Pointer pointer, bool cancelled) { }
}
