namespace Vantor.AddressableSystem;

/// <summary>Collects the assets that a screen has loaded, to release them together.</summary>
public sealed class AddressableController
{
    readonly List<IAddressableRelease> adressablesRelease = [];

    public void AddRelease(IAddressableRelease? releaseAddressable)
    {
        if (releaseAddressable is not null && !adressablesRelease.Contains(releaseAddressable))
            adressablesRelease.Add(releaseAddressable);
    }

    public void ReleaseAll()
    {
        foreach (var asset in adressablesRelease)
            asset.Release();
        Clear();
    }

    /// <summary>Forgets all collected assets without releasing them.</summary>
    public void Clear() => adressablesRelease.Clear();
}
