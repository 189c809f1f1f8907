namespace Vantor.UI;

/// <summary>Shows a number whose digits flip over one after another when it changes.</summary>
public sealed class FlipNumberDisplay : Component
{
    const float TurnSeconds = 0.11f, Pause = 0.06f;

    public Text[] digits = [];

    int shown;

    public void Show(int value, bool isAnimated)
    {
        if (isAnimated && value == shown)
            return;
        shown = value;
        var newText = $"{Math.Clamp(value, 0, (int)Math.Pow(10, digits.Length) - 1)}".PadLeft(digits.Length);
        StopAllRoutines();
        if (isAnimated && Object.ActiveInHierarchy)
            StartRoutine(Turn(newText));
        else
            for (var index = 0; index < digits.Length; index++)
                Write(index, newText);
    }

    void Write(int index, string newText)
    {
        digits[index].Object.Parent!.LocalScale = Vector3.One;
        digits[index].Content = $"{newText[index]}";
    }

    IEnumerator Turn(string newText)
    {
        for (var index = digits.Length - 1; index >= 0; index--)
        {
            if (digits[index].Content == $"{newText[index]}")
                continue;
            var plate = digits[index].Object.Parent!;
            HelperCore.TriggerAudio("league_flip");
            yield return plate.TweenScale(new(1, 0.04f, 1), TurnSeconds, Ease.QuadIn);
            digits[index].Content = $"{newText[index]}";
            plate.TweenScale(Vector3.One, TurnSeconds, Ease.BackOut);
            yield return new WaitSeconds(Pause);
        }
    }
}
