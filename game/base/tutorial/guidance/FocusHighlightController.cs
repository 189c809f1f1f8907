namespace Vantor;

/// <summary>The dark overlay that several spotlight effects share. It is hidden when the last of them has ended.</summary>
public class FocusHighlightController : Component
{
    int count;

    public BaseTransition groupTransition = null!;
    public SceneObject content = null!;

    /// <summary>Covers the whole screen while no spotlight is shown.</summary>
    public SceneObject fullScreenOverlay = null!;

    public SceneObject GetContent() => content;

    public void Show()
    {
        if (++count >= 1)
            groupTransition.DoTween(true);
        UpdateFullScreenOverlay();
    }

    public void Hide()
    {
        if (--count <= 0)
            groupTransition.DoTween(false);
        UpdateFullScreenOverlay();
    }

    void UpdateFullScreenOverlay() => fullScreenOverlay.SetActive(content.Children.Count == 0);

    public static FocusHighlightController Build(SceneObject canvas) => canvas.Add<FocusHighlightController>(one =>
    {
        var home = canvas.Child("dark").FillParent();
        // the dark areas around a spotlight are larger than the screen; the mask avoids painting the part outside it
        home.Add<Mask>();
        one.fullScreenOverlay = home.Child("veil").FillParent();
        one.fullScreenOverlay.AddBackground(Theme.SpotVeil);
        one.content = home.Child("spots").FillParent();
        one.groupTransition = canvas.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = home;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.35f;
        });
        one.groupTransition.SetState(false);
    });
}
