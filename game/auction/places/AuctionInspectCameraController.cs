namespace Vantor;

/// <summary>Lets the player look around a unit: one finger turns the view about a point, two fingers or the wheel come closer, a tap picks a find.</summary>
public class AuctionInspectCameraController : Component
{
    // a notch of the mouse wheel spreads two fingers by this share of the screen
    const float WheelSpread = 0.07f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> inputScriptable = new();

    /// <summary>What is looked at, and where the camera stands; both have the same parent.</summary>
    public SceneObject cameraFocalPoint = null!;
    public SceneObject cameraOrigin = null!;

    /// <summary>Degrees to both sides of where the camera starts.</summary>
    public float minHorizontalAngle = -30, maxHorizontalAngle = 30;

    /// <summary>Degrees above the floor.</summary>
    public float minVerticalAngle = 8, maxVerticalAngle = 52;

    /// <summary>How far a drag across the whole screen goes.</summary>
    public float moveSensibility = 7;

    /// <summary>What a finger moves before it drags, as a share of the screen.</summary>
    public float moveThreshold = 0.012f;

    public float minZoomDistance = 2.1f, maxZoomDistance = 2.6f;

    /// <summary>Height that the camera never reaches: a ceiling hangs there.</summary>
    public float ceiling = 2.9f;
    public float zoomSensibility = 6;

    readonly Listeners listeners = new();
    readonly OnCameraMove movedCameraEvent = new();
    List<string> onlyClickItemsConfigId = [];
    Vector2 originalFingerPosition;
    Vector3 originalCameraOriginPosition;
    float horizontalAngle, verticalAngle, zoomDistance, initialHorizontalAngle, originalZoomDistance, originalTouchDistance;

    /// <summary>How far below the focal point it looks, for each metre of distance.</summary>
    float lowered;
    bool movedCamera, zooming, dragging, beganOnInterface;

    InputStateData Input => inputScriptable.Value.Data;

    protected override void OnStarted() => Begin();

    /// <summary>Goes on from where the camera stands now, so that the first touch moves nothing by a jump.</summary>
    public void Begin()
    {
        var (way, sight) = (cameraFocalPoint.LocalPosition - cameraOrigin.LocalPosition, Vector3.Transform(Vector3.UnitZ, cameraOrigin.LocalRotation));
        zoomDistance = way.Length();
        lowered = (way.Y - sight.Y * new Vector2(way.X, way.Z).Length() / new Vector2(sight.X, sight.Z).Length()) / zoomDistance;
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
        // the door's camera hangs on this one: who looks through it turns nothing
        if (Input.lockCameraInputs || World.Cameras.Active?.Object != cameraOrigin)
            return;
        var touches = World.Input.Touches.Count;
        var first = touches > 0 ? InputManager.Instance.GetCustomTouch(0) : default;
        if (touches > 0 && first.phase == TouchPhase.Began)
            beganOnInterface = World.Ui.Pointers.IsOverInterface(first.position);
        if (World.Input.Wheel != 0 && !World.Ui.Pointers.IsOverInterface(World.Input.Pointer))
            SetZoom(zoomDistance - World.Input.Wheel * WheelSpread * zoomSensibility);
        if (touches is 0 or > 2)
            zooming = dragging = false;
        // what began on the interface neither turns the view nor picks what lies behind it
        if (touches is 0 or > 2 || beganOnInterface)
            return;
        if (touches == 2)
            Zoom(first, InputManager.Instance.GetCustomTouch(1));
        else if (!zooming)
        {
            Drag(first);
            Tap(first);
        }
    }

    void Drag(in CustomTouch touch)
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
        var way = (touch.position - originalFingerPosition) / World.Ui.ScreenSize;
        if (way.Length() <= moveThreshold)
            return;
        movedCamera = true;
        var (horizontal, vertical) = GetAngles(originalCameraOriginPosition - new Vector3(way, 0) * moveSensibility);
        horizontalAngle = Maths.Clamp(horizontal, initialHorizontalAngle + minHorizontalAngle, initialHorizontalAngle + maxHorizontalAngle);
        verticalAngle = Maths.Clamp(vertical, minVerticalAngle, maxVerticalAngle);
        RecalculateCameraPosition();
        Send(movedCameraEvent);
    }

    void Zoom(in CustomTouch firstFinger, in CustomTouch secondFinger)
    {
        if (firstFinger.phase == TouchPhase.Canceled || secondFinger.phase == TouchPhase.Canceled)
            return;
        var distance = ((secondFinger.position - firstFinger.position) / World.Ui.ScreenSize).Length();
        if (!zooming || firstFinger.phase == TouchPhase.Began || secondFinger.phase == TouchPhase.Began)
            (originalZoomDistance, originalTouchDistance) = (zoomDistance, distance);
        zooming = true;
        SetZoom(originalZoomDistance - (distance - originalTouchDistance) * zoomSensibility);
    }

    public void SetZoom(float newZoom)
    {
        zoomDistance = Maths.Clamp(newZoom, minZoomDistance, maxZoomDistance);
        RecalculateCameraPosition();
    }

    void Tap(in CustomTouch touch)
    {
        if (Input.lockInputs || touch.phase != TouchPhase.Ended || movedCamera || !dragging)
            return;
        var hit = HelperRaycast.GetObjectSeen(World.Cameras, touch.position, HelperRaycast.GetLayerMask([LayerType.ITEM]))
            ?? HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM)
            ?? HelperRaycast.GetObjectMouseWorldHit(World.Cameras, LayerType.ITEM, sphereRaycast: true, MeetFloor(World.Cameras.RayAt(touch.position)));
        if (hit?.GetInParents<ItemView>() is not { } item)
            return;
        if (onlyClickItemsConfigId.Count > 0 && !onlyClickItemsConfigId.Remove(item.itemData?.itemConfigId ?? ""))
            return;
        Send(new OnAuctionItemClicked(item));
    }

    /// <summary>How far one sees before the floor ends it: below it, a thick ray would touch what stands far behind the finger.</summary>
    float MeetFloor(in Ray sight) => sight.Direction.Y < 0 ? (cameraOrigin.Parent!.Position.Y - sight.Origin.Y) / sight.Direction.Y : float.MaxValue;

    /// <summary>Degrees around the focal point and above the floor; the front is at -90.</summary>
    (float Horizontal, float Vertical) GetAngles(Vector3 origin)
    {
        var away = origin - cameraFocalPoint.LocalPosition;
        return (MathF.Atan2(-away.Z, -away.X) * 180 / MathF.PI, MathF.Atan2(away.Y, away.Z) * 180 / MathF.PI);
    }

    void RecalculateCameraPosition()
    {
        var (sinAround, cosAround) = MathF.SinCos(horizontalAngle * MathF.PI / 180);
        var highest = MathF.Asin(Maths.Clamp((ceiling - cameraFocalPoint.LocalPosition.Y) / zoomDistance, 0, 1));
        var (sinUp, cosUp) = MathF.SinCos(MathF.Min(highest, verticalAngle * MathF.PI / 180));
        var away = new Vector3(-cosUp * cosAround, sinUp, -cosUp * sinAround);
        cameraOrigin.LocalPosition = cameraFocalPoint.LocalPosition + away * zoomDistance;
        cameraOrigin.LocalRotation = Maths.LookAlong(-away - new Vector3(0, lowered, 0));
    }
}
