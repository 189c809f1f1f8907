namespace Oskel.Transition;

/// <summary>Base class of transitions that change a value over time. If a transition is reversed while it is running, the new animation begins with what the
/// player sees.</summary>
public abstract class TweenTransition : BaseTransition
{
    /// <summary>The animated object. By default the object of this component.</summary>
    public SceneObject objectToTween
    {
        get => field ??= Object;
        set;
    }

    public Ease tweenType = Ease.QuadOut;

    /// <summary>The easing while the element is being hidden. Null to use <see cref="tweenType"/> in both directions.</summary>
    public Ease? hidingTweenType;
    public float movementTime = 0.3f;
    public float enterDelay;
    public float exitDelay;

    protected SceneObject Element => objectToTween;

    /// <summary>Shows or hides the element, immediately or within <see cref="movementTime"/> seconds.</summary>
    protected abstract void Apply(bool doEnable, bool animated);

    public sealed override void SetState(bool doEnable) => ChangeState(doEnable, animated: false);

    public sealed override void DoTween(bool doEnable) => ChangeState(doEnable, animated: true);

    public override void SkipAnimation() => World.Tweens.SkipToEnd(this);

    public sealed override void ToggleState() => DoTween(!hasEntered);

    void ChangeState(bool doEnable, bool animated)
    {
        if (doEnable == hasEntered)
            return;

        if (animated)
            World.Tweens.EndHere(this);
        else
            World.Tweens.SkipToEnd(this);
        hasEntered = doEnable;
        Apply(doEnable, animated);
    }

    /// <summary>Animates a value of the element, with this transition's duration, delay and easing.</summary>
    protected Tween StartTween<T>(Func<T> getValue, T to, Action<T> setValue, Func<T, T, float, T> interpolate) =>
        new ValueTween<T>(this, getValue, to, setValue, interpolate)
        {
            Seconds = movementTime,
            Ease = hasEntered ? tweenType : hidingTweenType ?? tweenType,
            DelaySeconds = hasEntered ? enterDelay : exitDelay,
            IgnoresTimeScale = true,
        };

    /// <summary>Moves the element to the position of another object, even if that object moves meanwhile because the size of the window changes.</summary>
    protected Tween MoveTo(SceneObject destination)
    {
        // animates the progress instead of the position, so that each frame uses the destination's current position
        var from = Element.Position;
        return StartTween(static () => 0f, 1, progress => Element.Position = Vector3.Lerp(from, destination.Position, progress), Maths.Lerp);
    }
}
