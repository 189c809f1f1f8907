namespace Vantor.UI;

/// <summary>Shows a text letter by letter.</summary>
public class TypewriterTextUI : Component
{
    public Text targetText = null!;

    /// <summary>Seconds for each letter.</summary>
    public float revealSpeed = 0.05f;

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

    // as many letters as time has brought: a slow picture shows no torn words
    int LettersSince(double begun) => (int)((World.Time.Now - begun) / revealSpeed);

    IEnumerator Disappear()
    {
        var (begun, all) = (World.Time.Now, targetText.Letters);
        while ((targetText.VisibleLetters = Math.Max(0, all - LettersSince(begun))) > 0)
            yield return null;
        onTextDisappeared.Invoke();
    }

    IEnumerator Reveal()
    {
        for (var begun = World.Time.Now; ;)
        {
            targetText.VisibleLetters = 1 + LettersSince(begun);
            if (!IsTyping)
                yield break;
            yield return null;
        }
    }
}
