namespace Vantor.SceneLoading;

/// <summary>Loads and unloads the scenes of auctions, galleries and the shop for haul cars. Only one copy of each scene is loaded at a time.</summary>
public static class SceneLoader
{
    static Dictionary<string, SceneLoadOperation> ScenesHandlers => World.Current.GetSingleton<Handles>().OperationsByScene;

    public static Task<Scene?> CreateAuctionScene(string auctionId) => CreateScene(auctionId, "Assets/Auctions/");

    public static Task<Scene?> CreateGalleryScene(string galleryId) => CreateScene(galleryId, "Assets/Galleries/");

    public static Task<Scene?> CreateHaulShopScene(string haulShopId) => CreateScene(haulShopId, "Assets/HaulShop/");

    /// <summary>Loads a scene after unloading an earlier copy of it. Returns null if it can't be loaded.</summary>
    static async Task<Scene?> CreateScene(string sceneId, string prefix)
    {
        while (ShouldUnloadThroughHere(sceneId))
            await UnloadScene(sceneId);
        var load = ScenesHandlers[sceneId] = World.Current.Scenes.Load(prefix + sceneId, additive: true);
        return await load.Task;
    }

    public static async Task UnloadScene(string sceneId)
    {
        if (!ScenesHandlers.TryGetValue(sceneId, out var load))
        {
            VtrLogger.LogException("Attempting to unload a scene that was never loaded: " + sceneId);
            return;
        }

        if (await load.Task is { } scene)
            await World.Current.Scenes.Unload(scene);

        // removes the entry, unless a new copy of the scene was loaded meanwhile
        if (ScenesHandlers.GetValueOrDefault(sceneId) == load)
            ScenesHandlers.Remove(sceneId);
    }

    /// <summary>Returns whether this class has loaded the scene.</summary>
    public static bool ShouldUnloadThroughHere(string sceneId) => ScenesHandlers.ContainsKey(sceneId);

    sealed class Handles
    {
        public readonly Dictionary<string, SceneLoadOperation> OperationsByScene = [];
    }
}
