namespace Vantor.Effects;

public class HandObjectEffect : ObjectEffect<HandEffectSettings>
{
    /// <summary>The position of the fingertip in the glove's picture.</summary>
    public static readonly Vector2 Fingertip = new(0.2f, 0.95f);

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("HandEffect", static parent =>
    {
        var home = parent.Child("hand").PinAt(new(0.5f), Vector2.Zero);
        return home.Add<HandObjectEffect>(hand =>
        {
            hand.handContent = home.Child("place").PinAt(new(0.5f), new(120)).Rect!;
            hand.handContent.Object.Add<TextureLayer>();
            hand.hand = hand.handContent.Object.Picture(Icons.Get("glove"), 120);
            hand.hand.Object.FillParent();
            // keep the fingertip in place when the hand turns or changes its size
            hand.hand.Rect.Pivot = Fingertip;
        });
    });

    /// <summary>The edges of the target at which the fingertip can be placed, with the hand's rotation in degrees. The most natural one comes first.</summary>
    static readonly (Vector2 Edge, float Turn)[] sides =
        [(-Vector2.UnitY, 0), (Vector2.UnitX, 56), (-Vector2.UnitX, -104), (-Vector2.UnitY, -60), (Vector2.UnitY, 120), (Vector2.UnitY, 180)];

    /// <summary>Finger, palm and cuff: their distance from the fingertip, and half of their width.</summary>
    static readonly (float Way, float Half)[] parts = [(18, 10), (62, 36), (102, 26)];

    /// <summary>The direction from the fingertip to the cuff in the glove's picture.</summary>
    static readonly Vector2 arm = Vector2.Normalize(new(36, -54));

    const float EnterTime = 0.3f, IdleTime = 0.2f, ClickTime = 0.5f, ExitTime = 0.3f, PauseOfPulse = 0.05f, Tilt = 14;

    /// <summary>How far the fingertip reaches into a button, in canvas units.</summary>
    const float FingertipInset = 10;

    /// <summary>
    /// Where the search for the outline of an object in the world starts, and its step towards the centre. 1 is the edge of the object's box.
    /// </summary>
    const float SearchStart = 0.7f, SearchStep = 0.2f;

    /// <summary>The hand only moves to another side if that saves at least this cost.</summary>
    const float MinSavedCost = 150;

    /// <summary>The cost for a speech balloon to cover the hand.</summary>
    const float HandWeight = 3;

    /// <summary>The extra cost of each side compared to the one before it in <see cref="sides"/>.</summary>
    const float CostPerSide = 60;

    public Rect handContent = null!;
    public Image hand = null!;

    /// <summary>The chosen side, and the fingertip's position relative to the target's centre. 1 is the edge of the target.</summary>
    (Vector2 Edge, float Turn) side;
    Vector2 fingertipOffset;

    /// <summary>The slot to which the hand drags an item. A tap on this slot also puts the item there.</summary>
    SlotDropItem? destinationSlot;

