namespace Vantor.Effects;

public class HandObjectEffect : ObjectEffect<HandEffectSettings>
{
    /// <summary>The position of the fingertip in the glove's picture.</summary>
    public static readonly Vector2 Fingertip = new(0.2f, 0.95f);

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("HandEffect", static parent =>
    {
        var handObject = parent.AddChild("hand").PinAt(Anchor.Centre, size: Vector2.Zero);
        return handObject.Add<HandObjectEffect>(hand =>
        {
            hand.handContent = handObject.AddChild("place").PinAt(Anchor.Centre, size: new(120)).Rect!;
            hand.handContent.Object.Add<CachedUiLayer>();
            hand.hand = hand.handContent.Object.AddPicture(Icons.Get("glove"), 120);
            hand.hand.FillParent();

            // the hand turns and changes its size around the fingertip
            hand.hand.Rect.Pivot = Fingertip;
        });
    });

    /// <summary>
    /// The edges of an object at which the pointing hand's fingertip can be placed, with the hand's rotation in degrees. The most natural one comes first.
    /// </summary>
    static readonly (Vector2 Edge, float Turn)[] possibleSides =
        [(-Vector2.UnitY, 0), (Vector2.UnitX, 56), (-Vector2.UnitX, -104), (-Vector2.UnitY, -60), (Vector2.UnitY, 120), (Vector2.UnitY, 180)];

    /// <summary>The finger, the palm and the cuff, each with its distance from the fingertip and half of its width.</summary>
    static readonly (float Distance, float HalfWidth)[] handParts = [(18, 10), (62, 36), (102, 26)];

    /// <summary>The direction from the fingertip to the cuff in the glove's picture.</summary>
    static readonly Vector2 armDirection = Vector2.Normalize(new(36, -54));

    const float EnterSeconds = 0.3f, IdleSeconds = 0.2f, ClickSeconds = 0.5f, ExitSeconds = 0.3f, PulsePauseSeconds = 0.05f, TapDegrees = 14;

    /// <summary>The distance in canvas units from a button's edge to the pointing hand's fingertip inside the button.</summary>
    const float FingertipInset = 10;

    /// <summary>
    /// The first position that is tried for the pointing hand's fingertip on a 3D object, from 0 (the centre of the object's box) to 1 (its edge).
    /// </summary>
    const float SearchStart = 0.7f;

    /// <summary>
    /// The step by which the pointing hand's fingertip moves towards a 3D object's centre until it lies on the object. 1 is the distance from edge to centre.
    /// </summary>
    const float SearchStep = 0.2f;

    /// <summary>
    /// The pointing hand only moves to another side of the object if the penalty for covering other elements is at least this much lower there.
    /// </summary>
    const float MinSavedCost = 150;

    /// <summary>The penalty per square unit for placing another effect, such as a speech balloon, over the pointing hand.</summary>
    const float HandCoverWeight = 3;

    /// <summary>
    /// The penalty that each side in <see cref="possibleSides"/> gets in addition to the one before it, because the pointing hand looks less natural there.
    /// </summary>
    const float CostPerSide = 60;

    public AnchoredRect handContent = null!;
    public Image hand = null!;

    /// <summary>The side of the object at which the pointing hand's fingertip is placed now.</summary>
    (Vector2 Edge, float Turn) currentSide;

    /// <summary>The fingertip's position relative to the centre of the object at which the hand points. 1 is the edge of this object.</summary>
    Vector2 fingertipOffset;

    /// <summary>The slot to which the tutorial's pointing hand drags an item. The player can also tap this slot to put the item there.</summary>
    SlotDropItem? destinationSlot;

