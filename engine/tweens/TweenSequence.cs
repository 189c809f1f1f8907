namespace Engine;

/// <summary>A series of tweens, pauses and calls, one after another or at the same time, that plays as a single tween.</summary>
public sealed class TweenSequence : Tween
{
    readonly List<SequencePart> parts = [];
    float length, lastStart;

    // how many seconds of the current loop have been played; -1 before its start, because 0 would mean that actions at second 0 were already called
    float playedSeconds = -1;

    public TweenSequence(object target) : base(target) => Ease = Ease.Linear;

    public override float Seconds
    {
        get => length;
        init => length = value;
    }

    /// <summary>Plays a tween after everything that was added before.</summary>
    public TweenSequence Then(Tween tween) => Add(tween, length);

    /// <summary>Plays a tween at the same time as the one that was added before.</summary>
    public TweenSequence With(Tween tween) => Add(tween, lastStart);

    public TweenSequence ThenWait(float seconds)
    {
        lastStart = length;
        length += seconds;
        return this;
    }

    public TweenSequence ThenCall(Action call)
    {
        parts.Add(new SequencePart(length, length, null, call));
        return this;
    }

    TweenSequence Add(Tween tween, float from)
    {
        World.Current.Tweens.Remove(tween);
        lastStart = from;
        from += tween.DelaySeconds;
        parts.Add(new SequencePart(from, from + tween.Seconds, tween, null));
        length = MathF.Max(length, from + tween.Seconds);
        return this;
    }

    protected override void ReadInitialState() { }

    protected override void Rewind() => playedSeconds = -1;

    protected override void ShowProgress(float progress)
    {
        var to = progress * length;
        if (to >= playedSeconds)
            PlayForward(to);
        else if (LoopType == LoopType.Yoyo)
            PlayBackward(to);
        else
        {
            PlayForward(length);
            playedSeconds = -1;
            PlayForward(to);
        }
    }

    void PlayForward(float targetSeconds)
    {
        var from = playedSeconds;
        playedSeconds = targetSeconds;
        for (var index = 0; index < parts.Count; index++)
        {
            var part = parts[index];
            if (part.Start > targetSeconds || part.End <= from)
                continue;
            if (part.Call is not null && part.Start > from)
                part.Call();
            if (part.Tween is not { } tween)
                continue;
            tween.ShowEasedProgress(GetProgress(part, targetSeconds));
            if (part.End <= targetSeconds)
                tween.OnEnd?.Invoke();
        }
    }

    void PlayBackward(float targetSeconds)
    {
        var from = playedSeconds;
        playedSeconds = targetSeconds;
        for (var index = parts.Count - 1; index >= 0; index--)
            if (parts[index].Start < from && parts[index].End >= targetSeconds)
                parts[index].Tween?.ShowEasedProgress(GetProgress(parts[index], targetSeconds));
    }

    static float GetProgress(in SequencePart part, float at) => part.End <= part.Start ? 1 : Math.Clamp((at - part.Start) / (part.End - part.Start), 0, 1);

    readonly record struct SequencePart(float Start, float End, Tween? Tween, Action? Call);
}
