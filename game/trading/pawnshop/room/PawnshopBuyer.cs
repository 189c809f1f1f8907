namespace Vantor;

/// <summary>A buyer who walks through the door to a slot on the counter, looks at its item, and leaves again.</summary>
public sealed class PawnshopBuyer : Component
{
    /// <summary>The time from the moment when a buyer picks up the bought item until the coins for it fly to the player.</summary>
    const float PaymentSeconds = 0.3f;

    /// <summary>How long a buyer waits before the payment. Until then, the popup in which the player has accepted the offer covers the counter.</summary>
    const float PopupClosingSeconds = 0.25f;

    /// <summary>How far behind a slot on the counter its buyer stands, in metres.</summary>
    public const float CounterOffset = -1.3f;

    const float WalkSpeed = 3.4f, PickUpSeconds = 0.3f;

    /// <summary>The point towards which a buyer walks when coming through the door. It leads past the manager, who stands beside the door.</summary>
    static readonly Vector3 pointInsideDoor = new(-5.6f, 0, -1);

    /// <summary>The states of the buyer's model in which the left arm carries the item. The right hand is held out, or hangs down.</summary>
    const string PayingState = "act_buy", CarryingState = "act_carry";
    const string NormalState = "", SurprisedState = "surprised";

    /// <summary>How long a buyer is surprised when the player doesn't accept the offer.</summary>
    const float SurpriseSeconds = 1.2f;

    /// <summary>Where the buyer carries the middle of the bought item's lower side, relative to the buyer.</summary>
    static readonly Vector3 carriedItemPosition = new(0.43f, 1.22f, 0.5f);

    PawnshopDoor door = null!;
    ModelView body = null!;
    PersonPosture posture = null!;
    BuyerState state;

    /// <summary>The way between the street and the counter. Its two parts meet in front of the door.</summary>
    BezierCurve wayInStreet = new(), wayInShop = new();

    /// <summary>Called once when the buyer reaches the counter.</summary>
    Action? arrivalCallback;

    /// <summary>How much of the current walk or payment is over, from 0 to 1.</summary>
    float actionProgress;
    float walkSeconds, walkMetres;

    /// <summary>True from the moment when the buyer, who comes or leaves, opens the door.</summary>
    bool hasOpenedDoor;

    /// <summary>The part of the current walk that leads through the street, from 0 to 1.</summary>
    float streetFraction;

    /// <summary>The direction in which the buyer looks, in degrees. 0 is towards the player.</summary>
    float bodyAngle;

    /// <summary>The item that the buyer has bought and carries away.</summary>
    SceneObject? boughtItem;

    /// <summary>When a surprised buyer shows the usual mood again.</summary>
    double surpriseEndTime;

    /// <summary>The state of the model at the counter, which shows what the buyer thinks of the item.</summary>
    string moodState = "";

    public bool IsAtCounter => state == BuyerState.AtCounter;

    /// <summary>How long it takes until the coins fly to the player if the player sells the item now. A buyer who is still on the way pays later.</summary>
    public float SecondsUntilPaid => PopupClosingSeconds + PaymentSeconds + SecondsUntilAtCounter;

    float SecondsUntilAtCounter => IsComing ? (1 - actionProgress) * walkSeconds : 0;

    /// <summary>True from the sale until the buyer walks away from the counter.</summary>
    public bool IsTakingItem => boughtItem is not null && !IsLeaving;

    public bool IsAway => state == BuyerState.Away;

    public bool IsComing => state == BuyerState.Coming;

