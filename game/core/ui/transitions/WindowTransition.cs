namespace Oskel.Transition;

/// <summary>Opens and closes a window over a darkened screen. If the window replaces another one, it waits until that one begins to fade, so that the screen
/// behind them stays equally dark.</summary>
public class WindowTransition : GroupTransition
{
    public CanvasGroupTransition fade = null!;
    public ScaleTransition growth = null!;

    /// <summary>How long the screen is darkened before the window begins to grow.</summary>
    public float growthDelaySeconds;

    bool IsVisible => fade.objectToTween.IsActiveSelf;

    public override void DoTween(bool doEnable)
    {
        // the other window begins to fade after the same delay that this one has when it closes
        var replacesOtherWindow = doEnable && IsOtherWindowVisible();
        var delay = replacesOtherWindow ? fade.exitDelay : 0;
        fade.enterDelay = delay;
        growth.enterDelay = delay + growthDelaySeconds;
        base.DoTween(doEnable);
        if (delay > 0)
            CallLater(fade.movementTime, AllowTaps);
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
