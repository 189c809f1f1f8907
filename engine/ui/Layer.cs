namespace Engine;

/// <summary>Draws its branch on a surface of its own, so that moving, turning and scaling it costs no redrawing.</summary>
public sealed class Layer : Component;
