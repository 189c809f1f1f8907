namespace Vantor;

/// <summary>
/// Moves the camera over the land by touch: one finger pans, two fingers zoom and turn. The camera looks at a point on the ground and moves smoothly to each
/// new position.
/// </summary>
public class BaseCameraController : Component
{
    /// <summary>The camera has arrived at its destination if it is nearer than this many metres.</summary>
    public const float MIN_CALLBACK_DISTANCE = 1;
    const float MIN_CALLBACK_ZOOM = 0.05f;

    /// <summary>The camera already looks at an object if the object is at most this many metres away from the point that the camera looks at.</summary>
    const float MinFocusDistance = 1e-5f;

    // one notch of the mouse wheel changes the zoom as much as two fingers that move apart by this fraction of the screen
    const float WheelSpread = 0.07f;

    public AddressableScriptableReference<RuntimeCameraStateScriptable> runtimeCameraState = new();
    public AddressableScriptableReference<RuntimeInputStateScriptable> runtimeInputStateScriptable = new();

    /// <summary>The camera that this component moves. Its distance from the point that it looks at is the zoom.</summary>
    public VirtualCamera cameraZoomControl = null!;

    /// <summary>The point that the camera looks at. Moving it pans the view, and rotating it turns the view.</summary>
    public SceneObject cameraTarget = null!;

    /// <summary>How far the view moves when a finger drags across the whole screen.</summary>
    public float moveSensibility = 90;

    /// <summary>The area in which the point that the camera looks at can move.</summary>
    public Box3 mapBoundingBox = Box3.FromCentre(Vector3.Zero, new(200));

    /// <summary>How far a finger must move before it pans the view, as a fraction of the screen.</summary>
    public float distanceToMove = 0.01f;

    /// <summary>How fast the view moves to its destination. Higher values are faster.</summary>
    public float moveLerpSpeed = 6;
    public bool canRotate = true;
    public float rotationSensibility = 60;

    /// <summary>How far both fingers must move in one frame before they turn the view, in units of the interface.</summary>
    public float rotationThreshold = 1.5f;

    /// <summary>If the distance between both fingers has changed by more than this fraction of the screen, they zoom and don't turn the view.</summary>
    public float rotationDiffThreshold = 0.12f;
    public float rotateLerpSpeed = 12;

    /// <summary>How much the zoom changes when two fingers spread across the whole screen.</summary>
    public float zoomSensibility = -150;

    /// <summary>How much the distance between two fingers must change before they zoom, as a fraction of the screen.</summary>
    public float zoomThreshold = 0.02f;

    readonly Listeners listeners = new();
    Vector3 moveDestination;
    Quaternion targetRotation = Quaternion.Identity;

    /// <summary>The smallest (X) and the largest (Y) angle in degrees by which the view can look down.</summary>
    Vector2 minMaxXRotation;

    /// <summary>The smallest (X) and the largest (Y) angle in degrees by which the view can turn to the side.</summary>
    Vector2 minMaxYRotation;

    /// <summary>Seconds since the camera last began to move to an object.</summary>
    float secondsSinceFocusStart;

    /// <summary>The speed at which the zoom returns to the player's own value. It grows from 0, so that the view doesn't jump back. Null at other times.</summary>
    float? returningZoomSpeed;

    /// <summary>The value of <see cref="IsDragging"/>.</summary>
    bool startMove;

    /// <summary>The positions of the finger and of the camera's target when the finger began to drag the view.</summary>
    Vector2 originalFingerPos;
    Vector3 originalCameraPos;

    /// <summary>The value of <see cref="HadTwoFingers"/>.</summary>
    bool wasDoingMultiTouch;

    /// <summary>The distance between two fingers now, and when their gesture began. A distance of 1 is the width or height of the screen.</summary>
    float currentDistance, originalTouchDistance;

    /// <summary>The position to which the camera can return after it has moved to an object.</summary>
    Vector3 oldFocusPosition;

    /// <summary>Called when the camera has arrived at the object to which a game event has sent it.</summary>
    Action? focusCallback;

    /// <summary>The zoom that the player had chosen before a game event changed it. Null while no event has changed it.</summary>
    float? zoomBeforeFocus;

