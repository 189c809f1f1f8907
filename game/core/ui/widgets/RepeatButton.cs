namespace Vantor.UI;

/// <summary>Lets a button change a number: a tap changes it by one, holding the button changes it faster and faster.</summary>
public sealed class RepeatButton : Component
{
    const float FirstRepeatSeconds = 0.4f, RepeatSeconds = 0.09f;

    Action<int> changeAmountWhileHeld = null!;
    Func<int> getHighestTotal = null!;

    /// <summary>Time of the next change while the button is held, in seconds of the world's clock.</summary>
    double nextRepeat;

    /// <summary>How often the number has changed since the button was pressed.</summary>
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
            button.Clicked.Add(() =>
            {
                // after the button was held, its release must not count as a tap
                var wasHeld = repeater.repeatCount > 0;
                if (!wasHeld)
                    onSingleTap();
                repeater.repeatCount = 0;
            });
        });

    void SetHeld(bool isDown)
    {
        isHeld = isDown;
        if (!isDown)
            return;

        repeatCount = 0;
        nextRepeat = World.Time.ScaledSeconds + FirstRepeatSeconds;
    }

    protected override void OnDisabled() => isHeld = false;

    protected override void OnStep()
    {
        if (!isHeld || World.Time.ScaledSeconds < nextRepeat)
            return;

        nextRepeat = World.Time.ScaledSeconds + RepeatSeconds;
        repeatCount++;
        var change = GetStep();
        changeAmountWhileHeld(change);
    }

    /// <summary>Returns by how much the number changes: by 1 at first, and after every six changes by ten times as much, up to 1000. It changes by at
    /// most a twentieth of the largest possible number, but at least by 1.</summary>
    int GetStep()
    {
        var zeros = Math.Min(3, repeatCount / 6);
        var step = (int)MathF.Pow(10, zeros);
        while (step > 1 && step > getHighestTotal() / 20)
            step /= 10;
        return step;
    }
}
