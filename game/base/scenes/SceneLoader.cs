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
        // a loop, because another call can load the scene again while this one waits
        while (HasLoaded(sceneId))
            await UnloadScene(sceneId);

        var loadOperation = World.Current.Scenes.Load(prefix + sceneId, additive: true);
        ScenesHandlers[sceneId] = loadOperation;
        return await loadOperation.Task;
    }

    /// <summary>Unloads a scene that this class has loaded. Logs an error for other scenes.</summary>
    public static async Task UnloadScene(string sceneId)
    {
        if (!ScenesHandlers.TryGetValue(sceneId, out var loadOperation))
        {
            VtrLogger.LogException("Attempting to unload a scene that was never loaded: " + sceneId);
            return;
        }

        // a scene that is still loading can only be unloaded afterwards
        var scene = await loadOperation.Task;
        if (scene is not null)
            await World.Current.Scenes.Unload(scene);

        // keeps the new entry if the scene was loaded again in the meantime
        var isSameOperation = ScenesHandlers.GetValueOrDefault(sceneId) == loadOperation;
        if (isSameOperation)
            ScenesHandlers.Remove(sceneId);
    }

    /// <summary>Returns whether this class has loaded the scene, and so must also unload it.</summary>
    public static bool ShouldUnloadThroughHere(string sceneId) => ScenesHandlers.ContainsKey(sceneId);

    static bool HasLoaded(string sceneId) => ShouldUnloadThroughHere(sceneId);

    sealed class Handles
    {
        public readonly Dictionary<string, SceneLoadOperation> OperationsByScene = [];
    }
}