    /// <summary>The zoom when the last gesture with two fingers began. When this component is enabled, the camera moves to this zoom.</summary>
    protected float originalZoomDistance;

    /// <summary>The smallest (X) and the largest (Y) zoom.</summary>
    protected Vector2 minMaxZoom { get; private set; }

    protected RuntimeCityCameraData runtimeCityCameraData => runtimeCameraState.Value.Data;

    InputStateData inputStateData => runtimeInputStateScriptable.Value.Data;

    CameraState State
    {
        get => runtimeCityCameraData.GetCameraState();
        set => runtimeCityCameraData.SetCameraState(value);
    }

    /// <summary>Whether one finger drags the view now.</summary>
    bool IsDragging
    {
        get => startMove;
        set => startMove = value;
    }

    /// <summary>Whether the last gesture used two fingers. Becomes false when one finger begins a drag.</summary>
    bool HadTwoFingers
    {
        get => wasDoingMultiTouch;
        set => wasDoingMultiTouch = value;
    }

    /// <summary>How much the distance between two fingers has changed since their gesture began, as a fraction of the screen.</summary>
    float FingerDistanceChange => currentDistance - originalTouchDistance;

    float CurrentZoom => -cameraZoomControl.ViewShift.Z;

    /// <summary>Whether the player sees the view of this camera. Another one can replace it, such as that of a building.</summary>
    bool IsShown => World.Cameras.ActiveCamera == cameraZoomControl;

    /// <summary>
    /// The distance that the camera should have from the point that it looks at. It is read in each frame. It equals the zoom, unless an override increases it
    /// to avoid an obstacle.
    /// </summary>
    protected virtual float TargetZoom => runtimeCityCameraData.GetCurrentZoom();

    /// <summary>Whether the camera has reached the position to which it moves.</summary>
    public bool CheckIsTargetPosition =>
        Vector3.DistanceSquared(cameraTarget.Position, moveDestination) < MIN_CALLBACK_DISTANCE * MIN_CALLBACK_DISTANCE;

    /// <summary>Whether the camera has reached the zoom to which it moves.</summary>
    public bool CheckIsTargetZoom => MathF.Abs(CurrentZoom - TargetZoom) < MIN_CALLBACK_ZOOM;

    /// <summary>Ignores taps on the 3D world until the player lifts the finger.</summary>
    public void SetLockInputs() => inputStateData.moveCameraLockInputs = true;

    void IgnoreTapsUntilFingerIsLifted() => SetLockInputs();

    /// <summary>Sets the initial view and its limits. Null keeps the current value.</summary>
    /// <param name="defaultRotation">How far the view looks down (X) and to the side (Y), in degrees.</param>
    /// <param name="minMaxXRotation">The smallest and the largest angle for looking down.</param>
    /// <param name="minMaxYRotation">The smallest and the largest angle for turning to the side.</param>
    public void SetBaseCameraConfig(float defaultZoom, Vector2 minMaxZoom,
        Vector2? defaultRotation = null, Vector2? minMaxXRotation = null, Vector2? minMaxYRotation = null)
    {
        if (canRotate && defaultRotation is { } rotation)
            cameraTarget.LocalRotation = Maths.AnglesToRotation(new(rotation.X, rotation.Y, 0));
        this.minMaxXRotation = minMaxXRotation ?? this.minMaxXRotation;
        this.minMaxYRotation = minMaxYRotation ?? this.minMaxYRotation;

        this.minMaxZoom = minMaxZoom;
        cameraZoomControl.ViewShift = new(0, 0, -defaultZoom);
        originalZoomDistance = defaultZoom;
        runtimeCityCameraData.SetCurrentZoom(defaultZoom);
    }

    /// <summary>Returns the initial zoom for a player of this level.</summary>
    protected static float GetDefaultZoom(CityBaseCameraConfig config, int level)
    {
        // X is a level, and Y the zoom for this level
        var progress = Maths.InverseLerp(config.defaultZoomLevelMin.X, config.defaultZoomLevelMax.X, level);
        return Maths.Lerp(config.defaultZoomLevelMin.Y, config.defaultZoomLevelMax.Y, progress);
    }

    public void SetBoundBox(Vector3 center, Vector3 size) => mapBoundingBox = Box3.FromCentre(center, size);

