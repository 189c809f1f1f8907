namespace Vantor.Effects;

/// <summary>
/// Selects the parent of the effects that point at an object. LOCAL uses the rectangle in <see cref="TargetObjectSettingsData.content"/>, PARENT uses the
/// object's own parent.
/// </summary>
public enum ContentType
{
    LOCAL = 0,
    PARENT = 1,
}
