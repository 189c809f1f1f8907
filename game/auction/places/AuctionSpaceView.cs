namespace Vantor;

/// <summary>A storage unit of an auction in the 3D scene, with its door, its lock, the floor for its items and its cameras.</summary>
public class AuctionSpaceView : Component
{
    public const string CAMERA_ANIMATION_TRIGGER = "animation";

    /// <summary>The floor area that a pile of items gets, as a multiple of the area that the items cover.</summary>
    const float FloorToItemArea = 1.9f;

    /// <summary>The width of a pile of items, divided by its depth.</summary>
    const float WidthToDepth = 1.8f;

    /// <summary>The factor by which both the width and the depth of a pile's floor area grow if its items don't fit.</summary>
    const float FloorGrowthFactor = 1.12f;

    /// <summary>The free space around the largest item of a pile, in metres.</summary>
    const float ItemMargin = 0.2f;

    /// <summary>The fraction of the screen's width that a pile of items fills.</summary>
    const float FilledScreenFraction = 0.74f;

    /// <summary>The smallest distance between the camera and the middle of a pile of items, in metres.</summary>
    const float MinCameraDistance = 2.3f;

    /// <summary>
    /// How far above the middle of the screen a pile of items is shown, as a fraction of the screen's height. This leaves space for the buttons.
    /// </summary>
    const float RaisedScreenFraction = 0.07f;

    const float DoorOpenSeconds = 1.1f, StepOutSeconds = 0.7f, ShiftSeconds = 0.7f;

    static readonly Vector3 cameraDirection = Vector3.Normalize(new(0, 0.42f, 1));

    /// <summary>
    /// The position in which the camera's flight into the storage unit ends, relative to the middle of the floor's front edge.
    /// <see cref="autoFixPositionOffset"/> is added to it.
    /// </summary>
    static readonly Vector3 animationCameraOffset = new(-0.01399469f, 1.258802f, 2.955236f);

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

    /// <summary>The camera that shows the storage unit during inspection and bidding.</summary>
    public MinVisibleWidthCamera thisCamera = null!;

    /// <summary>The point that all cameras of the storage unit look at.</summary>
    public SceneObject focalPoint = null!;

    /// <summary>
    /// The camera that looks at the shut door. It is a child of the camera for inspecting the items, and only works while that camera is active.
    /// </summary>
    public SceneObject doorCamera = null!;

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();

    readonly Listeners listeners = new();
    SceneObject? marker;

    /// <summary>The bounds of the whole floor; null as long as its size hasn't been changed.</summary>
    Box3? fullFloor;
    Box3 itemBounds;
    (Vector3 Place, Quaternion Turn) doorCameraPose;

    // the aspect ratio of the screen for which the cameras were placed; 0 if their positions don't depend on it
    float placedAspectRatio;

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
            FixAnimationCameraTransform();
        listeners.Add<TriggerSkipAuctionCameraAnimation>(e => HasSkipped = e.doSkip);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    float AspectRatio => World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y;

    protected override void OnStep()
    {
        // moves the cameras closer if the player makes the window wider, because the items would stay small otherwise
        var isWindowWider = placedAspectRatio != 0 && AspectRatio > placedAspectRatio;
        if (!isWindowWider)
            return;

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
            // the door shuts when the effects that open it are stopped
            doorFeedbacks.StopFeedbacks();
            yield break;
        }

        // the player may have skipped the animation of another storage unit, but not yet this one
        Send(new TriggerSkipAuctionCameraAnimation(doSkip: false));
        doorFeedbacks.PlayFeedbacks();
        if (!HasDoor)
            yield break;

        // waits until the door is open or the player skips this. The time always counts, even while the auction is paused
        var secondsLeft = doorFeedbackTime;
        yield return new WaitForSecondsWithPause(countTimePredicate: static () => true, doorFeedbackTime,
            update: remaining => secondsLeft = remaining, interrupt: () => HasSkipped);

        // 0 unless the player has skipped the animation
        remainingDoorTime = MathF.Max(0, secondsLeft);

        // the animation of the lock opens the door at its end, which doesn't happen if the player has skipped it
        if (HasSkipped)
            OpenDoorImmediately(Door!);

