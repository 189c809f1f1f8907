namespace Engine;

/// <summary>Draws its branch on a surface of its own, so that moving, turning and scaling it costs no redrawing.</summary>
public sealed class Layer : Component
{
    /// <summary>It keeps its surface while what holds it fades. What lies behind shines through it then, so only what hides little may do so.</summary>
    public bool FadesAlone { get; set; }
}
