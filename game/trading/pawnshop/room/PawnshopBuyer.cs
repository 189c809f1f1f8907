namespace Vantor;

/// <summary>A buyer who walks through the door to a slot on the counter, looks at its item, and leaves again.</summary>
public sealed class PawnshopBuyer : Component
{
    public const float HandshakeSeconds = 1.3f;

    /// <summary>How far behind a slot on the counter its buyer stands, in metres.</summary>
    public const float CounterOffset = -1.3f;

    const float WalkSpeed = 3.4f, PickUpSeconds = 0.3f;

    /// <summary>The part of a walk that leads through the street.</summary>
    const float StreetPart = 0.2f;

    /// <summary>The point towards which a buyer walks when coming through the door. It leads past the manager, who stands beside the door.</summary>
    static readonly Vector3 pointInsideDoor = new(-5.6f, 0, -1);

    /// <summary>The state of the buyer's model in which the left arm carries the item, and the right hand is held out to shake hands.</summary>
    const string CarryingState = "act_buy";
    const string NormalState = "";

    /// <summary>Position of the buyer's hand during the handshake.</summary>
    static readonly Vector3 handPosition = new(-0.14f, 1.35f, 0.88f);

    /// <summary>Where the buyer carries the middle of the bought item's lower side, relative to the buyer.</summary>
    static readonly Vector3 carriedItemPosition = new(0.45f, 1.13f, 0.52f);

    PawnshopDoor door = null!;
    ModelView body = null!;
    PersonPosture posture = null!;
    BuyerState state;

    /// <summary>The way between the street and the counter. Its two parts meet in front of the door.</summary>
    BezierCurve wayInStreet = new(), wayInShop = new();

    /// <summary>Called once when the buyer reaches the counter.</summary>
    Action? arrivalCallback;

    /// <summary>How much of the current walk or handshake is over, from 0 to 1.</summary>
    float actionProgress;
    float walkSeconds, walkMetres;

    /// <summary>The direction in which the buyer looks, in degrees. 0 is towards the player.</summary>
    float bodyAngle;

    /// <summary>The item that the buyer has bought and carries away.</summary>
    SceneObject? boughtItem;

    PlayerArm playerArm = null!;

    /// <summary>The state of the model at the counter, which shows what the buyer thinks of the item.</summary>
    string moodState = "";

    public bool IsAtCounter => state == BuyerState.AtCounter;

    /// <summary>True from the sale until the buyer walks away from the counter.</summary>
    public bool IsTakingItem => boughtItem is not null && !IsLeaving;

    public bool IsAway => state == BuyerState.Away;

    public bool IsComing => state == BuyerState.Coming;

    /// <summary>True from the handshake, or from the moment when the buyer wants to leave, until the buyer is in the street.</summary>
    public bool IsGoingToLeave => state is BuyerState.ShakingHands or BuyerState.WaitingToLeave or BuyerState.Leaving;

    public bool IsLeaving => state == BuyerState.Leaving;

    public bool IsInside => state is not (BuyerState.Away or BuyerState.WaitingOutside);

    public static PawnshopBuyer Build(SceneObject parent, PawnshopDoor door)
    {
        var buyerObject = new SceneObject("buyer", parent) { IsActiveSelf = false };
        return buyerObject.Add<PawnshopBuyer>(buyer =>
        {
            buyer.door = door;
            buyer.body = new SceneObject("body", buyerObject).Add<ModelView>(static view => view.MovesConstantly = true);
            buyer.posture = new(buyer.body);
            buyer.playerArm = PlayerArm.Build(buyer.body.Object, handPosition);
            door.AddBuyer(buyer);
        });
    }

    protected override void OnDestroyed() => door.RemoveBuyer(this);

    static string GetBuyerModelName(CharacterType buyerType) => $"character_{buyerType}".ToLowerInvariant();

    /// <summary>Loads the buyer's model, then adds the buyer to those who wait outside the door.</summary>
    /// <param name="mood">The state of the model at the counter, which shows what the buyer thinks of the item.</param>
    /// <param name="onReachedCounter">Called when the buyer stands at the counter.</param>
    public async Task JoinQueueOutside(CharacterType buyerType, int itemPrice, string mood, Action onReachedCounter)
    {
        HideBuyer();
        arrivalCallback = onReachedCounter;
        moodState = mood;
        state = BuyerState.WaitingOutside;

        var model = GetBuyerModelName(buyerType);
        string[] modelStates = [NormalState, mood, CarryingState, .. PersonPosture.StatesBetweenPostures];
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(modelStates.Select(modelState => (model, modelState))));

