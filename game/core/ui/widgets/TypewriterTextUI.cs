namespace Vantor.UI;

/// <summary>Shows a text letter by letter.</summary>
public class TypewriterTextUI : Component
{
    public Text targetText = null!;

    /// <summary>Seconds for each letter.</summary>
    public float revealSpeed = 0.05f;

    /// <summary>Whether somebody murmurs as the first letters come.</summary>
    public bool isSpoken;

    /// <summary>Called when the last letter has disappeared.</summary>
    public CallbackList onTextDisappeared = new();

    /// <summary>Whether letters are still to come.</summary>
    public bool IsTyping => targetText.VisibleLetters < targetText.Letters;

    public void ShowText(string text, bool withAnimation)
    {
        StopAllRoutines();
        targetText.Content = text;
        targetText.VisibleLetters = int.MaxValue;
        if (withAnimation && Object.ActiveInHierarchy)
            StartRoutine(Reveal());
    }

    /// <summary>Takes the letters away again, one by one from the end.</summary>
    public void StartDisappearingText()
    {
        StopAllRoutines();
        StartRoutine(Disappear());
    }

    IEnumerator Disappear()
    {
        for (targetText.VisibleLetters = targetText.Letters; targetText.VisibleLetters > 0; targetText.VisibleLetters--)
            yield return new WaitSeconds(revealSpeed);
        onTextDisappeared.Invoke();
    }

    IEnumerator Reveal()
    {
        if (isSpoken)
            HelperCore.TriggerAudio(AudioList.DIALOGUE_TEXT_LOOP);
        for (targetText.VisibleLetters = 1; IsTyping; targetText.VisibleLetters++)
            yield return new WaitSeconds(revealSpeed);
    }
}
