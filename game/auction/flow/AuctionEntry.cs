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

    /// <summary>The auction doesn't take place: the player is back where he came from, and learns why.</summary>
    public static async Task LeadBack(RuntimeGameplayData gameplay, bool toMap)
    {
        // the lesson ends with the visit
        var (auction, isFirst) = (gameplay.selectedAuction.id, HelperCore.CheckTutorial(TutorialStageType.FirstAuction));
        (gameplay.selectedAuction, gameplay.hasEntered) = (new(), false);
        Send(new TriggerChangePage(CityPages.Main));
        var load = new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: false, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(load);
        await load.Task;
        await SceneLoader.UnloadScene(gameplay.sceneId);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
        if (isFirst)
        {
            // without the garage nobody can be led: the player looks around alone
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN, forced: true);
            LedPart.End();
            return;
        }
        if (toMap)
            HelperCore.GoToGameplayPin(auction, null, immediate: true, enterPin: true, Explain);
        else
            Explain();

        static void Explain() => Send(new TriggerOpenPopup(AuctionNotices.NotEntered));
    }
}
