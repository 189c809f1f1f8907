namespace Vantor;

/// <summary>
/// Lets the player look around a storage unit: one finger turns the view around a point, two fingers or the wheel zoom, and a tap selects an item.
/// </summary>
public class AuctionInspectCameraController : Component
{
    // one notch of the mouse wheel zooms as much as two fingers that move apart by this fraction of the screen
    const float WheelZoomFraction = 0.07f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> inputScriptable = new();

    /// <summary>The point around which the camera turns. It has the same parent as the camera.</summary>
    public SceneObject cameraFocalPoint = null!;

    /// <summary>The scene object that holds the camera.</summary>
    public SceneObject cameraOrigin = null!;

    /// <summary>The limits for turning to both sides, in degrees from the camera's first position.</summary>
    public float minHorizontalAngle = -30, maxHorizontalAngle = 30;

    /// <summary>The limits of the camera's angle above the floor, in degrees.</summary>
    public float minVerticalAngle = 8, maxVerticalAngle = 52;

    /// <summary>How far a drag across the whole screen would move the camera, in metres, if the camera moved straight instead of around a point.</summary>
    public float moveSensibility = 7;

    /// <summary>How far a finger must move until the touch counts as a drag, as a fraction of the screen.</summary>
    public float moveThreshold = 0.012f;

    public float minZoomDistance = 2.1f, maxZoomDistance = 2.6f;

    /// <summary>The largest height of the camera, in metres. It is just below the ceiling and the top of the door's opening.</summary>
    public float ceilingHeight = 2.9f;
    public float zoomSensibility = 6;

    readonly Listeners listeners = new();
    readonly OnCameraMove movedCameraEvent = new();
    List<string> onlyClickItemsConfigId = [];
    Vector2 originalFingerPosition;
    Vector3 originalCameraOriginPosition;
    float horizontalAngle, verticalAngle, zoomDistance, initialHorizontalAngle, initialVerticalAngle, initialZoomDistance;
    float originalZoomDistance, originalTouchDistance;
    Tween? returnToFirstView;

    /// <summary>How far below the focal point the camera looks, in metres for each metre between the camera and this point.</summary>
    float lookDownSlope;
    bool movedCamera, zooming, dragging, beganOnInterface;

    /// <summary>The camera's position when the current drag began.</summary>
    Vector3 CameraPositionBeforeDrag { get => originalCameraOriginPosition; set => originalCameraOriginPosition = value; }

    InputStateData Input => inputScriptable.Value.Data;

    protected override void OnStarted() => StartFromCurrentPosition();

    /// <summary>Starts to control the camera from its current position, so that the first touch doesn't make it jump.</summary>
    public void StartFromCurrentPosition()
    {
        (horizontalAngle, verticalAngle) = GetAngles(cameraOrigin.LocalPosition);
        (initialHorizontalAngle, initialVerticalAngle) = (horizontalAngle, verticalAngle);

        var wayToFocalPoint = cameraFocalPoint.LocalPosition - cameraOrigin.LocalPosition;
        zoomDistance = initialZoomDistance = wayToFocalPoint.Length();
        AllowCurrentZoomDistance();

        // the camera keeps this slope when it turns around the focal point
        lookDownSlope = GetMetresBelowFocalPoint(wayToFocalPoint) / zoomDistance;
    }

    /// <summary>Extends the range of allowed distances if the current one is outside.</summary>
    void AllowCurrentZoomDistance()
    {
        minZoomDistance = MathF.Min(minZoomDistance, zoomDistance);
        maxZoomDistance = MathF.Max(maxZoomDistance, zoomDistance);
    }

    /// <summary>Returns how far below the focal point the camera looks. This is negative if it looks above this point.</summary>
    float GetMetresBelowFocalPoint(Vector3 wayToFocalPoint)
    {
        // follows the middle of the view as far as the focal point is away. Heights are measured from the camera
        var viewDirection = Vector3.Transform(Vector3.UnitZ, cameraOrigin.LocalRotation);
        var viewedHeight = viewDirection.Y * GetHorizontalLength(wayToFocalPoint) / GetHorizontalLength(viewDirection);
        return wayToFocalPoint.Y - viewedHeight;
    }

