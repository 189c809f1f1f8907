namespace Vantor;

/// <summary>A storage unit of an auction in the 3D scene, with its door, its lock, the floor for its items and its cameras.</summary>
public class AuctionSpaceView : Component
{
    public const string CAMERA_ANIMATION_TRIGGER = "animation";

    /// <summary>A pile of items gets this many times the floor area that the items cover, so that there is space between them.</summary>
    const float FreeSpaceFactor = 1.9f;

    /// <summary>The width of a pile of items, divided by its depth. In an upright window, the pile is deeper than wide.</summary>
    const float WidthToDepth = 1.8f, UprightWidthToDepth = 0.6f;

    /// <summary>The factor by which both the width and the depth of a pile's floor area grow if its items don't fit.</summary>
    const float FloorGrowthFactor = 1.12f;

    /// <summary>The free space around the largest item of a pile, in metres.</summary>
    const float ItemMargin = 0.2f;

    /// <summary>The fraction of the screen's width that a pile of items fills.</summary>
    const float FilledScreenFraction = 0.77f, UprightFilledScreenFraction = 0.95f;

    /// <summary>The smallest distance between the camera and the middle of a pile of items, in metres.</summary>
    const float MinCameraDistance = 2.3f, MinUprightCameraDistance = 1.5f;

    /// <summary>The heights that the interface covers at the upper and the lower edge of the screen, in layout units. No item should be there.</summary>
    const float CoveredHeightAtTop = 156, CoveredHeightAtBottom = 190;

    /// <summary>The same heights in an upright window, where the rivals sit above the items, and the player's speech balloon is below them.</summary>
    const float UprightCoveredHeightAtTop = 560, UprightCoveredHeightAtBottom = 300;

    /// <summary>How much further away than usual the camera may stand, so that a high pile of items fits between the covered areas.</summary>
    const float MaxDistanceFactor = 1.3f;

    /// <summary>The factor by which the camera's distance grows until the pile fits.</summary>
    const float DistanceStepFactor = 1.01f;

    /// <summary>The vertical fields of view in an upright window, and in one that is only a little higher than wide, in degrees.</summary>
    const float UprightFieldOfView = 72, SquareFieldOfView = 96;

    /// <summary>A window counts as upright if its width is less than this fraction of its height.</summary>
    const float MaxUprightAspectRatio = 0.8f;

    const float DoorOpenSeconds = 1.1f, StepOutSeconds = 0.7f, ShiftSeconds = 0.7f;

    /// <summary>The directions from a pile of items to the camera. In an upright window, the camera looks down more steeply, so that the pile fills more
    /// of the height.</summary>
    static readonly Vector3 usualCameraDirection = Vector3.Normalize(new(0, 0.42f, 1)), uprightCameraDirection = Vector3.Normalize(new(0, 0.55f, 1));

    /// <summary>The way from the middle of the floor's front edge to the point where the camera's flights usually end.</summary>
    static readonly Vector3 wayToUsualFlightEnd = new(-0.01399469f, 1.258802f, 2.955236f);

    /// <summary>The effects that play while the storage unit opens. The first transition among them must belong to its door.</summary>
    public FeedbacksSystem doorFeedbacks = null!;

    public FeedbacksSystem? correctFeedbacks, wrongFeedbacks;

    /// <summary>Plays the camera's flights into the storage unit. Its object is active only during a flight.</summary>
    public Animator cameraAnimator = null!;

    /// <summary>The animation state of each camera flight into the storage unit, by the number of the flight.</summary>
    public Dictionary<int, string> cameraAnimations = [];

    /// <summary>How long the animation takes until the door is open, in seconds.</summary>
    public float doorFeedbackTime;

    public PlayAudioData doorSound = new();
    public SceneObject animationCameraParent = null!;
    public SceneObject animationCamera = null!;

    /// <summary>True to show a marker at the point from which the camera's position is measured. Only used for debugging.</summary>
    public bool debugGround;

    public bool autoFixCameraTransform = true;
    public Vector3 autoFixPositionOffset;

    /// <summary>The object at which the camera's flights into the storage unit end. The flying camera is its child.</summary>
    SceneObject FlightEnd => animationCameraParent;

    /// <summary>The way from the usual end of the camera's flights to their end in this storage unit.</summary>
    Vector3 WayFromUsualFlightEnd { get => autoFixPositionOffset; set => autoFixPositionOffset = value; }

    public MinVisibleWidthCamera thisCamera = null!;

