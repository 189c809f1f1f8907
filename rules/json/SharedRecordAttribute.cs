namespace Vantor;

/// <summary>Marks a class whose objects don't belong to the data of a single player, such as offers on the market.
/// The server stores them under the given name, each with its own key. Never change this name, even if the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SharedRecordAttribute(string name) : Attribute
{
    public string Name => name;
}
