namespace Vantor.UI;

/// <summary>Shows a text letter by letter.</summary>
public class TypewriterTextUI : Component
{
    public Text targetText = null!;

    /// <summary>Seconds per letter.</summary>
    public float revealSpeed = 0.05f;

    /// <summary>True if the sound of a murmuring voice is played when the text begins.</summary>
    public bool playsVoice;

    /// <summary>True while more letters will appear.</summary>
    public bool IsTyping => targetText.VisibleLetterCount < targetText.LetterCount;

    /// <summary>Shows a text letter by letter or, without an animation, as a whole.</summary>
    public void ShowText(string text, bool withAnimation)
    {
        StopAllRoutines();
        targetText.Content = text;
        targetText.VisibleLetterCount = int.MaxValue;

        if (withAnimation && Object.IsActiveInHierarchy)
            StartRoutine(Reveal());
    }

    IEnumerator Reveal()
    {
        if (playsVoice)
            HelperCore.TriggerAudio(AudioList.DIALOGUE_TEXT_LOOP);

        targetText.VisibleLetterCount = 1;
        while (targetText.VisibleLetterCount < targetText.LetterCount)
        {
            yield return new WaitSeconds(revealSpeed);
            targetText.VisibleLetterCount++;
        }
    }
}
