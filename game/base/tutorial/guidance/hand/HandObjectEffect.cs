namespace Vantor.Effects;

public class HandObjectEffect : ObjectEffect<HandEffectSettings>
{
    /// <summary>Where the finger ends in the picture.</summary>
    public static readonly Vector2 Fingertip = new(0.2f, 0.95f);

    public static readonly Template<ObjectEffectBase> Template = new("HandEffect", static parent =>
    {
        var home = parent.Child("hand").Pinned(new(0.5f), Vector2.Zero);
        return home.Add<HandObjectEffect>(hand =>
        {
            hand.handContent = home.Child("place").Pinned(new(0.5f), new(120)).Rect!;
            hand.handContent.Object.Add<Layer>();
            hand.hand = hand.handContent.Object.Picture(Icons.Get("glove"), 120);
            hand.hand.Object.Filling();
        });
    });

    const float EnterTime = 0.3f, IdleTime = 0.2f, ClickTime = 0.5f, ExitTime = 0.3f, PauseOfPulse = 0.05f, Tilt = 14, RoomForArm = 120, FromLeft = -104, FromRight = 56, Edge = 36, Arm = 90, Palm = 38;

    /// <summary>From the fingertip to the middle of the hand, as the picture has it.</summary>
    static readonly Vector2 middle = new(36, -54);

    static readonly float[] turns = [0, FromRight, FromLeft];

    public Rect handContent = null!;
    public Image hand = null!;

    /// <summary>The buttons around the target, while a place for the hand is looked for.</summary>
    readonly List<Button> neighbours = [];

    /// <summary>To which it carries a find: a tap there lays the find down, too.</summary>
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
        TakeTapsOn(null);
        Pose(0, 1);
    }

    void TakeTapsOn(SlotDropItem? slot)
    {
        destinationSlot.OrNone()?.onClick.Remove(LayDown);
        destinationSlot = slot;
        slot?.onClick.Add(LayDown);
    }

    void LayDown()
    {
        if (effectReferences.targetObject.OrNone()?.Get<ItemCell>() is { } cell)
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
        var turn = FindFreeTurn(FindTurn(values.rect, controller.canvas.Rect.Local, effectSettings.comesFromLeft));
        handContent.Object.Position = GetPosition(values, effectSettings.transformEffect) + (effectReferences.rectTransform is null ? Vector3.Zero : FindEdge(turn, values.rect.Size / 2) * controller.canvas.ScaleFactor);
        handContent.Object.LocalAngles = effectSettings.transformEffect.rotation + new Vector3(0, 0, turn);
    }

    /// <summary>Only the fingertip lies on a button, so that its price can be read.</summary>
    static Vector3 FindEdge(float turn, Vector2 half) => turn == 0 ? new(0, -MathF.Max(0, half.Y - Edge), 0) : new(MathF.Max(0, half.X - Edge) * (turn == FromLeft ? -1 : 1), 0, 0);

    /// <summary>At the foot of the screen the arm comes from the side: from the nearer edge, if there is room for it.</summary>
    static float FindTurn(in Box2 target, in Box2 screen, bool comesFromLeft)
    {
        if (target.Centre.Y - screen.Min.Y > RoomForArm)
            return 0;
        var (left, right) = (target.Min.X - screen.Min.X, screen.Max.X - target.Max.X);
        return comesFromLeft || right < Arm || left >= Arm && left < right - Edge ? FromLeft : FromRight;
    }

    /// <summary>The hand comes from another side where it would hide a neighbour that can be pressed, too.</summary>
    float FindFreeTurn(float usual)
    {
        if (effectReferences.rectTransform is not { Object.Parent: { } row, World: var target })
            return usual;
        row.GetAllInBranch(into: neighbours);
        var (best, fewest) = (usual, CountHidden(usual, target));
        foreach (var turn in turns)
            if (fewest > 0 && CountHidden(turn, target) is var hidden && hidden < fewest)
                (best, fewest) = (turn, hidden);
        neighbours.Clear();
        return best;
    }

    /// <summary>How many neighbours the hand would hide; to lie outside the picture is as bad as one.</summary>
    int CountHidden(float turn, in Box2 target)
    {
        var unit = controller.canvas.ScaleFactor;
        var (edge, arm) = (FindEdge(turn, target.Size / 2 / unit), Vector2.Transform(middle, Matrix3x2.CreateRotation(turn * MathF.PI / 180)));
        var centre = target.Centre + (new Vector2(edge.X, edge.Y) + arm) * unit;
        var hand = new Box2(centre, centre).Grow(new Vector2(Palm) * unit);
        var hidden = new Box2(Vector2.Zero, World.Ui.ScreenSize).Contains(centre) ? 0 : 1;
        foreach (var button in neighbours)
            if (!target.Contains(button.Rect.World.Centre) && button.Rect.World.Overlaps(hand))
                hidden++;
        return hidden;
    }

    void Pose(float tilt, float scale)
    {
        hand.Object.LocalAngles = new(0, 0, tilt);
        hand.Object.LocalScale = new(scale);
    }

    /// <summary>The finger lifts, and comes down.</summary>
    void Turn(float tilt, float scale, float seconds)
    {
        hand.Object.TweenScale(new(scale), seconds);
        hand.Object.TweenRotation(Maths.FromAngles(new(0, 0, tilt)), seconds);
    }

    IEnumerator Tap()
    {
        yield return new WaitSeconds(IdleTime);
        Turn(Tilt, 0.86f, ClickTime * 0.3f);
        DoSizeAnimation();
        yield return new WaitSeconds(ClickTime);
    }

    IEnumerator Lift()
    {
        Turn(0, 1, ExitTime);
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
        yield return WaitEndOfFrame.One;
        // a hand without a destination only taps
        if (controller.GetTargets(effectReferences.targetObjectsSettings).ElementAtOrDefault(effectSettings.indexTargetObject) is not { } destination)
        {
            yield return ClickHandAnimation();
            yield break;
        }
        TakeTapsOn(destination.targetObject.Get<SlotDropItem>());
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
