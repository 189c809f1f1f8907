namespace Vantor;

/// <summary>Turns the touches of the first finger into events: start, hold, tap and end.</summary>
public class InputManager : Singleton<InputManager>
{
    const float TAP_TIME = 0.5f;
    const float DELAY_AFTER_TWO_TOUCHES_TIME = 0.1f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> inputStateScriptableReference = new();

    readonly Listeners listeners = new();
    readonly List<SceneObject> hits = [];
    float touchTime, delayToClick;
    bool detectTwoFingers;
    (string Page, Action Act, Func<bool> IsFree, double TapSeconds)? waitingTap;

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
            return new CustomTouch(-1, Vector2.Zero, Vector2.Zero, 0, TouchPhase.Canceled);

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
        delayToClick -= World.Time.DeltaSeconds;
        if (IsIgnoreInput())
            return;

        var touch = GetCustomTouch(0);
        var isOverInterface = World.Ui.Input.IsTapIgnored || World.Ui.Input.IsOverInterface(touch.position);
        touchTime += World.Time.DeltaSeconds;
        switch (touch.phase)
        {
            case TouchPhase.Began:
                // a touch on the interface starts with the maximum duration of a tap, so that it never counts as a tap on the 3D world
                touchTime = isOverInterface ? TapTime : 0;
                Send(new OnStartClick(isOverInterface));
                break;
            case TouchPhase.Moved or TouchPhase.Stationary:
                if (touchTime > TapTime)
                    Send(new OnHoldClick(touchTime, touch, touch.phase, isOverInterface));
                break;
            default:
                if (touchTime < TapTime && delayToClick <= 0)
                {
                    if (!isOverInterface)
                        SendWorldTap(touch.position);
                    Send(new OnTap(isOverInterface, touch));
                }
                Send(new OnEndClick(touchTime, isOverInterface));
                touchTime = 0;
                break;
        }
    }

    static string CurrentPage => GameData.Pages.currentPage;

    static bool IsPageChanging => GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    void SendWorldTap(Vector2 position) => RunTapWhenPageIsReady(() => Send(new OnWorldTap(position)), () => !World.Ui.Input.IsOverInterface(position));

    /// <summary>Runs the action of a tap on the 3D world. During the delay after a change of page or popup, the action waits.
    /// It is dropped if another page opens meanwhile.</summary>
    /// <param name="isTargetReachable">Returns true if the tapped object is still there and nothing covers it.</param>
    public void RunTapWhenPageIsReady(Action action, Func<bool> isTargetReachable)
    {
        waitingTap = IsPageChanging ? (CurrentPage, action, isTargetReachable, World.Time.UnscaledSeconds) : null;
        if (waitingTap is null)
            action();
    }

    void RunWaitingTap()
    {
        if (waitingTap is not { } tap || IsPageChanging)
            return;

        waitingTap = null;
        if (tap.Page != CurrentPage || inputStateScriptableReference.Value.Data.lockInputs || !tap.IsFree())
            return;

        tap.Act();

        // if the tap has opened a page, the second tap of a double tap must not press anything there
        if (IsPageChanging)
            World.Ui.Input.IgnoreDoubleTap(tap.TapSeconds);
    }

    /// <summary>Checks whether touches are ignored now. After a touch with two fingers, they are ignored until all fingers are lifted.</summary>
    bool IsIgnoreInput()
    {
        var fingers = World.Input.Touches.Count;
        if (detectTwoFingers && fingers == 0)
        {
            detectTwoFingers = false;
            delayToClick = DELAY_AFTER_TWO_TOUCHES_TIME;
            return true;
        }

        detectTwoFingers |= fingers > 1;
        var state = inputStateScriptableReference.Value.Data;
        return detectTwoFingers || fingers == 0 || state.moveCameraLockInputs || state.lockInputs;
    }
}
