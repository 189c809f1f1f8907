namespace Vantor;

/// <summary>Marks a record that the server keeps for each player, under a name that never changes: whoever renames the class leaves the name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PlayerRecordAttribute(string name) : Attribute
{
    public string Name => name;
}
