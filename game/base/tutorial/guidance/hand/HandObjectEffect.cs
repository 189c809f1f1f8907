namespace Vantor.Effects;

/// <summary>A white glove that shows the player what to do: it taps on an object, or drags it to another one.</summary>
public class HandObjectEffect : ObjectEffect<HandEffectSettings>
{
    /// <summary>The position of the fingertip in the glove's picture.</summary>
    public static readonly Vector2 Fingertip = new(0.2f, 0.95f);

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("HandEffect", static parent =>
    {
        var handObject = parent.AddChild("hand").PinAt(anchor: new(0.5f), size: Vector2.Zero);
        return handObject.Add<HandObjectEffect>(hand =>
        {
            hand.handContent = handObject.AddChild("place").PinAt(anchor: new(0.5f), size: new(120)).Rect!;
            hand.handContent.Object.Add<CachedUiLayer>();
            hand.fadingPart = hand.handContent.Object.Add<CanvasGroup>();

            hand.hand = hand.handContent.Object.AddPicture(Icons.Get("glove"), size: 120);
            hand.hand.FillParent();

            // the hand turns and changes its size around the fingertip
            hand.hand.Rect.Pivot = Fingertip;
        });
    });

    /// <summary>
    /// The edges of an object at which the pointing hand's fingertip can be placed, with the hand's rotation in degrees. The most natural one comes first.
    /// </summary>
    static readonly (Vector2 Edge, float Turn)[] possibleSides =
    [
        (-Vector2.UnitY, 0), // below the object, with the arm to the right
        (Vector2.UnitX, 56), // on the right
        (-Vector2.UnitX, -104), // on the left
        (-Vector2.UnitY, -60), // below, with the arm to the left
        (Vector2.UnitY, 120), // above, with the arm to the right
        (Vector2.UnitY, 180), // above, with the arm to the left
    ];

    /// <summary>The finger, the palm and the cuff, each with its distance from the fingertip and half of its width.</summary>
    static readonly (float Distance, float HalfWidth)[] handParts = [(18, 10), (62, 36), (102, 26)];

    /// <summary>The direction from the fingertip to the cuff in the glove's picture.</summary>
    static readonly Vector2 unturnedArmDirection = Vector2.Normalize(new(36, -54));

    /// <summary>How long the parts of the hand's animation take. The hand moves down during the first part of the tap, PressSeconds.</summary>
    const float PauseSeconds = 0.3f, BeforeTapSeconds = 0.2f, TapSeconds = 0.5f, PressSeconds = TapSeconds * 0.3f, LiftSeconds = 0.3f;

    /// <summary>How long the hand takes to appear or disappear.</summary>
    const float FadeSeconds = 0.12f;

    /// <summary>The pose of the hand during a tap: its rotation in degrees and its size, compared with the normal pose.</summary>
    const float TapDegrees = 14, TapScale = 0.86f;

    /// <summary>How long the tapped object stays enlarged.</summary>
    const float PulsePauseSeconds = 0.05f;

    /// <summary>The distance in canvas units from a button's edge to the pointing hand's fingertip inside the button.</summary>
    const float FingertipInset = 10;

    /// <summary>How far from the centre of an item the hand holds it while dragging. 0 is the centre, and 1 the edge.</summary>
    const float DraggingFingertipDistance = 0.4f;

    /// <summary>
    /// The first position that is tried for the pointing hand's fingertip on a 3D object, from 0 (the centre of the object's box) to 1 (its edge).
    /// </summary>
    const float SearchStart = 0.7f;

    /// <summary>
    /// The step by which the pointing hand's fingertip moves towards a 3D object's centre until it lies on the object. 1 is the distance from edge to centre.
    /// </summary>
    const float SearchStep = 0.2f;

    /// <summary>Nearer to a 3D object's centre than this, the search ends, and the fingertip is placed at the centre.</summary>
    const float SearchEnd = 0.4f;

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
    public CanvasGroup fadingPart = null!;

    /// <summary>The side of the object at which the pointing hand's fingertip is placed now.</summary>
    (Vector2 Edge, float Turn) currentSide;

