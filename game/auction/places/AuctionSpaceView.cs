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

    AuctionDoor? Door => doorFeedbacks.feedbacks.OfType<BaseTransitionFeedback>().FirstOrDefault()?.transition?.Get<AuctionDoor>();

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
        if (placedAspectRatio == 0 || AspectRatio <= placedAspectRatio)
            return;

        PlaceCameras();
        if (panelWidths is not var (left, right))
            return;

        ShiftCameraBesidePanels(left, right);
        World.Tweens.SkipToEnd(this);
    }

    /// <summary>Opens the door and waits until it is open, or shuts it without waiting.</summary>
    public virtual IEnumerator DoDoorAnimation(bool doOpen)
    {
        if (!doOpen)
        {
            doorFeedbacks.StopFeedbacks();
            yield break;
        }

        Send(new TriggerSkipAuctionCameraAnimation(false));
        doorFeedbacks.PlayFeedbacks();
        if (!HasDoor)
            yield break;
        var secondsLeft = doorFeedbackTime;
        yield return new WaitForSecondsWithPause(static () => true, doorFeedbackTime, remaining => secondsLeft = remaining, () => HasSkipped);
        remainingDoorTime = MathF.Max(0, secondsLeft);

        // opens the door here if the player has skipped the animation of the lock, which would otherwise open it
        if (HasSkipped)
        {
            // if the door is already opening, its sound is playing
            if (!Door!.doorTransition.hasEntered)
                Send(new TriggerAudio(doorSound));
            Door.OpenWithoutAnimation();
        }

        // removes the fallen lock, because it would lie in front of the items
        HideLock();
    }

    /// <summary>Opens or shuts the door without the animation of its lock. When the door shuts, the camera jumps outside at once.</summary>
    public void SetDoorTransitionDirectly(bool doOpen)
    {
        if (Door is not { } door)
            return;

        door.SetDoorTransitionState(doOpen);
        if (doOpen)
        {
            Send(new TriggerAudio(doorSound));
            CallLater(DoorOpenSeconds, () => doorCamera.SetActive(!door.doorTransition.hasEntered));
            return;
        }

        MoveCameraToDoor();
        World.Cameras.EndBlend();
    }

    /// <summary>Moves the camera sideways and away from the items, so that the panels at the edges of the screen don't cover any items.</summary>
    /// <param name="leftWidth">The width that the interface covers on the left, in layout units.</param>
    public void ShiftCameraBesidePanels(float leftWidth, float rightWidth)
    {
        panelWidths = (leftWidth, rightWidth);
        var screen = World.Ui.ScreenSizeInPixels;
        var width = screen.X / World.Ui.PixelsPerUnit;
        var view = thisCamera.GetView(screen.X / screen.Y);
        var reach = MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * screen.X / screen.Y;

        // the left and the right edge of the screen area between the panels, each as the tangent of its angle from the middle of the view
        var from = (2 * leftWidth / width - 1) * reach;
        var to = (1 - 2 * rightWidth / width) * reach;
        var least = float.MinValue;
        var most = float.MaxValue;
        for (var corner = 0; corner < 8; corner++)
        {
            var cornerOffset = new Vector3((corner & 1) == 0 ? itemBounds.Min.X : itemBounds.Max.X,
                (corner & 2) == 0 ? itemBounds.Min.Y : itemBounds.Max.Y, (corner & 4) == 0 ? itemBounds.Min.Z : itemBounds.Max.Z) - view.Position;
            var aside = Vector3.Dot(cornerOffset, view.Right);
            var ahead = Vector3.Dot(cornerOffset, view.Direction);
            (least, most) = (MathF.Max(least, aside - to * ahead), MathF.Min(most, aside - from * ahead));
        }

        var backwards = MathF.Max(0, (least - most) / (to - from));
        ShiftCamera(new((least + most - (from + to) * backwards) / 2, 0, -backwards));
    }

    /// <summary>Moves the camera back to the middle, because the interface no longer covers any items.</summary>
    public void ResetCameraShift()
    {
        panelWidths = null;
        ShiftCamera(Vector3.Zero);
    }

    void ShiftCamera(Vector3 offset) =>
        _ = new ValueTween<Vector3>(this, () => thisCamera.ViewShift, offset, value => thisCamera.ViewShift = value, Vector3.Lerp) { Seconds = ShiftSeconds };

    /// <summary>Shuts the door and puts the lock back on it.</summary>
    public void ResetDoorState()
    {
        doorFeedbacks.StopFeedbacks();
        if (Door is not { } door)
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
        var outside = doorCamera.Get<VirtualCamera>()!;
        var usualBlendSeconds = outside.BlendSeconds;
        outside.BlendSeconds = StepOutSeconds;
        MoveCameraToDoor();
        outside.BlendSeconds = usualBlendSeconds;
        yield return new WaitSeconds(StepOutSeconds);
    }

    /// <summary>Plays a camera flight into the storage unit, unless the player has skipped it.</summary>
    public IEnumerator DoCameraAnimation()
    {
        if (HasSkipped)
            yield break;
        cameraAnimator.Object.SetActive(true);
        var forced = runtimeGameplay.Value.Data.forceAuctionAnimations + 1;
        var (number, state) = cameraAnimations.TryGetValue(forced, out var known) ? new(forced, known) : RandomUtils.GetRandomFromDictionary(cameraAnimations);

        // resets the animator, because it may already have played a camera flight into this storage unit
        cameraAnimator.Reset();
        cameraAnimator.SetInt(CAMERA_ANIMATION_TRIGGER, number);
        yield return new WaitForAnimation(cameraAnimator, state, () => HasSkipped);
        cameraAnimator.Object.SetActive(false);
    }

    /// <summary>Plays the effects for a right or a wrong guess in the price quiz, or stops them.</summary>
    public virtual void DoGuessFeedback(bool doFeedback, bool correct)
    {
        if (doFeedback)
        {
            (correct ? correctFeedbacks : wrongFeedbacks)?.PlayFeedbacks();
            return;
        }

        correctFeedbacks?.StopFeedbacks();
        wrongFeedbacks?.StopFeedbacks();
    }

    /// <summary>Returns the areas of the floor on which items may stand.</summary>
    public List<BoxCollider> GetColliders() => Object.GetAllInBranch<BoxCollider>().FindAll(static area => area.Object.Layer == (int)LayerType.AUCTION_SPACE);

    /// <summary>Returns the middle of the floor's front edge, and the scale of the storage unit.</summary>
    public (Vector3 Point, float Scale) GetFrontGroundPoint()
    {
        var left = float.MaxValue;
        var right = float.MinValue;
        var floor = float.MaxValue;
        var front = float.MinValue;
        var scale = 1f;
        foreach (var area in GetColliders())
        {
            scale = area.Object.WorldScale.X;
            var yaw = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Maths.RotationToAngles(area.Object.Rotation).Y * MathF.PI / 180);
            var edge = area.Object.Position + area.Centre + scale * Vector3.Transform(new Vector3(0, -area.Size.Y / 2, area.Size.Z / 2), yaw);
            left = MathF.Min(left, edge.X - area.Size.X / 2);
            right = MathF.Max(right, edge.X + area.Size.X / 2);
            floor = MathF.Min(floor, edge.Y);
            front = MathF.Max(front, edge.Z);
        }

        return (new((left + right) / 2, floor, front), scale);
    }

    /// <summary>
    /// Reduces the floor to an area at the back wall that is just large enough for these items, so that they form a pile instead of lying scattered.
    /// </summary>
    public void ShrinkFloorToFit(IEnumerable<ItemView> items)
    {
        var covered = 0f;
        var widest = 0f;
        var deepest = 0f;
        foreach (var item in items)
            if (item.GetCollider() is { } collider)
            {
                var size = collider.WorldBounds.Size;
                covered += size.X * size.Z;
                widest = MathF.Max(widest, size.X + ItemMargin);
                deepest = MathF.Max(deepest, size.Z + ItemMargin);
            }

        var width = MathF.Max(widest, MathF.Sqrt(covered * FloorToItemArea * WidthToDepth));
        SetFloor(width, MathF.Max(deepest, covered * FloorToItemArea / width));
    }

    /// <summary>Enlarges the floor area for a pile. Returns false if it already covers the whole floor.</summary>
    public bool EnlargeFloor()
    {
        var size = GetColliders()[0].Size;
        var most = fullFloor!.Value.Size;
        if (size.X >= most.X && size.Z >= most.Z)
            return false;

        SetFloor(size.X * FloorGrowthFactor, size.Z * FloorGrowthFactor);
        return true;
    }

    void SetFloor(float width, float depth)
    {
        var floor = GetColliders()[0];
        var all = fullFloor ??= floor.LocalBounds;
        floor.Size = new(MathF.Min(all.Size.X, width), all.Size.Y, MathF.Min(all.Size.Z, depth));
        floor.Centre = new(0, all.Centre.Y, all.Min.Z + floor.Size.Z / 2);
    }

    /// <summary>Moves the cameras so that they show the whole pile of items from close by.</summary>
    public void PointCamerasAtItems(IEnumerable<ItemView> items)
    {
        itemBounds = Box3.Empty;
        foreach (var item in items)
            if (item.GetCollider() is { } collider)
                itemBounds = itemBounds.Union(collider.WorldBounds);
        if (!itemBounds.IsEmpty)
            PlaceCameras();
    }

    void PlaceCameras()
    {
        placedAspectRatio = AspectRatio;
        var size = itemBounds.Size;
        focalPoint.Position = itemBounds.Centre with { Y = itemBounds.Min.Y + Math.Clamp(size.Y * 0.45f, 0.5f, 0.8f) };
        var half = MathF.Tan(thisCamera.VerticalFieldOfViewDegrees * MathF.PI / 360) * placedAspectRatio;

        // keeps the pile visible if the window is made narrower
        thisCamera.minWidthAtTarget = 2 * half * thisCamera.distanceToTarget;
        var cameraPosition = focalPoint.Position + cameraDirection * MathF.Max(MinCameraDistance, size.X / 2 / half / FilledScreenFraction + size.Z / 2);
        autoFixPositionOffset = cameraPosition - GetFrontGroundPoint().Point - animationCameraOffset;
        FixAnimationCameraTransform();
        thisCamera.Object.Position = cameraPosition;
        var below = 2 * RaisedScreenFraction * MathF.Tan(thisCamera.VerticalFieldOfViewDegrees * MathF.PI / 360)
            * Vector3.Distance(cameraPosition, focalPoint.Position);
        thisCamera.Object.Rotation = Maths.DirectionToRotation(focalPoint.Position - new Vector3(0, below, 0) - cameraPosition);
        thisCamera.Get<AuctionInspectCameraController>()!.StartFromCurrentPosition();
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
        Send(new TriggerSkipAuctionCameraAnimation(false));
        RestoreDoorCameraPose();
        doorCamera.SetActive(true);
    }

    void RestoreDoorCameraPose() => (doorCamera.Position, doorCamera.Rotation) = doorCameraPose;

    /// <summary>Moves the camera so that it shows a single item completely.</summary>
    public void PointCameraAtItem(in Box3 itemBounds)
    {
        const float closeness = 1.75f;
        var size = itemBounds.Size;
        var distance = MathF.Max(size.Y, MathF.Max(size.X, size.Z) * 0.8f) * closeness + size.Z / 2;
        var cameraPosition = itemBounds.Centre + Vector3.Normalize(new(0, 0.22f, 1)) * distance;
        thisCamera.Object.Position = cameraPosition;
        thisCamera.Object.Rotation = Maths.DirectionToRotation(itemBounds.Centre - new Vector3(0, size.Y * 0.14f, 0) - cameraPosition);
        focalPoint.Position = itemBounds.Centre;
        thisCamera.Get<AuctionInspectCameraController>()!.StartFromCurrentPosition();
        RestoreDoorCameraPose();
    }

    /// <summary>Moves the camera's flights so that they end in front of the middle of this storage unit, whatever its size.</summary>
    public void FixAnimationCameraTransform()
    {
        var rotation = animationCameraParent.Rotation;
        Object.Rotation = Quaternion.Identity;
        var (point, scale) = GetFrontGroundPoint();
        if (debugGround)
            MarkGroundPoint(point);
        animationCameraParent.LocalPosition = Vector3.Zero;
        animationCameraParent.LocalScale = Vector3.One;

        // all flights end at the position of this parent. The camera itself may be in the middle of a flight, if the player makes the window wider now
        animationCameraParent.LocalPosition = point - animationCameraParent.Position + animationCameraOffset + autoFixPositionOffset;
        animationCameraParent.LocalScale = new(scale);
        Object.Rotation = rotation;
    }

    void MarkGroundPoint(Vector3 point)
    {
        marker?.Destroy();
        marker = new SceneObject("GroundDebug") { LocalPosition = point };
    }
}
