using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>A part of a vehicle, which is either mounted or removed.</summary>
public class AssembledPartView : Component
{
    public const float CameraBlendSeconds = 0.85f;

    /// <summary>The position of the vehicle's middle on the screen during a close-up. It is between the controls at the top and those at the bottom.</summary>
    public static readonly Vector2 CloseUpScreenPosition = new(0.5f, 0.64f);

    const float FADE_DURATION = 0.125f;

    /// <summary>The time in which a part flies to its place on the vehicle.</summary>
    const float FlySeconds = 0.65f;

    /// <summary>How far from the camera a part starts its flight to the vehicle, as a fraction of the distance to its place there. The part would be too large
    /// for the picture if it were nearer to the camera.</summary>
    const float FlightStartFraction = 0.75f;

    /// <summary>The time for which the vehicle stays still after a part has arrived. The ring around the part's place disappears in this time.</summary>
    const float StillSeconds = 0.3f;

    /// <summary>The time from the start of a part's flight until the vehicle may turn to the next part.</summary>
    public const float MountSeconds = FlySeconds + StillSeconds;

    /// <summary>The time in which a part grows in its place on the vehicle.</summary>
    const float GrowSeconds = 0.2f;

    /// <summary>The time in which a part is thrown off a vehicle on a crane.</summary>
    public const float ThrowSeconds = 0.4f;

    /// <summary>The time in which a part falls from the vehicle to the floor.</summary>
    public const float FallSeconds = 0.5f;

    /// <summary>The time in which a part flies from the floor to its card.</summary>
    const float PutAwaySeconds = 0.4f;

    /// <summary>How high a part rises on its way to the floor, in units of the vehicle's model.</summary>
    const float ArcHeight = 0.4f;

    /// <summary>The time for which the player sees a new part before its cover closes, and the time in which the cover closes.</summary>
    const float UncoveredSeconds = 0.55f, CoverCloseSeconds = 0.4f;

    /// <summary>The time in which the cover opens when the part is thrown out.</summary>
    const float CoverOpenSeconds = 0.12f;

    /// <summary>The usual priority of a part's camera.</summary>
    public const int CAM_NORMAL_PRIORITY = 10;

    /// <summary>The priority of a part's camera while the part is being mounted. The cameras of other parts can't replace it then.</summary>
    const int CAM_FEEDBACK_PRIORITY = 20;

    /// <summary>The scale that makes a part invisible, because a single part of a model can't be disabled.</summary>
    public static readonly Vector3 HiddenScale = new(0.0001f);

    /// <summary>The ids of the items that the player can mount as this part of the vehicle.</summary>
    public List<string> partsValidForFeedback = [];

    /// <summary>The object that shakes when the part is mounted.</summary>
    public SceneObject frameRoot = null!;
    public SceneObject partVisual = null!;

    /// <summary>The object that marks the place of the mounted part on the vehicle.</summary>
    public SceneObject partPivot = null!;

    /// <summary>The object that marks the middle of the mounted part.</summary>
    public SceneObject centre = null!;

    /// <summary>The object that marks where this part of the vehicle is shown before it is mounted, and after it was removed.</summary>
    public SceneObject displacedPartRef = null!;

    /// <summary>The place in front of the vehicle to which this part falls, relative to <see cref="frameRoot"/>.</summary>
    public Vector3 floorPosition;

    /// <summary>True if this part tips over on its way to the floor, and then lies there with its outer side up.</summary>
    public bool liesOnSide;

    /// <summary>The point beside the vehicle past which the part flies to its place, so that it touches nothing. It is relative to the vehicle's body.</summary>
    public Vector3 approachPosition;

    /// <summary>True while the part lies on the floor in front of the vehicle, or is on its way there.</summary>
    bool isOnFloor;

    /// <summary>The piece of the model that covers this part, such as a bonnet. It is open until this part is mounted.</summary>
    public PartCover? cover;

    SceneObject MountedPlace => partPivot;

    SceneObject RemovedPlace => displacedPartRef;

    /// <summary>The camera that shows this part of the vehicle from close by.</summary>
    public VirtualCamera partCamera = null!;

    /// <summary>The degrees by which the vehicle turns to show this part.</summary>
    public float vehicleAngle;

    /// <summary>True if the part is in its place on the vehicle. While a new part flies there, only <see cref="isAssembled"/> is true.</summary>
    public bool HasArrived { get; private set; }

    /// <summary>True if the part is mounted on the vehicle. All parts of a new vehicle model are mounted.</summary>
    public bool isAssembled { get; set; } = true;

    public bool IsEquivalentPart(string partConfigId) => partsValidForFeedback.Contains(partConfigId);

    /// <summary>Mounts the part on the vehicle or removes it, without an animation.</summary>
    public void SetMounted(bool isMounted) => SetCompletedStatus(isMounted, alsoSetVisual: true);

    /// <summary>Notes whether the part is mounted on the vehicle.</summary>
    /// <param name="alsoSetVisual">True to show the change at once.</param>
    public void SetCompletedStatus(bool isCompleted, bool alsoSetVisual)
    {
        isAssembled = isCompleted;
        if (alsoSetVisual)
            SetPartVisualEnabled(isCompleted);
    }

