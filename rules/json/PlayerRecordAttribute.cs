namespace Vantor;

/// <summary>Marks a record that the server keeps for each player, under a name that never changes: whoever renames the class leaves the name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PlayerRecordAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>Every answer whose operation has changed the record brings it along, and so does the state with which the game starts.</summary>
    public bool JoinsAnswers { get; init; }
}
