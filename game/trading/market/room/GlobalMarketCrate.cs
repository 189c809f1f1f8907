using static Vantor.UI.GlobalMarketPlayerNegotiationCellView;

namespace Vantor;

/// <summary>One slot of the rack with its crate. A plane takes the crate away with a new deal. The crate is back when the deal has ended.</summary>
public sealed class GlobalMarketCrate : Component
{
    /// <summary>The states of the crate's model. The closed crate is the normal one.</summary>
    const string OpenState = "open", ClosedState = "";

    /// <summary>The start time of an animation that isn't playing.</summary>
    const double Never = double.NegativeInfinity;

    /// <summary>How long the crate is packed, including the time in which its content flies into it, and how long the plane then needs to leave.</summary>
    const float PackSeconds = 1.1f, ContentFlightSeconds = 0.8f, FlightSeconds = 1.9f;

    /// <summary>How long the plane needs from outside the picture to the crate. It arrives when the crate is packed.</summary>
    const float ApproachSeconds = 1;

    /// <summary>How long a new crate stays visible before its plane has lifted it above the deal's label.</summary>
    public const float TakeoffSeconds = PackSeconds + 0.5f;

    /// <summary>How long the received item or coins rise from the crate, and how long they shrink afterwards while they fly to the player.</summary>
    public const float ContentRiseSeconds = 0.35f;
    const float ContentShrinkSeconds = 0.5f, UnpackSeconds = ContentRiseSeconds + ContentShrinkSeconds;

    /// <summary>The height of the received item or coins when they begin to rise, and how far they rise, in metres.</summary>
    const float ContentStartHeight = 0.7f, ContentRise = 0.75f;

    /// <summary>Where the content of a new crate ends in the crate, in metres above its bottom.</summary>
    const float ContentHeightInCrate = 0.35f;

    /// <summary>The size of a flying plane, and its height above its crate in metres.</summary>
    const float FlyingPlaneScale = 1.2f, PlaneHeight = 1.71f;

    /// <summary>How far the points outside the picture where the planes appear and disappear are from the middle of the room, in metres.</summary>
    const float OutsidePictureX = 9.5f;

    /// <summary>The speed of a plane when it takes its crate, in metres per second.</summary>
    const float PlaneSpeedAtCrate = 1.5f;

    /// <summary>The states of a plane's model: with ropes that hold a crate, and without.</summary>
    const string TowingState = "act_tow", NotTowingState = "";

    /// <summary>The size of a plane that waits on its crate.</summary>
    const float WaitingPlaneScale = 0.9f;

    /// <summary>The direction in which a plane looks while it waits on its crate, in degrees.</summary>
    const float WaitingPlaneAngle = -50;

    /// <summary>The seconds between two hops of a plane that waits on its crate.</summary>
    const float PlaneHopPeriod = 2;

    static readonly Vector3 waitingPlanePosition = new(0.1f, 1.3f, 0);

    /// <summary>How long the crate takes to appear or disappear when its slot shows another deal, and how small it is at first or at last.</summary>
    const float CrateChangeSeconds = 0.25f, SmallCrateScale = 0.05f;

    /// <summary>The length of the longest side of the received item or coins, in metres.</summary>
    const float ContentLength = 0.7f;

    /// <summary>The crates of all slots on the rack, including this one.</summary>
    public GlobalMarketCrate[] allCrates = [];

    /// <summary>The point at the bottom of the crate's front where the deal's label hangs.</summary>
    public SceneObject labelPoint = null!;

    ModelView crate = null!, contentModel = null!, lockedModel = null!;
    SceneObject plane = null!, propeller = null!;
    ModelView planeModel = null!;

    /// <summary>The sheet of paper under the crate, which marks an unlocked slot.</summary>
    SceneObject paper = null!;

    SlotStatus slotStatus = SlotStatus.NONE;

    /// <summary>When the last animations began: the one in which the crate is sent away, and the one in which it is unpacked.</summary>
    double sendTime = Never, unpackTime = Never;

    /// <summary>Where the content of a new crate begins to fly, relative to this slot.</summary>
    Vector3 contentStart;

    /// <summary>True while the plane that waits on this crate must stay there, because another plane flies over it with a new crate.</summary>
    bool mustPlaneStayDown;

    /// <summary>True from the moment when the player sends a deal until the plane has flown away with the crate.</summary>
    bool IsBeingSent => sendTime != Never;