    /// <summary>The camera that shows the storage unit during inspection and bidding.</summary>
    MinVisibleWidthCamera InspectionCamera => thisCamera;

    /// <summary>The point that all cameras of the storage unit look at.</summary>
    public SceneObject focalPoint = null!;

    /// <summary>
    /// The camera that looks at the shut door. It is a child of the camera for inspecting the items, and only works while that camera is active.
    /// </summary>
    public SceneObject doorCamera = null!;

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();

    readonly Listeners listeners = new();
    SceneObject? marker;

    /// <summary>The bounds of the whole floor; null as long as the area for the items hasn't been made smaller.</summary>
    Box3? wholeFloor;
    Box3[] boundsOfItems = [];

    /// <summary>The bounds of all items together.</summary>
    Box3 itemBounds;
    (Vector3 Place, Quaternion Turn) doorCameraPose;

    // the aspect ratio of the window for which the cameras were placed; null if their positions don't depend on it
    float? placedAspectRatio;

    // the widths of the panels beside which the camera shows the items, in layout units; null if there are no panels
    (float Left, float Right)? panelWidths;

    /// <summary>The seconds that were left until the door was open when the player skipped its animation; 0 if the player didn't skip it.</summary>
    public float remainingDoorTime { get; private set; }

    /// <summary>True if the player has skipped the camera's flight.</summary>
    public bool HasSkipped { get; private set; }

    AuctionDoor? Door
    {
        get
        {
            var doorEffect = doorFeedbacks.feedbacks.OfType<BaseTransitionFeedback>().FirstOrDefault();
            return doorEffect?.transition?.Get<AuctionDoor>();
        }
    }

    public bool HasDoor => Door is not null;

