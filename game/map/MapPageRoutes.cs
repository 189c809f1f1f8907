using Vantor.App;

namespace Vantor;

/// <summary>Opens the map, the panels of its pins and the pages about auctions, for tests and screenshots. The routes to panels also set a suitable
/// player level.</summary>
public sealed class MapPageRoutes : IPageRoutes
{
    const string InvitationPinId = "Invite_lost_temple";

    public IEnumerable<PageRoute> Routes =>
    [
        CreatePanelRoute("map los angeles", "Auction_Core_1", 1),
        CreatePanelRoute("map denver", "Auction_Core_7", 12),
        CreatePanelRoute("map detroit", "Auction_Core_13", 42),
        CreatePanelRoute("map set at 5", "Collection_garage_band", 5),
        CreatePanelRoute("map set at 25", "Collection_garage_band", 25),
        CreatePanelRoute("map set at 45", "Collection_garage_band", 45),
        CreatePanelRoute("map season", "Season_winter", 9),
        CreatePanelRoute("map closed", "Auction_Core_5", 3),
        CreatePanelRoute("map big five", "BigFive_lost_temple", 14),
        CreatePanelRoute("map great collection", InvitationPinId, 14, CreateInvitation),
        CreatePanelRoute("map all big fives", "AllBigFives", 24),
        CreatePanelRoute("map all collections", "AllCollections", 24),
        CreatePanelRoute("map quiz", "Guess_1", 9),
        CreatePanelRoute("map hidden", "Hidden_1", 9),
        CreatePanelRoute("map category", "Category_toys", 9),
        CreatePanelRoute("map desert base", "Category_technology", 9),
        CreatePanelRoute("map special", "Special_lost_luggage", 9),
        CreatePanelRoute("map barn find", "BarnFind_1", 9),
        new("map of a beginner",
            static () => PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map)) { PrepareTestPlayer = static player => player.playerStatus.level = 5 },
        new("map position", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
            World.Current.Scenes.Find<GetMapPositionTool>()!.Enabled = true;
        }) { PrepareTestPlayer = static _ => { } },
        new("map with an invitation", static () =>
        {
            CreateInvitation();
            return PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
        }),
        new("level up that opens a vault")
        {
            PrepareTestPlayer = static player =>
            {
                player.owedLevels.levels = [13];
                player.playerStatus.level = 13;
                player.playerAuctionsBigTasks.GetPinAuctionBigTasksData("BigFive_lost_temple")!.auctionOrder = 4;
            },
        },
        new("board_ajar", static () =>
        {
            HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
            return Task.CompletedTask;
        })
        {
            PrepareTestPlayer = static player => Array.ForEach(player.playerAuctionsBigTasks.GetPinAuctionBigTasksData("BigFive_lost_temple")!.bigTasks,
                static task => task.collected = true),
        },
        new(MapPageNames.Invitation, static async () =>
        {
            CreateInvitation();
            await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Invitation);
            var letter = World.Current.Scenes.Find<CityAuctionInvitationView>()!;
            await HelperCore.WaitUntil(() => letter.buttonToOpen.IsActiveSelf);
            letter.OpenAnimation();
        }),
        new(MapPageNames.SpecialAuction, static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.SpecialAuction);
            var popup = World.Current.Scenes.Find<SpecialAuctionPopup>()!;
            popup.Init(GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("special_lost_luggage")!);
            popup.FillPopUp();
        }),
    ];

    static void CreateInvitation() => GameData.Player.playerGameplayData.SetAuctionInvite(
        new() { pinConfigId = InvitationPinId, unitsWonTarget = 1, endDateTime = GameTimeController.GetServerCurrentTime().AddHours(20) }, showInvite: false);

    static PageRoute CreatePanelRoute(string name, string pinId, int playerLevel, Action? prepareMap = null) => new(name, async () =>
    {
        prepareMap?.Invoke();
        await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
        GameData.MapPins.GetPinOnMap(pinId, ignoreEnabled: true)!.EnterPinPreAction();
    })
    {
        PrepareTestPlayer = player => player.playerStatus.level = playerLevel,
    };
}
