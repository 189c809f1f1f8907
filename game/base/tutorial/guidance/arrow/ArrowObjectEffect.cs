namespace Vantor.Effects;

public class ArrowObjectEffect : ObjectEffect<ArrowEffectSettings>
{
    public static readonly PooledTemplate<ObjectEffectBase> Template = new("ArrowEffect", static parent =>
    {
        var arrowObject = parent.Child("arrow").PinAt(new(0.5f), Vector2.Zero);
        return arrowObject.Add<ArrowObjectEffect>(arrow =>
        {
            arrow.handContent = arrowObject.Child("place").PinAt(new(0.5f), new(100)).Rect!;
            arrow.moving = arrow.handContent.Object.Child("moving").FillParent();
            arrow.moving.Add<TextureLayer>();
            arrow.arrow = arrow.moving.Picture(Icons.Get("guide_arrow"), 100);
            arrow.arrow.Object.FillParent();
            arrow.fade = arrow.moving.Add<CanvasGroup>();
        });
    });

    public Rect handContent = null!;
    public SceneObject moving = null!;
    public Image arrow = null!;
    public CanvasGroup fade = null!;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, ArrowEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        ResetAnimations();
        handContent.Pivot = effectSettings.transformEffect.pivot;
        handContent.Object.LocalAngles = effectSettings.transformEffect.rotation;
        handContent.SizeDelta = effectSettings.sizeDelta;
        if (effectSettings.directionAnimationActive)
            AnimatePosition(effectSettings.directionAnimationSettings);
        if (effectSettings.alphaAnimationActive)
            StartRoutine(AnimateAlpha(effectSettings.alphaAnimationSettings));
    }

    void AnimatePosition(ArrowEffectSettings.DirectionAnimationSettings animation)
    {
        var moveDirection = animation.direction.Length() <= 1e-5f ? Vector3.Zero : Vector3.Normalize(animation.direction);
        var startPosition = moving.LocalPosition;
        _ = new ValueTween<Vector3>(moving, () => startPosition, startPosition - moveDirection * animation.distance,
            position => moving.LocalPosition = position, Vector3.Lerp)
        {
            Seconds = animation.duration,
            Ease = animation.ease,
            Loops = -1,
            LoopType = LoopType.Yoyo,
        };
        if (animation.alignByDirection)
            moving.LocalAngles = new(0, 0, MathF.Atan2(animation.direction.Y, animation.direction.X) * 180 / MathF.PI);
    }

    IEnumerator AnimateAlpha(ArrowEffectSettings.AlphaAnimationSettings animation)
    {
        while (true)
        {
            yield return new WaitSeconds(animation.delayOut);
            yield return fade.TweenAlpha(0, animation.alphaTransitionDuration, animation.ease);
            yield return new WaitSeconds(animation.delayIn);
            yield return fade.TweenAlpha(1, animation.alphaTransitionDuration, animation.ease);
        }
    }

    void ResetAnimations()
    {
        World.Tweens.Kill(moving);
        World.Tweens.Kill(fade);
        StopAllRoutines();
        moving.Rect!.Stretch();
        moving.LocalAngles = Vector3.Zero;
        fade.Alpha = 1;
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        var isVisible = !targetValues.outScreen && targetValues.target is { ActiveInHierarchy: true };
        handContent.Object.SetActive(isVisible);
        if (isVisible)
            handContent.Object.Position = GetPosition(targetValues, effectSettings.transformEffect);
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        ResetAnimations();
    }
}
