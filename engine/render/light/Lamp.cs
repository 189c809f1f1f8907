namespace Engine;

/// <summary>A light in a room. It shines on what faces it, weaker with distance, and casts no shadow. The four nearest to the viewer count.</summary>
public sealed class Lamp : Component
{
    public Colour Colour { get; set; } = Colour.FromHex("FFD9A0");
    public float Strength { get; set; } = 1;

    /// <summary>Nothing is lit beyond it.</summary>
    public float Reach { get; set; } = 6;

    protected internal override void OnEnabled() => World.Stage.Lamps.Add(this);

    protected internal override void OnDisabled() => World.Stage.Lamps.Remove(this);
}
