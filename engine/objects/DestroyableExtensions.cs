namespace Engine;

/// <summary>An object that can be destroyed while others still hold a reference to it.</summary>
public interface IDestroyable
{
    bool IsDestroyed { get; }
}

public static class DestroyableExtensions
{
    /// <summary>Returns this object, or null if it is destroyed.</summary>
    public static T? NullIfDestroyed<T>(this T? target) where T : class, IDestroyable => target is { IsDestroyed: false } ? target : null;
}
