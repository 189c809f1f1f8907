namespace Engine;

/// <summary>Something that can end while others still hold it.</summary>
public interface ILifetime
{
    bool IsDestroyed { get; }
}

public static class Lifetime
{
    /// <summary>This, or null once it is destroyed.</summary>
    public static T? OrNone<T>(this T? one) where T : class, ILifetime => one is { IsDestroyed: false } ? one : null;
}
