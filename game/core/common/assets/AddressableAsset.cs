namespace Vantor.AddressableSystem;

public interface IAddressableRelease
{
    void Release();
}

/// <summary>One asset by address, for an owner who gives it back when he is done.</summary>
public sealed class AddressableAsset<T>(string assetPath) : IAddressableRelease, IDisposable where T : class
{
    AssetHandle<T>? handle;

    public string GetPath() => assetPath;

    /// <summary>The asset, once it is there.</summary>
    public T? GetResult() => handle?.Asset;

    /// <summary>Loads the asset; ends with none when it is missing, broken or given back meanwhile.</summary>
    public Task<T?> Load() => (handle ??= World.Current.Assets.Load<T>(assetPath)).Task;

    public void Release()
    {
        handle?.Release();
        handle = null;
    }

    public void Dispose() => Release();
}