    protected override void OnCreated()
    {
        cameraAnimator.Object.SetActive(false);
        if (autoFixCameraTransform)
            MoveFlightEnd();
        listeners.Add<TriggerSkipAuctionCameraAnimation>(e => HasSkipped = e.doSkip);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    float AspectRatio => World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y;

    /// <summary>The size of a layout unit on the auction's screens, which are enlarged in a tall window.</summary>
    float PixelsPerLayoutUnit => World.Ui.PixelsPerUnit * TallWindowLayer.GetEnlargement(World.Ui);

    bool IsWindowUpright => AspectRatio < MaxUprightAspectRatio;

    /// <summary>The direction from the items to the camera in the current window.</summary>
    public Vector3 CameraDirection => IsWindowUpright ? uprightCameraDirection : usualCameraDirection;

    protected override void OnStep()
    {
        if (placedAspectRatio is { } previousAspectRatio && AspectRatio > previousAspectRatio)
            MoveCamerasCloser();
    }

    /// <summary>Places the cameras again after the window has become wider. They then show all items from a smaller distance.</summary>
    void MoveCamerasCloser()
    {
        PlaceCameras();
        if (panelWidths is { } widths)
        {
            // moves the camera at once, without the usual animation
            ShiftCameraBesidePanels(widths.Left, widths.Right);
            World.Tweens.SkipToEnd(this);
        }
    }

    /// <summary>Opens the door and waits until it is open, or shuts it without waiting.</summary>
    public virtual IEnumerator DoDoorAnimation(bool doOpen)
    {
        if (!doOpen)
        {
            ShutDoor();
            yield break;
        }

        // the player hasn't skipped the animation of this door yet
        Send(new TriggerSkipAuctionCameraAnimation(doSkip: false));
        doorFeedbacks.PlayFeedbacks();
        var door = Door;
        if (door is null)
            yield break;

        yield return WaitUntilDoorIsOpenOrSkipped();
        if (HasSkipped)
        {
            OpenDoorImmediately(door);

            // the lock may still hang in the air
            HideLock();
        }
        else
            // lets the view move inside. The fallen lock disappears when the view has left it behind
            doorCamera.SetActive(false);
    }

    /// <summary>Waits until the door's animation has ended or the player skips it, and stores the time that was left.</summary>
    IEnumerator WaitUntilDoorIsOpenOrSkipped()
    {
        // the time also counts while the auction is paused
        var wait = new WaitForSecondsWithPause(countTimePredicate: static () => true, doorFeedbackTime, interrupt: () => HasSkipped);
        yield return wait;
        remainingDoorTime = wait.currentTime;
    }

    /// <summary>Stops the effects that hold the door open.</summary>
    void ShutDoor() => doorFeedbacks.StopFeedbacks();

    void OpenDoorImmediately(AuctionDoor door)
    {
        // if the door is already opening, its sound is playing
        if (!door.IsOpen)
            Send(new TriggerAudio(doorSound));
        door.OpenWithoutAnimation();
    }

    /// <summary>Opens or shuts the door without the animation of its lock. When the door shuts, the camera jumps outside at once.</summary>
    public void SetDoorTransitionDirectly(bool doOpen)
    {
        var door = Door;
        if (door is null)
            return;

        door.SetDoorTransitionState(doOpen);
        if (doOpen)
        {
            Send(new TriggerAudio(doorSound));
            CallLater(DoorOpenSeconds, () => LookThroughDoor(door));
        }
        else
        {
            MoveCameraToDoor();
            World.Cameras.EndBlend();
        }
    }

    /// <summary>Moves the view into the storage unit, unless the door was shut again in the meantime.</summary>
    void LookThroughDoor(AuctionDoor door)
    {
        // without the camera in front of the door, the one inside the storage unit is used
        doorCamera.SetActive(!door.IsOpen);
    }

    /// <summary>Moves the camera sideways and away from the items, so that the panels at the edges of the screen don't cover any items.</summary>
    /// <param name="leftWidth">The width that the interface covers on the left, in layout units.</param>
    /// <param name="rightWidth">The width that the interface covers on the right.</param>
    public void ShiftCameraBesidePanels(float leftWidth, float rightWidth)
    {
        panelWidths = (leftWidth, rightWidth);

        // in an upright window, the panels lie above and below the items
        if (IsWindowUpright)
        {
            ShiftCamera(Vector3.Zero);
            return;
        }

        // the parts of the screen's width that the panels cover, from 0 to 1
        var screen = World.Ui.ScreenSizeInPixels;
        var screenWidth = screen.X / PixelsPerLayoutUnit;
        var leftFraction = leftWidth / screenWidth;
        var rightFraction = rightWidth / screenWidth;

        // the free area between the panels, in metres from the middle of what the camera sees one metre in front of it
        var view = InspectionCamera.GetView(screen.X / screen.Y);
        var viewWidth = GetViewHeightAtOneMetre(view.VerticalFieldOfViewDegrees) * screen.X / screen.Y;
        var leftEdge = (leftFraction - 0.5f) * viewWidth;
        var rightEdge = (0.5f - rightFraction) * viewWidth;
        ShiftCamera(GetShiftIntoFreeArea(view, leftEdge, rightEdge));
    }

    /// <summary>Returns how the camera must move to show all items between the panels: sideways, and backwards if the items are too wide.</summary>
    /// <param name="leftEdge">Where the free area between the panels begins, one metre in front of the camera. 0 is the middle of the view.</param>
    /// <param name="rightEdge">Where the free area ends.</param>
    Vector3 GetShiftIntoFreeArea(in CameraView view, float leftEdge, float rightEdge)
    {
        var (coveredOnLeft, coveredOnRight) = GetCoveredWidths(view, leftEdge, rightEdge);

        // the free area shows this much more with each metre that the camera moves backwards
        var additionalWidthPerMetre = rightEdge - leftEdge;
        var missingWidth = coveredOnLeft + coveredOnRight;
        var metresBackwards = MathF.Max(0, missingWidth / additionalWidthPerMetre);

        // if the right panel covers more than the left one, the camera moves to the right
        var metresToTheRight = (coveredOnRight - coveredOnLeft) / 2;

        // moving backwards also moves the free area aside, if its middle isn't the middle of the view
        var middleOfFreeArea = (leftEdge + rightEdge) / 2;
        var metresMovedAside = middleOfFreeArea * metresBackwards;
        return new(metresToTheRight - metresMovedAside, 0, -metresBackwards);
    }

    /// <summary>Returns how many metres of the items each panel covers. This is negative if there is free space between the items and the panel.</summary>
    (float OnLeft, float OnRight) GetCoveredWidths(in CameraView view, float leftEdge, float rightEdge)
    {
        var coveredOnLeft = float.MinValue;
        var coveredOnRight = float.MinValue;
        for (var index = 0; index < Box3.CornerCount; index++)
        {
            // where the camera sees this corner of the items
            var wayToCorner = itemBounds.GetCorner(index) - view.Position;
            var cornerX = Vector3.Dot(wayToCorner, view.Right);
            var distance = Vector3.Dot(wayToCorner, view.Direction);

            // the edges of the free area are given for a distance of one metre, and move apart with the distance
            coveredOnLeft = MathF.Max(coveredOnLeft, leftEdge * distance - cornerX);
            coveredOnRight = MathF.Max(coveredOnRight, cornerX - rightEdge * distance);
        }

        return (coveredOnLeft, coveredOnRight);
    }

    /// <summary>Returns the height that a camera sees one metre in front of it, in metres.</summary>
    static float GetViewHeightAtOneMetre(float fieldOfViewDegrees) => 2 * MathF.Tan(fieldOfViewDegrees * MathF.PI / 360);

    /// <summary>Moves the camera back to the middle, because the interface no longer covers any items.</summary>
    public void ResetCameraShift()
    {
        panelWidths = null;
        ShiftCamera(Vector3.Zero);
    }

    /// <summary>Moves the camera's view over a short time. The offset is seen from the camera: to the right, up and forward.</summary>
    void ShiftCamera(Vector3 offset)
    {
        // the tween starts by itself
        _ = new ValueTween<Vector3>(this, () => InspectionCamera.ViewShift, offset, SetViewShift, Vector3.Lerp) { Seconds = ShiftSeconds };

        void SetViewShift(Vector3 shift)
        {
            InspectionCamera.ViewShift = shift;

            // lowers the camera if the player has raised it so much that the view would now be above the ceiling
            InspectionCamera.Get<AuctionInspectCameraController>()!.RecalculateCameraPosition();
        }
    }

    /// <summary>Shuts the door, puts the lock back on it, and shows it from outside again.</summary>
    public void ResetDoorState()
    {
        ShutDoor();
        var door = Door;
        if (door is null)
            return;

        // the reset also switches on the camera in front of the door, which must be in its place by then
        RestoreDoorCameraPose();
        door.ResetDoorTransition();

        // switches the door's object off for one frame
        StartRoutine(HelperCore.RefreshGroup(door.Object));
    }

    public void HideLock() => Door?.HideLock();

    /// <summary>Moves the camera out through the open door, because the direct way to the next storage unit would lead through a wall.</summary>
    public IEnumerator MoveCameraOutside(float seconds = StepOutSeconds)
    {
        var isAlreadyOutside = doorCamera.IsActiveSelf;
        if (!HasDoor || isAlreadyOutside)
            yield break;

        // moves outside faster than usual. The blend time only matters at the moment when the camera is switched on
        var outsideCamera = doorCamera.Get<VirtualCamera>()!;
        var usualBlendSeconds = outsideCamera.BlendSeconds;
        outsideCamera.BlendSeconds = seconds;
        MoveCameraToDoor();
        outsideCamera.BlendSeconds = usualBlendSeconds;

        yield return new WaitSeconds(seconds);
    }

    /// <summary>Plays a camera flight into the storage unit, unless the player has skipped it.</summary>
    public IEnumerator DoCameraAnimation()
    {
        if (HasSkipped)
            yield break;

        // the animator may already have played a flight into this storage unit
        cameraAnimator.Object.SetActive(true);
        cameraAnimator.Reset();

        // the number starts the flight
        var (flightNumber, stateName) = ChooseCameraFlight();
        cameraAnimator.SetInt(CAMERA_ANIMATION_TRIGGER, flightNumber);
        yield return new WaitForAnimation(cameraAnimator, stateName, interrupt: () => HasSkipped);
        cameraAnimator.Object.SetActive(false);
    }

    /// <summary>Returns the number and the animation state of a random camera flight, or of the one that a test auction demands.</summary>
    KeyValuePair<int, string> ChooseCameraFlight()
    {
        // 0 if no flight is demanded. The numbers of the flights begin with 1
        var demandedNumber = runtimeGameplay.Value.Data.forceAuctionAnimations + 1;
        if (cameraAnimations.TryGetValue(demandedNumber, out var demandedState))
            return new(demandedNumber, demandedState);

        return RandomUtils.GetRandomFromDictionary(cameraAnimations);
    }

    /// <summary>Plays the effects for a right or a wrong guess in the price quiz, or stops them.</summary>
    public virtual void DoGuessFeedback(bool doFeedback, bool correct)
    {
        if (!doFeedback)
        {
            correctFeedbacks?.StopFeedbacks();
            wrongFeedbacks?.StopFeedbacks();
            return;
        }

        var feedbacks = correct ? correctFeedbacks : wrongFeedbacks;
        feedbacks?.PlayFeedbacks();
    }

    /// <summary>Returns the areas of the floor on which items may stand.</summary>
    public List<BoxCollider> GetColliders() => Object.GetAllInBranch<BoxCollider>().FindAll(static area => area.Object.Layer == (int)LayerType.AUCTION_SPACE);

    /// <summary>Returns the middle of the floor's front edge, and the scale of the storage unit.</summary>
    public (Vector3 Point, float Scale) GetFrontGroundPoint()
    {
        var left = float.MaxValue;
        var right = float.MinValue;
        var floorHeight = float.MaxValue;
        var front = float.MinValue;
        foreach (var area in GetColliders())
        {
            var frontEdge = GetMiddleOfFrontEdge(area);
            left = MathF.Min(left, frontEdge.X - area.Size.X / 2);
            right = MathF.Max(right, frontEdge.X + area.Size.X / 2);
            floorHeight = MathF.Min(floorHeight, frontEdge.Y);
            front = MathF.Max(front, frontEdge.Z);
        }

        var middle = (left + right) / 2;
        return (new(middle, floorHeight, front), Object.WorldScale.X);
    }

    /// <summary>Returns the middle of an area's front edge. This edge is on the floor, on the side that faces the door.</summary>
    static Vector3 GetMiddleOfFrontEdge(BoxCollider area)
    {
        // only the turn around the vertical axis counts
        var turnInDegrees = Maths.RotationToAngles(area.Object.Rotation).Y;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turnInDegrees * MathF.PI / 180);

        // from the middle of the area, half of its height leads down to the floor, and half of its depth forwards to the door
        var size = area.Object.WorldScale.X * area.Size;
        var wayToEdge = Vector3.Transform(new Vector3(0, -size.Y / 2, size.Z / 2), turn);
        return area.Object.Position + area.Centre + wayToEdge;
    }

