namespace Vantor;

/// <summary>
/// Moves the camera over the land by touch: one finger pans, two fingers zoom and turn. The camera looks at a point on the ground and moves smoothly to each
/// new position.
/// </summary>
public class BaseCameraController : Component
{
    const float MIN_CALLBACK_DISTANCE = 1;
    const float MIN_CALLBACK_ZOOM = 0.05f;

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
    Vector3 moveDestination, originalCameraPos, oldFocusPosition;
    Quaternion targetRotation = Quaternion.Identity;
    Vector2 minMaxXRotation, minMaxYRotation, originalFingerPos;
    float originalTouchDistance, currentDistance;
    bool wasDoingMultiTouch, startMove;
    Action? focusCallback;

    /// <summary>The zoom that the player had chosen before a game event changed it. Null while no event has changed it.</summary>
    float? zoomBeforeFocus;

    /// <summary>The zoom when the last gesture with two fingers began. When this component is enabled, the camera moves to this zoom.</summary>
    protected float originalZoomDistance;

    protected Vector2 minMaxZoom { get; private set; }

    protected RuntimeCityCameraData runtimeCityCameraData => runtimeCameraState.Value.Data;

    InputStateData inputStateData => runtimeInputStateScriptable.Value.Data;

    CameraState State
    {
        get => runtimeCityCameraData.GetCameraState();
        set => runtimeCityCameraData.SetCameraState(value);
    }

    float CurrentZoom => -cameraZoomControl.ViewShift.Z;

    /// <summary>
    /// The distance that the camera should have from the point that it looks at. It equals the zoom, unless a subclass increases it to avoid an obstacle.
    /// </summary>
    protected virtual float TargetZoom => runtimeCityCameraData.GetCurrentZoom();

    public bool CheckIsTargetPosition => Vector3.DistanceSquared(cameraTarget.Position, moveDestination) < MIN_CALLBACK_DISTANCE * MIN_CALLBACK_DISTANCE;

    public bool CheckIsTargetZoom => MathF.Abs(CurrentZoom - TargetZoom) < MIN_CALLBACK_ZOOM;

    public void SetLockInputs() => inputStateData.moveCameraLockInputs = true;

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
    protected static float GetDefaultZoom(CityBaseCameraConfig config, int level) => Maths.Lerp(config.defaultZoomLevelMin.Y, config.defaultZoomLevelMax.Y,
        Maths.InverseLerp(config.defaultZoomLevelMin.X, config.defaultZoomLevelMax.X, level));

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

