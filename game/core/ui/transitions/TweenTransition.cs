namespace Oskel.Transition;

/// <summary>A transition that moves a value over time. The last request wins: what still runs is finished first.</summary>
public abstract class TweenTransition : BaseTransition
{
    /// <summary>The element that is animated: the transition's own object unless the layout names another.</summary>
    public SceneObject objectToTween
    {
        get => field ??= Object;
        set;
    }

    public Ease tweenType = Ease.QuadOut;
    public float movementTime = 0.3f;
    public float enterDelay;
    public float exitDelay;

    protected SceneObject Element => objectToTween;

    /// <summary>Takes the element to a state, immediately or over <see cref="movementTime"/>.</summary>
    protected abstract void Apply(bool doEnable, bool animated);

    public sealed override void SetState(bool doEnable) => Change(doEnable, animated: false);

    public sealed override void DoTween(bool doEnable) => Change(doEnable, animated: true);

    public sealed override void ToggleState() => DoTween(!hasEntered);

    void Change(bool doEnable, bool animated)
    {
        if (doEnable == hasEntered)
            return;
        World.Tweens.Complete(this);
        hasEntered = doEnable;
        Apply(doEnable, animated);
    }

    /// <summary>Runs one value of the element to its end; the tween belongs to this transition.</summary>
    protected Tween Run<T>(Func<T> read, T to, Action<T> write, Func<T, T, float, T> mix) =>
        new ValueTween<T>(this, read, to, write, mix)
        {
            Seconds = movementTime,
            Ease = tweenType,
            Delay = hasEntered ? enterDelay : exitDelay,
            IsUnscaled = true,
        };

    /// <summary>Moves the element to a mark, wherever that stands by then: a window that changes its size takes it along.</summary>
    protected Tween MoveTo(SceneObject mark)
    {
        var from = Element.Position;
        return Run(static () => 0f, 1, share => Element.Position = Vector3.Lerp(from, mark.Position, share), Maths.Lerp);
    }
}
