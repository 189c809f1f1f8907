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
        listeners.Add<OnSceneLoaded>(OnSceneLoaded);
    }

    void OnSceneLoaded(OnSceneLoaded load)
    {
        if (load.sceneName != GameSceneNames.City)
            return;

        AuctionReportSender.SendUnsentReport();
        StartRoutine(nameof(RetryUnsentReport), RetryUnsentReport());
    }

    /// <summary>Repeats the report of an earlier auction until the server has received it. Otherwise the won items would only arrive with the next request
    /// that changes the player's data.</summary>
    static IEnumerator RetryUnsentReport()
    {
        while (AuctionReportSender.HasUnsentReport)
        {
            yield return new WaitSeconds(ReportRetrySeconds);

            // from the entry into an auction until the return to the city, the auction sends its report itself
            var isInAuction = GameData.Gameplay.hasEntered || GameData.Gameplay.isLeavingAuction;
            if (isInAuction || !WebRequestController.Instance.IsIdle)
                continue;

            // a request that fails isn't repeated at once, because other requests would have to wait meanwhile
            if (AuctionReportSender.CreateUnsentReportRequest() is { } request)
                Send(request with { canFailAutoRetriesCount = 0 });
        }
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Returns the player to the city or to the map, because the auction failed to open, and explains why.</summary>
    public static async Task LeaveFailedAuction(RuntimeGameplayData gameplay, bool returnsToMap)
    {
        // these values can't be read later, because leaving the auction ends the tutorial and resets the selected auction
        var isFirstAuction = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        var auctionId = gameplay.selectedAuction.id;
        gameplay.selectedAuction = new();
        gameplay.hasEntered = false;
        await ReplaceAuctionByCity(gameplay);

        if (isFirstAuction)
            AbortFirstAuction();
        else if (returnsToMap)
            HelperCore.GoToAuctionPin(auctionId, skipsAnimation: true, enterPin: true, callback: ShowExplanation);
        else
            ShowExplanation();
    }

    static async Task ReplaceAuctionByCity(RuntimeGameplayData gameplay)
    {
        Send(new TriggerChangePage(CityPages.Main));
        var cityLoad = new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive,
            isFirstLoad: false, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
        Send(cityLoad);
        await cityLoad.Task;
        await SceneLoader.UnloadScene(gameplay.sceneId);
        HelperCore.FinishLoading(LoadingScreenType.SCENE_AUCTION, forced: true);
    }

    /// <summary>Ends the guided tutorial, which can't continue without the player's first auction.</summary>
    static void AbortFirstAuction()
    {
        // the player still sees the loading screen of the game's start
        HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN, forced: true);
        GuidedTutorial.Abort();
    }

    static void ShowExplanation() => Send(new TriggerOpenPopup(AuctionProblemPopups.EntryFailedPageName));
}