    /// <summary>True if the crate is on the rack in the slot's current status. It is away while a deal is active.</summary>
    bool IsCrateOnRack => slotStatus is SlotStatus.EMPTY or SlotStatus.EXPIRED or SlotStatus.COLLECT;

    /// <summary>True if another player has accepted the deal. A plane has then brought the crate back, and waits on it.</summary>
    bool IsPlaneOnRack => slotStatus == SlotStatus.COLLECT;

    /// <summary>The point above the crate to which the received item or coins rise.</summary>
    public Vector3 ContentPosition => Object.Position + new Vector3(0, ContentStartHeight + ContentRise, 0.1f);

    /// <summary>Builds a slot, which is locked at first.</summary>
    /// <param name="lockedModelName">The model that fills the slot until the player unlocks it.</param>
    public static GlobalMarketCrate Build(SceneObject parent, Vector3 position, string lockedModelName)
    {
        var root = new SceneObject("place", parent) { LocalPosition = position };
        return root.Add<GlobalMarketCrate>(slot =>
        {
            slot.labelPoint = new SceneObject("front", root) { LocalPosition = new(0, 0, 0.53f) };
            slot.BuildModels(root);

            // looks different in each slot, because it is turned by another angle
            slot.lockedModel = BuildLockedModel(root, lockedModelName, turnDegrees: 23 * position.X);
            slot.ShowStatus(SlotStatus.NONE);
        });
    }

    static ModelView BuildLockedModel(SceneObject root, string modelName, float turnDegrees)
    {
        var lockedObject = new SceneObject("other players' mail", root) { LocalScale = new(0.72f), LocalEulerAngles = new(0, turnDegrees, 0) };
        return lockedObject.Add<ModelView>(view => view.ModelName = modelName);
    }

    /// <summary>Builds everything that an unlocked slot can contain.</summary>
    void BuildModels(SceneObject root)
    {
        paper = new SceneObject("paper", root);
        paper.Add<ModelView>(static view => view.ModelName = "mail_place");
        crate = new SceneObject("crate", root).Add<ModelView>(static view => view.ModelName = "mail_crate");

        plane = new SceneObject("plane", root);
        planeModel = plane.Add<ModelView>(static view => view.ModelName = "mail_plane");
        propeller = planeModel.FindPart("propeller")!;

        // PlayCollectAnimation chooses the model for this object
        contentModel = new SceneObject("unpacked thing", root).Add<ModelView>();
    }

    /// <summary>Shows the status of the slot. NONE stands for a slot that the player hasn't unlocked.</summary>
    public void ShowStatus(SlotStatus status)
    {
        slotStatus = status;
        var isLocked = status == SlotStatus.NONE;
        paper.SetActive(!isLocked);
        lockedModel.Object.SetActive(isLocked);
        crate.ModelStateName = status == SlotStatus.EMPTY ? OpenState : ClosedState;

        // ends the animation in which the player collects a finished deal
        contentModel.Object.SetActive(false);

        // a crate that a plane is just taking away flies on
        var isFlyingAway = IsBeingSent && status == SlotStatus.ACTIVE;
        if (isFlyingAway)
            return;

        sendTime = Never;
        var wasCrateVisible = crate.Object.IsActiveSelf;
        ReturnModelsToRack();

        // a crate that is new on the rack, or no longer there, appears or disappears with an animation
        if (!wasCrateVisible && IsCrateOnRack)
            LetCrateGrow();
        else if (wasCrateVisible && !IsCrateOnRack)
            LetCrateShrink();
    }

    /// <summary>Lets the crate, and the plane that waits on it, move here from the place that showed the same deal before.</summary>
    /// <param name="isPackedNext">True for a new deal, whose crate is packed here before a plane takes it away.</param>
    public void MoveFrom(GlobalMarketCrate previousPlace, bool isPackedNext)
    {
        World.Tweens.Kill(crate.Object);
        crate.Object.SetActive(IsCrateOnRack || isPackedNext);
        crate.Object.LocalScale = Vector3.One;
        if (isPackedNext)
            crate.ModelStateName = OpenState;

        // on a longer way, the crate jumps over the others
        const float neighbourMetres = 2.5f, highestJump = 1.5f, jumpSeconds = 0.5f;
        var start = previousPlace.Object.LocalPosition - Object.LocalPosition;
        var isJump = start.Length() > neighbourMetres;
        var height = isJump ? highestJump : 0;
        var seconds = isJump ? jumpSeconds : ListReorderAnimation.SlideSeconds;
        ShowMovement(progress: 0);
        crate.Object.TweenValue(static () => 0, 1, ShowMovement, seconds, Ease.QuadInOut);

        void ShowMovement(float progress)
        {
            // a parabola: 0 at both ends, and 1 in the middle
            var arc = 4 * progress * (1 - progress);
            crate.Object.LocalPosition = start * (1 - progress) + new Vector3(0, height * arc, 0);
            if (IsPlaneOnRack)
                plane.LocalPosition = waitingPlanePosition + crate.Object.LocalPosition;
        }
    }

