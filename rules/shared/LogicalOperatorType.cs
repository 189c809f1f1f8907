namespace Vantor;

/// <summary>Whether all of a list of requirements must hold, or one.</summary>
public enum LogicalOperatorType
{
    AND = 0,
    OR = 1,
}