    protected override void OnEnabled()
    {
        targetRotation = cameraTarget.LocalRotation;
        moveDestination = cameraTarget.Position;
        runtimeCityCameraData.SetCurrentZoom(originalZoomDistance);
        listeners.Add<TriggerCameraFocusPosition>(OnTriggerCameraFocusPosition).Add<TriggerCameraFocusZoom>(OnTriggerCameraFocusZoom);
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        zoomBeforeFocus = null;
        EndFocus();

        // a disabled component doesn't notice when the player lifts the finger
        EndDrag();
    }

    protected override void OnStep()
    {
        MoveSmoothly();
        var isMovingToObject = State == CameraState.TARGET;
        var hasArrived = isMovingToObject && CheckIsTargetPosition;
        if (hasArrived)
            EndFocus();
        else if (!isMovingToObject)
        {
            HandleTouches();
            HandleMouseWheel();
        }
    }

    /// <summary>Moves, zooms and turns the view a little nearer to where it should be. Called in each frame.</summary>
    void MoveSmoothly()
    {
        secondsSinceFocusStart += World.Time.DeltaSeconds;
        var speedFraction = GetSpeedFraction();
        var moveProgress = Math.Clamp(World.Time.DeltaSeconds * moveLerpSpeed * speedFraction, 0, 1);
        cameraTarget.Position = Vector3.Lerp(cameraTarget.Position, moveDestination, moveProgress);

        // after a close-up, the zoom returns slowly to the player's own value at first, and then faster and faster
        AccelerateReturningZoom();
        var zoomSpeed = returningZoomSpeed ?? moveLerpSpeed;

        // the zoom is the distance between the camera and the point that it looks at
        var targetShift = new Vector3(0, 0, -TargetZoom);
        var zoomProgress = Math.Clamp(World.Time.DeltaSeconds * zoomSpeed * speedFraction, 0, 1);
        cameraZoomControl.ViewShift = Vector3.Lerp(cameraZoomControl.ViewShift, targetShift, zoomProgress);

        if (canRotate)
        {
            var turnProgress = Math.Clamp(World.Time.DeltaSeconds * rotateLerpSpeed, 0, 1);
            cameraTarget.LocalRotation = Quaternion.Slerp(cameraTarget.LocalRotation, targetRotation, turnProgress);
        }
    }

    /// <summary>Returns the fraction of its full speed that the camera has now. On its way to an object, it starts slowly and stays slower than under a finger,
    /// so that the player can follow the view.</summary>
    float GetSpeedFraction()
    {
        const float secondsUntilHighestSpeed = 0.4f, highestSpeedFraction = 0.75f;
        var isMovingToObject = State == CameraState.TARGET;
        return isMovingToObject ? highestSpeedFraction * MathF.Min(1, secondsSinceFocusStart / secondsUntilHighestSpeed) : 1;
    }

    /// <summary>Lets the player's own zoom return faster in each frame, until the zoom has its usual speed again.</summary>
    void AccelerateReturningZoom()
    {
        const float speedGrowthPerSecond = 4;
        returningZoomSpeed += World.Time.DeltaSeconds * speedGrowthPerSecond;
        if (returningZoomSpeed >= moveLerpSpeed)
            returningZoomSpeed = null;
    }

    void HandleTouches()
    {
        var fingerCount = World.Input.Touches.Count;
        switch (fingerCount)
        {
            case 0:
                EndDrag();
                State = CameraState.NONE;
                break;
            case 1:
                DragWithOneFinger(InputManager.Instance.GetCustomTouch(0));
                break;
            case 2:
                ZoomOrTurnWithTwoFingers(InputManager.Instance.GetCustomTouch(0), InputManager.Instance.GetCustomTouch(1));
                break;
        }
    }

    /// <summary>Ends the drag with one finger. The player can then tap the 3D world again.</summary>
    void EndDrag()
    {
        IsDragging = false;
        inputStateData.moveCameraLockInputs = false;
    }

    void HandleMouseWheel()
    {
        var notches = World.Input.WheelNotches;
        if (notches == 0)
            return;

        var canZoom = IsShown && !inputStateData.lockCameraInputs && !IsPointerOverPage(World.Input.PointerPosition);
        if (canZoom)
            SetZoom(runtimeCityCameraData.GetCurrentZoom() + notches * WheelSpread * zoomSensibility);
    }

