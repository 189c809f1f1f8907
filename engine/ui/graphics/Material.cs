namespace Engine;

/// <summary>Makes something look other than it is painted, without touching how it is painted.</summary>
/// <param name="Grey">1 takes all colour out of it.</param>
/// <param name="Tint">Multiplied with what is left.</param>
/// <param name="Look">The same for models.</param>
public sealed record Material(float Grey = 0, Colour? Tint = null, Look Look = Look.Normal)
{
    public static readonly Material Locked = new(1, new Colour(0.85f, 0.85f, 0.88f), Look.Grey);
}
