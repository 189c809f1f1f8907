namespace Vantor.Effects;

/// <summary>Under what the effects of a target are placed: a given rectangle, or the target's own parent.</summary>
public enum ContentType
{
    LOCAL = 0,
    PARENT = 1,
}
