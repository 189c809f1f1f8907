namespace Vantor;

/// <summary>Whether all of a list of requirements must hold, or one.</summary>
[TravelsByName(0)]
public enum LogicalOperatorType
{
    AND = 0,
    OR = 1,
}
