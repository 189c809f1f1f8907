using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The ways back from auctions that went wrong.</summary>
public class AuctionEntry : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        World.Slot<OwedRequest>().Find = AuctionReports.FindOwed;
        listeners.Add<OnSceneLoaded>(static e =>
        {
            if (e.sceneName == GameScenes.City)
                AuctionReports.SendUnsent();
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>The auction doesn't take place: home again, and the player learns why.</summary>
    public static async Task LeadBack(string sceneId)
    {
        Send(new TriggerChangePage(CityPages.Main));
        var load = new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: false, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(load);
        await load.Task;
        await SceneLoader.UnloadScene(sceneId);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
        Send(new TriggerOpenPopup(AuctionNotices.NotEntered));
    }
}
