namespace Engine;

/// <summary>A series of tweens, pauses and calls, one after another or at the same time, that plays as a single tween.</summary>
public sealed class Sequence : Tween
{
    readonly List<Part> parts = [];
    float length, lastFrom;

    // seconds of the current loop that are already played; -1 at its start, so that calls at 0 are still made
    float reached = -1;

    public Sequence(object target) : base(target) => Ease = Ease.Linear;

    public override float Seconds
    {
        get => length;
        init => length = value;
    }

    /// <summary>Plays a tween after everything that was added before.</summary>
    public Sequence Then(Tween tween) => Add(tween, length);

    /// <summary>Plays a tween at the same time as the one that was added before.</summary>
    public Sequence With(Tween tween) => Add(tween, lastFrom);

    public Sequence ThenWait(float seconds)
    {
        lastFrom = length;
        length += seconds;
        return this;
    }

    public Sequence ThenCall(Action call)
    {
        parts.Add(new Part(length, length, null, call));
        return this;
    }

    Sequence Add(Tween tween, float from)
    {
        World.Current.Tweens.Remove(tween);
        lastFrom = from;
        from += tween.Delay;
        parts.Add(new Part(from, from + tween.Seconds, tween, null));
        length = MathF.Max(length, from + tween.Seconds);
        return this;
    }

    protected override void Begin() { }

    protected override void Rewind() => reached = -1;

    protected override void Show(float progress)
    {
        var to = progress * length;
        if (to >= reached)
            Forward(to);
        else if (LoopType == LoopType.Yoyo)
            Back(to);
        else
        {
            Forward(length);
            reached = -1;
            Forward(to);
        }
    }

    void Forward(float targetSeconds)
    {
        var from = reached;
        reached = targetSeconds;
        for (var index = 0; index < parts.Count; index++)
        {
            var part = parts[index];
            if (part.From > targetSeconds || part.Until <= from)
                continue;
            if (part.Call is not null && part.From > from)
                part.Call();
            if (part.Tween is not { } tween)
                continue;
            tween.ShowAsPart(ShareOf(part, targetSeconds));
            if (part.Until <= targetSeconds)
                tween.OnEnd?.Invoke();
        }
    }

    void Back(float targetSeconds)
    {
        var from = reached;
        reached = targetSeconds;
        for (var index = parts.Count - 1; index >= 0; index--)
            if (parts[index].From < from && parts[index].Until >= targetSeconds)
                parts[index].Tween?.ShowAsPart(ShareOf(parts[index], targetSeconds));
    }

    static float ShareOf(in Part part, float at) => part.Until <= part.From ? 1 : Math.Clamp((at - part.From) / (part.Until - part.From), 0, 1);

    readonly record struct Part(float From, float Until, Tween? Tween, Action? Call);
}
