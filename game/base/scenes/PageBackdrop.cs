namespace Vantor.UI.Kit;

/// <summary>Fills the screen behind a page, below the top bar. The world isn't drawn while the backdrop hides it completely.</summary>
public sealed class PageBackdrop : Component
{
    CanvasGroupTransition fade = null!;

    /// <returns>The transition that shows and hides the backdrop together with its page.</returns>
    public static BaseTransition BuildWithFade(SceneObject canvas, BoxStyle style)
    {
        var backdropObject = canvas.AddChild("backdrop").FillParent();
        backdropObject.SetAsFirstSibling();
        backdropObject.Add<BoxGraphic>(shape => shape.Style = style);
        return backdropObject.Add<PageBackdrop>(backdrop => backdrop.fade = backdropObject.AddFadeInAndOut()).fade;
    }

    protected override void OnStep() => World.Cameras.SetScreenCovered(this, fade.TargetCanvas.Alpha >= 1);

    protected override void OnDisabled() => World.Cameras.SetScreenCovered(this, false);
}
