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

    /// <summary>The largest height of the camera, in metres. It is just below the ceiling.</summary>
    public float ceilingHeight = 2.9f;
    public float zoomSensibility = 6;

    readonly Listeners listeners = new();
    readonly OnCameraMove movedCameraEvent = new();
    List<string> onlyClickItemsConfigId = [];
    Vector2 originalFingerPosition;
    Vector3 originalCameraOriginPosition;
    float horizontalAngle, verticalAngle, zoomDistance, initialHorizontalAngle, originalZoomDistance, originalTouchDistance;

    /// <summary>How far below the focal point the camera looks, as a fraction of the distance between the camera and this point.</summary>
    float lookDownFactor;
    bool movedCamera, zooming, dragging, beganOnInterface;

    InputStateData Input => inputScriptable.Value.Data;

    protected override void OnStarted() => StartFromCurrentPosition();

    /// <summary>Starts to control the camera from its current position, so that the first touch doesn't make it jump.</summary>
    public void StartFromCurrentPosition()
    {
        var offset = cameraFocalPoint.LocalPosition - cameraOrigin.LocalPosition;
        var viewDirection = Vector3.Transform(Vector3.UnitZ, cameraOrigin.LocalRotation);
        zoomDistance = offset.Length();
        lookDownFactor = (offset.Y - viewDirection.Y * new Vector2(offset.X, offset.Z).Length()
            / new Vector2(viewDirection.X, viewDirection.Z).Length()) / zoomDistance;
        minZoomDistance = MathF.Min(minZoomDistance, zoomDistance);
        maxZoomDistance = MathF.Max(maxZoomDistance, zoomDistance);
        (horizontalAngle, verticalAngle) = GetAngles(cameraOrigin.LocalPosition);
        initialHorizontalAngle = horizontalAngle;
    }

    protected override void OnEnabled() => listeners.Add<TriggerOnlyAuctionItemClick>(e => onlyClickItemsConfigId = e.onlyClickItemsConfigId);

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

        var touches = World.Input.Touches.Count;
        var first = touches > 0 ? InputManager.Instance.GetCustomTouch(0) : default;
        if (touches > 0 && first.phase == TouchPhase.Began)
            beganOnInterface = World.Ui.Input.IsOverInterface(first.position);
        if (World.Input.WheelNotches != 0 && !World.Ui.Input.IsOverInterface(World.Input.PointerPosition))
            SetZoom(zoomDistance - World.Input.WheelNotches * WheelZoomFraction * zoomSensibility);
        if (touches is 0 or > 2)
            zooming = dragging = false;

        // a touch that began on the interface neither turns the view nor selects an item behind it
        if (touches is 0 or > 2 || beganOnInterface)
            return;

        if (touches == 2)
            ZoomByPinching(first, InputManager.Instance.GetCustomTouch(1));
        else if (!zooming)
        {
            TurnByDragging(first);
            SelectItemByTap(first);
        }
    }

    void TurnByDragging(in CustomTouch touch)
    {
        if (touch.phase == TouchPhase.Began)
        {
            movedCamera = false;
            dragging = true;
            originalFingerPosition = touch.position;
            originalCameraOriginPosition = cameraOrigin.LocalPosition;
        }

        if (touch.phase != TouchPhase.Moved || !dragging)
            return;

        var movement = (touch.position - originalFingerPosition) / World.Ui.ScreenSizeInPixels;
        if (movement.Length() <= moveThreshold)
            return;

        movedCamera = true;
        var (horizontal, vertical) = GetAngles(originalCameraOriginPosition - new Vector3(movement, 0) * moveSensibility);
        horizontalAngle = Maths.Clamp(horizontal, initialHorizontalAngle + minHorizontalAngle, initialHorizontalAngle + maxHorizontalAngle);
        verticalAngle = Maths.Clamp(vertical, minVerticalAngle, maxVerticalAngle);
        RecalculateCameraPosition();
        Send(movedCameraEvent);
    }

    void ZoomByPinching(in CustomTouch firstFinger, in CustomTouch secondFinger)
    {
        if (firstFinger.phase == TouchPhase.Canceled || secondFinger.phase == TouchPhase.Canceled)
            return;

        var distance = ((secondFinger.position - firstFinger.position) / World.Ui.ScreenSizeInPixels).Length();
        if (!zooming || firstFinger.phase == TouchPhase.Began || secondFinger.phase == TouchPhase.Began)
        {
            originalZoomDistance = zoomDistance;
            originalTouchDistance = distance;
        }

        zooming = true;
        SetZoom(originalZoomDistance - (distance - originalTouchDistance) * zoomSensibility);
    }

    public void SetZoom(float newZoom)
    {
        zoomDistance = Maths.Clamp(newZoom, minZoomDistance, maxZoomDistance);
        RecalculateCameraPosition();
    }

    void SelectItemByTap(in CustomTouch touch)
    {
        if (Input.lockInputs || World.Ui.Input.IsTapIgnored || touch.phase != TouchPhase.Ended || movedCamera || !dragging)
            return;

        var hit = HelperRaycast.GetVisibleObject(World.Cameras, touch.position, HelperRaycast.GetLayerMask([LayerType.ITEM]))
            ?? HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM)
            ?? HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM, sphereRaycast: true,
                GetDistanceToFloor(World.Cameras.GetRay(touch.position)));
        if (hit?.GetInParents<ItemView>() is not { } item)
            return;
        if (onlyClickItemsConfigId.Count > 0 && !onlyClickItemsConfigId.Remove(item.itemData?.itemConfigId ?? ""))
            return;

        Send(new OnAuctionItemClicked(item));
    }

    /// <summary>
    /// Returns the distance along a ray from the camera to the floor. An item that is further away can't be the one that the player has tapped.
    /// </summary>
    float GetDistanceToFloor(in Ray ray) => ray.Direction.Y < 0 ? (cameraOrigin.Parent!.Position.Y - ray.Origin.Y) / ray.Direction.Y : float.MaxValue;

    /// <summary>
    /// Returns the direction from the focal point to a position, in degrees. Horizontal is -90 in the direction of the door. Vertical is 0 at the height of the
    /// focal point.
    /// </summary>
    (float Horizontal, float Vertical) GetAngles(Vector3 position)
    {
        var offset = position - cameraFocalPoint.LocalPosition;
        return (MathF.Atan2(-offset.Z, -offset.X) * 180 / MathF.PI, MathF.Atan2(offset.Y, offset.Z) * 180 / MathF.PI);
    }

    void RecalculateCameraPosition()
    {
        var (sinAround, cosAround) = MathF.SinCos(horizontalAngle * MathF.PI / 180);
        var ceilingAngle = MathF.Asin(Maths.Clamp((ceilingHeight - cameraFocalPoint.LocalPosition.Y) / zoomDistance, 0, 1));
        var (sinUp, cosUp) = MathF.SinCos(MathF.Min(ceilingAngle, verticalAngle * MathF.PI / 180));
        var direction = new Vector3(-cosUp * cosAround, sinUp, -cosUp * sinAround);
        cameraOrigin.LocalPosition = cameraFocalPoint.LocalPosition + direction * zoomDistance;
        cameraOrigin.LocalRotation = Maths.DirectionToRotation(-direction - new Vector3(0, lookDownFactor, 0));
    }
}
