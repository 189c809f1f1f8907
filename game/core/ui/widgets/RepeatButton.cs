namespace Vantor.UI;

/// <summary>Lets a button change a number: a tap changes it by one, holding the button changes it faster and faster.</summary>
public sealed class RepeatButton : Component
{
    const float FirstRepeatSeconds = 0.4f, RepeatSeconds = 0.09f;

    Action<int> changeAmountWhileHeld = null!;
    Func<int> getHighestTotal = null!;
    double nextRepeat;
    int repeatCount;
    bool isHeld;

    /// <summary>Lets a button change a number that the caller stores.</summary>
    /// <param name="onSingleTap">Called for a single tap. It must change the number by one.</param>
    /// <param name="changeAmountWhileHeld">Called repeatedly while the button is held, with the amount of the change.</param>
    /// <param name="getHighestTotal">Returns the largest possible number. Each change is at most a twentieth of it, but at least 1.</param>
    public static void AddTo(Button button, Action onSingleTap, Action<int> changeAmountWhileHeld, Func<int> getHighestTotal) =>
        button.Object.Add<RepeatButton>(repeater =>
        {
            repeater.changeAmountWhileHeld = changeAmountWhileHeld;
            repeater.getHighestTotal = getHighestTotal;
            button.PressChanged = repeater.SetHeld;

            // after the button was held, its release must not count as a tap
            button.Clicked.Add(() =>
            {
                if (repeater.repeatCount == 0)
                    onSingleTap();
                repeater.repeatCount = 0;
            });
        });

    void SetHeld(bool isDown)
    {
        isHeld = isDown;
        if (isDown)
        {
            repeatCount = 0;
            nextRepeat = World.Time.ScaledSeconds + FirstRepeatSeconds;
        }
    }

    protected override void OnDisabled() => isHeld = false;

    protected override void OnStep()
    {
        if (!isHeld || World.Time.ScaledSeconds < nextRepeat)
            return;

        nextRepeat = World.Time.ScaledSeconds + RepeatSeconds;

        // the number changes by 1 at first, later by 10, 100 and 1000, if this is at most a twentieth of the largest possible number
        var step = (int)MathF.Pow(10, Math.Min(3, ++repeatCount / 6));
        while (step > 1 && step > getHighestTotal() / 20)
            step /= 10;
        changeAmountWhileHeld(step);
    }
}
