namespace Vantor;

/// <summary>A buyer who walks through the door to a slot on the counter, looks at its item, and leaves again.</summary>
public sealed class PawnshopBuyer : Component
{
    const float WalkSpeed = 6.5f, MinWalkSeconds = 0.8f, StepsPerMetre = 1.1f, StepHeight = 0.06f, CounterOffset = -1.3f, HandshakeSeconds = 0.9f;

    /// <summary>The state of the buyer's model in which one hand is held out: to shake hands, and then to carry the item.</summary>
    const string HandOutState = "act_deal";

    /// <summary>Position of the buyer's hand during the handshake.</summary>
    static readonly Vector3 handPosition = new(-0.2f, 1.43f, 0.86f);

    PawnshopDoor door = null!;
    ModelView body = null!;
    BuyerState state;
    Vector3 walkStart, curvePoint, walkEnd;
    Action? arrivalCallback;
    float actionProgress, walkSeconds, walkDistance;

    /// <summary>The item that the buyer has bought and carries away.</summary>
    SceneObject? boughtItem;

    /// <summary>The shop owner's hand, which reaches over the counter for the handshake.</summary>
    SceneObject ownersHand = null!;
    string mood = "";

    public bool IsAtCounter => state == BuyerState.AtCounter;

    public static PawnshopBuyer Build(SceneObject parent, PawnshopDoor door)
    {
        var buyer = new SceneObject("buyer", parent);
        buyer.IsActiveSelf = false;
        return buyer.Add<PawnshopBuyer>(component =>
        {
            component.door = door;
            component.body = new SceneObject("body", buyer).Add<ModelView>(static view => view.MovesConstantly = true);
            component.ownersHand = new SceneObject("owner's hand", component.body.Object) { IsActiveSelf = false };
            component.ownersHand.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("pawn_owner_hand", true));
        });
    }

    static string GetBuyerModelName(CharacterType buyerType) => $"character_{buyerType}".ToLowerInvariant();

    /// <summary>Loads the buyer's model, then adds the buyer to those who wait outside the door.</summary>
    /// <param name="mood">The state of the model at the counter, which shows what the buyer thinks of the item.</param>
    /// <param name="onReachedCounter">Called when the buyer stands at the counter.</param>
    public async Task JoinQueueOutside(CharacterType buyerType, int itemPrice, string mood, Action onReachedCounter)
    {
        HideBuyer();
        arrivalCallback = onReachedCounter;
        this.mood = mood;
        state = BuyerState.WaitingOutside;
        var model = GetBuyerModelName(buyerType);
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(model, ""), (model, mood), (model, HandOutState)]));
        if (IsDestroyed || state != BuyerState.WaitingOutside || arrivalCallback != onReachedCounter)
            return;

        body.ModelName = model;
        body.ModelStateName = "";
        door.QueueBuyerLowestPriceFirst(this, itemPrice);
    }

    public void EnterShop()
    {
        Object.SetActive(true);
        StartWalk(BuyerState.Coming, door.StreetPosition, Object.Parent!.Position with { Y = 0 } + new Vector3(0, 0, CounterOffset));
    }

    /// <summary>Lets the buyer leave the shop. A buyer who has bought an item shakes hands first and carries the item away.</summary>
    public void LeaveShop(SceneObject? carriedItem = null)
    {
        arrivalCallback = null;
        if (state is not (BuyerState.Coming or BuyerState.AtCounter))
        {
            carriedItem?.Destroy();
            if (state == BuyerState.WaitingOutside)
                HideBuyer();
            return;
        }

        boughtItem = carriedItem;
        body.ModelStateName = carriedItem is null ? "" : HandOutState;
        if (carriedItem is null)
            StartWalk(BuyerState.Leaving, Object.Position, door.StreetPosition);
        else
        {
            state = BuyerState.ShakingHands;
            actionProgress = 0;
        }
    }

    /// <summary>Hides the buyer, and removes the buyer from those who wait outside the door.</summary>
    void HideBuyer()
    {
        door.RemoveQueuedBuyer(this);
        boughtItem?.Destroy();
        boughtItem = null;
        state = BuyerState.Away;
        Object.SetActive(false);
    }

    void StartWalk(BuyerState walkState, Vector3 from, Vector3 to)
    {
        this.state = walkState;
        this.walkStart = from;
        this.walkEnd = to;
        actionProgress = 0;

        // lets the buyer walk along a curve, around the counter and the wall
        curvePoint = walkState == BuyerState.Coming ? new(to.X * 0.75f + from.X * 0.25f, 0, -2.9f) : new(from.X * 0.75f + to.X * 0.25f, 0, -2.9f);
        walkDistance = Vector3.Distance(from, curvePoint) + Vector3.Distance(curvePoint, to);
        walkSeconds = MathF.Max(MinWalkSeconds, walkDistance / WalkSpeed);
        UpdateWalk();
    }

    protected override void OnStep()
    {
        if (state is BuyerState.Coming or BuyerState.Leaving)
            UpdateWalk();
        else if (state == BuyerState.AtCounter)
            AnimateWaiting();
        else if (state == BuyerState.ShakingHands)
            AnimateHandshake();
    }

    /// <summary>Animates the handshake: the buyer leans over the counter, and the owner's hand reaches for the buyer's hand.</summary>
    void AnimateHandshake()
    {
        actionProgress += World.Time.DeltaSeconds / HandshakeSeconds;
        var lean = MathF.Sin(MathF.Min(1, actionProgress) * MathF.PI);
        body.Object.LocalEulerAngles = new(4 + 9 * lean + 5 * lean * MathF.Sin(actionProgress * 6 * MathF.PI), 0, 0);
        var reach = MathF.Min(1, 6 * MathF.Min(actionProgress, 1 - actionProgress));
        ownersHand.SetActive(reach > 0);
        ownersHand.LocalPosition = handPosition + new Vector3(0.1f, -0.5f, 0.7f) * (1 - reach);

        // moves the bought item aside, so that it isn't in the way of the handshake
        if (boughtItem is { IsDestroyed: false })
            boughtItem.Position = Vector3.Lerp(boughtItem.Position, Object.Position + new Vector3(0.62f, 1, 0.4f), MathF.Min(1, World.Time.DeltaSeconds * 9));
        if (actionProgress < 1)
            return;

        body.Object.LocalEulerAngles = default;
        StartWalk(BuyerState.Leaving, Object.Position, door.StreetPosition);
    }

    void UpdateWalk()
    {
        actionProgress += World.Time.DeltaSeconds / walkSeconds;
        var progress = Ease.QuadInOut.GetProgress(MathF.Min(1, actionProgress));
        var position = Vector3.Lerp(Vector3.Lerp(walkStart, curvePoint, progress), Vector3.Lerp(curvePoint, walkEnd, progress), progress);
        var direction = Vector3.Lerp(curvePoint - walkStart, walkEnd - curvePoint, progress);
        var step = MathF.Abs(MathF.Sin(progress * walkDistance * StepsPerMetre * MathF.PI)) * StepHeight;
        Object.Position = position + new Vector3(0, step, 0);

        // the buyer looks in the direction of the walk. On the way in, this angle decreases to 0, so that the buyer faces the counter on arrival
        var turn = MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
        body.Object.LocalEulerAngles = new(0, state == BuyerState.Coming ? turn * (1 - progress) : turn, 0);
        if (boughtItem is { IsDestroyed: false })
            boughtItem.Position = Vector3.Lerp(boughtItem.Position,
                position + Vector3.Transform(new(-0.3f, 1.02f, 0.5f), Maths.AnglesToRotation(body.Object.LocalEulerAngles)),
                MathF.Min(1, World.Time.DeltaSeconds * 9));
        if (actionProgress >= 1)
            EndWalk();
    }

    void EndWalk()
    {
        if (state == BuyerState.Coming)
        {
            state = BuyerState.AtCounter;
            body.ModelStateName = mood;
            var onArrived = arrivalCallback;
            arrivalCallback = null;
            onArrived?.Invoke();
        }
        else
            HideBuyer();
    }

    /// <summary>Animates the buyer at the counter, who leans forward a little and breathes.</summary>
    void AnimateWaiting()
    {
        var time = World.Time.AnimationSeconds + Object.Parent!.LocalPosition.X;
        body.Object.LocalScale = new(1, 1 + 0.007f * MathF.Sin(time * 2.1f), 1);
        body.Object.LocalEulerAngles = new(5 + 1.5f * MathF.Sin(time * 0.9f), 5 * MathF.Sin(time * 0.6f), 0);
    }

    enum BuyerState
    {
        Away,
        WaitingOutside,
        Coming,
        AtCounter,
        ShakingHands,
        Leaving,
    }
}