    /// <summary>
    /// Reduces the floor to an area at the back wall that is just large enough for these items, so that they form a pile instead of lying scattered.
    /// </summary>
    public void ShrinkFloorToFit(IEnumerable<ItemView> items)
    {
        var coveredArea = 0f;
        var minWidth = 0f;
        var minDepth = 0f;
        foreach (var bounds in GetBoundsOfItems(items))
        {
            coveredArea += bounds.Size.X * bounds.Size.Z;
            minWidth = MathF.Max(minWidth, bounds.Size.X + ItemMargin);
            minDepth = MathF.Max(minDepth, bounds.Size.Z + ItemMargin);
        }

        // a wide item can make the area wider than usual, and therefore less deep
        var floorArea = coveredArea * FreeSpaceFactor;
        var width = MathF.Max(minWidth, GetRectangleWidth(floorArea, IsWindowUpright ? UprightWidthToDepth : WidthToDepth));
        var depth = MathF.Max(minDepth, floorArea / width);
        SetItemArea(width, depth);
    }

    /// <summary>Returns the width of the rectangle that has this area and this ratio of width to depth.</summary>
    static float GetRectangleWidth(float area, float widthToDepth) => MathF.Sqrt(area * widthToDepth);

    /// <summary>Enlarges the floor area for a pile of items. Returns false if it already covers the whole floor.</summary>
    public bool EnlargeFloor()
    {
        // the whole floor is known, because the area was made smaller before
        var size = ItemArea.Size;
        var wholeSize = wholeFloor!.Value.Size;
        var coversWholeFloor = size.X >= wholeSize.X && size.Z >= wholeSize.Z;
        if (coversWholeFloor)
            return false;

        SetItemArea(size.X * FloorGrowthFactor, size.Z * FloorGrowthFactor);
        return true;
    }

