namespace Vantor;

/// <summary>Marks a class whose data the server stores under the given name, independently of single players, such as offers on a market.
/// Each object has a key of its own. Never change this name, even if the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SharedRecordAttribute(string name) : Attribute
{
    public string Name => name;
}
