namespace Vantor;

/// <summary>A record that can create a copy of itself.</summary>
public interface ICopy<out T>
{
    T Copy();
}
