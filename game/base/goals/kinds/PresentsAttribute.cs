namespace Vantor;

/// <summary>Names the kind of goal that a class presents. Each class lies in the folder of the feature to which it leads, and is found by itself.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PresentsAttribute(object kind) : Attribute
{
    public Enum Kind { get; } = (Enum)kind;
}