    /// <summary>Shows the part in its place on the vehicle, or hides it.</summary>
    public void SetPartVisualEnabled(bool doEnable)
    {
        World.Tweens.Kill(partVisual);
        isOnFloor = false;
        HasArrived = doEnable;
        PlacePartAt(MountedPlace);
        partVisual.LocalScale = doEnable ? MountedPlace.LocalScale : HiddenScale;
        SetCoverOpenness(doEnable ? 0 : 1);
    }

    /// <summary>Mounts the part. It grows in its place on the vehicle after a delay.</summary>
    public void GrowOnVehicle(float delaySeconds)
    {
        SetMounted(false);
        isAssembled = true;
        partVisual.TweenScale(MountedPlace.LocalScale, GrowSeconds, Ease.BackOut, delaySeconds);
        MoveCover(openness: 0, CoverCloseSeconds, delaySeconds);
    }

    /// <summary>Opens or closes the piece of the model that covers the part, without an animation. Not all parts have one.</summary>
    void SetCoverOpenness(float openness)
    {
        if (cover is null)
            return;

        World.Tweens.Kill(cover.Piece);
        cover.SetOpenness(openness);
    }

    /// <summary>Opens or closes the cover of the part with an animation.</summary>
    ValueTween<float>? MoveCover(float openness, float seconds, float delaySeconds = 0) =>
        cover?.Piece.TweenValue(() => 1 - openness, openness, cover.SetOpenness, seconds, Ease.QuadIn, delaySeconds);

    void PlacePartAt(SceneObject target)
    {
        partVisual.Position = target.Position;
        partVisual.Rotation = target.Rotation;
    }

    public void SetCameraEnabled(bool doEnable)
    {
        partCamera.Object.SetActive(doEnable);
        if (!doEnable)
            partCamera.Priority = CAM_NORMAL_PRIORITY;
    }

    public bool GetIsCameraEnabled() => partCamera.Object.IsActiveSelf;

    /// <summary>Fades the screen to black while the camera switches from another part of the vehicle to this one.</summary>
    /// <param name="onScreenBlack">Switches the camera.</param>
    public void DoCameraFocusWithFadeFeedback(Action onScreenBlack) => StartRoutine(RoutineFadeToCamera(onScreenBlack));

    IEnumerator RoutineFadeToCamera(Action onScreenBlack)
    {
        HelperCore.StartLoading(LoadingScreenType.FADE_TRANSITION);
        try
        {
            yield return new WaitSeconds(FADE_DURATION);

            // the camera moves at once
            partCamera.BlendSeconds = 0;
            onScreenBlack();
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.FADE_TRANSITION);
        }

