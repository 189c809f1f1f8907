namespace Engine;

/// <summary>A cover that blocks taps on everything behind it. Drags and the mouse wheel pass through it.</summary>
public sealed class TapBlocker : Component;
