namespace Vantor;

public static partial class HelperCore
{
    /// <summary>Waits until the player clicks anywhere, then calls the callback.</summary>
    public static IEnumerator CheckAnyClick(Action? callbackClick, bool triggerAudio)
    {
        do
            yield return null;
        while (World.Current.Input.Touches is not [{ State: TouchState.Ended }, ..]);
        if (triggerAudio)
            TriggerAudio(AudioList.BUTTON_CLICK);
        callbackClick?.Invoke();
    }
}