    static IEnumerable<Box3> GetBoundsOfItems(IEnumerable<ItemView> items) =>
        items.Select(static item => item.GetCollider()).OfType<BoxCollider>().Select(static collider => collider.WorldBounds);

    /// <summary>The floor area on which items may stand.</summary>
    public BoxCollider ItemArea => GetColliders()[0];

    /// <summary>Changes the size of the area on which items may stand. The area stays at the back wall, and never becomes larger than the floor.</summary>
    void SetItemArea(float width, float depth)
    {
        // at first, the area covers the whole floor
        var area = ItemArea;
        wholeFloor ??= area.LocalBounds;
        var floor = wholeFloor.Value;

        var limitedWidth = MathF.Min(floor.Size.X, width);
        var limitedDepth = MathF.Min(floor.Size.Z, depth);
        var backWallZ = floor.Min.Z;
        area.Size = new(limitedWidth, floor.Size.Y, limitedDepth);
        area.Centre = new(0, floor.Centre.Y, backWallZ + limitedDepth / 2);
    }

    /// <summary>Moves the cameras so that they show the whole pile of items from close by.</summary>
    public void PointCamerasAtItems(IEnumerable<ItemView> items)
    {
        boundsOfItems = [.. GetBoundsOfItems(items)];
        itemBounds = Box3.Empty;
        foreach (var bounds in boundsOfItems)
            itemBounds = itemBounds.Union(bounds);

        if (!itemBounds.IsEmpty)
            PlaceCameras();
    }

