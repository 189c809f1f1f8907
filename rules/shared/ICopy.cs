namespace Vantor;

/// <summary>Gives a record of its own with the same values.</summary>
public interface ICopy<out T>
{
    T Copy();
}
