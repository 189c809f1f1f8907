namespace Vantor;

/// <summary>Marks the list of a stored record whose entries are stored one by one, since there are many and few change at a time.</summary>
/// <param name="id">The member of an entry that tells it from the others.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OwnRowsAttribute(string id) : Attribute
{
    public string Id => id;
}