        // removes the fallen lock, because it would lie in front of the items
        HideLock();
    }

    void OpenDoorImmediately(AuctionDoor door)
    {
        // if the door is already opening, its sound is playing
        if (!door.doorTransition.hasEntered)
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
        if (!doOpen)
        {
            MoveCameraToDoor();
            World.Cameras.EndBlend();
            return;
        }

        Send(new TriggerAudio(doorSound));

        // the camera moves into the storage unit when the door is open, unless the door was shut again in the meantime
        CallLater(DoorOpenSeconds, () => doorCamera.SetActive(!door.doorTransition.hasEntered));
    }

    /// <summary>Moves the camera sideways and away from the items, so that the panels at the edges of the screen don't cover any items.</summary>
    /// <param name="leftWidth">The width that the interface covers on the left, in layout units.</param>
    /// <param name="rightWidth">The width that the interface covers on the right.</param>
    public void ShiftCameraBesidePanels(float leftWidth, float rightWidth)
    {
        panelWidths = (leftWidth, rightWidth);
        var screen = World.Ui.ScreenSizeInPixels;
        var screenWidth = screen.X / World.Ui.PixelsPerUnit;
        var view = thisCamera.GetView(screen.X / screen.Y);

        // the edges of the free area between the panels, in metres from the middle of the view, at a distance of one metre from the camera
        var screenEdge = MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * screen.X / screen.Y;
        var leftEdge = (2 * leftWidth / screenWidth - 1) * screenEdge;
        var rightEdge = (1 - 2 * rightWidth / screenWidth) * screenEdge;

        // The camera must move to the right by at least minShift, so that the right panel covers no items. If it moves further than maxShift, the left
        // panel covers some.
        var minShift = float.MinValue;
        var maxShift = float.MaxValue;
        for (var corner = 0; corner < Box3.CornerCount; corner++)
        {
            var cornerOffset = itemBounds.GetCorner(corner) - view.Position;
            var aside = Vector3.Dot(cornerOffset, view.Right);
            var ahead = Vector3.Dot(cornerOffset, view.Direction);
            minShift = MathF.Max(minShift, aside - rightEdge * ahead);
            maxShift = MathF.Min(maxShift, aside - leftEdge * ahead);
        }

        // if the items are wider than the free area, moves the camera back until both limits are the same
        var backwards = MathF.Max(0, (minShift - maxShift) / (rightEdge - leftEdge));
        var sideways = (minShift + maxShift - (leftEdge + rightEdge) * backwards) / 2;
        ShiftCamera(new(sideways, 0, -backwards));
    }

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
        _ = new ValueTween<Vector3>(this, () => thisCamera.ViewShift, offset, value => thisCamera.ViewShift = value, Vector3.Lerp)
        {
            Seconds = ShiftSeconds,
        };
    }

    /// <summary>Shuts the door and puts the lock back on it.</summary>
    public void ResetDoorState()
    {
        doorFeedbacks.StopFeedbacks();
        var door = Door;
        if (door is null)
            return;

        RestoreDoorCameraPose();
        door.ResetDoorTransition();
        StartRoutine(HelperCore.RefreshGroup(door.Object));
    }

    public void HideLock() => Door?.HideLock();

    /// <summary>Moves the camera out through the open door, because the direct way to the next storage unit would lead through a wall.</summary>
    public IEnumerator MoveCameraOutside()
    {
        if (!HasDoor)
            yield break;

        var outsideCamera = doorCamera.Get<VirtualCamera>()!;
        var usualBlendSeconds = outsideCamera.BlendSeconds;

        // the blend time only matters at the moment when the camera is switched on
        outsideCamera.BlendSeconds = StepOutSeconds;
        MoveCameraToDoor();
        outsideCamera.BlendSeconds = usualBlendSeconds;
        yield return new WaitSeconds(StepOutSeconds);
    }

    /// <summary>Plays a camera flight into the storage unit, unless the player has skipped it.</summary>
    public IEnumerator DoCameraAnimation()
    {
        if (HasSkipped)
            yield break;

        cameraAnimator.Object.SetActive(true);
        var (flightNumber, stateName) = ChooseCameraFlight();

        // resets the animator, because it may already have played a camera flight into this storage unit
        cameraAnimator.Reset();
        cameraAnimator.SetInt(CAMERA_ANIMATION_TRIGGER, flightNumber);
        yield return new WaitForAnimation(cameraAnimator, stateName, () => HasSkipped);
        cameraAnimator.Object.SetActive(false);
    }

    /// <summary>Returns the number and the animation state of a random camera flight, or of the one that test auctions have chosen.</summary>
    KeyValuePair<int, string> ChooseCameraFlight()
    {
        // flights are numbered from 1, but the setting begins with 0
        var forcedNumber = runtimeGameplay.Value.Data.forceAuctionAnimations + 1;
        if (cameraAnimations.TryGetValue(forcedNumber, out var forcedState))
            return new(forcedNumber, forcedState);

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
        var minX = float.MaxValue;
        var maxX = float.MinValue;
        var floorHeight = float.MaxValue;
        var frontZ = float.MinValue;
        var scale = 1f;
        foreach (var area in GetColliders())
        {
            // the area has the same scale as the storage unit to which it belongs
            scale = area.Object.WorldScale.X;
            var yaw = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Maths.RotationToAngles(area.Object.Rotation).Y * MathF.PI / 180);

            // the middle of the lower front edge of this area
            var edge = area.Object.Position + area.Centre + scale * Vector3.Transform(new Vector3(0, -area.Size.Y / 2, area.Size.Z / 2), yaw);
            minX = MathF.Min(minX, edge.X - area.Size.X / 2);
            maxX = MathF.Max(maxX, edge.X + area.Size.X / 2);
            floorHeight = MathF.Min(floorHeight, edge.Y);
            frontZ = MathF.Max(frontZ, edge.Z);
        }

        return (new((minX + maxX) / 2, floorHeight, frontZ), scale);
    }

    /// <summary>
    /// Reduces the floor to an area at the back wall that is just large enough for these items, so that they form a pile instead of lying scattered.
    /// </summary>
    public void ShrinkFloorToFit(IEnumerable<ItemView> items)
    {
        var coveredArea = 0f;
        var minWidth = 0f;
        var minDepth = 0f;
        foreach (var item in items)
        {
            var collider = item.GetCollider();
            if (collider is null)
                continue;

            var size = collider.WorldBounds.Size;
            coveredArea += size.X * size.Z;
            minWidth = MathF.Max(minWidth, size.X + ItemMargin);
            minDepth = MathF.Max(minDepth, size.Z + ItemMargin);
        }

        // a rectangle with this area and this ratio of width to depth has the width sqrt(area * ratio)
        var floorArea = coveredArea * FloorToItemArea;
        var width = MathF.Max(minWidth, MathF.Sqrt(floorArea * WidthToDepth));
        var depth = MathF.Max(minDepth, floorArea / width);
        SetFloor(width, depth);
    }

    /// <summary>Enlarges the floor area for a pile. Returns false if it already covers the whole floor.</summary>
    public bool EnlargeFloor()
    {
        var size = GetColliders()[0].Size;
        var fullSize = fullFloor!.Value.Size;
        if (size.X >= fullSize.X && size.Z >= fullSize.Z)
            return false;

        SetFloor(size.X * FloorGrowthFactor, size.Z * FloorGrowthFactor);
        return true;
    }

    /// <summary>Changes the size of the floor area on which items may stand, up to that of the whole floor. The area stays at the back wall.</summary>
    void SetFloor(float width, float depth)
    {
        // stores the bounds of the whole floor before they change for the first time
        var floor = GetColliders()[0];
        fullFloor ??= floor.LocalBounds;
        var fullBounds = fullFloor.Value;

        floor.Size = new(MathF.Min(fullBounds.Size.X, width), fullBounds.Size.Y, MathF.Min(fullBounds.Size.Z, depth));
        floor.Centre = new(0, fullBounds.Centre.Y, fullBounds.Min.Z + floor.Size.Z / 2);
    }

    /// <summary>Moves the cameras so that they show the whole pile of items from close by.</summary>
    public void PointCamerasAtItems(IEnumerable<ItemView> items)
    {
        itemBounds = Box3.Empty;
        foreach (var item in items)
        {
            var collider = item.GetCollider();
            if (collider is not null)
                itemBounds = itemBounds.Union(collider.WorldBounds);
        }

        if (!itemBounds.IsEmpty)
            PlaceCameras();
    }

    /// <summary>Places the cameras in front of the pile of items, at a distance that suits the current shape of the window.</summary>
    void PlaceCameras()
    {
        placedAspectRatio = AspectRatio;

        // the cameras look at a point a little below the middle of the pile, 0.5 to 0.8 metres above the pile's lower edge
        var size = itemBounds.Size;
        var focalHeight = Math.Clamp(size.Y * 0.45f, 0.5f, 0.8f);
        focalPoint.Position = itemBounds.Centre with { Y = itemBounds.Min.Y + focalHeight };

        // half of the width that is visible at a distance of one metre
        var halfViewWidth = MathF.Tan(thisCamera.VerticalFieldOfViewDegrees * MathF.PI / 360) * placedAspectRatio;

        // keeps the pile visible if the window is made narrower
        thisCamera.minWidthAtTarget = 2 * halfViewWidth * thisCamera.distanceToTarget;

        // the distance is measured from the middle of the pile, whose front is closer to the camera and must fit on the screen
        var distanceFromFront = size.X / 2 / halfViewWidth / FilledScreenFraction;
        var distance = MathF.Max(MinCameraDistance, distanceFromFront + size.Z / 2);
        var cameraPosition = focalPoint.Position + cameraDirection * distance;

        // the flights into the storage unit end at the same position
        autoFixPositionOffset = cameraPosition - GetFrontGroundPoint().Point - animationCameraOffset;
        FixAnimationCameraTransform();

        thisCamera.Object.Position = cameraPosition;
        thisCamera.Object.Rotation = Maths.DirectionToRotation(GetPointBelowItems(cameraPosition) - cameraPosition);
        thisCamera.Get<AuctionInspectCameraController>()!.StartFromCurrentPosition();
        RestoreDoorCameraPose();
    }

    /// <summary>Returns the point at which the camera must look, so that the items appear above the middle of the screen.</summary>
    Vector3 GetPointBelowItems(Vector3 cameraPosition)
    {
        var depthBelowFocalPoint = 2 * RaisedScreenFraction * MathF.Tan(thisCamera.VerticalFieldOfViewDegrees * MathF.PI / 360)
            * Vector3.Distance(cameraPosition, focalPoint.Position);
        return focalPoint.Position - new Vector3(0, depthBelowFocalPoint, 0);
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
        const float distancePerMetreOfSize = 1.75f;

        // the item's height counts more than its width and its depth
        var size = itemBounds.Size;
        var visibleSize = MathF.Max(size.Y, MathF.Max(size.X, size.Z) * 0.8f);
        var distance = visibleSize * distancePerMetreOfSize + size.Z / 2;

        // the camera looks down a little, at a point below the middle of the item
        var cameraPosition = itemBounds.Centre + Vector3.Normalize(new(0, 0.22f, 1)) * distance;
        var target = itemBounds.Centre - new Vector3(0, size.Y * 0.14f, 0);
        thisCamera.Object.Position = cameraPosition;
        thisCamera.Object.Rotation = Maths.DirectionToRotation(target - cameraPosition);
        focalPoint.Position = itemBounds.Centre;

        thisCamera.Get<AuctionInspectCameraController>()!.StartFromCurrentPosition();
        RestoreDoorCameraPose();
    }

    /// <summary>Moves the camera's flights so that they end in front of the middle of this storage unit, whatever its size.</summary>
    public void FixAnimationCameraTransform()
    {
        // calculates the position without the rotation of the storage unit, which is restored at the end
        var rotation = animationCameraParent.Rotation;
        Object.Rotation = Quaternion.Identity;
        var (frontPoint, scale) = GetFrontGroundPoint();
        if (debugGround)
            MarkGroundPoint(frontPoint);

        animationCameraParent.LocalPosition = Vector3.Zero;
        animationCameraParent.LocalScale = Vector3.One;
        var origin = animationCameraParent.Position;

        // all flights end at the position of this parent. The camera itself may be in the middle of a flight, if the player makes the window wider now
        animationCameraParent.LocalPosition = frontPoint - origin + animationCameraOffset + autoFixPositionOffset;
        animationCameraParent.LocalScale = new(scale);
        Object.Rotation = rotation;
    }

    void MarkGroundPoint(Vector3 point)
    {
        marker?.Destroy();
        marker = new SceneObject("GroundDebug") { LocalPosition = point };
    }
}