    /// <summary>Places the cameras in front of the pile of items, at a distance that suits the current shape of the window.</summary>
    void PlaceCameras()
    {
        var aspectRatio = AspectRatio;
        placedAspectRatio = aspectRatio;
        focalPoint.Position = GetPointInPile();

        var fieldOfView = GetFieldOfView();
        var viewHeightAtOneMetre = GetViewHeightAtOneMetre(fieldOfView);
        var viewWidthAtOneMetre = viewHeightAtOneMetre * aspectRatio;
        var usualDistance = GetDistanceFromPile(viewWidthAtOneMetre);
        var (cameraPosition, viewAngle) = FindViewBetweenCoveredAreas(usualDistance, viewHeightAtOneMetre);
        var viewDirection = new Vector3(0, MathF.Sin(viewAngle), -MathF.Cos(viewAngle));
        SetEndOfCameraFlights(cameraPosition);
        MoveInspectionCamera(cameraPosition, target: cameraPosition + viewDirection);
        KeepWidthVisible(viewWidthAtOneMetre);
        animationCamera.Get<VirtualCamera>()!.VerticalFieldOfViewDegrees = fieldOfView;
    }

    /// <summary>Returns the vertical field of view that suits the shape of the window, in degrees.</summary>
    float GetFieldOfView()
    {
        if (IsWindowUpright)
            return UprightFieldOfView;

        // in a high window, the camera would have to stand outside the storage unit, so it gets a wider view instead
        return AspectRatio < 1 ? SquareFieldOfView : InspectionCamera.VerticalFieldOfViewDegrees;
    }

    /// <summary>Lets the camera's flights into the storage unit end at a position.</summary>
    void SetEndOfCameraFlights(Vector3 position)
    {
        WayFromUsualFlightEnd = position - GetFrontGroundPoint().Point - wayToUsualFlightEnd;
        MoveFlightEnd();
    }

    /// <summary>Lets the camera show at least this width, even if the window becomes narrower.</summary>
    void KeepWidthVisible(float widthAtOneMetre)
    {
        // the camera stores the width that is visible at another distance
        InspectionCamera.minWidthAtTarget = widthAtOneMetre * InspectionCamera.distanceToTarget;
    }

    /// <summary>Returns the point at which the cameras look: a little below the middle of the pile, and 0.5 to 0.8 metres above its lower edge.</summary>
    Vector3 GetPointInPile()
    {
        var height = Math.Clamp(itemBounds.Size.Y * 0.45f, 0.5f, 0.8f);
        return itemBounds.Centre with { Y = itemBounds.Min.Y + height };
    }

    /// <summary>Returns the distance from the middle of the pile at which its front fills the usual part of the screen's width.</summary>
    /// <param name="viewWidthAtOneMetre">The width that the camera sees one metre in front of it.</param>
    float GetDistanceFromPile(float viewWidthAtOneMetre)
    {
        var (filledFraction, minDistance) = IsWindowUpright
            ? (UprightFilledScreenFraction, MinUprightCameraDistance)
            : (FilledScreenFraction, MinCameraDistance);
        var size = itemBounds.Size;
        var distanceFromFront = size.X / viewWidthAtOneMetre / filledFraction;
        var distance = MathF.Max(minDistance, distanceFromFront + size.Z / 2);

        // the widest part of the pile is often at the back. In an upright window, where each item is small, the camera then comes closer
        while (IsWindowUpright && distance > minDistance && FitsIntoViewWidth(distance / DistanceStepFactor, viewWidthAtOneMetre * filledFraction))
            distance /= DistanceStepFactor;
        return distance;
    }

    /// <summary>Checks whether a camera at this distance from the pile sees all items in their whole width.</summary>
    /// <param name="viewWidthAtOneMetre">The width in which the items must be, one metre in front of the camera.</param>
    bool FitsIntoViewWidth(float distance, float viewWidthAtOneMetre)
    {
        var position = GetCameraPosition(distance);
        var direction = Vector3.Normalize(focalPoint.Position - position);
        foreach (var bounds in boundsOfItems)
            for (var index = 0; index < Box3.CornerCount; index++)
            {
                var wayToCorner = bounds.GetCorner(index) - position;
                var visibleWidth = viewWidthAtOneMetre * Vector3.Dot(wayToCorner, direction);
                if (MathF.Abs(wayToCorner.X) > visibleWidth / 2)
                    return false;
            }

        return true;
    }

