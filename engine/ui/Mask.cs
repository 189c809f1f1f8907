namespace Engine;

/// <summary>Shows its branch only inside its rectangle, and lets it be touched only there.</summary>
public sealed class Mask : Component;
