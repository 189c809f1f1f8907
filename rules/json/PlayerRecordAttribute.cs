namespace Vantor;

/// <summary>Marks a class whose data the server stores for each player, under the given name. Never change this name, even if the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PlayerRecordAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>If true, the server sends this record to the client at the start of
    /// the game, and with the answer to each operation that has changed it.</summary>
    public bool IsSentWithResponses { get; init; }
}