    /// <summary>
    /// Returns where the camera must stand, and how far it must look up, so that the interface at the upper and the lower edge covers no items. It moves back
    /// if the pile is too high.
    /// </summary>
    /// <returns>The position, and an angle in radians. The angle is negative if the camera looks down.</returns>
    (Vector3 Position, float ViewAngle) FindViewBetweenCoveredAreas(float usualDistance, float viewHeightAtOneMetre)
    {
        var (freeBottom, freeTop) = GetFreeAngles(viewHeightAtOneMetre);
        var distance = usualDistance;
        while (true)
        {
            var position = GetCameraPosition(distance);
            var (itemBottom, itemTop) = GetAnglesToItems(position);
            var fits = itemTop - itemBottom <= freeTop - freeBottom;

            // the camera doesn't move further back than this, even if the interface still covers some items
            var isAtMaxDistance = distance > usualDistance * MaxDistanceFactor;
            if (fits || isAtMaxDistance)
            {
                // the middle of the items appears in the middle of the free area
                var middleOfItems = (itemBottom + itemTop) / 2;
                var middleOfFreeArea = (freeBottom + freeTop) / 2;
                return (position, ViewAngle: middleOfItems - middleOfFreeArea);
            }

            distance *= DistanceStepFactor;
        }
    }

    /// <summary>Returns the position of the camera at a distance from the pile. The camera looks down less steeply if the wall above the door would otherwise be
    /// in its way.</summary>
    Vector3 GetCameraPosition(float distance)
    {
        var maxHeight = InspectionCamera.Get<AuctionInspectCameraController>()!.ceilingHeight;
        var height = MathF.Min(CameraDirection.Y * distance, maxHeight - focalPoint.LocalPosition.Y);
        var metresInFront = MathF.Sqrt(distance * distance - height * height);
        return focalPoint.Position + new Vector3(0, height, metresInFront);
    }

    /// <summary>Returns the angles between the middle of the view and the edges of the area that the interface leaves free, in radians.</summary>
    /// <param name="viewHeight">The height that the camera sees one metre in front of it, in metres.</param>
    (float Bottom, float Top) GetFreeAngles(float viewHeight)
    {
        // the distances of both edges from the middle of the view, as fractions of its height
        var screenHeight = World.Ui.ScreenSizeInPixels.Y / PixelsPerLayoutUnit;
        var (coveredAtTop, coveredAtBottom) = IsWindowUpright
            ? (UprightCoveredHeightAtTop, UprightCoveredHeightAtBottom)
            : (CoveredHeightAtTop, CoveredHeightAtBottom);
        var bottom = coveredAtBottom / screenHeight - 0.5f;
        var top = 0.5f - coveredAtTop / screenHeight;
        return (MathF.Atan(bottom * viewHeight), MathF.Atan(top * viewHeight));
    }

    /// <summary>Returns the lowest and the highest angle at which a camera sees the pile of items, in radians above the horizontal direction.</summary>
    (float Bottom, float Top) GetAnglesToItems(Vector3 cameraPosition)
    {
        var bottom = float.MaxValue;
        var top = float.MinValue;
        foreach (var bounds in boundsOfItems)
            for (var index = 0; index < Box3.CornerCount; index++)
            {
                var wayToCorner = bounds.GetCorner(index) - cameraPosition;
                var angle = MathF.Atan2(wayToCorner.Y, -wayToCorner.Z);
                bottom = MathF.Min(bottom, angle);
                top = MathF.Max(top, angle);
            }

        return (bottom, top);
    }

    void MoveInspectionCamera(Vector3 position, Vector3 target)
    {
        InspectionCamera.Object.Position = position;
        InspectionCamera.Object.Rotation = Maths.DirectionToRotation(target - position);

        // the player's fingers turn the camera from this position on
        InspectionCamera.Get<AuctionInspectCameraController>()!.StartFromCurrentPosition();

        // the camera in front of the door is attached to this one, and has moved with it
        RestoreDoorCameraPose();
    }

    /// <summary>
    /// Remembers the position of the camera that shows the door. This camera is attached to another one, so it must be put back when the other one has moved.
    /// </summary>
    public void StoreDoorCameraPose() => doorCameraPose = (doorCamera.Position, doorCamera.Rotation);

