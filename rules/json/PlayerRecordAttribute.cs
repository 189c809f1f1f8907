namespace Vantor;

/// <summary>Marks a record that the server stores for each player under this name. The name must never change, even if the class is renamed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PlayerRecordAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>If true, the record is sent at the start of the game, and with the answer to each operation that has changed it.</summary>
    public bool IsSentWithAnswers { get; init; }
}
