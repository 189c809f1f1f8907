namespace Vantor.Effects;

/// <summary>The parent of the effects on a target object: a given rectangle, or the target's own parent.</summary>
public enum ContentType
{
    LOCAL = 0,
    PARENT = 1,
}
