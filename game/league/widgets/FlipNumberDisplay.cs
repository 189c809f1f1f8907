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

        shownNumber = value;
        StopFlipping();
        var newText = GetTextForPlates(value);
        if (isAnimated && Object.IsActiveInHierarchy)
        {
            StartRoutine(FlipDigits(newText));
            return;
        }

        for (var index = 0; index < digitTexts.Length; index++)
            digitTexts[index].Content = $"{newText[index]}";
    }

    /// <summary>Ends the animation, and turns all plates to the front. A digit that the next number keeps would otherwise stay turned away.</summary>
    void StopFlipping()
    {
        StopAllRoutines();
        foreach (var digitText in digitTexts)
        {
            var plate = digitText.Object.Parent!;
            World.Tweens.Kill(plate);
            plate.LocalScale = Vector3.One;
        }
    }

    /// <summary>Returns a text with one character for each plate. A short number has spaces in front.</summary>
    string GetTextForPlates(int number)
    {
        var plateCount = digitTexts.Length;
        var highestNumber = (int)Math.Pow(10, plateCount) - 1;
        return $"{Math.Clamp(number, 0, highestNumber)}".PadLeft(plateCount);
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

            // turns the plate until only its edge is visible
            var plate = digitText.Object.Parent!;
            HelperCore.TriggerAudio("league_flip");
            yield return plate.TweenScale(new(1, 0.04f, 1), HalfTurnSeconds, Ease.QuadIn);

            // turns the plate back with the new digit. The next plate already starts during this movement
            digitText.Content = newDigit;
            plate.TweenScale(Vector3.One, HalfTurnSeconds, Ease.BackOut);
            yield return new WaitSeconds(SecondsBetweenDigits);
        }
    }
}
