namespace Vantor.Effects;

/// <summary>An arrow that points the player at an object.</summary>
public class ArrowObjectEffect : ObjectEffect<ArrowEffectSettings>
{
    /// <summary>The penalty per square unit for placing another effect, such as a speech balloon, over the arrow.</summary>
    const float ArrowCoverWeight = 3;

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("ArrowEffect", static parent =>
    {
        var arrowObject = parent.AddChild("arrow").PinAt(Anchor.Centre, size: Vector2.Zero);
        return arrowObject.Add<ArrowObjectEffect>(static effect =>
        {
            effect.handContent = effect.Object.AddChild("place").PinAt(Anchor.Centre, size: new(100)).Rect!;
            effect.movingPart = effect.handContent.Object.AddChild("moving").FillParent();
            effect.movingPart.Add<CachedUiLayer>();
            effect.arrow = effect.movingPart.AddPicture(Icons.Get("guide_arrow"), 100);
            effect.arrow.FillParent();
            effect.fadingPart = effect.movingPart.Add<CanvasGroup>();
        });
    });

    /// <summary>The rectangle that is placed on the target. The moving arrow is a part of it.</summary>
    public AnchoredRect handContent = null!;
    AnchoredRect ArrowRect => handContent;
    public SceneObject movingPart = null!;
    public Image arrow = null!;
    public CanvasGroup fadingPart = null!;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, ArrowEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);

        // the arrow may have been used before, for another object
        ResetAnimations();

        ArrowRect.Pivot = effectSettings.transformEffect.pivot;
        ArrowRect.Object.LocalEulerAngles = effectSettings.transformEffect.rotation;
        ArrowRect.SizeDelta = effectSettings.sizeDelta;

        // the arrow grows when it appears
        ArrowRect.Object.LocalScale = new(0.1f);
        ArrowRect.Object.TweenScale(Vector3.One, 0.25f, Ease.BackOut);

        if (effectSettings.directionAnimationActive)
            MoveBackAndForth(effectSettings.directionAnimationSettings);
        if (effectSettings.alphaAnimationActive)
            StartRoutine(FadeOutAndIn(effectSettings.alphaAnimationSettings));
    }

    /// <summary>Moves the arrow away from its target and back, until <see cref="ResetAnimations"/> is called.</summary>
    void MoveBackAndForth(ArrowEffectSettings.DirectionAnimationSettings animation)
    {
        // an arrow without a direction doesn't move
        var hasDirection = animation.direction.Length() > 1e-5f;
        var awayFromTarget = hasDirection ? -Vector3.Normalize(animation.direction) : Vector3.Zero;
        var startPosition = movingPart.LocalPosition;
        var endPosition = startPosition + awayFromTarget * animation.distance;
        StartEndlessMovement(startPosition, endPosition, animation.duration, animation.ease);

        if (animation.alignByDirection)
            TurnTo(animation.direction);
    }

    /// <summary>Turns the arrow to a direction. Without a rotation, it points to the right.</summary>
    void TurnTo(Vector3 direction)
    {
        var degrees = MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI;
        movingPart.LocalEulerAngles = new(0, 0, degrees);
    }

    ValueTween<Vector3> StartEndlessMovement(Vector3 start, Vector3 end, float seconds, Ease ease) =>
        new(movingPart, () => start, end, position => movingPart.LocalPosition = position, Vector3.Lerp)
        { Seconds = seconds, Ease = ease, LoopCount = -1, LoopType = LoopType.Yoyo };

    IEnumerator FadeOutAndIn(ArrowEffectSettings.AlphaAnimationSettings animation)
    {
        while (true)
        {
            yield return new WaitSeconds(animation.delayOut);
            yield return fadingPart.TweenAlpha(0, animation.alphaTransitionDuration, animation.ease);
            yield return new WaitSeconds(animation.delayIn);
            yield return fadingPart.TweenAlpha(1, animation.alphaTransitionDuration, animation.ease);
        }
    }

    /// <summary>Stops all animations, and returns the arrow to its normal position.</summary>
    void ResetAnimations()
    {
        World.Tweens.Kill(ArrowRect.Object);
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
        var arrowObject = ArrowRect.Object;
        arrowObject.SetActive(isVisible);
        if (isVisible)
            arrowObject.Position = GetPosition(targetValues, effectSettings.transformEffect);
    }

    /// <summary>Adds the area in which the arrow moves.</summary>
    public override void AddCoveredAreas(OverlapCostCalculator overlapCosts)
    {
        var placement = effectSettings.transformEffect;
        var size = effectSettings.sizeDelta;
        var pivotPosition = ObjectEffectHelper.CalculatePosition(effectReferences.targetValues.rect, placement.offset, placement.anchor);
        var lowerLeftCorner = pivotPosition - size * placement.pivot;
        var startArea = Box2.FromSize(lowerLeftCorner, size);
        var endArea = Box2.FromSize(lowerLeftCorner + GetMovement(), size);
        overlapCosts.AddAvoidedArea(startArea.Union(endArea), ArrowCoverWeight);
    }

    /// <summary>Returns how far the arrow moves away from its target before it returns.</summary>
    Vector2 GetMovement()
    {
        if (!effectSettings.directionAnimationActive)
            return Vector2.Zero;

        var animation = effectSettings.directionAnimationSettings;
        var directionToTarget = new Vector2(animation.direction.X, animation.direction.Y);
        return -directionToTarget * animation.distance;
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        ResetAnimations();
    }
}
