namespace Engine;

/// <summary>A change to the colours of a graphic, whatever it paints.</summary>
/// <param name="Grey">From 0 (all colours) to 1 (grey).</param>
/// <param name="Tint">Multiplied with the result.</param>
/// <param name="Look">The corresponding look for 3D models.</param>
public sealed record Material(float Grey = 0, Colour? Tint = null, Look Look = Look.Normal)
{
    public static readonly Material Locked = new(1, new Colour(0.85f, 0.85f, 0.88f), Look.Grey);
}