    void LetCrateGrow()
    {
        crate.Object.LocalScale = new(SmallCrateScale);
        crate.Object.TweenScale(Vector3.One, CrateChangeSeconds, Ease.BackOut);
    }

    void LetCrateShrink()
    {
        crate.Object.SetActive(true);
        crate.Object.TweenScale(new(SmallCrateScale), CrateChangeSeconds, Ease.QuadIn).OnEnd = () => crate.Object.SetActive(false);
    }

    /// <summary>Returns the crate and the plane to their places on the rack, and hides them if the slot's status requires it.</summary>
    void ReturnModelsToRack()
    {
        World.Tweens.Kill(crate.Object);
        crate.Object.SetActive(IsCrateOnRack);
        plane.SetActive(IsPlaneOnRack);

        crate.Object.LocalPosition = default;
        crate.Object.LocalScale = Vector3.One;
        planeModel.ModelStateName = NotTowingState;
        plane.LocalPosition = waitingPlanePosition;
        plane.LocalScale = new(WaitingPlaneScale);
        plane.LocalEulerAngles = new(0, WaitingPlaneAngle, 0);
    }

    /// <summary>Plays the animation in which something flies into the crate, the crate is closed, and a plane flies away with it.</summary>
    /// <param name="contentOnScreen">Where the content begins to fly, in pixels.</param>
    public async Task PlaySendAnimation(string contentModelName, Vector2 contentOnScreen)
    {
        // the content begins a little nearer to the player than the crate
        const float metresInFrontOfCrate = 2;
        var depth = World.Cameras.WorldToScreen(Object.Position).Z - metresInFrontOfCrate;
        contentStart = World.Cameras.ScreenToWorld(contentOnScreen, depth) - Object.Position;

        // OnStep moves the content, the crate and the plane, depending on the time since this moment
        sendTime = World.Time.ScaledSeconds;
        contentModel.ModelName = contentModelName;
        contentModel.Object.LocalEulerAngles = default;

        // the crate is already here if it has moved to this place
        if (!crate.Object.IsActiveSelf)
        {
            crate.Object.SetActive(true);
            LetCrateGrow();
        }

        await Wait.Seconds(ContentFlightSeconds);

        HelperCore.TriggerAudio("hall_stamp");
        await Wait.Seconds(PackSeconds - ContentFlightSeconds);

        HelperCore.TriggerAudio("hall_plane");
        await Wait.Seconds(FlightSeconds);

        // the sound of the lamp on the globe that stands for this deal
        if (!IsDestroyed)
            HelperCore.TriggerAudio("hall_lamp");
    }

    /// <summary>Plays the animation in which the received item or coins jump out of the crate.</summary>
    public async Task PlayCollectAnimation(string contentModelName)
    {
        // OnStep moves the item or the coins, depending on the time since this moment
        unpackTime = World.Time.ScaledSeconds;

        crate.ModelStateName = OpenState;
        contentModel.ModelName = contentModelName;
        contentModel.Object.SetActive(true);
        HelperCore.TriggerAudio("hall_crate");
        await Wait.Seconds(UnpackSeconds);
    }

    protected override void OnStep()
    {
        var now = World.Time.ScaledSeconds;
        var isContentShown = contentModel.Object.IsActiveSelf;
        if (IsBeingSent)
            AnimateSending(secondsSinceStart: now - sendTime);
        else if (isContentShown)
            AnimateUnpacking(secondsSinceStart: (float)(now - unpackTime));
        else if (plane.IsActiveSelf)
            AnimateWaitingPlane((float)(now % PlaneHopPeriod));
    }

