namespace Vantor;

/// <summary>Marks a class that must come after other classes when <see cref="ImplementationFinder"/> finds them together.
/// A comment beside it gives the reason.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RunsAfterAttribute(params Type[] types) : Attribute
{
    public IReadOnlyList<Type> Types => types;
}