    static float GetHorizontalLength(Vector3 way) => new Vector2(way.X, way.Z).Length();

    protected override void OnEnabled() => listeners
        .Add<TriggerOnlyAuctionItemClick>(e => onlyClickItemsConfigId = e.onlyClickItemsConfigId)
        .Add<OnAuctionInspectFinished>(_ => ReturnToFirstView());

    /// <summary>Moves the camera back to where it was before the player turned the view. Another drag or zoom ends this movement.</summary>
    void ReturnToFirstView()
    {
        const float seconds = 0.6f;
        var (startHorizontal, startVertical, startZoom) = (horizontalAngle, verticalAngle, zoomDistance);
        var isInFirstView = (startHorizontal, startVertical, startZoom) == (initialHorizontalAngle, initialVerticalAngle, initialZoomDistance);
        if (isInFirstView)
            return;

        returnToFirstView?.Kill();
        returnToFirstView = this.TweenValue(static () => 0f, 1, ShowReturn, seconds, Ease.QuadInOut);

        void ShowReturn(float progress)
        {
            horizontalAngle = float.Lerp(startHorizontal, initialHorizontalAngle, progress);
            verticalAngle = float.Lerp(startVertical, initialVerticalAngle, progress);
            zoomDistance = float.Lerp(startZoom, initialZoomDistance, progress);
            RecalculateCameraPosition();
        }
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        zooming = dragging = false;
    }

    protected override void OnStep()
    {
        // touches don't turn this camera while the door's camera is active, because the door's camera is attached to it
        if (Input.lockCameraInputs || World.Cameras.ActiveCamera?.Object != cameraOrigin)
            return;

        var touchCount = World.Input.Touches.Count;
        var firstTouch = touchCount > 0 ? InputManager.Instance.GetCustomTouch(0) : default;
        if (touchCount > 0 && firstTouch.phase == TouchPhase.Began)
            beganOnInterface = World.Ui.Input.IsOverInterface(firstTouch.position);

        ZoomByWheel();
        HandleTouches(touchCount, firstTouch);
    }

    /// <summary>Uses one finger to turn the view or to select an item, and two fingers to zoom.</summary>
    void HandleTouches(int touchCount, in CustomTouch firstTouch)
    {
        if (touchCount is 0 or > 2)
        {
            zooming = dragging = false;
            return;
        }

        // a touch that began on the interface neither turns the view nor selects an item behind it
        if (beganOnInterface)
            return;

        if (touchCount == 2)
        {
            ZoomByPinching(firstTouch, InputManager.Instance.GetCustomTouch(1));
            return;
        }

        // the finger that is left after two fingers have zoomed does nothing
        if (!zooming)
        {
            TurnByDragging(firstTouch);
            SelectItemByTap(firstTouch);
        }
    }

    void ZoomByWheel()
    {
        var wheelNotches = World.Input.WheelNotches;
        if (wheelNotches != 0 && !World.Ui.Input.IsOverInterface(World.Input.PointerPosition))
            SetZoom(zoomDistance - wheelNotches * WheelZoomFraction * zoomSensibility);
    }

    /// <summary>Turns the view around the focal point while one finger moves over the screen.</summary>
    void TurnByDragging(in CustomTouch touch)
    {
        if (touch.phase == TouchPhase.Began)
            StartDragging(touch.position);
        if (touch.phase != TouchPhase.Moved || !dragging)
            return;

        var movedScreenFraction = (touch.position - originalFingerPosition) / World.Ui.ScreenSizeInPixels;
        if (movedScreenFraction.Length() <= moveThreshold)
            return;

        // the view follows the finger, so the camera moves in the opposite direction
        movedCamera = true;
        var dragInMetres = new Vector3(movedScreenFraction, 0) * moveSensibility;
        TurnTowards(CameraPositionBeforeDrag - dragInMetres);
        Send(movedCameraEvent);
    }

