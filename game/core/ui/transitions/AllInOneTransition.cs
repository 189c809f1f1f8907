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
        if (killTweens)
            SkipRunningTweens();

        if (move.enabled)
            Move(animated);
        if (scale.enabled)
            Scale(animated);
        if (rotate.enabled)
            Rotate(animated);
        if (canvasGroup.enabled)
            Fade(animated);
    }

    void SkipRunningTweens()
    {
        if (targetCanvas is not null)
            World.Tweens.SkipToEnd(targetCanvas);
        World.Tweens.SkipToEnd(objectToTween);
    }

    void Move(bool animated)
    {
        var element = objectToTween;
        var destination = move.GetValue(isVisible: hasEntered)!;
        if (move.isLocal)
            SetOrAnimate(move, animated, to: destination.LocalPosition,
                () => element.LocalPosition, position => element.LocalPosition = position, Vector3.Lerp);
        else
            SetOrAnimate(move, animated, to: destination.Position,
                () => element.Position, position => element.Position = position, Vector3.Lerp);
    }

    void Scale(bool animated)
    {
        var element = objectToTween;
        var newScale = scale.GetValue(isVisible: hasEntered);
        SetOrAnimate(scale, animated, to: newScale, () => element.LocalScale, value => element.LocalScale = value, Vector3.Lerp);
    }

    void Rotate(bool animated)
    {
        var element = objectToTween;
        var newRotation = Maths.AnglesToRotation(rotate.GetValue(isVisible: hasEntered));
        if (rotate.isLocal)
            SetOrAnimate(rotate, animated, to: newRotation,
                () => element.LocalRotation, rotation => element.LocalRotation = rotation, Quaternion.Slerp);
        else
            SetOrAnimate(rotate, animated, to: newRotation,
                () => element.Rotation, rotation => element.Rotation = rotation, Quaternion.Slerp);
    }

    /// <summary>Changes a value of the element, either immediately or with the animation that the settings describe.</summary>
    void SetOrAnimate<TRef, T>(
        TweenGroup<TRef> settings, bool animated, T to, Func<T> getValue, Action<T> setValue, Func<T, T, float, T> interpolate)
    {
        if (animated)
            StartTween(objectToTween, settings, to, getValue, setValue, interpolate);
        else
            setValue(to);
    }

    ValueTween<T> StartTween<TRef, T>(
        object target, TweenGroup<TRef> settings, T to, Func<T> getValue, Action<T> setValue, Func<T, T, float, T> interpolate) =>
        new(target, getValue, to, setValue, interpolate)
        {
            Seconds = settings.movementTime,
            Ease = settings.tweenType,
            DelaySeconds = hasEntered ? settings.enterDelay : settings.exitDelay,
            IgnoresTimeScale = true,
        };

    void Fade(bool animated)
    {
        if (!animated)
            ShowOrHide();
        else if (hasEntered)
            FadeIn();
        else
            FadeOut();
    }

    void ShowOrHide()
    {
        var group = TargetCanvas;
        if (canvasGroup.IsInactiveWhileHidden)
            objectToTween.SetActive(hasEntered);
        group.IsInteractable = hasEntered;
        group.CatchesTouches = hasEntered;
        group.Alpha = canvasGroup.GetValue(isVisible: hasEntered);
    }

    /// <summary>Makes the element visible. Its buttons react only when it is fully visible.</summary>
    void FadeIn()
    {
        var group = TargetCanvas;
        if (canvasGroup.IsInactiveWhileHidden)
            ActivateAtCurrentScale(objectToTween);
        group.CatchesTouches = true;

        var fade = StartFade(group);
        fade.OnEnd = () => group.IsInteractable = true;
    }

    void FadeOut()
    {
        var group = TargetCanvas;
        group.IsInteractable = false;
        group.CatchesTouches = false;

        var fade = StartFade(group);
        fade.OnEnd = () =>
        {
            if (canvasGroup.IsInactiveWhileHidden && !hasEntered)
                objectToTween.SetActive(false);
        };
    }

    ValueTween<float> StartFade(CanvasGroup group) =>
        StartTween(group, canvasGroup, to: canvasGroup.GetValue(isVisible: hasEntered), () => group.Alpha, alpha => group.Alpha = alpha, Maths.Lerp);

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

        /// <summary>Returns the value for the visible or for the hidden element.</summary>
        public T GetValue(bool isVisible) => isVisible ? refs[1] : refs[0];
    }

    public class TweenCanvasGroup : TweenGroup<float>
    {
        /// <summary>True to deactivate the element when it has faded out.</summary>
        public bool disableGOWhenDone;

        public bool IsInactiveWhileHidden => disableGOWhenDone;
    }
}
