namespace Vantor;

/// <summary>Turns the touches of the first finger into events: start, hold, tap and end.</summary>
public class InputManager : Singleton<InputManager>
{
    const float TAP_TIME = 0.5f;
    const float DELAY_AFTER_TWO_TOUCHES_TIME = 0.1f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> inputStateScriptableReference = new();

    readonly Listeners listeners = new();
    readonly List<SceneObject> hits = [];

    /// <summary>Seconds since the touch began. A touch that begins on the interface starts with the maximum duration of a tap.</summary>
    float touchTime;

    /// <summary>Seconds for which taps are still ignored.</summary>
    float delayToClick;

    /// <summary>True after a touch with two fingers, until all fingers are lifted.</summary>
    bool detectTwoFingers;

    /// <summary>The page that was open when the touch began.</summary>
    string pageAtTouchStart = "";

    WaitingTap? waitingTap;

    /// <summary>Maximum duration of a tap, in seconds of game time. It is half a second of real time at any game speed.</summary>
    public float TapTime => World.Time.TimeScale * TAP_TIME;

    // runs before all components that react to touches
    protected override int StepOrder => -900;

    protected override void OnCreated()
    {
        base.OnCreated();
        // registers empty listeners, because an event without any listener would cause a warning
        listeners
            .Add<OnStartClick>(static _ => { })
            .Add<OnHoldClick>(static _ => { })
            .Add<OnEndClick>(static _ => { })
            .Add<OnTap>(static _ => { })
            .Add<OnWorldTap>(static _ => { });
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        base.OnDestroyed();
    }

    /// <summary>Returns a touch by its index. If fewer fingers touch the screen, the result has the finger id -1.</summary>
    public CustomTouch GetCustomTouch(int index)
    {
        var touches = World.Input.Touches;
        if (index >= touches.Count)
            return new CustomTouch(fingerId: -1, position: Vector2.Zero, deltaPosition: Vector2.Zero, deltaTime: 0, TouchPhase.Canceled);

        // both enumerations list the phases of a touch in the same order
        var touch = touches[index];
        return new CustomTouch(touch.Finger, touch.Position, touch.Delta, GameTime.StepSeconds, (TouchPhase)touch.State);
    }

    /// <summary>Checks whether the interface covers a point of the screen. Signs in the 3D world don't count as interface.</summary>
    public bool IsPointerOverUIElement(Vector2 screenPosition)
    {
        World.Ui.Input.FindElementsAt(screenPosition, hits);
        foreach (var hit in hits)
            if (hit.Layer == (int)LayerType.UI)
                return true;
        return false;
    }

    protected override void OnStep()
    {
        RunWaitingTap();
        DetectTwoFingers();

        var canHandleTouch = World.Input.Touches.Count > 0 && !IsIgnoreInput();
        if (canHandleTouch)
            HandleTouch(GetCustomTouch(0));
    }

    /// <summary>Sends the events for the current touch. Called in each frame while a finger touches the screen.</summary>
    void HandleTouch(CustomTouch touch)
    {
        touchTime += World.Time.DeltaSeconds;

        // the second tap of a double tap may have to be ignored; it is then treated like a tap on the interface
        var isOverInterface = World.Ui.Input.IsTapIgnored || World.Ui.Input.IsOverInterface(touch.position);
        switch (touch.phase)
        {
            case TouchPhase.Began:
                BeginTouch(isOverInterface);
                break;
            case TouchPhase.Moved or TouchPhase.Stationary:
                HoldTouch(touch, isOverInterface);
                break;
            default:
                EndTouch(touch, isOverInterface);
                break;
        }
    }

    void BeginTouch(bool isOverInterface)
    {
        // a touch that begins on the interface never counts as a tap on the 3D world
        touchTime = isOverInterface ? TapTime : 0;
        pageAtTouchStart = CurrentPage;
        Send(new OnStartClick(isOverInterface));
    }

    void HoldTouch(CustomTouch touch, bool isOverInterface)
    {
        if (touchTime > TapTime)
            Send(new OnHoldClick(touchTime, touch, touch.phase, isOverInterface));
    }