    /// <summary>True from the sale, or from the moment when the buyer wants to leave, until the buyer is in the street.</summary>
    public bool IsGoingToLeave => state is BuyerState.WaitingToPay or BuyerState.Paying or BuyerState.WaitingToLeave or BuyerState.Leaving;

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
        var isStillExpected = await PrepareVisit(buyerType, mood, onReachedCounter);
        if (isStillExpected)
            door.QueueBuyerLowestPriceFirst(this, itemPrice);
    }

    /// <summary>Loads the buyer's model, then places the buyer at the counter. For a buyer whose way through the shop can't be seen.</summary>
    /// <param name="mood">The state of the model at the counter, which shows what the buyer thinks of the item.</param>
    /// <param name="onReachedCounter">Called when the buyer stands at the counter.</param>
    public async Task AppearAtCounter(CharacterType buyerType, string mood, Action onReachedCounter)
    {
        var isStillExpected = await PrepareVisit(buyerType, mood, onReachedCounter);
        if (!isStillExpected)
            return;

        EnterShop();
        SkipWalk();
    }

    /// <summary>Ends the walk of a buyer who comes in. The buyer then stands at the counter, and looks at the player.</summary>
    void SkipWalk()
    {
        actionProgress = 1;
        bodyAngle = 0;
        UpdateWalk();
    }

    /// <summary>Loads the model of the next buyer. Returns false if this buyer was sent away or called for another offer in the meantime.</summary>
    async Task<bool> PrepareVisit(CharacterType buyerType, string mood, Action onReachedCounter)
    {
        HideBuyer();
        arrivalCallback = onReachedCounter;
        moodState = mood;
        state = BuyerState.WaitingOutside;

        var model = GetBuyerModelName(buyerType);
        string[] modelStates = [NormalState, SurprisedState, mood, PayingState, CarryingState, .. PersonPosture.StatesBetweenPostures];
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(modelStates.Select(modelState => (model, modelState))));

        var wasSentAway = state != BuyerState.WaitingOutside;
        var wasCalledAgain = arrivalCallback != onReachedCounter;
        if (IsDestroyed || wasSentAway || wasCalledAgain)
            return false;

        body.ModelName = model;
        posture.SetImmediately(NormalState);
        return true;
    }

    public void EnterShop()
    {
        Object.SetActive(true);
        var slotOnFloor = Object.Parent!.Position with { Y = 0 };
        StartWalk(BuyerState.Coming, slotOnFloor + new Vector3(0, 0, CounterOffset));
        bodyAngle = GetWalkingAngle(progress: 0);
    }

    /// <summary>Lets the buyer leave the shop. A buyer who has bought an item pays at the counter first and carries the item away.</summary>
    /// <param name="soldItem">The item that the player has just sold to this buyer; null if the buyer leaves without one.</param>
    public void LeaveShop(SceneObject? soldItem = null)
    {
        // after an earlier sale, the buyer already leaves as soon as the item is paid
        if (boughtItem is not null)
            return;

        arrivalCallback = null;
        var isInShop = state is BuyerState.Coming or BuyerState.AtCounter;
        if (!isInShop)
        {
            // the item disappears, because the buyer isn't there to carry it away
            soldItem?.Destroy();
            if (state == BuyerState.WaitingOutside)
                HideBuyer();
            return;
        }

        boughtItem = soldItem;
        Action endVisit = soldItem is null ? WaitUntilWayIsFree : WaitUntilPopupIsClosed;

        // a buyer who is still on the way to the counter goes there first
        if (IsAtCounter)
            endVisit();
        else
            arrivalCallback = endVisit;
    }

    /// <summary>Lets the buyer, who smiles and holds out a hand, wait until the player can see the payment.</summary>
    void WaitUntilPopupIsClosed()
    {
        posture.ChangeTo(PayingState);
        state = BuyerState.WaitingToPay;
        actionProgress = 0;
    }

    void StartPaymentWhenPopupIsClosed()
    {
        AnimateWaiting();
        actionProgress += World.Time.DeltaSeconds / PopupClosingSeconds;
        if (actionProgress >= 1)
            StartPayment();
    }

    /// <summary>Lets the buyer pick up the bought item and pay for it.</summary>
    void StartPayment()
    {
        state = BuyerState.Paying;
        actionProgress = 0;

        if (boughtItem is not { IsDestroyed: false } item)
            return;

        // from now on, the item moves with the buyer. Its lowest point comes to the place where the buyer carries items
        item.SetParent(body.Object);
        var offsetFromLowestPoint = ItemModelFactory.GetPositionOnSurface(item, surfaceHeight: 0);
        item.TweenLocalPosition(carriedItemPosition + offsetFromLowestPoint, PickUpSeconds, Ease.QuadOut);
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

    /// <summary>Lets the buyer walk out as soon as nobody else is walking through the shop.</summary>
    void LeaveIfWayIsFree()
    {
        if (!door.IsWayOutFree)
            return;

        // a buyer with an item keeps the posture in which it is carried
        if (boughtItem is null)
            posture.ChangeTo(NormalState);
        StartWalk(BuyerState.Leaving, placeInShop: Object.Position);
    }

    /// <summary>Starts a walk between the street and a place in the shop, on a curve that leads through the middle of the doorway.</summary>
    void StartWalk(BuyerState walkState, Vector3 placeInShop)
    {
        state = walkState;
        actionProgress = 0;
        hasOpenedDoor = false;

        // the first and the last point of a curve are on the way, and the two others pull the curve towards them
        var street = door.StreetPosition;
        var doorstep = door.DoorstepPosition;
        wayInStreet = new([street, street + new Vector3(1.2f, 0, -0.3f), doorstep - new Vector3(0, 0, 0.8f), doorstep]);

        // the buyer reaches the slot from behind, without touching the buyers at the slots that are nearer to the door. The way out is nearly straight
        var pointBehindSlot = placeInShop + (IsLeaving ? new Vector3(-0.6f, 0, -1.8f) : new Vector3(0, 0, -2.4f));
        var pointNearDoor = IsLeaving ? doorstep + new Vector3(0.2f, 0, 2.6f) : pointInsideDoor;
        wayInShop = new([doorstep, pointNearDoor, pointBehindSlot, placeInShop]);

        // the curves are about as long as the straight lines between these points
        var metresInStreet = Vector3.Distance(street, doorstep);
        var metres = metresInStreet + Vector3.Distance(doorstep, pointBehindSlot) + Vector3.Distance(pointBehindSlot, placeInShop);
        streetFraction = metresInStreet / metres;
        walkSeconds = metres / WalkSpeed;

        // the walk ends with a whole step
        walkMetres = WalkingPeople.RoundToSteps(metres);
        UpdateWalk();
    }

    /// <param name="progress">0 at the start of the walk, 1 at its end.</param>
    Vector3 GetPositionOnWay(float progress)
    {
        var progressFromStreet = state == BuyerState.Coming ? progress : 1 - progress;
        return progressFromStreet < streetFraction
            ? wayInStreet.GetSegment(progressFromStreet / streetFraction)
            : wayInShop.GetSegment((progressFromStreet - streetFraction) / (1 - streetFraction));
    }

    protected override void OnStep()
    {
        switch (state)
        {
            case BuyerState.Coming or BuyerState.Leaving:
                UpdateWalk();
                break;
            case BuyerState.AtCounter:
                AnimateWaiting();
                EndSurpriseInTime();
                break;
            case BuyerState.WaitingToPay:
                StartPaymentWhenPopupIsClosed();
                break;
            case BuyerState.Paying:
                AnimatePayment();
                break;
            case BuyerState.WaitingToLeave:
                LeaveIfWayIsFree();
                break;
        }

        posture.Update();
    }

    /// <summary>Lets the buyer bow while paying.</summary>
    void AnimatePayment()
    {
        actionProgress += World.Time.DeltaSeconds / PaymentSeconds;

        // leans forward and back again. A larger angle would press the hand into the cushion
        const float maxLeanAngle = 5;
        var leanAngle = maxLeanAngle * MathF.Sin(MathF.Min(1, actionProgress) * MathF.PI);
        TurnBody(targetAngle: 0, leanAngle);
        if (actionProgress < 1)
            return;

        posture.ChangeTo(CarryingState);
        WaitUntilWayIsFree();
    }

    /// <summary>Lets a leaving buyer turn away from the counter before the first step, slowly enough for the item in the buyer's arm.</summary>
    /// <returns>True until the buyer can start to walk.</returns>
    bool TurnAwayFromCounter()
    {
        var isBeforeFirstStep = IsLeaving && actionProgress == 0;
        if (!isBeforeFirstStep)
            return false;

        const float degreesPerSecond = 230, maxAngleToWalk = 25, twoSteps = 1.4f;
        var walkingAngle = GetWalkingAngle(progress: 0);
        var angleLeft = MathF.Abs(Maths.GetSignedDegreesBetween(bodyAngle, walkingAngle)) - maxAngleToWalk;
        if (angleLeft <= 0)
            return false;

        bodyAngle = WalkingPeople.TurnTowards(bodyAngle, walkingAngle, World.Time.DeltaSeconds, degreesPerSecond);
        body.Object.LocalEulerAngles = new(0, bodyAngle, 0);

        // the feet are side by side again at the end of the turn
        var wholeAngle = 180 - maxAngleToWalk;
        body.MoveLegs(twoSteps * MathF.Max(0, 1 - angleLeft / wholeAngle));
        return true;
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
        if (TurnAwayFromCounter())
            return;

        OpenDoorInTime();
        actionProgress += World.Time.DeltaSeconds / walkSeconds;

        // the buyer starts and stops slowly
        var progress = Ease.SineInOut.GetProgress(MathF.Min(1, actionProgress));
        var position = GetPositionOnWay(progress);

        // the body rises a little in each step
        var height = body.MoveLegs(progress * walkMetres);
        Object.Position = position + new Vector3(0, height, 0);
        TurnBody(GetWalkingAngle(progress), leanAngle: 0);

        if (actionProgress >= 1)
            EndWalk();
    }

    /// <summary>Opens the door when the buyer comes near. A leaving buyer opens it earlier, because it swings into the shop, and keeps it open until the buyer
    /// has passed the doorstep.</summary>
    void OpenDoorInTime()
    {
        if (hasOpenedDoor)
        {
            var isInShop = Object.Position.Z > door.DoorstepPosition.Z;
            if (IsLeaving && isInShop)
                door.KeepOpen();
            return;
        }

        const float openingDistanceInStreet = 1.3f, openingDistanceInShop = 3.7f;
        var openingDistance = IsLeaving ? openingDistanceInShop : openingDistanceInStreet;
        var isNearDoor = Vector3.Distance(Object.Position, door.DoorstepPosition) < openingDistance;
        if (!isNearDoor)
            return;

        hasOpenedDoor = true;
        door.OpenAndRing();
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

    /// <summary>Lets a buyer at the counter look surprised for a moment.</summary>
    public void BeSurprised()
    {
        if (!IsAtCounter)
            return;

        posture.ChangeTo(SurprisedState);
        surpriseEndTime = World.Time.ScaledSeconds + SurpriseSeconds;
    }

    void EndSurpriseInTime()
    {
        if (posture.State == SurprisedState && World.Time.ScaledSeconds > surpriseEndTime)
            posture.ChangeTo(moodState);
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
        WaitingToPay,
        Paying,
        WaitingToLeave,
        Leaving,
    }
}
