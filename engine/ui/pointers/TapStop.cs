namespace Engine;

/// <summary>Keeps taps from what lies below it. Drags and the wheel go on there.</summary>
public sealed class TapStop : Component;
