namespace Engine;

/// <summary>A group of interface elements: the object of this component and all its child objects. They fade together, and can be protected from touches
/// together.</summary>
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
