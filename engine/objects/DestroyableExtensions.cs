namespace Engine;

/// <summary>An object that can be destroyed while others still hold a reference to it.</summary>
public interface IDestroyable
{
    bool IsDestroyed { get; }
}

public static class DestroyableExtensions
{
    /// <summary>Returns this object, or null if it is destroyed.</summary>
    public static T? OrNull<T>(this T? one) where T : class, IDestroyable => one is { IsDestroyed: false } ? one : null;
}
