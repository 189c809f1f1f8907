namespace Vantor.UI;

/// <summary>Shows a number whose digits flip over one after another when it changes.</summary>
public sealed class FlipNumberDisplay : Component
{
    const float HalfTurnSeconds = 0.11f, SecondsBetweenDigits = 0.06f;

    public Text[] digitTexts = [];

    int shownNumber;

    public void ShowNumber(int value, bool isAnimated)
    {
        // the digits already show this number, or are still flipping to it
        if (isAnimated && value == shownNumber)
            return;

        // fills the places before the first digit with spaces
        shownNumber = value;
        var highestNumber = (int)Math.Pow(10, digitTexts.Length) - 1;
        var newText = $"{Math.Clamp(value, 0, highestNumber)}".PadLeft(digitTexts.Length);

        StopAllRoutines();
        if (isAnimated && Object.IsActiveInHierarchy)
            StartRoutine(FlipDigits(newText));
        else
            for (var index = 0; index < digitTexts.Length; index++)
                ShowDigit(index, newText);
    }

    /// <summary>Shows one digit without an animation.</summary>
    void ShowDigit(int index, string newText)
    {
        digitTexts[index].Object.Parent!.LocalScale = Vector3.One;
        digitTexts[index].Content = $"{newText[index]}";
    }

    /// <summary>Flips the plates of all digits that change, beginning with the last one.</summary>
    IEnumerator FlipDigits(string newText)
    {
        for (var index = digitTexts.Length - 1; index >= 0; index--)
        {
            var digitText = digitTexts[index];
            var newDigit = $"{newText[index]}";
            if (digitText.Content == newDigit)
                continue;

            var plate = digitText.Object.Parent!;
            HelperCore.TriggerAudio("league_flip");
            yield return plate.TweenScale(new(1, 0.04f, 1), HalfTurnSeconds, Ease.QuadIn);
            digitText.Content = newDigit;
            plate.TweenScale(Vector3.One, HalfTurnSeconds, Ease.BackOut);
            yield return new WaitSeconds(SecondsBetweenDigits);
        }
    }
}
