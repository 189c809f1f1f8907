namespace Vantor;

/// <summary>Calls <see cref="OnTapEvent"/> when its object is tapped.</summary>
public class OnTapBehaviour : Component, ITap
{
    public bool interactable = true;
    public CallbackList<CustomTouch> OnTapEvent = new();

    public void OnTap(CustomTouch touchData)
    {
        if (interactable)
            OnTapEvent.Invoke(touchData);
    }
}