    /// <summary>Moves the camera around the focal point, without changing their distance, until it is in the direction of a position. Stops at the limits.
    /// </summary>
    void TurnTowards(Vector3 position)
    {
        returnToFirstView?.Kill();
        var (horizontal, vertical) = GetAngles(position);
        horizontalAngle = Maths.Clamp(horizontal, initialHorizontalAngle + minHorizontalAngle, initialHorizontalAngle + maxHorizontalAngle);
        verticalAngle = Maths.Clamp(vertical, minVerticalAngle, maxVerticalAngle);
        RecalculateCameraPosition();
    }

    void StartDragging(Vector2 fingerPosition)
    {
        movedCamera = false;
        dragging = true;
        originalFingerPosition = fingerPosition;
        CameraPositionBeforeDrag = GetPositionWithCurrentAngles();
    }

    /// <summary>
    /// Returns the position for which <see cref="GetAngles"/> returns the camera's current angles. If the camera is to the side of the focal point, this
    /// position is lower than the camera.
    /// </summary>
    Vector3 GetPositionWithCurrentAngles()
    {
        // GetAngles compares the height with the Z distance, which is only a part of the distance along the floor. So the height is reduced to the same part
        var offset = cameraOrigin.LocalPosition - cameraFocalPoint.LocalPosition;
        var zPartOfDistance = offset.Z / GetHorizontalLength(offset);
        offset.Y *= zPartOfDistance;
        return cameraFocalPoint.LocalPosition + offset;
    }

    /// <summary>Moves the camera closer while two fingers move apart, and further away while they move together.</summary>
    void ZoomByPinching(in CustomTouch firstFinger, in CustomTouch secondFinger)
    {
        if (firstFinger.phase == TouchPhase.Canceled || secondFinger.phase == TouchPhase.Canceled)
            return;

        var fingerOffset = (secondFinger.position - firstFinger.position) / World.Ui.ScreenSizeInPixels;
        var fingerDistance = fingerOffset.Length();
        var isStart = !zooming || firstFinger.phase == TouchPhase.Began || secondFinger.phase == TouchPhase.Began;
        if (isStart)
        {
            originalZoomDistance = zoomDistance;
            originalTouchDistance = fingerDistance;
        }

        zooming = true;
        var distanceChange = fingerDistance - originalTouchDistance;
        SetZoom(originalZoomDistance - distanceChange * zoomSensibility);
    }

    /// <param name="newZoom">The distance between the camera and the focal point, in metres. It is limited to the allowed range.</param>
    public void SetZoom(float newZoom)
    {
        returnToFirstView?.Kill();
        zoomDistance = Maths.Clamp(newZoom, minZoomDistance, maxZoomDistance);
        RecalculateCameraPosition();
    }

    /// <summary>Selects the item under the finger when a tap ends. A touch that has moved the camera isn't a tap.</summary>
    void SelectItemByTap(in CustomTouch touch)
    {
        if (Input.lockInputs || World.Ui.Input.IsTapIgnored)
            return;

        var isTap = touch.phase == TouchPhase.Ended && dragging && !movedCamera;
        if (!isTap)
            return;

        var item = FindTappedItem(touch.position);
        if (item is null)
            return;

        var isAllowedByTutorial = TryUsePermission(item);
        if (isAllowedByTutorial)
            Send(new OnAuctionItemClicked(item));
    }

