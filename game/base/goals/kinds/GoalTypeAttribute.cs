namespace Vantor;

/// <summary>
/// Sets the type of goal that a class describes. Each class lies in the folder of the feature to which the goal leads, and is found automatically.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class GoalTypeAttribute(object goalType) : Attribute
{
    public Enum GoalType { get; } = (Enum)goalType;
}
