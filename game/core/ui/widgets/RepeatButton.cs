namespace Vantor.UI;

/// <summary>Lets a button change a number: a tap changes it by one, holding the button changes it faster and faster.</summary>
public sealed class RepeatButton : Component
{
    const float FirstRepeatSeconds = 0.4f, RepeatSeconds = 0.09f;

    Action<int> count = null!;
    Func<int> getTotal = null!;
    double nextRepeat;
    int repeats;
    bool isHeld;

    /// <param name="onTap">Called for a single tap. It must change the number by one.</param>
    /// <param name="onRepeat">Called repeatedly while the button is held, with the amount of the change.</param>
    /// <param name="getTotal">Returns the largest possible number. Each change is at most a twentieth of it.</param>
    public static void AddTo(Button button, Action onTap, Action<int> onRepeat, Func<int> getTotal) => button.Object.Add<RepeatButton>(repeater =>
    {
        (repeater.count, repeater.getTotal) = (onRepeat, getTotal);
        button.PressChanged = repeater.Hold;
        // after the button was held, its release must not count as a tap
        button.Clicked.Add(() =>
        {
            if (repeater.repeats == 0)
                onTap();
            repeater.repeats = 0;
        });
    });

    void Hold(bool isDown)
    {
        isHeld = isDown;
        if (isDown)
            (repeats, nextRepeat) = (0, World.Time.Now + FirstRepeatSeconds);
    }

    protected override void OnDisabled() => isHeld = false;

    protected override void OnStep()
    {
        if (!isHeld || World.Time.Now < nextRepeat)
            return;
        nextRepeat = World.Time.Now + RepeatSeconds;
        // starts with steps of 1, later 10, 100 and 1000, but a step is never more than a twentieth of the total
        var step = (int)MathF.Pow(10, Math.Min(3, ++repeats / 6));
        while (step > 1 && step > getTotal() / 20)
            step /= 10;
        count(step);
    }
}