    /// <summary>Lets the plane on the crate take off and land again from time to time, to show the player that the deal has ended.</summary>
    void AnimateWaitingPlane(float secondsInPeriod)
    {
        const float hopSeconds = 0.9f, hopHeight = 0.5f, turnDegrees = 12;

        // a hop that has begun ends before the other plane takes off with its crate
        var isBetweenHops = secondsInPeriod >= hopSeconds;
        if (isBetweenHops)
            mustPlaneStayDown = Array.Exists(allCrates, static other => other.IsBeingSent);
        var hop = isBetweenHops || mustPlaneStayDown ? 0 : MathF.Sin(secondsInPeriod / hopSeconds * MathF.PI);

        // the crate may be moving to another slot
        plane.LocalPosition = waitingPlanePosition + crate.Object.LocalPosition + new Vector3(0, hopHeight * hop, 0);
        plane.LocalEulerAngles = new(0, WaitingPlaneAngle + turnDegrees * hop, 0);
        SpinPropeller();
    }

    /// <summary>Moves the content of a new deal, its crate, and the plane that takes the crate away. After the flight, all are hidden until the deal ends.
    /// </summary>
    void AnimateSending(double secondsSinceStart)
    {
        var isFlightOver = secondsSinceStart >= PackSeconds + FlightSeconds;
        if (isFlightOver)
        {
            sendTime = Never;
            ReturnModelsToRack();
            return;
        }

        var isContentFlying = secondsSinceStart < ContentFlightSeconds;
        contentModel.Object.SetActive(isContentFlying);
        crate.ModelStateName = isContentFlying ? OpenState : ClosedState;
        if (isContentFlying)
            ShowFlyingContent(progress: (float)secondsSinceStart / ContentFlightSeconds);

        // the plane comes while the crate is being packed, and then takes it away
        plane.SetActive(true);
        SpinPropeller();
        var secondsUntilTakeoff = PackSeconds - (float)secondsSinceStart;
        if (secondsUntilTakeoff > 0)
        {
            ShowApproach(progress: MathF.Max(0, 1 - secondsUntilTakeoff / ApproachSeconds));
            return;
        }

        var secondsSinceTakeoff = -secondsUntilTakeoff;
        ShowFlight(progress: secondsSinceTakeoff / FlightSeconds);
    }

    /// <summary>Places the content of a new crate on its way into the crate.</summary>
    /// <param name="progress">0 where the player has sent it off, 1 in the crate.</param>
    void ShowFlyingContent(float progress)
    {
        // it flies in an arc above the labels of the other deals, and then falls into the crate
        const float arcHeight = 1.2f;
        var sidewaysProgress = Ease.SineInOut.GetProgress(MathF.Min(1, progress * 1.25f));
        var fallProgress = progress * progress * progress;
        var end = new Vector3(0, ContentHeightInCrate, 0);
        var position = Vector3.Lerp(contentStart, end, sidewaysProgress);
        contentModel.Object.LocalPosition = position with
        {
            Y = Maths.Lerp(contentStart.Y, end.Y, fallProgress) + arcHeight * MathF.Sin(progress * MathF.PI),
        };

        // on the page, the player has seen it larger
        const float scaleAtStart = 2;
        ScaleContent(Maths.Lerp(scaleAtStart, 1, sidewaysProgress));
    }

    /// <param name="fractionOfFullSize">0 for an invisible content, 1 for its full size.</param>
    void ScaleContent(float fractionOfFullSize)
    {
        var fullScale = ContentLength / contentModel.Model.Bounds.LongestSide;
        contentModel.Object.LocalScale = new(fullScale * fractionOfFullSize);
    }

    /// <summary>1 for a slot in the left half of the rack, whose plane comes from the left and flies on to the right. -1 for the others.</summary>
    int FlightDirection => Object.LocalPosition.X < 0 ? 1 : -1;

    /// <summary>Places the plane on its way from outside the picture to the crate.</summary>
    /// <param name="progress">0 outside the picture, 1 above the crate.</param>
    void ShowApproach(float progress)
    {
        // the plane comes from one side, from above, and from the front
        var pointAboveCrate = new Vector3(0, PlaneHeight, 0);
        var startX = -FlightDirection * OutsidePictureX;
        var wayFromCrateToStart = new Vector3(startX - Object.LocalPosition.X, 2.2f, 1.2f);

        // it becomes slower until it has the speed at which it takes the crate
        var slowFraction = PlaneSpeedAtCrate * ApproachSeconds / MathF.Abs(wayFromCrateToStart.X);
        var timeLeft = 1 - progress;
        var partOfWayLeft = Maths.Lerp(timeLeft * timeLeft, timeLeft, slowFraction);
        plane.LocalPosition = pointAboveCrate + wayFromCrateToStart * partOfWayLeft;
        plane.LocalScale = new(FlyingPlaneScale);
        TurnFlyingPlane(flightProgress: 0);
    }

