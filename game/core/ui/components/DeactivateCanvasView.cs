namespace Vantor.UI;

/// <summary>A view that can be closed to touches while it is busy.</summary>
public abstract class DeactivateCanvasView : Component
{
    public CanvasGroup interactableCanvas = null!;

    public void SetInteractableCanvas(bool interactable) => (interactableCanvas.Interactable, interactableCanvas.BlocksRays) = (interactable, interactable);
}
