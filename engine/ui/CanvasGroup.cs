namespace Engine;

/// <summary>A group in the interface, made of its object and everything below it, that can fade and can
/// be protected from touches. It is drawn as one picture.</summary>
public sealed class CanvasGroup : Component
{
    float alpha = 1;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value)
                return;
            alpha = value;
            World.Ui.ReportChange();
        }
    }

    /// <summary>True if the controls in this group react to the player.</summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>True if the group catches touches. Otherwise they reach the objects behind it.</summary>
    public bool CatchesTouches { get; set; } = true;
}
