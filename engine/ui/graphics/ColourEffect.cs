namespace Engine;

/// <summary>A change to all colours of a graphic, for example to show that something is locked.</summary>
/// <param name="Grey">How far the colours fade to grey, from 0 (not at all) to 1 (completely).</param>
/// <param name="Tint">A colour by which all colours are then multiplied; null for none.</param>
/// <param name="Look">The corresponding look for 3D models.</param>
public sealed record ColourEffect(float Grey = 0, Colour? Tint = null, ModelLook Look = ModelLook.Normal)
{
    public static readonly ColourEffect ForLockedContent = new(1, new Colour(0.85f, 0.85f, 0.88f), ModelLook.Grey);
}
