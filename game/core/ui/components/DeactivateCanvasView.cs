namespace Vantor.UI;

/// <summary>Base class of views that can be made to ignore touches.</summary>
public abstract class DeactivateCanvasView : Component
{
    public CanvasGroup interactableCanvas = null!;

    public void SetInteractableCanvas(bool interactable)
    {
        interactableCanvas.IsInteractable = interactable;
        interactableCanvas.CatchesTouches = interactable;
    }
}
