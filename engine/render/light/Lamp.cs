namespace Engine;

/// <summary>A lamp in a room. Its light gets weaker with the distance and casts no shadow. Only the four lamps nearest to the viewer shine.</summary>
public sealed class Lamp : Component
{
    public Colour Colour { get; set; } = Colour.FromHex("FFD9A0");
    public float Intensity { get; set; } = 1;

    /// <summary>The distance from the lamp at which its light ends, in metres.</summary>
    public float LightRadius { get; set; } = 6;

    protected internal override void OnEnabled() => World.RenderScene.Lamps.Add(this);

    protected internal override void OnDisabled() => World.RenderScene.Lamps.Remove(this);
}
