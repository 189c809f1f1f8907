namespace Vantor;

/// <summary>One storage unit of a place: its door, its lock, the floor for its finds, and its cameras.</summary>
public class AuctionSpaceView : Component
{
    public const string CAMERA_ANIMATION_TRIGGER = "animation";

    /// <summary>From the middle of the floor's front edge to where the camera's flight ends.</summary>
    static readonly Vector3 animationCameraOffset = new(-0.01399469f, 1.258802f, 2.955236f);

    /// <summary>Open the unit; the first transition among them belongs to its door.</summary>
    public FeedbacksSystem doorFeedbacks = null!;

    public FeedbacksSystem? correctFeedbacks, wrongFeedbacks;

    /// <summary>Its object is only active while a flight plays.</summary>
    public Animator cameraAnimator = null!;

    /// <summary>The flights, by number, with the names of their states.</summary>
    public Dictionary<int, string> cameraAnimations = [];

    /// <summary>Seconds until the door stands open.</summary>
    public float doorFeedbackTime;

    public PlayAudioData doorSound = new();
    public SceneObject animationCameraParent = null!;
    public SceneObject animationCamera = null!;

    /// <summary>Marks the point from which the camera's place is measured.</summary>
    public bool debugGround;

    public bool autoFixCameraTransform = true;
    public Vector3 autoFixPositionOffset;

    /// <summary>Shows the unit while the player inspects it and bids for it.</summary>
    public VirtualCamera thisCamera = null!;

    readonly Listeners listeners = new();
    SceneObject? marker;

    /// <summary>What was left of the wait for the door when it ended.</summary>
    public float remainingDoorTime { get; private set; }

    /// <summary>The player wants no flight.</summary>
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

    /// <summary>Opens the door and waits for it.</summary>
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
        var left = doorFeedbackTime;
        yield return new WaitForSecondsWithPause(static () => true, doorFeedbackTime, rest => left = rest, () => HasSkipped);
        remainingDoorTime = MathF.Max(0, left);
        // the fallen lock would lie between the player and the finds
        HideLock();
    }

    /// <summary>Opens or shuts the door at once.</summary>
    public void SetDoorTransitionDirectly(bool doOpen)
    {
        if (Door is not { } door)
            return;
        door.SetDoorTransitionState(doOpen);
        if (doOpen)
            Send(new TriggerAudio(doorSound));
    }

    /// <summary>Shuts the door, with a lock on it as before.</summary>
    public void ResetDoorState()
    {
        doorFeedbacks.StopFeedbacks();
        if (Door is not { } door)
            return;
        door.ResetDoorTransition();
        StartRoutine(HelperCore.RefreshGroup(door.Object));
    }

    public void HideLock() => Door?.HideLock();

    /// <summary>Flies into the unit, unless the player doesn't want it.</summary>
    public IEnumerator DoCameraAnimation()
    {
        if (HasSkipped)
            yield break;
        cameraAnimator.Object.SetActive(true);
        var (number, state) = RandomUtils.GetRandomFromDictionary(cameraAnimations);
        cameraAnimator.SetInt(CAMERA_ANIMATION_TRIGGER, number);
        yield return new WaitForAnimation(cameraAnimator, state, () => HasSkipped);
        cameraAnimator.Object.SetActive(false);
    }

    /// <summary>Answers a guess.</summary>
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

    /// <summary>The free areas of the floor.</summary>
    public List<BoxCollider> GetColliders() => Object.GetAllInBranch<BoxCollider>().FindAll(static area => area.Object.Layer == (int)LayerType.AUCTION_SPACE);

    /// <summary>The middle of the front edge of all free floor, and how large the space is.</summary>
    public (Vector3 Point, float Scale) GetFrontGroundPoint()
    {
        var (left, right, floor, front, scale) = (float.MaxValue, float.MinValue, float.MaxValue, float.MinValue, 1f);
        foreach (var area in GetColliders())
        {
            scale = area.Object.WorldScale.X;
            var yaw = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Maths.AnglesOf(area.Object.Rotation).Y * MathF.PI / 180);
            var edge = area.Object.Position + area.Centre + scale * Vector3.Transform(new Vector3(0, -area.Size.Y / 2, area.Size.Z / 2), yaw);
            left = MathF.Min(left, edge.X - area.Size.X / 2);
            right = MathF.Max(right, edge.X + area.Size.X / 2);
            floor = MathF.Min(floor, edge.Y);
            front = MathF.Max(front, edge.Z);
        }
        return (new((left + right) / 2, floor, front), scale);
    }

    /// <summary>Lets the flights end before the middle of this space, whatever its size.</summary>
    public void FixAnimationCameraTransform()
    {
        var rotation = animationCameraParent.Rotation;
        Object.Rotation = Quaternion.Identity;
        var (point, scale) = GetFrontGroundPoint();
        if (debugGround)
            Mark(point);
        animationCameraParent.LocalPosition = Vector3.Zero;
        animationCameraParent.LocalScale = Vector3.One;
        animationCameraParent.LocalPosition = point - animationCamera.Position + animationCameraOffset + autoFixPositionOffset;
        animationCameraParent.LocalScale = new(scale);
        Object.Rotation = rotation;
    }

    void Mark(Vector3 point)
    {
        marker?.Destroy();
        marker = new SceneObject("GroundDebug") { LocalPosition = point };
    }
}
