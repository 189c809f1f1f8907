namespace Vantor.UI;

/// <summary>Makes a button count: a tap counts one, and while it is held it counts on, ever faster.</summary>
public sealed class CountingButton : Component
{
    const float RepeatsAfter = 0.4f, Repeats = 0.09f;

    Action<int> count = null!;
    Func<int> most = null!;
    double nextRepeat;
    int repeats;
    bool isHeld;

    /// <param name="tap">Counts one.</param>
    /// <param name="count">Told how many to count while it is held.</param>
    /// <param name="most">All that there is to count.</param>
    public static void Make(Button button, Action tap, Action<int> count, Func<int> most) => button.Object.Add<CountingButton>(one =>
    {
        (one.count, one.most) = (count, most);
        button.Held = one.Hold;
        // lifting the finger counts no further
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
            (repeats, nextRepeat) = (0, World.Time.Now + RepeatsAfter);
    }

    protected override void OnDisabled() => isHeld = false;

    protected override void OnStep()
    {
        if (!isHeld || World.Time.Now < nextRepeat)
            return;
        nextRepeat = World.Time.Now + Repeats;
        // the first ones go by one, later ones by ten and more, but never by much of all that there is
        var step = (int)MathF.Pow(10, Math.Min(3, ++repeats / 6));
        while (step > 1 && step > most() / 20)
            step /= 10;
        count(step);
    }
}