    /// <summary>
    /// Moves the camera in front of the door. Also makes sure that the next camera flight is played, even if the player has skipped the last one.
    /// </summary>
    void MoveCameraToDoor()
    {
        Send(new TriggerSkipAuctionCameraAnimation(doSkip: false));
        RestoreDoorCameraPose();
        doorCamera.SetActive(true);
    }

    void RestoreDoorCameraPose()
    {
        doorCamera.Position = doorCameraPose.Place;
        doorCamera.Rotation = doorCameraPose.Turn;
    }

    /// <summary>Moves the camera so that it shows a single item completely.</summary>
    public void PointCameraAtItem(in Box3 itemBounds)
    {
        // the camera stands in front of the item, a little higher than its middle
        var directionToCamera = Vector3.Normalize(new(0, 0.22f, 1));
        var cameraPosition = itemBounds.Centre + directionToCamera * GetDistanceFromItem(itemBounds.Size);

        // the item appears in the middle of the screen, between the question and the prices
        focalPoint.Position = itemBounds.Centre;
        MoveInspectionCamera(cameraPosition, target: itemBounds.Centre);
        InspectionCamera.ViewShift = World.Ui.IsScreenTall ? GetShiftForTallWindow(itemBounds) : Vector3.Zero;
    }

    /// <summary>Returns how the camera must move so that a single item fits between the question and the power-ups of the price quiz in a tall window: down and
    /// backwards.</summary>
    Vector3 GetShiftForTallWindow(in Box3 itemBounds)
    {
        const float filledFraction = 0.8f;
        const float coveredAtTop = GuessThePriceGameplayView.TallCoveredHeightAtTop, coveredAtBottom = GuessThePriceGameplayView.TallCoveredHeightAtBottom;
        var screenHeight = World.Ui.ScreenSizeInPixels.Y / PixelsPerLayoutUnit;
        var freeFraction = 1 - (coveredAtTop + coveredAtBottom) / screenHeight;

        // the distance from the front of the item at which it fits into the free height and into the width
        var viewHeightAtOneMetre = GetViewHeightAtOneMetre(InspectionCamera.GetView(AspectRatio).VerticalFieldOfViewDegrees);
        var size = itemBounds.Size;
        var neededViewHeight = MathF.Max(size.Y / freeFraction, MathF.Max(size.X, size.Z) / AspectRatio) / filledFraction;
        var distance = neededViewHeight / viewHeightAtOneMetre + size.Z / 2;

        // the item moves from the middle of the screen to the middle of the free height
        var fractionUpwards = (coveredAtBottom - coveredAtTop) / 2 / screenHeight;
        var usualDistance = Vector3.Distance(InspectionCamera.Object.Position, itemBounds.Centre);
        return new(0, -fractionUpwards * viewHeightAtOneMetre * distance, usualDistance - distance);
    }

    /// <summary>Returns the distance from the middle of an item at which the camera shows it completely.</summary>
    static float GetDistanceFromItem(Vector3 itemSize)
    {
        // the height that must be visible. The screen is wider than high, so a wide item needs less height than width
        var itemWidth = MathF.Max(itemSize.X, itemSize.Z);
        var visibleHeight = MathF.Max(itemSize.Y, itemWidth * 0.8f);

        var distanceFromFront = visibleHeight * 1.75f;
        return distanceFromFront + itemSize.Z / 2;
    }

    void MoveFlightEnd() => FixAnimationCameraTransform();

    /// <summary>Moves the camera's flights so that they end in front of the middle of this storage unit, whatever its size.</summary>
    public void FixAnimationCameraTransform()
    {
        // the positions are calculated while the storage unit isn't turned
        var rotation = FlightEnd.Rotation;
        Object.Rotation = Quaternion.Identity;
        PlaceFlightEnd();
        Object.Rotation = rotation;
    }

    /// <summary>Places the point at which the camera arrives when it has flown into the storage unit.</summary>
    void PlaceFlightEnd()
    {
        var (frontPoint, scale) = GetFrontGroundPoint();
        if (debugGround)
            MarkGroundPoint(frontPoint);

        // from the front edge of the floor to the usual end, and from there to the end in this storage unit
        var localFrontPoint = frontPoint - FlightEnd.Parent!.Position;
        var usualEnd = localFrontPoint + wayToUsualFlightEnd;
        FlightEnd.LocalPosition = usualEnd + WayFromUsualFlightEnd;
        FlightEnd.LocalScale = new(scale);
    }

    void MarkGroundPoint(Vector3 point)
    {
        marker?.Destroy();
        marker = new SceneObject("GroundDebug") { LocalPosition = point };
    }
}
