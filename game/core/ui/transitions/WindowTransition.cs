namespace Oskel.Transition;

/// <summary>Opens and closes a window over a darkened screen. If the window replaces another one, it waits until that one begins to fade, so that the screen
/// behind them stays equally dark.</summary>
public class WindowTransition : GroupTransition
{
    public CanvasGroupTransition fade = null!;
    public ScaleTransition growth = null!;

    /// <summary>How long the screen is darkened before the window begins to grow.</summary>
    public float growthDelaySeconds;

    /// <summary>The button to which the panel moves while the window closes. Null if the panel stays in its place.</summary>
    public SceneObject? closingPlace;

    bool IsVisible => fade.objectToTween.IsActiveSelf;

    public override void DoTween(bool doEnable)
    {
        // the other window begins to fade after the same delay that this one has when it closes
        var replacesOtherWindow = doEnable && IsOtherWindowVisible();
        var delay = replacesOtherWindow ? fade.exitDelay : 0;
        fade.enterDelay = delay;
        growth.enterDelay = delay + growthDelaySeconds;
        base.DoTween(doEnable);
        if (closingPlace is not null)
            MovePanel(isOpening: doEnable, closingPlace.Rect!);
        if (delay > 0)
            CallLater(fade.movementTime, AllowTaps);
    }

    /// <summary>Lets the panel begin in the middle of the screen, and move to a button while it shrinks.</summary>
    void MovePanel(bool isOpening, AnchoredRect button)
    {
        World.Tweens.Kill(this);
        var panel = growth.objectToTween;
        if (isOpening)
        {
            panel.Rect!.AnchoredPosition = Vector2.Zero;
            return;
        }

        var start = panel.Position;
        var end = new Vector3(button.WorldBounds.Centre, 0);
        this.TweenValue(static () => 0f, 1, progress => panel.Position = Vector3.Lerp(start, end, progress), growth.movementTime, Ease.QuadIn);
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
