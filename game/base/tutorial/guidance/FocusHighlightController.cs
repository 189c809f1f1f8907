namespace Vantor;

/// <summary>The dark overlay that several spotlight effects share. It is hidden when the last spotlight has ended.</summary>
public class FocusHighlightController : Component
{
    /// <summary>The number of spotlight effects that use the overlay now.</summary>
    int spotlightCount;

    public BaseTransition groupTransition = null!;

    /// <summary>The parent of the spotlights.</summary>
    public SceneObject content = null!;

    /// <summary>The dark area that covers the whole screen while there is no spotlight.</summary>
    public SceneObject fullScreenOverlay = null!;

    public SceneObject GetContent() => content;

    /// <summary>Must be called when a spotlight effect begins.</summary>
    public void Show()
    {
        spotlightCount++;
        if (spotlightCount >= 1)
            groupTransition.Show();
        UpdateFullScreenOverlay();
    }

    /// <summary>Must be called when a spotlight effect has ended.</summary>
    public void Hide()
    {
        spotlightCount--;
        if (spotlightCount <= 0)
            groupTransition.Hide();
        UpdateFullScreenOverlay();
    }

    void UpdateFullScreenOverlay() => fullScreenOverlay.SetActive(content.Children.Count == 0);

    public static FocusHighlightController Build(SceneObject canvas) => canvas.Add<FocusHighlightController>(controller =>
    {
        var overlay = canvas.AddChild("dark").FillParent();

        // don't draw the parts of the dark areas that lie outside the screen
        overlay.Add<ClipMask>();
        controller.fullScreenOverlay = overlay.AddChild("veil").FillParent();
        controller.fullScreenOverlay.AddBackground(Theme.MediumOverlay);
        controller.content = overlay.AddChild("spots").FillParent();

        controller.groupTransition = canvas.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = overlay;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.35f;
        });
        controller.groupTransition.SetState(false);
    });
}
