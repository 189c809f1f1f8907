namespace Vantor.AddressableSystem;

/// <summary>Creates objects from a template, and destroys them together.</summary>
public sealed class AddressableInstanceAsset(string assetPath, SceneObject? parent = null) : IAddressableRelease
{
    readonly List<SceneObject> instantiateObjectsList = [];
    int releaseCount;

    public AddressableInstanceAsset SetParent(SceneObject? newParent)
    {
        parent = newParent;
        return this;
    }

    /// <summary>Creates another object from the template at assetPath. Returns null if that fails, or if Release was called meanwhile.</summary>
    public async Task<SceneObject?> Load()
    {
        var releaseCountAtStart = releaseCount;
        var instance = await World.Current.Assets.Instantiate(assetPath, parent);
        if (instance is null)
            return null;

        var wasReleasedMeanwhile = releaseCount != releaseCountAtStart;
        if (wasReleasedMeanwhile)
        {
            instance.Destroy();
            return null;
        }

        instantiateObjectsList.Add(instance);
        return instance;
    }

    public void Release()
    {
        releaseCount++;
        foreach (var instance in instantiateObjectsList)
            instance.Destroy();
        instantiateObjectsList.Clear();
    }
}