    void EndTouch(CustomTouch touch, bool isOverInterface)
    {
        var isTap = touchTime < TapTime && delayToClick <= 0;
        if (isTap)
        {
            // the beginning of a touch can end an animation, after which another page opens. The touch isn't meant for what appears there
            var isSamePageOpen = pageAtTouchStart == CurrentPage;
            if (!isOverInterface && isSamePageOpen)
                SendWorldTap(touch.position);
            Send(new OnTap(isPointerOverUIObject: isOverInterface, touch));
        }

        Send(new OnEndClick(touchTime, isOverInterface));
        touchTime = 0;
    }

    static string CurrentPage => GameData.Pages.currentPage;

    static bool IsPageChanging => GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    void SendWorldTap(Vector2 position)
    {
        // the view can move while the tap waits
        Func<Vector2> getPosition = IsPageChanging ? FollowPlaceInWorld(position) : () => position;
        RunTapWhenPageIsReady(
            () => Send(new OnWorldTap(getPosition())),
            isTargetReachable: () => !World.Ui.Input.IsOverInterface(getPosition()));
    }

    /// <summary>Remembers the place in the 3D world that the player sees at a position on the screen. The returned function tells where on the screen this
    /// place is when the function is called.</summary>
    Func<Vector2> FollowPlaceInWorld(Vector2 position)
    {
        // the player sees a model, or else the ground. Above the horizon, there is nothing to follow
        var ray = World.Cameras.GetRay(position);
        var distance = World.Colliders.CastRayAtModels(ray)?.Distance ?? ray.FindDistanceTo(height: 0);
        if (distance is null)
            return () => position;

        var place = ray.GetPoint(distance.Value);
        return () =>
        {
            var pixel = World.Cameras.WorldToScreen(place);
            return new Vector2(pixel.X, pixel.Y);
        };
    }

    /// <summary>Runs the action of a tap on the 3D world. During the delay after a change of page or popup, the action waits.
    /// It is dropped if another page opens meanwhile.</summary>
    /// <param name="isTargetReachable">Returns true if the tapped object is still there and nothing covers it.</param>
    public void RunTapWhenPageIsReady(Action action, Func<bool> isTargetReachable)
    {
        if (IsPageChanging)
        {
            waitingTap = new(CurrentPage, action, isTargetReachable, TapSeconds: World.Time.UnscaledSeconds);
            return;
        }

        waitingTap = null;
        action();
    }

    /// <summary>Runs the action of the tap that waited for a change of page, if the change has ended and the tap still makes sense.</summary>
    void RunWaitingTap()
    {
        if (waitingTap is null || IsPageChanging)
            return;

        var tap = waitingTap;
        waitingTap = null;
        var isSamePageOpen = tap.Page == CurrentPage;
        var isLocked = inputStateScriptableReference.Value.Data.lockInputs;
        if (!isSamePageOpen || isLocked || !tap.IsTargetReachable())
            return;

        tap.Action();

        // if the tap has opened a page, the second tap of a double tap must not press anything there
        if (IsPageChanging)
            World.Ui.Input.IgnoreDoubleTap(tap.TapSeconds);
    }

    /// <summary>Recognises touches with two fingers, which last until all fingers are lifted. For a moment after that, taps are ignored.</summary>
    void DetectTwoFingers()
    {
        delayToClick -= World.Time.DeltaSeconds;
        var fingerCount = World.Input.Touches.Count;
        if (fingerCount > 1)
            detectTwoFingers = true;

        var hasEnded = detectTwoFingers && fingerCount == 0;
        if (!hasEnded)
            return;

        detectTwoFingers = false;
        delayToClick = DELAY_AFTER_TWO_TOUCHES_TIME;
    }

    /// <summary>Checks whether the current touch must be ignored.</summary>
    bool IsIgnoreInput()
    {
        var state = inputStateScriptableReference.Value.Data;
        return detectTwoFingers || state.moveCameraLockInputs || state.lockInputs;
    }

    /// <summary>A tap on the 3D world that waits until a change of page has ended.</summary>
    /// <param name="Page">The page that was open when the player tapped.</param>
    /// <param name="TapSeconds">The time of the tap, in unscaled seconds.</param>
    sealed record WaitingTap(string Page, Action Action, Func<bool> IsTargetReachable, double TapSeconds);
}
