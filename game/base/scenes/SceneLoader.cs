namespace Vantor.SceneLoading;

/// <summary>Loads the scenes of which there are many: one for each auction, gallery and haul shop. Of each only one copy stands at a time.</summary>
public static class SceneLoader
{
    sealed class Handles
    {
        public readonly Dictionary<string, SceneLoad> Loads = [];
    }

    static Dictionary<string, SceneLoad> ScenesHandlers => World.Current.Slot<Handles>().Loads;

    public static Task<Scene?> CreateAuctionScene(string auctionId) => CreateScene(auctionId, "Assets/Auctions/");

    public static Task<Scene?> CreateGalleryScene(string galleryId) => CreateScene(galleryId, "Assets/Galleries/");

    public static Task<Scene?> CreateHaulShopScene(string haulShopId) => CreateScene(haulShopId, "Assets/HaulShop/");

    /// <summary>Ends with the scene, or with none when it can't be loaded. An earlier copy goes first.</summary>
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
        // a fresh copy that came meanwhile stays
        if (ScenesHandlers.GetValueOrDefault(sceneId) == load)
            ScenesHandlers.Remove(sceneId);
    }

    /// <summary>Whether a scene of this id was loaded here.</summary>
    public static bool ShouldUnloadThroughHere(string sceneId) => ScenesHandlers.ContainsKey(sceneId);
}
