namespace Vantor;

/// <summary>Sets the type of goal that the marked class describes. The game finds all marked classes automatically.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class GoalTypeAttribute(object goalType) : Attribute
{
    public Enum GoalType { get; } = (Enum)goalType;
}
