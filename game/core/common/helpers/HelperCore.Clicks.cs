namespace Vantor;

public static partial class HelperCore
{
    /// <summary>Waits until the player clicks anywhere, then calls the callback. A click counts when the finger or mouse button is released.</summary>
    /// <param name="triggerAudio">True to play the sound of a button click too.</param>
    public static IEnumerator CheckAnyClick(Action? callbackClick, bool triggerAudio)
    {
        var hasClicked = false;
        while (!hasClicked)
        {
            yield return null;
            hasClicked = World.Current.Input.Touches is [{ State: TouchState.Ended }, ..];
        }

        if (triggerAudio)
            TriggerAudio(AudioList.BUTTON_CLICK);
        callbackClick?.Invoke();
    }
}