    /// <summary>Returns the item that the player sees at a point of the screen. If there is none, returns an item that the finger has just missed.</summary>
    ItemView? FindTappedItem(Vector2 screenPosition)
    {
        var maxDistance = GetDistanceToFloor(World.Cameras.GetRay(screenPosition));
        var tappedObject = HelperRaycast.FindVisibleObject(World.Cameras, screenPosition, HelperRaycast.GetLayerMask([LayerType.ITEM]))
            ?? HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM)
            ?? HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM, sphereRaycast: true, maxDistance);
        return tappedObject?.GetInParents<ItemView>();
    }

    /// <summary>Checks whether the player may select an item. A tutorial can restrict the player to certain items, each of which can be selected
    /// once.</summary>
    bool TryUsePermission(ItemView item)
    {
        var isRestricted = onlyClickItemsConfigId.Count > 0;
        return !isRestricted || onlyClickItemsConfigId.Remove(item.itemData?.itemConfigId ?? "");
    }

    /// <summary>Returns the distance along a ray from the camera to the floor.</summary>
    float GetDistanceToFloor(in Ray ray)
    {
        var neverMeetsFloor = ray.Direction.Y >= 0;
        if (neverMeetsFloor)
            return float.MaxValue;

        // the camera belongs to the storage unit, whose origin is on the floor
        var storageUnit = cameraOrigin.Parent!;
        var floorHeight = storageUnit.Position.Y;
        return (floorHeight - ray.Origin.Y) / ray.Direction.Y;
    }

    /// <summary>
    /// Returns the direction from the focal point to a position, in degrees. Horizontal is -90 in the direction of the door. Vertical is 0 at the height of the
    /// focal point. It is too large for positions to the side of the focal point, because only their Z distance counts.
    /// </summary>
    (float Horizontal, float Vertical) GetAngles(Vector3 position)
    {
        var offset = position - cameraFocalPoint.LocalPosition;
        var horizontalDegrees = MathF.Atan2(-offset.Z, -offset.X) * 180 / MathF.PI;
        var verticalDegrees = MathF.Atan2(offset.Y, offset.Z) * 180 / MathF.PI;
        return (horizontalDegrees, verticalDegrees);
    }

    /// <summary>Moves the camera to the current angles and distance from the focal point, but not through the ceiling.</summary>
    public void RecalculateCameraPosition()
    {
        var horizontalRadians = horizontalAngle * MathF.PI / 180;
        var verticalRadians = MathF.Min(verticalAngle * MathF.PI / 180, GetCeilingAngleInRadians());
        var directionToCamera = GetDirection(horizontalRadians, verticalRadians);
        cameraOrigin.LocalPosition = cameraFocalPoint.LocalPosition + directionToCamera * zoomDistance;

        // looks back at the focal point, or a little below it
        var directionToFocalPoint = -directionToCamera;
        var viewDirection = directionToFocalPoint - new Vector3(0, lookDownSlope, 0);
        cameraOrigin.LocalRotation = Maths.DirectionToRotation(viewDirection);
    }

    /// <summary>Returns the vertical angle at which the camera reaches the ceiling.</summary>
    float GetCeilingAngleInRadians()
    {
        // beside panels, the view is shifted backwards. Because it looks down, it is then higher than the camera
        var metresBackwards = MathF.Max(0, -cameraOrigin.Get<VirtualCamera>()!.ViewShift.Z);
        var ceilingAboveFocalPoint = ceilingHeight - cameraFocalPoint.LocalPosition.Y - lookDownSlope * metresBackwards;
        var sineOfAngle = Maths.Clamp(ceilingAboveFocalPoint / (zoomDistance + metresBackwards), 0, 1);
        return MathF.Asin(sineOfAngle);
    }

    /// <summary>Returns the direction from the focal point to a camera at these angles. They are counted as in <see cref="GetAngles"/>.</summary>
    static Vector3 GetDirection(float horizontalRadians, float verticalRadians)
    {
        var (sinVertical, cosVertical) = MathF.SinCos(verticalRadians);
        var (sinHorizontal, cosHorizontal) = MathF.SinCos(horizontalRadians);
        return new(-cosVertical * cosHorizontal, sinVertical, -cosVertical * sinHorizontal);
    }
}