    /// <summary>
    /// Returns whether an element of the interface at this pixel uses the mouse wheel, so that the camera doesn't zoom. Called when the player turns the wheel.
    /// An override can exclude elements over which the wheel must still zoom.
    /// </summary>
    protected virtual bool IsPointerOverPage(Vector2 pixel) => World.Ui.Input.IsOverInterface(pixel);

    // --- one finger

    /// <summary>
    /// Returns whether the player can pan the view now. Called in each frame in which one finger touches the screen. An override can add further conditions.
    /// </summary>
    protected virtual bool CheckStatusCanMoveCamera() => State != CameraState.TARGET;

    /// <summary>Pans the view, so that the land follows the finger.</summary>
    void DragWithOneFinger(in CustomTouch finger)
    {
        if (finger.phase is TouchPhase.Ended or TouchPhase.Canceled)
            return;

        if (!CanDrag(finger))
        {
            IsDragging = false;
            return;
        }

        // when one of two fingers is lifted, the other one begins a new drag
        var isNewDrag = !IsDragging || HadTwoFingers;
        if (isNewDrag)
        {
            BeginDrag(finger.position);
            return;
        }

        var draggedScreenFraction = (finger.position - originalFingerPos) / World.Ui.ScreenSizeInPixels;
        var canBeTap = draggedScreenFraction.Length() <= distanceToMove;
        if (canBeTap)
            return;

        IgnoreTapsUntilFingerIsLifted();
        if (!IsShown)
        {
            // if this view returns before the finger is lifted, a new drag begins
            IsDragging = false;
            return;
        }

        State = CameraState.MOVE;
        MoveCamera(GetCameraOffset(draggedScreenFraction), updateOriginalPosition: false);
    }

    /// <summary>Stores where the drag begins. The view moves in the following frames.</summary>
    void BeginDrag(Vector2 fingerPosition)
    {
        originalFingerPos = fingerPosition;
        originalCameraPos = cameraTarget.Position;
        IsDragging = true;
        HadTwoFingers = false;
    }

    bool CanDrag(in CustomTouch finger)
    {
        var isOnInterface = World.Ui.Input.IsInterfacePressed || World.Ui.Input.IsOverInterface(finger.position);
        return !isOnInterface && !inputStateData.lockCameraInputs && CheckStatusCanMoveCamera();
    }

    /// <summary>Returns how far the camera must move over the ground, so that the land follows a finger that is dragged over the screen.</summary>
    Vector3 GetCameraOffset(Vector2 draggedScreenFraction)
    {
        // two directions on the ground, as seen by the camera
        var (_, yaw) = GetAngles(cameraTarget.LocalRotation);
        var (sin, cos) = MathF.SinCos(yaw * MathF.PI / 180);
        var left = new Vector2(cos, -sin);
        var backwards = new Vector2(-sin, -cos);

        // the camera moves to the left if the finger moves to the right, and backwards if the finger moves up
        var movement = left * draggedScreenFraction.X + backwards * draggedScreenFraction.Y;
        return new Vector3(movement.X, 0, movement.Y) * moveSensibility;
    }

    /// <summary>Moves the view by this offset, but not out of the allowed area.</summary>
    /// <param name="updateOriginalPosition">True to move from the current position, false to move from the position at which the drag began.</param>
    public void MoveCamera(Vector3 offset, bool updateOriginalPosition)
    {
        if (inputStateData.lockCameraInputs)
            return;

        if (updateOriginalPosition)
            originalCameraPos = cameraTarget.Position;
        moveDestination = ClampToBounds(originalCameraPos + offset);
    }

    Vector3 ClampToBounds(Vector3 position) => mapBoundingBox.GetClosestPoint(position) with { Y = position.Y };

    /// <summary>Returns whether a move by this offset would leave the allowed area.</summary>
    public bool IsAtBound(Vector3 direction) => !CanBecomeVisibleToCamera(cameraTarget.Position + direction);

    /// <summary>Returns whether the camera can move to this position.</summary>
    public bool CanBecomeVisibleToCamera(Vector3 position) => mapBoundingBox.GetClosestPoint(position) == position;

    // --- two fingers: a gesture either zooms or turns, until all fingers are lifted

