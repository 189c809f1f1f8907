namespace Oskel.Transition;

/// <summary>Opens and closes a window over a darkened screen. If the window replaces another one, it waits until that one begins to fade, so that the screen
/// behind them stays equally dark.</summary>
public class WindowTransition : GroupTransition
{
    public CanvasGroupTransition fade = null!;
    public ScaleTransition growth = null!;

    /// <summary>How long the screen is darkened before the window begins to grow.</summary>
    public float growthDelaySeconds;

    /// <summary>Returns the value of <see cref="growthDelaySeconds"/> each time the window opens. Null if it always stays the same.</summary>
    public Func<float>? getGrowthDelaySeconds;

    /// <summary>The button to which the panel moves while the window closes. Null if the panel stays in its place.</summary>
    public SceneObject? closingPlace;

    bool IsVisible => fade.objectToTween.IsActiveSelf;

    public override void DoTween(bool doEnable)
    {
        // the other window usually has the same exit delay as this one, and only begins to fade after it
        var replacesOtherWindow = doEnable && IsOtherWindowVisible();
        var delay = replacesOtherWindow ? fade.exitDelay : 0;
        fade.enterDelay = delay;
        if (doEnable && getGrowthDelaySeconds is not null)
            growthDelaySeconds = getGrowthDelaySeconds();
        growth.enterDelay = delay + growthDelaySeconds;

        // some windows are closed twice, for example by the player and by the server's answer
        var hasStateChanged = doEnable != hasEntered;
        if (hasStateChanged && closingPlace is not null)
            MovePanel(isOpening: doEnable, closingPlace.Rect!);
        base.DoTween(doEnable);
        if (delay > 0)
            CallLater(fade.movementTime, AllowTaps);
    }

    /// <summary>Lets a closing panel move to a button while it shrinks. An opening panel grows in its usual place.</summary>
    void MovePanel(bool isOpening, AnchoredRect button)
    {
        // returns the panel to its usual place if it is still moving
        World.Tweens.SkipToEnd(this);
        if (isOpening)
            return;

        var panel = growth.objectToTween;
        var usualPlace = panel.Rect!.AnchoredPosition;
        var start = panel.Position;
        var end = new Vector3(button.WorldBounds.Centre, 0);
        var movement = this.TweenValue(static () => 0f, 1, progress => panel.Position = Vector3.Lerp(start, end, progress), growth.movementTime, Ease.QuadIn);
        movement.OnEnd = () => panel.Rect.AnchoredPosition = usualPlace;
    }

    /// <summary>Lets the buttons of a window that had to wait react as early as those of any other window.</summary>
    void AllowTaps()
    {
        if (hasEntered)
            fade.TargetCanvas.IsInteractable = true;
    }

    bool IsOtherWindowVisible() =>
        Object.Parent?.Children.Any(sibling => sibling != Object && sibling.Get<WindowTransition>() is { IsVisible: true }) == true;
}