        // the buyer may have been sent away in the meantime, or called again for another offer
        var wasSentAway = state != BuyerState.WaitingOutside;
        var wasCalledAgain = arrivalCallback != onReachedCounter;
        if (IsDestroyed || wasSentAway || wasCalledAgain)
            return;

        body.ModelName = model;
        posture.SetImmediately(NormalState);
        door.QueueBuyerLowestPriceFirst(this, itemPrice);
    }

    public void EnterShop()
    {
        Object.SetActive(true);
        var slotOnFloor = Object.Parent!.Position with { Y = 0 };
        StartWalk(BuyerState.Coming, slotOnFloor + new Vector3(0, 0, CounterOffset));
        bodyAngle = GetWalkingAngle(progress: 0);
    }

    /// <summary>Lets the buyer leave the shop. A buyer who has bought an item shakes hands at the counter first and carries the item away.</summary>
    public void LeaveShop(SceneObject? carriedItem = null)
    {
        // a buyer who has bought an item leaves anyway, after the handshake
        if (boughtItem is not null)
            return;

        arrivalCallback = null;
        var isInShop = state is BuyerState.Coming or BuyerState.AtCounter;
        if (!isInShop)
        {
            // the item disappears, because the buyer isn't there to carry it away
            carriedItem?.Destroy();
            if (state == BuyerState.WaitingOutside)
                HideBuyer();
            return;
        }

        // a buyer who is still on the way to the counter goes there first
        boughtItem = carriedItem;
        Action endVisit = carriedItem is null ? WaitUntilWayIsFree : StartHandshake;
        if (IsAtCounter)
            endVisit();
        else
            arrivalCallback = endVisit;
    }

    /// <summary>Lets the buyer pick up the bought item and hold out a hand.</summary>
    void StartHandshake()
    {
        posture.ChangeTo(CarryingState);
        state = BuyerState.ShakingHands;
        actionProgress = 0;

        if (boughtItem is not { IsDestroyed: false } item)
            return;

        item.SetParent(body.Object);
        var heightAboveLowestPoint = ItemModelFactory.GetPositionOnSurface(item, surfaceHeight: 0);
        item.TweenLocalPosition(carriedItemPosition + heightAboveLowestPoint, PickUpSeconds, Ease.QuadOut);
    }

    /// <summary>Lets the buyer stay at the counter until nobody else is walking through the shop.</summary>
    void WaitUntilWayIsFree() => state = BuyerState.WaitingToLeave;

    /// <summary>Hides the buyer, and removes the buyer from those who wait outside the door.</summary>
    void HideBuyer()
    {
        door.RemoveQueuedBuyer(this);
        boughtItem?.Destroy();
        boughtItem = null;
        state = BuyerState.Away;
        Object.SetActive(false);
    }

    void LeaveIfWayIsFree()
    {
        if (!door.IsWayOutFree)
            return;

        if (boughtItem is null)
            posture.ChangeTo(NormalState);
        StartWalk(BuyerState.Leaving, Object.Position);
    }

    /// <summary>Starts a walk between the street and a place in the shop, on a curve that leads through the middle of the doorway.</summary>
    void StartWalk(BuyerState walkState, Vector3 placeInShop)
    {
        state = walkState;
        actionProgress = 0;

        var street = door.StreetPosition;
        var doorstep = door.DoorstepPosition;
        wayInStreet = new([street, street + new Vector3(-0.6f, 0, -0.4f), doorstep - new Vector3(0, 0, 0.8f), doorstep]);

        // leads to the slot from behind, so that the buyer doesn't touch those at the slots between it and the door
        var pointBehindSlot = placeInShop - new Vector3(0, 0, 2.4f);
        wayInShop = new([doorstep, pointInsideDoor, pointBehindSlot, placeInShop]);

        // the way is about as long as the one over the point behind the slot
        var metres = Vector3.Distance(street, doorstep) + Vector3.Distance(doorstep, pointBehindSlot) + Vector3.Distance(pointBehindSlot, placeInShop);
        walkSeconds = metres / WalkSpeed;
        walkMetres = WalkingPeople.RoundToSteps(metres);
        UpdateWalk();
    }

    /// <param name="progress">0 at the start of the walk, 1 at its end.</param>
    Vector3 GetPositionOnWay(float progress)
    {
        var progressFromStreet = state == BuyerState.Coming ? progress : 1 - progress;
        return progressFromStreet < StreetPart
            ? wayInStreet.GetSegment(progressFromStreet / StreetPart)
            : wayInShop.GetSegment((progressFromStreet - StreetPart) / (1 - StreetPart));
    }

    protected override void OnStep()
    {
        if (state is BuyerState.Coming or BuyerState.Leaving)
            UpdateWalk();
        else if (state == BuyerState.AtCounter)
            AnimateWaiting();
        else if (state == BuyerState.ShakingHands)
            AnimateHandshake();
        else if (state == BuyerState.WaitingToLeave)
            LeaveIfWayIsFree();
        posture.Update();
    }

    /// <summary>Animates the handshake: the buyer leans over the counter, and the player's arm reaches for the buyer's hand.</summary>
    void AnimateHandshake()
    {
        actionProgress += World.Time.DeltaSeconds / HandshakeSeconds;
        LeanAndNod();
        playerArm.Move(secondsSinceStart: actionProgress * HandshakeSeconds, secondsUntilEnd: (1 - actionProgress) * HandshakeSeconds);
        if (actionProgress < 1)
            return;

        TurnBody(targetAngle: 0, leanAngle: 0);
        WaitUntilWayIsFree();
    }

    /// <summary>Lets the buyer lean forwards a little, and nod three times.</summary>
    void LeanAndNod()
    {
        // a larger angle would press the hands into the cushion
        const float leanAngle = 3, maxNodAngle = 4;

        // the nods are strongest in the middle of the handshake
        var strength = MathF.Sin(MathF.Min(1, actionProgress) * MathF.PI);
        var nodAngle = maxNodAngle * strength * MathF.Sin(actionProgress * 6 * MathF.PI);
        TurnBody(targetAngle: 0, leanAngle + nodAngle);
    }

    /// <summary>Turns the buyer a little further towards an angle.</summary>
    /// <param name="leanAngle">How far the buyer leans forwards, in degrees.</param>
    void TurnBody(float targetAngle, float leanAngle)
    {
        bodyAngle = WalkingPeople.TurnTowards(bodyAngle, targetAngle, World.Time.DeltaSeconds);
        body.Object.LocalEulerAngles = new(leanAngle, bodyAngle, 0);
    }

    /// <summary>Moves the buyer a little further on the way.</summary>
    void UpdateWalk()
    {
        var wasInFirstHalf = actionProgress < 0.5f;
        actionProgress += World.Time.DeltaSeconds / walkSeconds;

        // a leaving buyer opens the door in the middle of the way, so that it is open in time
        var hasReachedMiddle = wasInFirstHalf && actionProgress >= 0.5f;
        if (state == BuyerState.Leaving && hasReachedMiddle)
            door.OpenAndRing();

        // the buyer starts and stops slowly
        var progress = Ease.SineInOut.GetProgress(MathF.Min(1, actionProgress));
        var position = GetPositionOnWay(progress);

        var height = body.MoveLegs(progress * walkMetres);
        Object.Position = position + new Vector3(0, height, 0);
        TurnBody(GetWalkingAngle(progress), leanAngle: 0);

        if (actionProgress >= 1)
            EndWalk();
    }

    /// <summary>Returns the angle at which the buyer looks in the direction of the walk.</summary>
    /// <param name="progress">0 at the start of the walk, 1 at its end.</param>
    float GetWalkingAngle(float progress)
    {
        var direction = GetPositionOnWay(progress + 0.01f) - GetPositionOnWay(progress - 0.01f);
        return MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
    }

    /// <summary>Hides a buyer who has reached the street. A buyer who has reached the counter stays there.</summary>
    void EndWalk()
    {
        if (state == BuyerState.Leaving)
        {
            HideBuyer();
            return;
        }

        state = BuyerState.AtCounter;
        posture.ChangeTo(moodState);
        var onArrived = arrivalCallback;
        arrivalCallback = null;
        onArrived?.Invoke();
    }

    /// <summary>Animates the buyer at the counter, who leans forward a little and looks around.</summary>
    void AnimateWaiting()
    {
        // the slot's position is added, so that the buyers don't all move in the same way
        var time = World.Time.AnimationSeconds + Object.Parent!.LocalPosition.X;
        TurnBody(targetAngle: 5 * MathF.Sin(time * 0.6f), leanAngle: 2 + 1.5f * MathF.Sin(time * 0.9f));
    }

    enum BuyerState
    {
        Away,
        WaitingOutside,
        Coming,
        AtCounter,
        ShakingHands,
        WaitingToLeave,
        Leaving,
    }
}