    /// <summary>Zooms if the fingers move apart or together, and turns the view if both move in the same direction.</summary>
    void ZoomOrTurnWithTwoFingers(in CustomTouch firstFinger, in CustomTouch secondFinger)
    {
        if (firstFinger.phase == TouchPhase.Canceled || secondFinger.phase == TouchPhase.Canceled)
            return;

        var canMoveCamera = IsShown && !inputStateData.lockCameraInputs && !World.Ui.Input.IsOverInterface(firstFinger.position);
        if (!canMoveCamera)
        {
            HadTwoFingers = false;
            return;
        }

        UpdateFingerDistance(firstFinger, secondFinger);

        // the state is NONE until the fingers have moved far enough
        if (State is CameraState.NONE or CameraState.ZOOM)
            ZoomByFingerDistance();
        if (State is CameraState.NONE or CameraState.ROTATE)
            Turn(firstFinger.deltaPosition / World.Ui.PixelsPerUnit, secondFinger.deltaPosition / World.Ui.PixelsPerUnit);
    }

    void UpdateFingerDistance(in CustomTouch firstFinger, in CustomTouch secondFinger)
    {
        var isNewGesture = !HadTwoFingers || firstFinger.phase == TouchPhase.Began || secondFinger.phase == TouchPhase.Began;
        HadTwoFingers = true;
        currentDistance = ((firstFinger.position - secondFinger.position) / World.Ui.ScreenSizeInPixels).Length();
        if (isNewGesture)
        {
            originalTouchDistance = currentDistance;
            originalZoomDistance = CurrentZoom;
        }
    }

    /// <summary>Zooms by how much the distance between the fingers has changed. Small changes don't begin a zoom.</summary>
    void ZoomByFingerDistance()
    {
        if (State == CameraState.NONE && MathF.Abs(FingerDistanceChange) < zoomThreshold)
            return;

        State = CameraState.ZOOM;
        SetZoom(originalZoomDistance + FingerDistanceChange * zoomSensibility);
    }

    void SetZoom(float zoom)
    {
        returningZoomSpeed = null;
        runtimeCityCameraData.SetCurrentZoom(Maths.Clamp(zoom, minMaxZoom.X, minMaxZoom.Y));
    }

    /// <summary>Turns the view in the direction in which both fingers have moved in this frame.</summary>
    void Turn(Vector2 firstMovement, Vector2 secondMovement)
    {
        // fingers that move in opposite directions are about to zoom
        if (State == CameraState.NONE && Vector2.Dot(firstMovement, secondMovement) < 0)
            return;

        var (currentPitch, currentYaw) = GetAngles(cameraTarget.LocalRotation);
        var (targetPitch, targetYaw) = GetAngles(targetRotation);

        // fingers that move up or down change how far the camera looks down
        var newPitch = CalculateRotation(firstMovement.Y, secondMovement.Y, currentPitch);
        if (newPitch is not null)
        {
            State = CameraState.ROTATE;
            targetPitch = Maths.Clamp(newPitch.Value, minMaxXRotation.X, minMaxXRotation.Y);
        }

        // fingers that move sideways turn the camera to the side
        var newYaw = CalculateRotation(firstMovement.X, secondMovement.X, currentYaw);
        if (newYaw is not null)
        {
            State = CameraState.ROTATE;
            targetYaw = Maths.Clamp(newYaw.Value, minMaxYRotation.X, minMaxYRotation.Y);
        }

        targetRotation = Maths.AnglesToRotation(new(targetPitch, targetYaw, 0));
    }

    /// <summary>Returns the view's new angle around one axis, in degrees. Returns null if the fingers don't turn the view around this axis.</summary>
    /// <param name="firstMovement">How far the first finger has moved across this axis in this frame.</param>
    float? CalculateRotation(float firstMovement, float secondMovement, float currentAngle)
    {
        // the finger that moves less decides how far the view turns
        var smallerMovement = MathF.Abs(secondMovement) < MathF.Abs(firstMovement) ? secondMovement : firstMovement;
        var isTurning = State == CameraState.ROTATE;
        if (!isTurning && !CanBeginTurn(smallerMovement))
            return null;

        // one unit of movement asks for a turn by one degree
        var wantedTurn = WrapDegrees(smallerMovement);

        // the view follows the fingers smoothly, so each frame adds only a part of this turn
        var shareOfThisFrame = Math.Clamp(World.Time.DeltaSeconds * rotationSensibility, 0, 1);
        return WrapDegrees(currentAngle + wantedTurn * shareOfThisFrame);
    }