        yield return new WaitSeconds(FADE_DURATION);
        partCamera.BlendSeconds = CameraBlendSeconds;
    }

    /// <param name="startOnScreen">The position on the screen from which the part flies to the vehicle.</param>
    public void DoPositioningFeedback(Vector2 startOnScreen)
    {
        StopRoutine(nameof(Routine_RemovingFeedback));
        StartRoutine(Routine_PositioningFeedback(startOnScreen));
    }

    /// <param name="standsOnFloor">True if the vehicle stands on the floor, to which the part then falls.</param>
    public void DoRemovingFeedback(bool standsOnFloor) =>
        StartRoutine(nameof(Routine_RemovingFeedback), Routine_RemovingFeedback(standsOnFloor));

    /// <summary>Returns true if this part is mounted directly in front of another part's place, as a propeller is in front of an engine.</summary>
    public bool IsInFrontOf(AssembledPartView other)
    {
        const float maxDistance = 0.15f, maxDistanceFromAxis = 0.05f;
        var way = MountedPlace.LocalPosition - other.MountedPlace.LocalPosition;
        var isFartherOut = way.X * other.MountedPlace.LocalPosition.X > 0;
        var isNear = MathF.Abs(way.X) < maxDistance && new Vector2(way.Y, way.Z).Length() < maxDistanceFromAxis;
        return HasArrived && isFartherOut && isNear;
    }

    /// <summary>Raises the part while another one is mounted behind it.</summary>
    public void MakeWay()
    {
        const float raisedHeight = 0.55f, moveSeconds = 0.3f;
        var place = MountedPlace.LocalPosition;
        partVisual.TweenLocalPosition(place + new Vector3(0, raisedHeight, 0), moveSeconds, Ease.QuadInOut);
        partVisual.TweenLocalPosition(place, moveSeconds, Ease.QuadInOut, delay: FlySeconds);
    }

    /// <summary>Animates how the part flies to its place and shakes the vehicle.</summary>
    IEnumerator Routine_PositioningFeedback(Vector2 startOnScreen)
    {
        isAssembled = true;
        HasArrived = false;
        isOnFloor = false;
        partCamera.Priority = CAM_FEEDBACK_PRIORITY;

        // at the start, the part is already turned as on the vehicle
        World.Tweens.Kill(partVisual);
        PlacePartAt(MountedPlace);
        partVisual.Position = FindStartOfFlight(startOnScreen);

        // grows while it flies
        partVisual.LocalScale = HiddenScale;
        partVisual.TweenScale(MountedPlace.LocalScale, FlySeconds / 2, Ease.QuadOut);
        FlyToMountedPlace();
        SetCoverOpenness(1);
        yield return new WaitSeconds(FlySeconds);

        PlacePartAt(MountedPlace);
        HasArrived = true;
        ShakeVehicle();
        CloseCover();
    }

    /// <summary>Closes the cover after a moment in which the player sees the new part.</summary>
    void CloseCover()
    {
        var movement = MoveCover(openness: 0, CoverCloseSeconds, delaySeconds: UncoveredSeconds);
        movement?.OnEnd = ShakeVehicle;
    }

    /// <summary>Returns the point in the hall that appears at this position on the screen, between the camera and the vehicle.</summary>
    Vector3 FindStartOfFlight(Vector2 screenPosition)
    {
        var ray = World.Cameras.GetRay(screenPosition);
        var distanceToPlace = Vector3.Distance(ray.Origin, MountedPlace.Position);
        return ray.GetPoint(distanceToPlace * FlightStartFraction);
    }

    /// <summary>Moves the part on a curve that comes from the open side of its place, because it would otherwise fly through the vehicle.</summary>
    void FlyToMountedPlace()
    {
        // the part first rises or sinks to the height of the place beside the vehicle, and comes from there at the end
        var start = partVisual.LocalPosition;
        var aboveStart = start with { Y = approachPosition.Y };
        var curve = new BezierCurve([start, aboveStart, approachPosition, MountedPlace.LocalPosition]);
        partVisual.TweenValue(static () => 0, 1, progress => partVisual.LocalPosition = curve.GetSegment(progress), FlySeconds, Ease.QuadInOut);
    }

    static Vector3 GetPointOnArc(Vector3 start, Vector3 end, float arcHeight, float progress)
    {
        // a parabola: 0 at both ends, and arcHeight in the middle
        var height = 4 * arcHeight * progress * (1 - progress);
        return Vector3.Lerp(start, end, progress) + new Vector3(0, height, 0);
    }

    /// <summary>Lets a part that lies on the floor fly to its card, and hides it there.</summary>
    public void PutAwayFromFloor(Vector2 cardOnScreen)
    {
        if (!isOnFloor)
            return;

        isOnFloor = false;
        World.Tweens.Kill(partVisual);
        partVisual.TweenPosition(FindPointBehindCard(cardOnScreen), PutAwaySeconds, Ease.QuadIn);
        partVisual.TweenScale(partVisual.LocalScale * 0.2f, PutAwaySeconds, Ease.QuadIn).OnEnd = () => SetPartVisualEnabled(isAssembled);
    }

    /// <summary>Returns a point in the hall that the card covers. It is so near to the camera that it is above the floor.</summary>
    Vector3 FindPointBehindCard(Vector2 cardOnScreen)
    {
        const float distanceFraction = 0.5f;
        var ray = World.Cameras.GetRay(cardOnScreen);
        return ray.GetPoint(distanceFraction * Vector3.Distance(ray.Origin, partVisual.Position));
    }

    /// <summary>Animates how the part is thrown off the vehicle. It then lies on the floor, or is hidden if the vehicle hangs on a crane.</summary>
    IEnumerator Routine_RemovingFeedback(bool standsOnFloor)
    {
        isAssembled = false;
        HasArrived = false;
        MoveCover(openness: 1, CoverOpenSeconds);
        ShakeVehicle();

        if (standsOnFloor)
        {
            isOnFloor = true;
            FallToFloor();
            yield break;
        }

        // in the scrapyard, a picture of the same size then takes the part's place, and flies to the list of parts
        partVisual.TweenPosition(RemovedPlace.Position, ThrowSeconds, Ease.QuadOut);
        yield return new WaitSeconds(ThrowSeconds);

        // the part may have been mounted again in the meantime. Otherwise, hides it
        var isMountedAgain = isAssembled;
        SetPartVisualEnabled(isMountedAgain);
    }

    /// <summary>Lets the part jump off the vehicle in an arc, and land on the floor in front of it.</summary>
    void FallToFloor()
    {
        var start = partVisual.Position;
        var end = Vector3.Transform(floorPosition, frameRoot.LocalToWorld);
        var arcHeight = ArcHeight * frameRoot.WorldScale.Y;

        // a part such as a wheel tips over by a quarter turn
        var startRotation = partVisual.Rotation;
        var rotationOnSide = frameRoot.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        var endRotation = liesOnSide ? rotationOnSide : startRotation;
        partVisual.TweenValue(static () => 0, 1, ShowOnArc, FallSeconds, Ease.Linear);

        void ShowOnArc(float progress)
        {
            partVisual.Position = GetPointOnArc(start, end, arcHeight, progress);
            partVisual.Rotation = Quaternion.Slerp(startRotation, endRotation, progress);
        }
    }

    void ShakeVehicle() => frameRoot.TweenPositionShake(0.15f, new(0.04f, 0, 0.002f), joltsPerSecond: 30);
}
