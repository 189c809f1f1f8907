namespace Vantor.AddressableSystem;

/// <summary>Collects what a screen has loaded, to give it back together.</summary>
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

    /// <summary>Forgets what was collected without giving it back.</summary>
    public void Clear() => adressablesRelease.Clear();
}
