namespace Vantor.AddressableSystem;

/// <summary>Builds objects from one template, and destroys all of them together.</summary>
public sealed class AddressableInstanceAsset(string assetPath, SceneObject? parent = null) : IAddressableRelease
{
    readonly List<SceneObject> instantiateObjectsList = [];
    int releases;

    public AddressableInstanceAsset SetParent(SceneObject? newParent)
    {
        parent = newParent;
        return this;
    }

    /// <summary>Builds one more object; ends with none when the template fails or was given back meanwhile.</summary>
    public async Task<SceneObject?> Load()
    {
        var release = releases;
        var instance = await World.Current.Assets.Instantiate(assetPath, parent);
        if (instance is null)
            return null;
        if (release != releases)
        {
            instance.Destroy();
            return null;
        }
        instantiateObjectsList.Add(instance);
        return instance;
    }

    public void Release()
    {
        releases++;
        foreach (var instance in instantiateObjectsList)
            instance.Destroy();
        instantiateObjectsList.Clear();
    }
}