    /// <summary>Places the received item or coins above the crate. They rise first, and then shrink while their icons fly to the player. Meanwhile, the plane
    /// that has brought the crate leaves.</summary>
    void AnimateUnpacking(float secondsSinceStart)
    {
        // rises quickly at first, then more slowly
        var riseProgress = MathF.Min(1, secondsSinceStart / ContentRiseSeconds);
        var height = ContentStartHeight + ContentRise * MathF.Sin(riseProgress * MathF.PI / 2);
        contentModel.Object.LocalPosition = new(0, height, 0.1f);

        const float degreesPerSecond = 130;
        contentModel.Object.LocalEulerAngles = new(0, degreesPerSecond * secondsSinceStart, 0);

        // the content has its full size until the last seconds, in which it shrinks
        var secondsLeft = UnpackSeconds - secondsSinceStart;
        ScaleContent(Math.Clamp(secondsLeft / ContentShrinkSeconds, 0, 1));

        if (plane.IsActiveSelf)
            ShowDeparture(progress: secondsSinceStart / UnpackSeconds);
    }

    /// <summary>Places the plane that has brought the crate on its way out of the picture.</summary>
    /// <param name="progress">0 on the crate, 1 outside the picture. The plane flies on after that, until the slot shows its next status.</param>
    void ShowDeparture(float progress)
    {
        // rises to the left, and becomes faster and faster
        const float endX = -OutsidePictureX;
        var wayOutOfPicture = new Vector3(endX - Object.LocalPosition.X, 2.2f, 1.2f);
        plane.LocalPosition = waitingPlanePosition + wayOutOfPicture * Ease.QuadIn.GetProgress(progress);

        const float degreesAtEnd = -90, degreesWithRaisedNose = -14;
        var turnProgress = MathF.Min(1, progress);
        var turnDegrees = Maths.Lerp(WaitingPlaneAngle, degreesAtEnd, turnProgress);
        plane.LocalEulerAngles = new(degreesWithRaisedNose, turnDegrees, 0);
        SpinPropeller();
    }

    /// <summary>Places the crate and the plane on their flight from the rack out of the picture.</summary>
    /// <param name="progress">0 at the rack, 1 outside the picture.</param>
    void ShowFlight(float progress)
    {
        // the crate rises quickly. It is above the labels and planes of the other deals before it reaches them
        const float riseEnd = 0.22f;
        var riseProgress = Ease.SineInOut.GetProgress(Maths.InverseLerp(0, riseEnd, progress));

        // the plane flies on with the speed of its approach, and becomes faster and faster
        var metresToSide = FlightDirection * OutsidePictureX - Object.LocalPosition.X;
        var slowFraction = PlaneSpeedAtCrate * FlightSeconds / MathF.Abs(metresToSide);
        var wayProgress = Maths.Lerp(progress * progress, progress, slowFraction);

        // at this height, the crate is above the planes that wait on other crates, and its own plane is below the title of the page
        const float flightHeight = 1.65f, metresToBack = 1;
        var position = new Vector3(metresToSide * wayProgress, flightHeight * riseProgress, -metresToBack * wayProgress);

        planeModel.ModelStateName = TowingState;
        crate.Object.LocalPosition = position;
        plane.LocalPosition = position + new Vector3(0, PlaneHeight, 0);
        TurnFlyingPlane(progress);
    }

    /// <summary>Lets the plane look in the direction of its flight, with a raised nose. It sways on its way.</summary>
    void TurnFlyingPlane(float flightProgress)
    {
        const float degreesWithRaisedNose = -14, degreesAtStart = 120, degreesAtEnd = 95, maxSwayDegrees = 12;
        var turnDegrees = Maths.Lerp(degreesAtStart, degreesAtEnd, flightProgress);
        var swayDegrees = maxSwayDegrees * MathF.Sin(flightProgress * 6);
        plane.LocalEulerAngles = new(degreesWithRaisedNose, FlightDirection * turnDegrees, swayDegrees);
    }

    void SpinPropeller()
    {
        const int degreesPerSecond = 1400;
        propeller.LocalEulerAngles = new(0, 0, (float)(World.Time.ScaledSeconds * degreesPerSecond % 360));
    }
}
