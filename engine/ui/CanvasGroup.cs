namespace Engine;

/// <summary>Fades a branch of the interface and decides whether it can be touched. The branch is drawn as one layer.</summary>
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
            World.Ui.NoteChange();
        }
    }

    /// <summary>Whether controls in the branch react.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the branch catches touches at all; else they reach what lies behind.</summary>
    public bool BlocksRays { get; set; } = true;
}
