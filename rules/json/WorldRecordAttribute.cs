namespace Vantor;

/// <summary>Marks a record that doesn't belong to a single player, such as an offer on a market. Each record has its own
/// key. The name must never change, even if the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WorldRecordAttribute(string name) : Attribute
{
    public string Name => name;
}
