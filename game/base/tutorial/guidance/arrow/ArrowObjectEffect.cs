namespace Vantor.Effects;

public class ArrowObjectEffect : ObjectEffect<ArrowEffectSettings>
{
    /// <summary>The penalty per square unit for placing another effect, such as a speech balloon, over the arrow.</summary>
    const float ArrowCoverWeight = 3;

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("ArrowEffect", static parent =>
    {
        var arrowObject = parent.AddChild("arrow").PinAt(Anchor.Centre, size: Vector2.Zero);
        return arrowObject.Add<ArrowObjectEffect>(arrow =>
        {
            arrow.handContent = arrowObject.AddChild("place").PinAt(Anchor.Centre, size: new(100)).Rect!;
            arrow.movingPart = arrow.handContent.Object.AddChild("moving").FillParent();
            arrow.movingPart.Add<CachedUiLayer>();
            arrow.arrow = arrow.movingPart.AddPicture(Icons.Get("guide_arrow"), 100);
            arrow.arrow.FillParent();
            arrow.fadingPart = arrow.movingPart.Add<CanvasGroup>();
        });
    });

    public AnchoredRect handContent = null!;
    public SceneObject movingPart = null!;
    public Image arrow = null!;
    public CanvasGroup fadingPart = null!;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, ArrowEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        ResetAnimations();
        handContent.Pivot = effectSettings.transformEffect.pivot;
        handContent.Object.LocalEulerAngles = effectSettings.transformEffect.rotation;
        handContent.SizeDelta = effectSettings.sizeDelta;
        if (effectSettings.directionAnimationActive)
            AnimatePosition(effectSettings.directionAnimationSettings);
        if (effectSettings.alphaAnimationActive)
            StartRoutine(AnimateAlpha(effectSettings.alphaAnimationSettings));
    }

    void AnimatePosition(ArrowEffectSettings.DirectionAnimationSettings animation)
    {
        var moveDirection = animation.direction.Length() <= 1e-5f ? Vector3.Zero : Vector3.Normalize(animation.direction);
        var startPosition = movingPart.LocalPosition;
        _ = new ValueTween<Vector3>(movingPart, () => startPosition, startPosition - moveDirection * animation.distance,
            position => movingPart.LocalPosition = position, Vector3.Lerp)
        {
            Seconds = animation.duration,
            Ease = animation.ease,
            LoopCount = -1,
            LoopType = LoopType.Yoyo,
        };
        if (animation.alignByDirection)
            movingPart.LocalEulerAngles = new(0, 0, MathF.Atan2(animation.direction.Y, animation.direction.X) * 180 / MathF.PI);
    }

    IEnumerator AnimateAlpha(ArrowEffectSettings.AlphaAnimationSettings animation)
    {
        while (true)
        {
            yield return new WaitSeconds(animation.delayOut);
            yield return fadingPart.TweenAlpha(0, animation.alphaTransitionDuration, animation.ease);
            yield return new WaitSeconds(animation.delayIn);
            yield return fadingPart.TweenAlpha(1, animation.alphaTransitionDuration, animation.ease);
        }
    }

    void ResetAnimations()
    {
        World.Tweens.Kill(movingPart);
        World.Tweens.Kill(fadingPart);
        StopAllRoutines();
        movingPart.Rect!.FillParent();
        movingPart.LocalEulerAngles = Vector3.Zero;
        fadingPart.Alpha = 1;
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        var isVisible = !targetValues.outScreen && targetValues.target is { IsActiveInHierarchy: true };
        handContent.Object.SetActive(isVisible);
        if (isVisible)
            handContent.Object.Position = GetPosition(targetValues, effectSettings.transformEffect);
    }

    /// <summary>Adds the area in which the arrow moves.</summary>
    public override void AddCoveredAreas(OverlapCostCalculator coverCosts)
    {
        var placement = effectSettings.transformEffect;
        var size = effectSettings.sizeDelta;
        var corner = ObjectEffectHelper.CalculatePosition(effectReferences.targetValues.rect, placement.offset, placement.anchor) - size * placement.pivot;
        var animation = effectSettings.directionAnimationSettings;
        var movement = effectSettings.directionAnimationActive ? new Vector2(animation.direction.X, animation.direction.Y) * animation.distance : Vector2.Zero;
        coverCosts.AddAvoidedArea(Box2.FromSize(corner, size).Union(Box2.FromSize(corner - movement, size)), ArrowCoverWeight);
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        ResetAnimations();
    }
}
