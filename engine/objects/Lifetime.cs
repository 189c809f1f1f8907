namespace Engine;

/// <summary>An object that can be destroyed while others still hold a reference to it.</summary>
public interface ILifetime
{
    bool IsDestroyed { get; }
}

public static class Lifetime
{
    /// <summary>Returns this object, or null if it is destroyed.</summary>
    public static T? OrNone<T>(this T? one) where T : class, ILifetime => one is { IsDestroyed: false } ? one : null;
}
