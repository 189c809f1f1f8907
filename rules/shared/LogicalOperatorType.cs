namespace Vantor;

/// <summary>Whether all requirements of a list must be met (AND) or at least one (OR).</summary>
[SerializedByName(0)]
public enum LogicalOperatorType
{
    AND = 0,
    OR = 1,
}
