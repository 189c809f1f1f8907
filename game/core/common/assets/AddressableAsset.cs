namespace Vantor.AddressableSystem;

public interface IAddressableRelease
{
    void Release();
}

/// <summary>Loads one asset by its address. The owner must release it.</summary>
public sealed class AddressableAsset<T>(string assetPath) : IAddressableRelease, IDisposable where T : class
{
    AssetHandle<T>? handle;

    public string GetPath() => assetPath;

    /// <summary>Returns the asset, or null until it has been loaded.</summary>
    public T? GetResult() => handle?.Asset;

    /// <summary>Loads the asset. Returns null if it is missing, damaged, or released meanwhile.</summary>
    public Task<T?> Load() => (handle ??= World.Current.Assets.Load<T>(assetPath)).LoadTask;

    public void Release()
    {
        handle?.Release();
        handle = null;
    }

    public void Dispose() => Release();
}
