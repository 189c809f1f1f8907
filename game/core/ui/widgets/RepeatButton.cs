namespace Vantor.UI;

/// <summary>Lets a button count: a tap counts one, and holding it counts faster and faster.</summary>
public sealed class RepeatButton : Component
{
    const float FirstRepeatSeconds = 0.4f, RepeatSeconds = 0.09f;

    Action<int> count = null!;
    Func<int> getTotal = null!;
    double nextRepeat;
    int repeats;
    bool isHeld;

    /// <param name="tap">Called for a single tap. Counts one.</param>
    /// <param name="count">Called repeatedly while the button is held, with the number to add.</param>
    /// <param name="getTotal">Returns the total number that can be counted. It limits the speed.</param>
    public static void AddTo(Button button, Action tap, Action<int> count, Func<int> getTotal) => button.Object.Add<RepeatButton>(one =>
    {
        (one.count, one.getTotal) = (count, getTotal);
        button.PressChanged = one.Hold;
        // a button that was held has already counted, so releasing it must not count again
        button.Clicked.Add(() =>
        {
            if (one.repeats == 0)
                tap();
            one.repeats = 0;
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
