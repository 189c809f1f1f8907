using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Takes the player from the city into an auction.</summary>
public class AuctionEntry : Component
{
    const int LeastRoom = 3;

    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimePlayerDataScriptable> playerScriptable = new();

    readonly Listeners listeners = new();
    bool isEntering;

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    protected override void OnCreated()
    {
        World.Slot<OwedRequest>().Find = AuctionReports.FindOwed;
        Listen();
    }

    void Listen() => listeners
        .Add<OnAuctionEnterButtonPressed>(Enter)
        .Add<OnSceneLoaded>(static e =>
        {
            if (e.sceneName == GameScenes.City)
                AuctionReports.SendUnsent();
        });

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Enter(OnAuctionEnterButtonPressed e)
    {
        if (isEntering)
            return;
        if (playerScriptable.Value.Data.playerInventory.GetEmptySpaces() < LeastRoom && !e.hasDiscount && !Gameplay.playingThroughTool && !HelperCore.HasTutorial())
        {
            InventoryIsFull.Open();
            return;
        }
        Gameplay.selectedAuction = e.auctionData;
        Gameplay.hasDiscount = e.hasDiscount;
        Gameplay.paymentCurrency = e.paymentCurrency;
        e.onFinish?.Invoke();
        StartAuction().Forget();
    }

    async Task StartAuction()
    {
        isEntering = true;
        try
        {
            HelperCore.StartLoading(LoadingScreenType.SCENE_AUCTION);
            Gameplay.requestTask = Gameplay.playingThroughTool ? null : DoRequest();
            var local = playerScriptable.Value.Data.playerLocalGameplayData;
            var counters = local.GetAuctionLocalData(Gameplay.selectedAuction.id);
            counters.numberTimesPlayedInThisState++;
            counters.lastNumberAuctionsPlayed = ++local.numberAuctionsPlayed;
            var leave = new TriggerUnloadScene(GameScenes.City, LoadingScreenType.SCENE_AUCTION, changeScenes: false);
            Send(leave);
            await leave.Task;
            Send(new TriggerChangeSecondaryVirtualCamera());
            Gameplay.InstantiateAuctionScene();
            await Gameplay.sceneTask!;
        }
        finally
        {
            isEntering = false;
        }
    }

    async Task<bool> DoRequest()
    {
        var auction = Gameplay.selectedAuction.id;
        var pin = Containers.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auction)?.id ?? "";
        var answer = await AuctionRequests.GetAuction(auction, pin, HelperCore.GetCurrentTutorial(), Gameplay.hasDiscount, Gameplay.paymentCurrency);
        Gameplay.auctionUnitsData = answer.isSuccess ? answer.Result : null;
        return answer.isSuccess;
    }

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