    bool followTarget, isActiveEffect;
    Sequence? pulse;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, HandEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        handContent.Pivot = effectSettings.transformEffect.pivot;
        handContent.Object.LocalAngles = effectSettings.transformEffect.rotation;
        handContent.SizeDelta = effectSettings.sizeDelta;
        followTarget = isActiveEffect = true;
        side = sides[0];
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
        if (Object.ActiveInHierarchy)
            StartRoutine(effectSettings.handEffectType == HandEffectType.DRAG ? DragHandAnimation() : ClickHandAnimation());
    }

    public void StopAnimation()
    {
        World.Tweens.Kill(handContent);
        World.Tweens.Kill(hand.Object);
        pulse?.Complete();
        pulse = null;
        StopAllRoutines();
        SetDestinationSlot(null);
        SetPose(0, 1);
    }

    void SetDestinationSlot(SlotDropItem? slot)
    {
        destinationSlot.OrNull()?.onClick.Remove(PutItemIntoSlot);
        destinationSlot = slot;
        slot?.onClick.Add(PutItemIntoSlot);
    }

    void PutItemIntoSlot()
    {
        if (effectReferences.targetObject.OrNull()?.Get<ItemCell>() is { } cell)
            Send(new OnItemCellClicked(cell));
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        var isSeen = !targetValues.outScreen && targetValues.target is { ActiveInHierarchy: true };
        handContent.Object.SetActive(isSeen);
        if (isSeen && followTarget)
            UpdatePosition(targetValues);
    }

    public void UpdatePosition(TargetValues values)
    {
        handContent.Object.Position = GetPosition(values, effectSettings.transformEffect)
            + new Vector3(fingertipOffset * values.rect.Size / 2 * controller.canvas.ScaleFactor, 0);
        handContent.Object.LocalAngles = effectSettings.transformEffect.rotation + new Vector3(0, 0, side.Turn);
    }

    /// <summary>Chooses the side from which the hand points, so that it covers as little as possible. Only the fingertip lies on the target.</summary>
    void ChooseSide()
    {
        var (target, around) = (effectReferences.targetValues.rect, controller.coverCosts);
        around.CollectElements(effectReferences, this);
        var isFlat = effectReferences.rectTransform is not null;
        var reach = isFlat
            ? Vector2.Max(Vector2.Zero, Vector2.One - new Vector2(2 * FingertipInset) / Vector2.Max(Vector2.One, target.Size))
            : new(SearchStart);
        var (now, fewest) = (side, float.MaxValue);
        for (var index = 0; index < sides.Length; index++)
            if (MeasureHidden(sides[index]) + index * CostPerSide - (sides[index] == now ? MinSavedCost : 0) is var hidden && hidden < fewest)
                (side, fewest) = (sides[index], hidden);
        fingertipOffset = side.Edge * reach;
        // an object in the world doesn't fill its box, so move the fingertip inwards until it lies on the object
        while (!isFlat && fingertipOffset != Vector2.Zero && !IsTargetAt(target.Centre + fingertipOffset * target.Size / 2))
            fingertipOffset = fingertipOffset.LengthSquared() < SearchStep ? Vector2.Zero : fingertipOffset - side.Edge * SearchStep;

        float MeasureHidden(in (Vector2 Edge, float Turn) from)
        {
            var (start, way, hidden) = (target.Centre + from.Edge * reach * target.Size / 2, GetArm(from.Turn), 0f);
            foreach (var part in parts)
                hidden += around.GetCost(Box2.FromSize(start + way * part.Way, Vector2.Zero).Grow(part.Half));
            return hidden;
        }
    }

    static Vector2 GetArm(float turn) => Vector2.Transform(arm, Matrix3x2.CreateRotation(turn * MathF.PI / 180));

    /// <summary>Returns whether a tap at this position would hit the target. A target without a collider only has to be visible there.</summary>
    bool IsTargetAt(Vector2 place)
    {
        var (target, ray) = (effectReferences.targetObject, World.Cameras.GetRay(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, place)));
        if (World.Colliders.CastAtModels(ray)?.Object is { } hit && (InteractionManager.IsPartOf(hit, target) || InteractionManager.IsPartOf(target, hit)))
            return true;
        return target.GetInBranch<BoxCollider>() is null && target.GetAllInBranch<ModelView>().Exists(part => part.Intersect(ray) is not null);
    }

    public override void AddCoveredAreas(CoverCostCalculator seen)
    {
        var target = effectReferences.targetValues.rect;
        var (start, way) = (target.Centre + fingertipOffset * target.Size / 2, GetArm(side.Turn));
        foreach (var part in parts)
            seen.Add(Box2.FromSize(start + way * part.Way, Vector2.Zero).Grow(part.Half), HandWeight);
    }

    void SetPose(float tilt, float scale)
    {
        hand.Object.LocalAngles = new(0, 0, tilt);
        hand.Object.LocalScale = new(scale);
    }

    /// <summary>Animates the hand to a rotation in degrees and a size.</summary>
    void AnimatePose(float tilt, float scale, float seconds)
    {
        hand.Object.TweenScale(new(scale), seconds);
        hand.Object.TweenRotation(Maths.FromAngles(new(0, 0, tilt)), seconds);
    }

    IEnumerator Tap()
    {
        yield return new WaitSeconds(IdleTime);
        // the elements around the target may have changed
        ChooseSide();
        OnTargetValueChange(effectReferences.targetValues);
        AnimatePose(Tilt, 0.86f, ClickTime * 0.3f);
        DoSizeAnimation();
        yield return new WaitSeconds(ClickTime);
    }

    IEnumerator Lift()
    {
        AnimatePose(0, 1, ExitTime);
        yield return new WaitSeconds(ExitTime);
    }

    IEnumerator ClickHandAnimation()
    {
        yield return new WaitSeconds(EnterTime);
        while (true)
        {
            yield return Tap();
            yield return Lift();
            yield return new WaitSeconds(EnterTime);
        }
    }

    IEnumerator DragHandAnimation()
    {
        yield return WaitEndOfFrame.Instance;
        // without a destination the hand only taps
        if (controller.GetTargets(effectReferences.targetObjectsSettings).ElementAtOrDefault(effectSettings.indexTargetObject) is not { } destination)
        {
            yield return ClickHandAnimation();
            yield break;
        }
        SetDestinationSlot(destination.targetObject.Get<SlotDropItem>());
        while (true)
        {
            yield return new WaitSeconds(EnterTime);
            yield return Tap();
            followTarget = false;
            var (from, to) = (handContent.Object.Position, GetPosition(destination.targetValues, effectSettings.transformEffectDragItem));
            var way = new ValueTween<Vector3>(handContent, () => handContent.Object.Position, to, place => handContent.Object.Position = place, Vector3.Lerp)
            {
                Seconds = Vector3.Distance(from, to) / (effectSettings.speed * 100 * controller.canvas.ScaleFactor),
            };
            yield return way;
            yield return Lift();
            followTarget = true;
            OnTargetValueChange(effectReferences.targetValues);
        }
    }

    void DoSizeAnimation()
    {
        if (!effectSettings.setScaleAnimation || pulse is { IsDone: false })
            return;
        var (target, half) = (effectReferences.targetObject, effectSettings.durationScaleAnimation * 0.5f);
        var (scale, place) = (target.LocalScale, target.LocalPosition);
        effectReferences.isSizeAnimation = true;
        pulse = new Sequence(target)
            .Then(target.TweenScale(scale * effectSettings.endScale, half)).With(target.TweenLocalPosition(place + effectSettings.offsetScaleAnimation, half))
            .ThenWait(PauseOfPulse)
            .Then(target.TweenScale(scale, half)).With(target.TweenLocalPosition(place, half));
        pulse.OnEnd = () => effectReferences.isSizeAnimation = false;
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        isActiveEffect = false;
        StopAnimation();
    }
}
