namespace Vantor;

/// <summary>Moves, scales, rotates and fades an element, each with its own settings.</summary>
public class AllInOneTransition : BaseTransition
{
    /// <summary>The animated object. By default the object of this component.</summary>
    public SceneObject objectToTween
    {
        get => field ??= Object;
        set;
    }

    public TweenGroup<SceneObject?> move = new();
    public TweenGroup<Vector3> scale = new() { refs = [Vector3.Zero, Vector3.One] };

    /// <summary>Settings of the rotation. Its values are angles about each axis, in degrees.</summary>
    public TweenGroup<Vector3> rotate = new();

    public TweenCanvasGroup canvasGroup = new() { refs = [0, 1] };

    /// <summary>True if animations that are still running skip to their end before new ones start.</summary>
    public bool killTweens = true;

    public CanvasGroup? targetCanvas;

    public CanvasGroup TargetCanvas => targetCanvas ??= objectToTween.Get<CanvasGroup>() ?? objectToTween.Add<CanvasGroup>();

    public override void SetState(bool doEnable) => ChangeState(doEnable, animated: false);

    public override void DoTween(bool doEnable) => ChangeState(doEnable, animated: true);

    public override void ToggleState() => DoTween(!hasEntered);

    void ChangeState(bool doEnable, bool animated)
    {
        if (doEnable == hasEntered)
            return;

        hasEntered = doEnable;
        var element = objectToTween;
        if (killTweens)
        {
            if (targetCanvas is not null)
                World.Tweens.SkipToEnd(targetCanvas);
            World.Tweens.SkipToEnd(element);
        }

        if (move is { enabled: true, isLocal: true })
            Apply(move, move.refs[Index]!.LocalPosition, () => element.LocalPosition, value => element.LocalPosition = value, Vector3.Lerp);
        else if (move.enabled)
            Apply(move, move.refs[Index]!.Position, () => element.Position, value => element.Position = value, Vector3.Lerp);
        if (scale.enabled)
            Apply(scale, scale.refs[Index], () => element.LocalScale, value => element.LocalScale = value, Vector3.Lerp);
        if (rotate is { enabled: true, isLocal: true })
            Apply(rotate, Maths.AnglesToRotation(rotate.refs[Index]), () => element.LocalRotation, value => element.LocalRotation = value, Quaternion.Slerp);
        else if (rotate.enabled)
            Apply(rotate, Maths.AnglesToRotation(rotate.refs[Index]), () => element.Rotation, value => element.Rotation = value, Quaternion.Slerp);
        if (canvasGroup.enabled)
            Fade(animated);

        void Apply<TRef, T>(TweenGroup<TRef> group, T to, Func<T> getValue, Action<T> setValue, Func<T, T, float, T> interpolate)
        {
            if (animated)
                StartTween(element, group, to, getValue, setValue, interpolate);
            else
                setValue(to);
        }
    }

    int Index => hasEntered ? 1 : 0;

    ValueTween<T> StartTween<TRef, T>(object target, TweenGroup<TRef> group, T to, Func<T> getValue, Action<T> setValue, Func<T, T, float, T> interpolate) =>
        new(target, getValue, to, setValue, interpolate)
        {
            Seconds = group.movementTime,
            Ease = group.tweenType,
            DelaySeconds = hasEntered ? group.enterDelay : group.exitDelay,
            IgnoresTimeScale = true,
        };

    /// <summary>Fades the element in or out. Its buttons react only while it is fully visible.</summary>
    void Fade(bool animated)
    {
        var group = TargetCanvas;
        var doEnable = hasEntered;
        if (canvasGroup.disableGOWhenDone && (doEnable || !animated))
            objectToTween.SetActive(doEnable);
        if (!doEnable || !animated)
            group.IsInteractable = doEnable;
        group.CatchesTouches = doEnable;
        var alpha = canvasGroup.refs[Index];
        if (!animated)
        {
            group.Alpha = alpha;
            return;
        }

        StartTween(group, canvasGroup, alpha, () => group.Alpha, value => group.Alpha = value, Maths.Lerp).OnEnd = () =>
        {
            if (doEnable)
                group.IsInteractable = true;
            else if (canvasGroup.disableGOWhenDone && !hasEntered)
                objectToTween.SetActive(false);
        };
    }

    /// <summary>Sets both the hidden and the shown position to the element's current position. The caller then changes one of them.</summary>
    public void CreateOrResetMoveReferences()
    {
        move.refs = new SceneObject?[2];
        move.refs.MoveMarkersTo(objectToTween, Object);
    }

    /// <summary>Settings for one part of the transition: moving, scaling, rotating or fading the element.</summary>
    public class TweenGroup<T>
    {
        /// <summary>If false, this animation isn't played.</summary>
        public bool enabled;

        /// <summary>If true, positions and angles are relative to the parent instead of the world.</summary>
        public bool isLocal;

        public Ease tweenType = Ease.QuadOut;
        public float movementTime = 0.3f;
        public float enterDelay;
        public float exitDelay;

        /// <summary>Two values: the first is used while the element is hidden, the second while it is visible.</summary>
        public T[] refs = new T[2];
    }

    public class TweenCanvasGroup : TweenGroup<float>
    {
        /// <summary>True to deactivate the element when it has faded out.</summary>
        public bool disableGOWhenDone;
    }
}