    /// <summary>The fingertip's position relative to the centre of the object at which the hand points. 1 is the edge of this object.</summary>
    Vector2 fingertipOffset;

    /// <summary>The slot to which the tutorial's pointing hand drags an item. The player can also tap this slot to put the item there.</summary>
    SlotDropItem? destinationSlot;

    /// <summary>The object to which the hand drags an item. Null for a hand that taps.</summary>
    EffectReferences? dragDestination;

    /// <summary>True if the hand moves together with the object at which it points. False while it drags this object to another place.</summary>
    bool followTarget;

    /// <summary>True while the hand is used, false while it waits in a pool for its next use.</summary>
    bool isActiveEffect;

    /// <summary>The animation that enlarges the tapped object briefly.</summary>
    TweenSequence? targetPulse;

    /// <summary>True if the hand points at an element of the interface, false if it points at an object of the 3D world.</summary>
    bool IsTargetInInterface => effectReferences.rectTransform is not null;

    bool IsDragging => effectSettings.handEffectType == HandEffectType.DRAG;

    /// <summary>The camera's position in the previous step.</summary>
    Vector3 previousCameraPosition;

    /// <summary>True while a 3D object moves quickly over the screen, because the camera flies to another place.</summary>
    bool isTargetMovedByCamera;

    /// <summary>The centre of the object at which the hand points, in the previous step.</summary>
    Vector2 previousTargetCentre;

    /// <summary>True while an element of the interface moves quickly, for example because its page is opening.</summary>
    bool isElementMoving;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, HandEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        handContent.Pivot = effectSettings.transformEffect.pivot;
        handContent.Object.LocalEulerAngles = effectSettings.transformEffect.rotation;
        handContent.SizeDelta = effectSettings.sizeDelta;

        // OnEnabled starts the animation again while this is true
        isActiveEffect = true;

