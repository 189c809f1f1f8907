namespace Vantor;

/// <summary>Marks a class whose data the server stores independently of single players, such as offers on a market.
/// Each object has a key of its own. Never change the name in the brackets, even if the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WorldRecordAttribute(string name) : Attribute
{
    public string Name => name;
}