    bool followTarget, isActiveEffect;
    TweenSequence? targetPulse;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, HandEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        handContent.Pivot = effectSettings.transformEffect.pivot;
        handContent.Object.LocalEulerAngles = effectSettings.transformEffect.rotation;
        handContent.SizeDelta = effectSettings.sizeDelta;
        followTarget = isActiveEffect = true;
        currentSide = possibleSides[0];
        ChooseSide();
        StartAnimation();
    }

    protected override void OnEnabled()
    {
        if (isActiveEffect)
            StartAnimation();
    }

    public void StartAnimation()
    {
        StopAnimation();
        if (Object.IsActiveInHierarchy)
            StartRoutine(effectSettings.handEffectType == HandEffectType.DRAG ? DragHandAnimation() : ClickHandAnimation());
    }

    public void StopAnimation()
    {
        World.Tweens.Kill(handContent);
        World.Tweens.Kill(hand.Object);
        targetPulse?.SkipToEnd();
        targetPulse = null;
        StopAllRoutines();
        SetDestinationSlot(null);
        SetPose(0, 1);
    }

    void SetDestinationSlot(SlotDropItem? slot)
    {
        destinationSlot.NullIfDestroyed()?.onClick.Remove(PutItemIntoSlot);
        destinationSlot = slot;
        slot?.onClick.Add(PutItemIntoSlot);
    }

    void PutItemIntoSlot()
    {
        if (effectReferences.targetObject.NullIfDestroyed()?.Get<ItemCell>() is { } cell)
            Send(new OnItemCellClicked(cell));
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        var isVisible = !targetValues.outScreen && targetValues.target is { IsActiveInHierarchy: true };
        handContent.Object.SetActive(isVisible);
        if (isVisible && followTarget)
            UpdatePosition(targetValues);
    }

    public void UpdatePosition(TargetValues values)
    {
        handContent.Object.Position = GetPosition(values, effectSettings.transformEffect)
            + new Vector3(fingertipOffset * values.rect.Size / 2 * controller.canvas.PixelsPerUnit, 0);
        handContent.Object.LocalEulerAngles = effectSettings.transformEffect.rotation + new Vector3(0, 0, currentSide.Turn);
    }

    /// <summary>Chooses the side from which the hand points at the object, so that the hand covers as little as possible.</summary>
    void ChooseSide()
    {
        var target = effectReferences.targetValues.rect;
        var coverCosts = controller.coverCosts;
        coverCosts.CollectVisibleElementsAround(effectReferences, this);
        var isInterfaceElement = effectReferences.rectTransform is not null;
        var reach = isInterfaceElement
            ? Vector2.Max(Vector2.Zero, Vector2.One - new Vector2(2 * FingertipInset) / Vector2.Max(Vector2.One, target.Size))
            : new(SearchStart);
        var currentSide = this.currentSide;
        var lowestCost = float.MaxValue;
        for (var index = 0; index < possibleSides.Length; index++)
            if (GetCost(possibleSides[index]) + index * CostPerSide - (possibleSides[index] == currentSide ? MinSavedCost : 0) is var cost && cost < lowestCost)
            {
                this.currentSide = possibleSides[index];
                lowestCost = cost;
            }

        fingertipOffset = this.currentSide.Edge * reach;

        // an object in the world doesn't fill its box, so move the fingertip inwards until it lies on the object
        while (!isInterfaceElement && fingertipOffset != Vector2.Zero && !IsTargetAt(target.Centre + fingertipOffset * target.Size / 2))
            fingertipOffset = fingertipOffset.LengthSquared() < SearchStep ? Vector2.Zero : fingertipOffset - this.currentSide.Edge * SearchStep;

        float GetCost(in (Vector2 Edge, float Turn) candidate)
        {
            var fingertip = target.Centre + candidate.Edge * reach * target.Size / 2;
            var direction = GetArmDirection(candidate.Turn);
            var cost = 0f;
            foreach (var part in handParts)
                cost += coverCosts.GetOverlapCost(Box2.FromSize(fingertip + direction * part.Distance, Vector2.Zero).Grow(part.HalfWidth));
            return cost;
        }
    }

    static Vector2 GetArmDirection(float turn) => Vector2.Transform(armDirection, Matrix3x2.CreateRotation(turn * MathF.PI / 180));

    /// <summary>
    /// Returns whether a tap at this position would hit the object at which the hand points. An object without a collider only has to be visible there.
    /// </summary>
    bool IsTargetAt(Vector2 position)
    {
        var target = effectReferences.targetObject;
        var ray = World.Cameras.GetRay(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, position));
        if (World.Colliders.CastRayAtModels(ray)?.HitObject is { } hit
            && (InteractionManager.IsPartOf(hit, target) || InteractionManager.IsPartOf(target, hit)))
            return true;

        return target.GetInBranch<BoxCollider>() is null && target.GetAllInBranch<ModelView>().Exists(part => part.FindHitDistance(ray) is not null);
    }

    public override void AddCoveredAreas(OverlapCostCalculator coverCosts)
    {
        var target = effectReferences.targetValues.rect;
        var fingertip = target.Centre + fingertipOffset * target.Size / 2;
        var direction = GetArmDirection(currentSide.Turn);
        foreach (var part in handParts)
            coverCosts.AddAvoidedArea(Box2.FromSize(fingertip + direction * part.Distance, Vector2.Zero).Grow(part.HalfWidth), HandCoverWeight);
    }

    void SetPose(float degrees, float scale)
    {
        hand.Object.LocalEulerAngles = new(0, 0, degrees);
        hand.Object.LocalScale = new(scale);
    }

    /// <summary>Animates the hand to a rotation in degrees and a size.</summary>
    void AnimatePose(float degrees, float scale, float seconds)
    {
        hand.Object.TweenScale(new(scale), seconds);
        hand.Object.TweenRotation(Maths.AnglesToRotation(new(0, 0, degrees)), seconds);
    }

    IEnumerator AnimateTap()
    {
        yield return new WaitSeconds(IdleSeconds);
        // choose again from which side the hand points at the object, because nearby elements may have moved
        ChooseSide();
        OnTargetValueChange(effectReferences.targetValues);
        AnimatePose(TapDegrees, 0.86f, ClickSeconds * 0.3f);
        DoSizeAnimation();
        yield return new WaitSeconds(ClickSeconds);
    }

    IEnumerator AnimateLift()
    {
        AnimatePose(0, 1, ExitSeconds);
        yield return new WaitSeconds(ExitSeconds);
    }

    IEnumerator ClickHandAnimation()
    {
        yield return new WaitSeconds(EnterSeconds);
        while (true)
        {
            yield return AnimateTap();
            yield return AnimateLift();
            yield return new WaitSeconds(EnterSeconds);
        }
    }

    IEnumerator DragHandAnimation()
    {
        yield return WaitEndOfFrame.Instance;
        // if there is no destination to which the hand could drag the object, the hand only taps on it
        if (controller.GetRequestTargets(effectReferences.targetObjectsSettings).ElementAtOrDefault(effectSettings.indexTargetObject) is not { } destination)
        {
            yield return ClickHandAnimation();
            yield break;
        }

        SetDestinationSlot(destination.targetObject.Get<SlotDropItem>());
        while (true)
        {
            yield return new WaitSeconds(EnterSeconds);
            yield return AnimateTap();
            followTarget = false;
            var from = handContent.Object.Position;
            var to = GetPosition(destination.targetValues, effectSettings.transformEffectDragItem);
            var movement = new ValueTween<Vector3>(handContent, () => handContent.Object.Position,
                to, position => handContent.Object.Position = position, Vector3.Lerp)
            {
                Seconds = Vector3.Distance(from, to) / (effectSettings.speed * 100 * controller.canvas.PixelsPerUnit),
            };
            yield return movement;
            yield return AnimateLift();
            followTarget = true;
            OnTargetValueChange(effectReferences.targetValues);
        }
    }

    void DoSizeAnimation()
    {
        if (!effectSettings.setScaleAnimation || targetPulse is { IsDone: false })
            return;

        var target = effectReferences.targetObject;
        var halfSeconds = effectSettings.durationScaleAnimation * 0.5f;
        var scale = target.LocalScale;
        var position = target.LocalPosition;
        effectReferences.isSizeAnimation = true;
        targetPulse = new TweenSequence(target)
            .Then(target.TweenScale(scale * effectSettings.endScale, halfSeconds))
            .With(target.TweenLocalPosition(position + effectSettings.offsetScaleAnimation, halfSeconds))
            .ThenWait(PulsePauseSeconds)
            .Then(target.TweenScale(scale, halfSeconds)).With(target.TweenLocalPosition(position, halfSeconds));
        targetPulse.OnEnd = () => effectReferences.isSizeAnimation = false;
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        isActiveEffect = false;
        StopAnimation();
    }
}
