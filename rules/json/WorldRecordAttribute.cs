namespace Vantor;

/// <summary>Marks a record that belongs to no player: an offer on a market, a league's group. Each has a key of its own. The name never changes: whoever renames the class leaves the name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WorldRecordAttribute(string name) : Attribute
{
    public string Name => name;
}
