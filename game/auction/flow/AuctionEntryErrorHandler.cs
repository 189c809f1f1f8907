using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Returns the player to the city if an auction fails to open. Also sends reports of earlier auctions that the server hasn't received yet.</summary>
public class AuctionEntryErrorHandler : Component
{
    const float ReportRetrySeconds = 10;

    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst = AuctionReportSender.CreateUnsentReportRequest;
        listeners.Add<OnSceneLoaded>(e =>
        {
            if (e.sceneName != GameSceneNames.City)
                return;
            AuctionReportSender.SendUnsentReport();
            StartRoutine(nameof(RetryUnsentReport), RetryUnsentReport());
        });
    }

    /// <summary>Repeats the report of an earlier auction until the server has received it. Otherwise the won items would only arrive with the next request
    /// that changes the player's data.</summary>
    static IEnumerator RetryUnsentReport()
    {
        while (AuctionReportSender.HasUnsentReport)
        {
            yield return new WaitSeconds(ReportRetrySeconds);
            // sends nothing between the entry into an auction and the return to the city, because the auction then sends its report itself
            if (GameData.Gameplay is { hasEntered: false, isLeavingAuction: false }
                && WebRequestController.Instance.IsIdle && AuctionReportSender.CreateUnsentReportRequest() is { } request)
                // tries only once, because other requests have to wait meanwhile
                Send(request with { canFailAutoRetriesCount = 0 });
        }
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Returns the player to the city or to the map, because the auction failed to open, and explains why.</summary>
    public static async Task LeaveFailedAuction(RuntimeGameplayData gameplay, bool returnsToMap)
    {
        // remembers whether this is the player's first auction; this can't be checked later, because leaving the auction ends the tutorial
        var auction = gameplay.selectedAuction.id;
        var isFirst = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        gameplay.selectedAuction = new();
        gameplay.hasEntered = false;
        Send(new TriggerChangePage(CityPages.Main));
        var load = new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive, isFirstLoad: false, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(load);
        await load.Task;
        await SceneLoader.UnloadScene(gameplay.sceneId);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
        if (isFirst)
        {
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN, forced: true);
            // ends the guided tutorial, because it can't continue without this auction
            GuidedTutorial.Abort();
            return;
        }

        if (returnsToMap)
            HelperCore.GoToAuctionPin(auction, skipsAnimation: true, enterPin: true, Explain);
        else
            Explain();

        static void Explain() => Send(new TriggerOpenPopup(AuctionProblemPopups.EntryFailedPageName));
    }
}
