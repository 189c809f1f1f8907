namespace Vantor;

/// <summary>Marks a list whose entries are stored separately. This is for lists with many entries, of which only a few change at a time.</summary>
/// <param name="id">The name of the member that identifies an entry.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SeparateRowsAttribute(string id) : Attribute
{
    public string IdMember => id;
}
