namespace Vantor;

/// <summary>Marks a list whose entries are stored separately in the database. This is for long lists of which only a few entries change at a time.</summary>
/// <param name="idMember">The name of the field that identifies an entry of the list.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StoredInSeparateRowsAttribute(string idMember) : Attribute
{
    public string IdFieldName => idMember;
}
