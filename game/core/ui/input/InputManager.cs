namespace Vantor;

/// <summary>Turns the first finger into events: it went down, is held, tapped, was lifted.</summary>
public class InputManager : Singleton<InputManager>
{
    const float TAP_TIME = 0.5f;
    const float DELAY_AFTER_TWO_TOUCHES_TIME = 0.1f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> inputStateScriptableReference = new();

    readonly Listeners listeners = new();
    readonly List<SceneObject> hits = [];
    float touchTime, delayToClick;
    bool detectTwoFingers;
    (string Page, Action Act, Func<bool> IsFree)? waitingTap;

    /// <summary>The longest tap, in scaled seconds: half a second on the player's clock at any speed of the game.</summary>
    public float TapTime => World.Time.Scale * TAP_TIME;

    // touches come before whatever they move
    protected override int StepOrder => -900;

    protected override void OnCreated()
    {
        base.OnCreated();
        // a touch that nobody waits for is no fault
        listeners.Add<OnStartClick>(static _ => { }).Add<OnHoldClick>(static _ => { }).Add<OnEndClick>(static _ => { }).Add<OnTap>(static _ => { }).Add<OnWorldTap>(static _ => { });
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        base.OnDestroyed();
    }

    /// <summary>One of the fingers that are down; finger -1 when there are fewer.</summary>
    public CustomTouch GetCustomTouch(int index)
    {
        var touches = World.Input.Touches;
        if (index >= touches.Count)
            return new CustomTouch(-1, Vector2.Zero, Vector2.Zero, 0, TouchPhase.Canceled);
        var touch = touches[index];
        return new CustomTouch(touch.Finger, touch.Position, touch.Delta, GameTime.StepLength, (TouchPhase)touch.State);
    }

    /// <summary>Whether a point of the screen is covered by the interface; what stands in the world doesn't count.</summary>
    public bool IsPointerOverUIElement(Vector2 screenPosition)
    {
        World.Ui.Pointers.RaycastAll(screenPosition, hits);
        foreach (var hit in hits)
            if (hit.Layer == (int)LayerType.UI)
                return true;
        return false;
    }

    protected override void OnStep()
    {
        TapAfterWaiting();
        delayToClick -= World.Time.Delta;
        if (IsIgnoreInput())
            return;
        var touch = GetCustomTouch(0);
        var isOverInterface = World.Ui.Pointers.IsOverInterface(touch.position);
        touchTime += World.Time.Delta;
        switch (touch.phase)
        {
            case TouchPhase.Began:
                // what begins on the interface never becomes a tap on the world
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
                        TapWorld(touch.position);
                    Send(new OnTap(isOverInterface, touch));
                }
                Send(new OnEndClick(touchTime, isOverInterface));
                touchTime = 0;
                break;
        }
    }

    static string Page => Containers.Get<RuntimePagesScriptable>().Data.currentPage;

    static bool IsPageChanging => Containers.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    void TapWorld(Vector2 place) => Tap(() => Send(new OnWorldTap(place)), () => !World.Ui.Pointers.IsOverInterface(place));

    /// <summary>Does what a tap on the world or on its signs means. One that comes while the page changes waits, and counts if the same page is there then.</summary>
    /// <param name="isFree">Whether what was tapped is still there, with nothing over it.</param>
    public void Tap(Action act, Func<bool> isFree)
    {
        waitingTap = IsPageChanging ? (Page, act, isFree) : null;
        if (waitingTap is null)
            act();
    }

    void TapAfterWaiting()
    {
        if (waitingTap is not { } tap || IsPageChanging)
            return;
        waitingTap = null;
        if (tap.Page == Page && !inputStateScriptableReference.Value.Data.lockInputs && tap.IsFree())
            tap.Act();
    }

    /// <summary>A gesture of two fingers is none of this manager's business until all of them are lifted.</summary>
    bool IsIgnoreInput()
    {
        var fingers = World.Input.Touches.Count;
        if (detectTwoFingers && fingers == 0)
        {
            (detectTwoFingers, delayToClick) = (false, DELAY_AFTER_TWO_TOUCHES_TIME);
            return true;
        }
        detectTwoFingers |= fingers > 1;
        var state = inputStateScriptableReference.Value.Data;
        return detectTwoFingers || fingers == 0 || state.moveCameraLockInputs || state.lockInputs;
    }
}
