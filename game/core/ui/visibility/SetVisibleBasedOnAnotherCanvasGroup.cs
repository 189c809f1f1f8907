namespace Vantor.Utils;

/// <summary>Shows a canvas group while another one is interactable.</summary>
public class SetVisibleBasedOnAnotherCanvasGroup : Component
{
    public CanvasGroup copyFromCanvas = null!;
    public CanvasGroup thisCanvas = null!;

    protected override void OnStep()
    {
        var isVisible = copyFromCanvas.IsInteractable;
        thisCanvas.IsInteractable = isVisible;
        thisCanvas.CatchesTouches = isVisible;
        thisCanvas.Alpha = isVisible ? 1 : 0;
    }
}
