namespace Engine;

/// <summary>A series of tweens, pauses and calls, one after another or at the same time, that plays as a single tween.</summary>
public sealed class TweenSequence : Tween
{
    readonly List<SequencePart> parts = [];
    float totalSeconds;

    // when the last tween or pause begins, in seconds from the start of the sequence
    float lastStartSeconds;

    // how many seconds of the current loop have been played; -1 before its start, because 0 would mean that actions at second 0 were already called
    float playedSeconds = -1;

    public TweenSequence(object target) : base(target) => Ease = Ease.Linear;

    public override float Seconds
    {
        get => totalSeconds;
        init => totalSeconds = value;
    }

    /// <summary>Plays a tween after everything that was added before.</summary>
    public TweenSequence Then(Tween tween) => Add(tween, totalSeconds);

    /// <summary>Plays a tween at the same time as the tween or pause that was added before.</summary>
    public TweenSequence With(Tween tween) => Add(tween, lastStartSeconds);

    public TweenSequence ThenWait(float seconds)
    {
        lastStartSeconds = totalSeconds;
        totalSeconds += seconds;
        return this;
    }

    public TweenSequence ThenCall(Action call)
    {
        parts.Add(new SequencePart(totalSeconds, totalSeconds, Tween: null, call));
        return this;
    }

    TweenSequence Add(Tween tween, float startSeconds)
    {
        // the sequence plays the tween from now on
        World.Current.Tweens.Remove(tween);

        lastStartSeconds = startSeconds;
        var startAfterDelay = startSeconds + tween.DelaySeconds;
        var endSeconds = startAfterDelay + tween.Seconds;
        parts.Add(new SequencePart(startAfterDelay, endSeconds, tween, Call: null));
        totalSeconds = MathF.Max(totalSeconds, endSeconds);
        return this;
    }

    // each tween of the sequence reads its own initial state
    protected override void ReadInitialState() { }

    protected override void Rewind() => playedSeconds = -1;

    protected override void ShowProgress(float progress)
    {
        var targetSeconds = progress * totalSeconds;
        if (targetSeconds >= playedSeconds)
            PlayForward(targetSeconds);
        else if (LoopType == LoopType.Yoyo)
            PlayBackward(targetSeconds);
        else
        {
            // the time has jumped back, because the next loop has begun: play the rest of the last one first
            PlayForward(totalSeconds);
            Rewind();
            PlayForward(targetSeconds);
        }
    }

    /// <summary>Plays all parts between the last position and a later one.</summary>
    void PlayForward(float targetSeconds)
    {
        var previousSeconds = playedSeconds;
        playedSeconds = targetSeconds;
        for (var index = 0; index < parts.Count; index++)
        {
            var part = parts[index];
            var wasCompleted = part.EndSeconds <= previousSeconds;
            var hasBegun = part.StartSeconds <= targetSeconds;
            if (wasCompleted || !hasBegun)
                continue;

            // a call takes no time, so it is completed with this step and isn't repeated
            part.Call?.Invoke();
            part.ShowTweenAt(targetSeconds);

            var isCompletedNow = part.EndSeconds <= targetSeconds;
            if (isCompletedNow)
                part.Tween?.OnEnd?.Invoke();
        }
    }

    /// <summary>Plays all tweens between the last position and an earlier one, in reverse order. Calls aren't repeated.</summary>
    void PlayBackward(float targetSeconds)
    {
        var previousSeconds = playedSeconds;
        playedSeconds = targetSeconds;
        for (var index = parts.Count - 1; index >= 0; index--)
        {
            var part = parts[index];
            if (part.StartSeconds < previousSeconds && part.EndSeconds >= targetSeconds)
                part.ShowTweenAt(targetSeconds);
        }
    }

    /// <summary>Either a tween or a call, with its time from the start of the sequence. A call has no duration.</summary>
    readonly record struct SequencePart(float StartSeconds, float EndSeconds, Tween? Tween, Action? Call)
    {
        /// <summary>Shows the state of the tween at a time of the sequence. Does nothing for a call.</summary>
        public void ShowTweenAt(float sequenceSeconds)
        {
            var duration = EndSeconds - StartSeconds;
            var elapsedFraction = duration <= 0 ? 1 : Math.Clamp((sequenceSeconds - StartSeconds) / duration, 0, 1);
            Tween?.ShowStateAt(elapsedFraction);
        }
    }
}
