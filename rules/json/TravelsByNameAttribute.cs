namespace Vantor;

/// <summary>Marks an enumeration whose values are written to JSON by name. All others are written as numbers.</summary>
[AttributeUsage(AttributeTargets.Enum)]
public sealed class TravelsByNameAttribute : Attribute
{
    /// <summary>The value for unknown names. If it is null, an unknown name causes an exception.</summary>
    public int? UnknownValue { get; }

    public TravelsByNameAttribute() { }

    public TravelsByNameAttribute(int unknown) => UnknownValue = unknown;
}
