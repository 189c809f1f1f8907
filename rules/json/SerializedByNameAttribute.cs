namespace Vantor;

/// <summary>Marks an enumeration whose values are written to JSON as names. The values of all other enumerations are written as numbers.</summary>
[AttributeUsage(AttributeTargets.Enum)]
public sealed class SerializedByNameAttribute : Attribute
{
    /// <summary>The value that replaces unknown names when JSON is read. If it is null, an unknown name causes an exception.</summary>
    public int? ValueForUnknownNames { get; }

    public SerializedByNameAttribute() { }

    public SerializedByNameAttribute(int valueForUnknownNames) => ValueForUnknownNames = valueForUnknownNames;
}
