namespace Vantor;

/// <summary>Records carry this enumeration by the names of its members; others travel as numbers.</summary>
[AttributeUsage(AttributeTargets.Enum)]
public sealed class TravelsByNameAttribute : Attribute
{
    /// <summary>What an unknown name is read as; without one it is refused.</summary>
    public int? Unknown { get; }

    public TravelsByNameAttribute() { }

    public TravelsByNameAttribute(int unknown) => Unknown = unknown;
}