        // releases the input lock here, because a disabled component doesn't notice when the player lifts the finger
        startMove = inputStateData.moveCameraLockInputs = false;
    }

    protected override void OnStep()
    {
        MoveSmoothly();
        if (State == CameraState.TARGET)
        {
            if (CheckIsTargetPosition)
                EndFocus();
            return;
        }

        var fingers = World.Input.Touches.Count;
        if (fingers == 2)
            DoTwoFingers(InputManager.Instance.GetCustomTouch(0), InputManager.Instance.GetCustomTouch(1));
        else if (fingers == 1)
            DoDrag(InputManager.Instance.GetCustomTouch(0));
        else if (fingers == 0)
        {
            startMove = inputStateData.moveCameraLockInputs = false;
            State = CameraState.NONE;
        }

        if (World.Input.WheelNotches != 0 && !inputStateData.lockCameraInputs && !IsPointerOverPage(World.Input.PointerPosition))
            SetZoom(runtimeCityCameraData.GetCurrentZoom() + World.Input.WheelNotches * WheelSpread * zoomSensibility);
    }

    /// <summary>Returns whether the mouse wheel belongs to an element of the interface at this pixel, so that it doesn't zoom.</summary>
    protected virtual bool IsPointerOverPage(Vector2 pixel) => World.Ui.Input.IsOverInterface(pixel);

    void MoveSmoothly()
    {
        var progress = Math.Clamp(World.Time.DeltaSeconds * moveLerpSpeed, 0, 1);
        cameraTarget.Position = Vector3.Lerp(cameraTarget.Position, moveDestination, progress);
        cameraZoomControl.ViewShift = Vector3.Lerp(cameraZoomControl.ViewShift, new(0, 0, -TargetZoom), progress);
        if (canRotate)
            cameraTarget.LocalRotation = Quaternion.Slerp(cameraTarget.LocalRotation, targetRotation,
                Math.Clamp(World.Time.DeltaSeconds * rotateLerpSpeed, 0, 1));
    }

    // --- one finger

    protected virtual bool CheckStatusCanMoveCamera() => State != CameraState.TARGET;

    void DoDrag(in CustomTouch finger)
    {
        if (finger.phase is TouchPhase.Ended or TouchPhase.Canceled)
            return;

        var elements = World.Ui.Input;
        if (elements.IsInterfacePressed || elements.IsOverInterface(finger.position)
            || inputStateData.lockCameraInputs || !CheckStatusCanMoveCamera())
        {
            startMove = false;
            return;
        }

        if (!startMove || wasDoingMultiTouch)
        {
            originalFingerPos = finger.position;
            originalCameraPos = cameraTarget.Position;
            startMove = true;
            wasDoingMultiTouch = false;
            return;
        }

        var dragged = (finger.position - originalFingerPos) / World.Ui.ScreenSizeInPixels;
        if (dragged.Length() <= distanceToMove)
            return;

        SetLockInputs();
        State = CameraState.MOVE;
        var (_, yaw) = GetAngles();
        var (sin, cos) = MathF.SinCos(yaw * MathF.PI / 180);

        // the land follows the finger, so the camera moves in the opposite direction
        MoveCamera(new Vector3(dragged.X * cos - dragged.Y * sin, 0, -dragged.X * sin - dragged.Y * cos) * moveSensibility, false);
    }

    /// <param name="updateOriginalPosition">True moves from the camera's current position. False moves from where the drag began.</param>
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

    public bool CanBecomeVisibleToCamera(Vector3 position) => mapBoundingBox.GetClosestPoint(position) == position;

    // --- two fingers: a gesture either zooms or turns, until all fingers are lifted

    void DoTwoFingers(in CustomTouch firstFinger, in CustomTouch secondFinger)
    {
        if (firstFinger.phase == TouchPhase.Canceled || secondFinger.phase == TouchPhase.Canceled)
            return;

        var isNew = !wasDoingMultiTouch || firstFinger.phase == TouchPhase.Began || secondFinger.phase == TouchPhase.Began;
        wasDoingMultiTouch = !inputStateData.lockCameraInputs && !World.Ui.Input.IsOverInterface(firstFinger.position);
        if (!wasDoingMultiTouch)
            return;

        currentDistance = ((firstFinger.position - secondFinger.position) / World.Ui.ScreenSizeInPixels).Length();
        if (isNew)
        {
            originalTouchDistance = currentDistance;
            originalZoomDistance = CurrentZoom;
        }

        if (State is CameraState.NONE or CameraState.ZOOM)
            DoZoom();
        if (State is CameraState.NONE or CameraState.ROTATE)
            DoRotation(firstFinger.deltaPosition / World.Ui.PixelsPerUnit, secondFinger.deltaPosition / World.Ui.PixelsPerUnit);
    }

    void DoZoom()
    {
        var change = currentDistance - originalTouchDistance;
        if (State == CameraState.NONE && MathF.Abs(change) < zoomThreshold)
            return;

        State = CameraState.ZOOM;
        SetZoom(originalZoomDistance + change * zoomSensibility);
    }

    void SetZoom(float zoom) => runtimeCityCameraData.SetCurrentZoom(Maths.Clamp(zoom, minMaxZoom.X, minMaxZoom.Y));

    void DoRotation(Vector2 first, Vector2 second)
    {
        // fingers that move in opposite directions are about to zoom
        if (State == CameraState.NONE && Vector2.Dot(first, second) < 0)
            return;

        var (pitch, yaw) = GetAngles();
        var (wantedPitch, wantedYaw) = GetAngles(Vector3.Transform(Vector3.UnitZ, targetRotation));
        if (CalculateRotation(first.Y, second.Y, pitch) is { } newPitch)
            (State, wantedPitch) = (CameraState.ROTATE, Maths.Clamp(newPitch, minMaxXRotation.X, minMaxXRotation.Y));
        if (CalculateRotation(first.X, second.X, yaw) is { } newYaw)
            (State, wantedYaw) = (CameraState.ROTATE, Maths.Clamp(newYaw, minMaxYRotation.X, minMaxYRotation.Y));
        targetRotation = Maths.AnglesToRotation(new(wantedPitch, wantedYaw, 0));
    }

    /// <summary>Returns the view's new angle around one axis. Returns null if the fingers rest, or if they zoom instead of turning the view.</summary>
    float? CalculateRotation(float deltaOne, float deltaTwo, float angle)
    {
        var smaller = MathF.Abs(deltaTwo) < MathF.Abs(deltaOne) ? deltaTwo : deltaOne;
        if (State == CameraState.NONE && (MathF.Abs(smaller) < rotationThreshold || MathF.Abs(currentDistance - originalTouchDistance) > rotationDiffThreshold))
            return null;

        return Maths.GetSignedDegreesBetween(0,
            angle + Maths.GetSignedDegreesBetween(0, smaller) * Math.Clamp(World.Time.DeltaSeconds * rotationSensibility, 0, 1));
    }

    (float Pitch, float Yaw) GetAngles() => GetAngles(Vector3.Transform(Vector3.UnitZ, cameraTarget.LocalRotation));

    static (float Pitch, float Yaw) GetAngles(Vector3 direction) =>
        (MathF.Asin(Math.Clamp(-direction.Y, -1, 1)) * 180 / MathF.PI, MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI);

    // --- commands

    public void OnTriggerCameraFocusPosition(TriggerCameraFocusPosition e)
    {
        var interruptedCallback = State == CameraState.TARGET ? focusCallback : null;
        var position = cameraTarget.Position;
        var destination = oldFocusPosition;
        if (e.focusPosition is { } focus)
        {
            oldFocusPosition = position;
            destination = focus.Position with { Y = position.Y };
            if (e.offsetPosition is { } offset && Vector3.Distance(destination, position) > 1e-5f)
                destination += new Vector3(offset.X, 0, offset.Y);
        }

        moveDestination = ClampToBounds(destination);
        focusCallback = e.callback;
        State = CameraState.TARGET;
        if (e.imediate)
            cameraTarget.Position = moveDestination;

        // the callback of the interrupted movement is called last, because it may start another movement
        interruptedCallback?.Invoke();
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

    public void OnTriggerCameraFocusZoom(TriggerCameraFocusZoom e)
    {
        if (e.returnOriginalZoom)
        {
            // if no zoom is stored, the current zoom stays
            runtimeCityCameraData.SetCurrentZoom(zoomBeforeFocus ?? runtimeCityCameraData.GetCurrentZoom());
            zoomBeforeFocus = null;
            return;
        }

        zoomBeforeFocus ??= runtimeCityCameraData.GetCurrentZoom();
        runtimeCityCameraData.SetCurrentZoom(e.zoomIn);
    }
}