    /// <summary>Returns whether the fingers have moved far enough to turn the view, and don't zoom instead.</summary>
    bool CanBeginTurn(float fingerMovement)
    {
        var areFingersResting = MathF.Abs(fingerMovement) < rotationThreshold;
        var areFingersZooming = MathF.Abs(FingerDistanceChange) > rotationDiffThreshold;
        return !areFingersResting && !areFingersZooming;
    }

    /// <summary>Returns the same angle as a value from -180 to 180 degrees.</summary>
    static float WrapDegrees(float degrees) => Maths.GetSignedDegreesBetween(0, degrees);

    /// <summary>Returns how far a view with this rotation looks down (pitch) and to the side (yaw), in degrees.</summary>
    static (float Pitch, float Yaw) GetAngles(Quaternion rotation)
    {
        var direction = Vector3.Transform(Vector3.UnitZ, rotation);
        var pitch = MathF.Asin(Math.Clamp(-direction.Y, -1, 1)) * 180 / MathF.PI;
        var yaw = MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
        return (pitch, yaw);
    }

    // --- commands

    /// <summary>Moves the camera to the requested object. If the request has no object, the camera returns to where it was before the last request.</summary>
    public void OnTriggerCameraFocusPosition(TriggerCameraFocusPosition request)
    {
        if (request.focusPosition is { } focusedObject)
        {
            // the next request without an object returns to this position
            oldFocusPosition = cameraTarget.Position;
            moveDestination = ClampToBounds(GetFocusDestination(focusedObject, request.offsetPosition));
        }
        else
            moveDestination = ClampToBounds(oldFocusPosition);

        if (request.imediate)
            cameraTarget.Position = moveDestination;
        StartFocus(request.callback);
    }

    /// <summary>Lets the camera move to its destination. The callback is called when it arrives, or when another movement interrupts this one.</summary>
    void StartFocus(Action? callback)
    {
        var interruptedCallback = State == CameraState.TARGET ? focusCallback : null;
        focusCallback = callback;
        State = CameraState.TARGET;
        secondsSinceFocusStart = 0;

        // fingers that still touch the screen begin a new gesture when the camera has arrived
        IsDragging = false;
        HadTwoFingers = false;

        // this comes last, because the callback may start another movement
        interruptedCallback?.Invoke();
    }

    /// <summary>Returns the point on the ground that the camera must look at: the object itself or, with an offset, a point beside it.</summary>
    Vector3 GetFocusDestination(SceneObject focusedObject, Vector2? offset)
    {
        var currentPosition = cameraTarget.Position;
        var objectPosition = focusedObject.Position with { Y = currentPosition.Y };

        // an object that is already in the middle of the view isn't moved aside
        var isInMiddle = Vector3.Distance(objectPosition, currentPosition) <= MinFocusDistance;
        if (offset is null || isInMiddle)
            return objectPosition;

        return objectPosition + new Vector3(offset.Value.X, 0, offset.Value.Y);
    }

    /// <summary>Ends the camera's movement to an object, and calls the callback of this movement.</summary>
    void EndFocus()
    {
        if (State != CameraState.TARGET)
            return;

        State = CameraState.NONE;
        var callback = focusCallback;
        focusCallback = null;
        callback?.Invoke();
    }

    /// <summary>Sets the requested zoom, or returns to the zoom that the player had chosen before the first request.</summary>
    public void OnTriggerCameraFocusZoom(TriggerCameraFocusZoom request)
    {
        if (!request.returnOriginalZoom)
        {
            zoomBeforeFocus ??= runtimeCityCameraData.GetCurrentZoom();
            runtimeCityCameraData.SetCurrentZoom(request.zoomIn);
            returningZoomSpeed = null;
        }
        else if (zoomBeforeFocus is { } playersZoom)
        {
            runtimeCityCameraData.SetCurrentZoom(playersZoom);
            zoomBeforeFocus = null;
            returningZoomSpeed = 0;
        }
    }
}
