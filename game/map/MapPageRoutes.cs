using Vantor.App;

namespace Vantor;

/// <summary>Opens the map, the panels of its pins and the pages about auctions, for tests and screenshots. The routes to panels also set a suitable
/// player level.</summary>
public sealed class MapPageRoutes : IPageRoutes
{
    const string InvitationPinId = "Invite_lost_temple", TemplePinId = "BigFive_lost_temple";

    public IEnumerable<PageRoute> Routes =>
    [
        CreatePanelRoute("map los angeles", "Auction_Core_1", playerLevel: 1),
        CreatePanelRoute("map denver", "Auction_Core_7", playerLevel: 12),
        CreatePanelRoute("map detroit", "Auction_Core_13", playerLevel: 42),
        CreatePanelRoute("map set at 5", "Collection_garage_band", playerLevel: 5),
        CreatePanelRoute("map set at 25", "Collection_garage_band", playerLevel: 25),
        CreatePanelRoute("map set at 45", "Collection_garage_band", playerLevel: 45),
        CreatePanelRoute("map season", "Season_winter", playerLevel: 9),
        CreatePanelRoute("map closed", "Auction_Core_5", playerLevel: 3),
        CreatePanelRoute("map big five", TemplePinId, playerLevel: 14),
        CreatePanelRoute("map great collection", InvitationPinId, playerLevel: 14, prepareMap: CreateInvitation),
        CreatePanelRoute("map all big fives", "AllBigFives", playerLevel: 24),
        CreatePanelRoute("map all collections", "AllCollections", playerLevel: 24),
        CreatePanelRoute("map quiz", "Guess_1", playerLevel: 9),
        CreatePanelRoute("map hidden", "Hidden_1", playerLevel: 9),
        CreatePanelRoute("map category", "Category_toys", playerLevel: 9),
        CreatePanelRoute("map desert base", "Category_technology", playerLevel: 9),
        CreatePanelRoute("map special", "Special_lost_luggage", playerLevel: 9),
        CreatePanelRoute("map barn find", "BarnFind_1", playerLevel: 9),
        new("map of a beginner", OpenMap) { PrepareTestPlayer = static player => player.playerStatus.level = 5 },
        new("map position", OpenMapPositionTool) { PrepareTestPlayer = static _ => { } },
        new("map with an invitation", OpenMapWithInvitation),
        new("level up that opens a vault") { PrepareTestPlayer = PrepareVaultUnlockByLevelUp },
        new("board_ajar", OpenBig5Board) { PrepareTestPlayer = CompleteCurrentVaultTasks },
        new(MapPageNames.Invitation, OpenInvitationLetter),
        new(MapPageNames.SpecialAuction, OpenSpecialAuctionPopup),
    ];

    /// <summary>Creates a route that opens the map, and on it the panel of a pin.</summary>
    /// <param name="prepareMap">Changes the player's data before the map opens, if the panel needs this.</param>
    static PageRoute CreatePanelRoute(string name, string pinId, int playerLevel, Action? prepareMap = null)
    {
        return new(name, OpenPanel) { PrepareTestPlayer = player => player.playerStatus.level = playerLevel };

        async Task OpenPanel()
        {
            prepareMap?.Invoke();
            await OpenMap();
            OpenPinPanel(pinId);
        }
    }

    /// <summary>Opens the panel of a pin on the map, even if the pin isn't unlocked yet.</summary>
    static void OpenPinPanel(string pinId) => GameData.MapPins.GetPinOnMap(pinId, ignoreEnabled: true)!.EnterPinPreAction();

    static Task OpenMap() => PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);

    static async Task OpenMapPositionTool()
    {
        await OpenMap();
        World.Current.Scenes.Find<GetMapPositionTool>()!.Enabled = true;
    }

    // --- invitation

    /// <summary>Invites the player to an auction. The page with the invitation doesn't open by itself.</summary>
    static void CreateInvitation()
    {
        var invitation = new AuctionInvite
        {
            pinConfigId = InvitationPinId,
            unitsWonTarget = 1,
            endDateTime = GameTimeController.GetServerCurrentTime().AddHours(20),
        };
        GameData.Player.playerGameplayData.SetAuctionInvite(invitation, showInvite: false);
    }

    static Task OpenMapWithInvitation()
    {
        CreateInvitation();
        return OpenMap();
    }

    /// <summary>Opens the page with an invitation, and on it the letter.</summary>
    static async Task OpenInvitationLetter()
    {
        CreateInvitation();
        await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Invitation);

        // the button appears when the closed letter has arrived
        var letter = World.Current.Scenes.Find<CityAuctionInvitationView>()!;
        await HelperCore.WaitUntil(() => letter.buttonToOpen.IsActiveSelf);
        letter.OpenLetter();
    }

    // --- Big 5 items and special auctions

    /// <summary>Gives the player a new level that unlocks the auction of a Big 5 item whose tasks are already done.</summary>
    static void PrepareVaultUnlockByLevelUp(PlayerData player)
    {
        player.owedLevels.levels = [13];
        player.playerStatus.level = 13;

        // the player now has the tasks for item 4, so those for items 1 to 3 are done
        player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!.auctionOrder = 4;
    }

    static void CompleteCurrentVaultTasks(PlayerData player)
    {
        foreach (var task in player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!.bigTasks)
            task.collected = true;
    }

    static Task OpenBig5Board()
    {
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
        return Task.CompletedTask;
    }

    static async Task OpenSpecialAuctionPopup()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.SpecialAuction);

        var popup = World.Current.Scenes.Find<SpecialAuctionPopup>()!;
        popup.Init(GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("special_lost_luggage")!);
        popup.FillPopUp();
    }
}