        // begin with the most natural side, because the hand only changes it for a clearly better one
        currentSide = possibleSides[0];
        ChooseSide();
        StartAnimation();
    }

    protected override void OnEnabled()
    {
        // the animation ended when the hand was hidden, so start it again
        if (isActiveEffect)
            StartAnimation();
    }

    protected override void OnStep()
    {
        if (!isActiveEffect)
            return;

        // an object of the 3D world moves over the screen while the camera flies to another place
        const float maxMetresPerSecondAtRest = 2;
        var cameraPosition = World.Cameras.CurrentView.Position;
        var movedMetres = Vector3.Distance(cameraPosition, previousCameraPosition);
        isTargetMovedByCamera = !IsTargetInInterface && movedMetres > maxMetresPerSecondAtRest * World.Time.DeltaSeconds;
        previousCameraPosition = cameraPosition;

        // an element of the interface moves while its page opens
        const float maxUnitsPerStepAtRest = 0.5f;
        var targetCentre = effectReferences.targetValues.rect.Centre;
        isElementMoving = IsTargetInInterface && Vector2.Distance(targetCentre, previousTargetCentre) > maxUnitsPerStepAtRest;
        previousTargetCentre = targetCentre;

        // StartAnimation hides the hand, which appears again when the camera has arrived
        var isVisible = fadingPart.Alpha > 0;
        if (isVisible && isTargetMovedByCamera)
            StartAnimation();
    }

    public void StartAnimation()
    {
        StopAnimation();

        // the hand stays at the object until it begins to drag it
        followTarget = true;
        if (!Object.IsActiveInHierarchy)
            return;

        fadingPart.Alpha = 0;
        StartRoutine(IsDragging ? DragHandAnimation() : ClickHandAnimation());
    }

    public void StopAnimation()
    {
        World.Tweens.Kill(handContent.Object);
        World.Tweens.Kill(hand.Object);
        World.Tweens.Kill(fadingPart);

        // return the tapped object to its normal size
        targetPulse?.SkipToEnd();
        targetPulse = null;

        StopAllRoutines();
        SetDestinationSlot(slot: null);
        dragDestination = null;
        SetPose(degrees: 0, scale: 1);
    }

    /// <summary>Lets the player tap this slot to put the item there, instead of dragging it like the hand. Null to end this.</summary>
    void SetDestinationSlot(SlotDropItem? slot)
    {
        destinationSlot.NullIfDestroyed()?.onClick.Remove(PutItemIntoSlot);
        destinationSlot = slot;
        slot?.onClick.Add(PutItemIntoSlot);
    }

    void PutItemIntoSlot()
    {
        // this event has the same effect as a tap on the item in the inventory, which puts it into the first empty slot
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
        var offsetInPixels = fingertipOffset * values.rect.Size / 2 * controller.canvas.PixelsPerUnit;
        handContent.Object.Position = GetPosition(values, effectSettings.transformEffect) + new Vector3(offsetInPixels, 0);
        handContent.Object.LocalEulerAngles = effectSettings.transformEffect.rotation + new Vector3(0, 0, currentSide.Turn);
    }

    // --- choice of the side

    /// <summary>Chooses the side from which the hand points at the object, so that the hand covers as little as possible.</summary>
    void ChooseSide()
    {
        controller.overlapCosts.CollectVisibleElementsAround(effectReferences, effectToPlace: this);

        // 0 is the centre of the object, and 1 its edge
        var distanceFromCentre = IsTargetInInterface ? GetDistanceFromElementCentre() : new Vector2(SearchStart);
        currentSide = FindBestSide(distanceFromCentre);
        fingertipOffset = currentSide.Edge * distanceFromCentre;

        // a 3D object doesn't fill its whole box, so the fingertip may still be beside the object
        if (!IsTargetInInterface)
            MoveFingertipOntoObject();
    }

    /// <summary>Returns the side with the lowest penalty.</summary>
    /// <param name="distanceFromCentre">
    /// How far the fingertip is from the object's centre, horizontally and vertically. 0 is the centre, and 1 the edge of the object.
    /// </param>
    (Vector2 Edge, float Turn) FindBestSide(Vector2 distanceFromCentre)
    {
        var bestSide = currentSide;
        var lowestCost = float.MaxValue;
        for (var index = 0; index < possibleSides.Length; index++)
        {
            // the most natural sides come first, so each further side costs more
            var side = possibleSides[index];
            var cost = GetCoverCost(side.Edge * distanceFromCentre, side.Turn) + index * CostPerSide;

            // stay at the current side unless another one is clearly better
            if (side == currentSide)
                cost -= MinSavedCost;

            if (cost < lowestCost)
            {
                lowestCost = cost;
                bestSide = side;
            }
        }

        return bestSide;
    }

    /// <summary>
    /// Returns how far the fingertip is from the centre of an element of the interface, horizontally and vertically. 0 is the centre, and 1 the edge. The hand
    /// drags an item near its centre, and taps a button a little inside its edge.
    /// </summary>
    Vector2 GetDistanceFromElementCentre()
    {
        if (IsDragging)
            return new(DraggingFingertipDistance);

        var buttonSize = Vector2.Max(Vector2.One, effectReferences.targetValues.rect.Size);
        var centreToEdge = buttonSize / 2;
        var insetFraction = new Vector2(FingertipInset) / centreToEdge;

        // on a very small button, the fingertip lies at the centre
        return Vector2.Max(Vector2.Zero, Vector2.One - insetFraction);
    }

    /// <summary>Returns the penalty for everything that the hand would cover.</summary>
    /// <param name="offset">The position of the fingertip, like <see cref="fingertipOffset"/>.</param>
    /// <param name="degrees">The rotation of the hand.</param>
    float GetCoverCost(Vector2 offset, float degrees)
    {
        var fingertip = GetFingertipPosition(offset);
        var armDirection = GetArmDirection(degrees);
        var cost = 0f;

        // the finger, the palm and the cuff count as three squares in a line
        foreach (var (distance, halfWidth) in handParts)
        {
            var partCentre = fingertip + armDirection * distance;
            cost += controller.overlapCosts.GetOverlapCost(GetSquare(partCentre, halfWidth));
        }

        return cost;
    }

    /// <summary>Moves the fingertip towards the centre of a 3D object until it lies on the object, because the object doesn't fill its box.</summary>
    void MoveFingertipOntoObject()
    {
        while (fingertipOffset != Vector2.Zero && !IsTargetAt(GetFingertipPosition(fingertipOffset)))
        {
            var isNearCentre = fingertipOffset.Length() < SearchEnd;
            fingertipOffset = isNearCentre ? Vector2.Zero : fingertipOffset - currentSide.Edge * SearchStep;
        }
    }

    /// <summary>
    /// Returns whether a tap at this position would hit the object at which the hand points. An object without a collider only has to be visible there.
    /// </summary>
    bool IsTargetAt(Vector2 position)
    {
        var target = effectReferences.targetObject;
        var ray = World.Cameras.GetRay(controller.canvas.ConvertToScreen(position));
        var tappedObject = World.Colliders.CastRayAtModels(ray)?.HitObject;
        if (tappedObject is not null && ObjectEffectHelper.BelongTogether(tappedObject, target))
            return true;

        var hasCollider = target.GetInBranch<BoxCollider>() is not null;
        if (hasCollider)
            return false;

        var models = target.GetAllInBranch<ModelView>();
        return models.Exists(model => model.FindHitDistance(ray) is not null);
    }

    /// <summary>Converts an offset like <see cref="fingertipOffset"/> to a position on the canvas.</summary>
    Vector2 GetFingertipPosition(Vector2 offset)
    {
        var target = effectReferences.targetValues.rect;
        return target.Centre + offset * target.Size / 2;
    }

    /// <summary>Returns the direction from the fingertip to the cuff of a hand that is turned by some degrees.</summary>
    static Vector2 GetArmDirection(float turn) => Vector2.Transform(unturnedArmDirection, Matrix3x2.CreateRotation(turn * MathF.PI / 180));

    static Box2 GetSquare(Vector2 centre, float halfWidth) => new Box2(centre, centre).Grow(halfWidth);

    public override void AddCoveredAreas(OverlapCostCalculator overlapCosts)
    {
        var fingertip = GetFingertipPosition(fingertipOffset);
        var armDirection = GetArmDirection(currentSide.Turn);
        foreach (var (distance, halfWidth) in handParts)
            overlapCosts.AddAvoidedArea(GetSquare(fingertip + armDirection * distance, halfWidth), HandCoverWeight);
        if (dragDestination is not null)
            AddWayOfDrag(overlapCosts, dragDestination.targetValues.rect.Centre);
    }

    /// <summary>Adds the way on which the hand drags the item, so that no speech balloon covers them.</summary>
    void AddWayOfDrag(OverlapCostCalculator overlapCosts, Vector2 end)
    {
        const int squareCount = 5;
        const float halfWidth = 50;
        var start = effectReferences.targetValues.rect.Centre;
        for (var index = 0; index < squareCount; index++)
            overlapCosts.AddAvoidedArea(GetSquare(Vector2.Lerp(start, end, index / (squareCount - 1f)), halfWidth), HandCoverWeight);
    }

    // --- animation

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

    /// <summary>Shows the hand as soon as the page around the object has opened, and both the object and the camera stand still, so that the hand begins at
    /// the best side.</summary>
    IEnumerator Appear()
    {
        yield return new WaitSeconds(PauseSeconds / 2);
        while (isTargetMovedByCamera || isElementMoving || WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
            yield return null;

        // while the elements around the object appear, the best side can change
        (Vector2, float) previousSide;
        do
        {
            ChooseSide();
            previousSide = currentSide;
            yield return new WaitSeconds(PauseSeconds / 2);
            ChooseSide();
        }
        while (currentSide != previousSide);

        MoveToTarget();
        yield return fadingPart.TweenAlpha(1, FadeSeconds);
    }

    /// <summary>Lets the hand tap on the object once, if necessary from another side than before.</summary>
    IEnumerator AnimateTap()
    {
        yield return new WaitSeconds(BeforeTapSeconds);

        // choose again from which side the hand points at the object, because nearby elements may have moved. If the side changes, the hand disappears, and
        // appears again there
        var previousSide = currentSide;
        ChooseSide();
        if (currentSide == previousSide)
            MoveToTarget();
        else
            yield return FadeToTarget();

        // move the hand down, and enlarge the tapped object briefly
        AnimatePose(TapDegrees, TapScale, PressSeconds);
        DoSizeAnimation();
        yield return new WaitSeconds(TapSeconds);
    }

    IEnumerator AnimateLift()
    {
        AnimatePose(degrees: 0, scale: 1, LiftSeconds);
        yield return new WaitSeconds(LiftSeconds);
    }

    IEnumerator ClickHandAnimation()
    {
        yield return Appear();
        while (true)
        {
            yield return AnimateTap();
            yield return AnimateLift();
            yield return new WaitSeconds(PauseSeconds);
        }
    }

    IEnumerator DragHandAnimation()
    {
        // the controller adds the destination later in this frame
        yield return WaitEndOfFrame.Instance;
        var targets = controller.GetRequestTargets(effectReferences.targetObjectsSettings);
        var destination = targets.ElementAtOrDefault(effectSettings.indexTargetObject);
        if (destination is null)
        {
            yield return ClickHandAnimation();
            yield break;
        }

        dragDestination = destination;

        // the player can tap the slot instead of dragging the item
        SetDestinationSlot(destination.targetObject.Get<SlotDropItem>());
        yield return Appear();
        while (true)
            yield return DragOnce(destination);
    }

    /// <summary>Drags the object to the destination, and returns to it.</summary>
    IEnumerator DragOnce(EffectReferences destination)
    {
        yield return AnimateTap();

        followTarget = false;
        yield return MoveHandTo(destination);
        yield return AnimateLift();
        yield return FadeToTarget();
        yield return new WaitSeconds(PauseSeconds);
    }

    /// <summary>Lets the hand disappear where it is, and appear again at the object at which it points.</summary>
    IEnumerator FadeToTarget()
    {
        followTarget = false;
        yield return fadingPart.TweenAlpha(0, FadeSeconds);
        followTarget = true;
        MoveToTarget();
        yield return fadingPart.TweenAlpha(1, FadeSeconds);
    }

    /// <summary>Starts to move the hand to the destination, with the speed that the settings contain.</summary>
    ValueTween<Vector3> MoveHandTo(EffectReferences destination)
    {
        var endPosition = GetPosition(destination.targetValues, effectSettings.transformEffectDragItem);
        var distanceInPixels = Vector3.Distance(handContent.Object.Position, endPosition);

        // the settings contain the speed in hundreds of units
        var unitsPerSecond = effectSettings.speed * 100;
        var pixelsPerSecond = unitsPerSecond * controller.canvas.PixelsPerUnit;
        return handContent.Object.TweenPosition(endPosition, seconds: distanceInPixels / pixelsPerSecond);
    }

    /// <summary>Enlarges the tapped object briefly, if the settings require it.</summary>
    void DoSizeAnimation()
    {
        var isStillRunning = targetPulse is { IsDone: false };
        if (!effectSettings.setScaleAnimation || isStillRunning)
            return;

        var target = effectReferences.targetObject;
        var normalScale = target.LocalScale;
        var normalPosition = target.LocalPosition;
        var enlargedScale = normalScale * effectSettings.endScale;
        var enlargedPosition = normalPosition + effectSettings.offsetScaleAnimation;
        var halfSeconds = effectSettings.durationScaleAnimation * 0.5f;

        // the effects on this object stand still while it is enlarged
        effectReferences.isSizeAnimation = true;
        targetPulse = new TweenSequence(target)
            .Then(target.TweenScale(enlargedScale, halfSeconds))
            .With(target.TweenLocalPosition(enlargedPosition, halfSeconds))
            .ThenWait(PulsePauseSeconds)
            .Then(target.TweenScale(normalScale, halfSeconds))
            .With(target.TweenLocalPosition(normalPosition, halfSeconds));
        targetPulse.OnEnd = () => effectReferences.isSizeAnimation = false;
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        isActiveEffect = false;
        StopAnimation();
    }
}
