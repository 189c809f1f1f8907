using Vantor.App;

namespace Vantor;

/// <summary>Page routes to the map and its panels, each with a player of a suitable level.</summary>
public sealed class MapWays : IPageWays
{
    const string Invitation = "Invite_lost_temple";

    public IEnumerable<PageWay> Ways =>
    [
        Panel("map los angeles", "Auction_Core_1", 1),
        Panel("map denver", "Auction_Core_7", 12),
        Panel("map detroit", "Auction_Core_13", 42),
        Panel("map set at 5", "Collection_garage_band", 5),
        Panel("map set at 25", "Collection_garage_band", 25),
        Panel("map set at 45", "Collection_garage_band", 45),
        Panel("map season", "Season_winter", 9),
        Panel("map closed", "Auction_Core_5", 3),
        Panel("map big five", "BigFive_lost_temple", 14),
        Panel("map great collection", Invitation, 14, Invite),
        Panel("map all big fives", "AllBigFives", 24),
        Panel("map all collections", "AllCollections", 24),
        Panel("map quiz", "Guess_1", 9),
        Panel("map hidden", "Hidden_1", 9),
        Panel("map category", "Category_toys", 9),
        Panel("map desert base", "Category_technology", 9),
        Panel("map special", "Special_lost_luggage", 9),
        Panel("map barn find", "BarnFind_1", 9),
        new("map of a beginner", static () => PageWay.Open(MapPages.Map)) { Prepare = static player => player.playerStatus.level = 5 },
        new("map position", static async () =>
        {
            await PageWay.Open(MapPages.Map);
            World.Current.Scenes.Find<GetMapPositionTool>()!.Enabled = true;
        }) { Prepare = static _ => { } },
        new("map with an invitation", static () =>
        {
            Invite();
            return PageWay.Open(MapPages.Map);
        }),
        new("level up that opens a vault")
        {
            Prepare = static player =>
            {
                (player.owedLevels.levels, player.playerStatus.level) = ([13], 13);
                player.playerAuctionsBigTasks.GetPinAuctionBigTasksData("BigFive_lost_temple")!.auctionOrder = 4;
            },
        },
        new("board_ajar", static () =>
        {
            HubTasksController.Open(HubTasksTab.BIG_TASKS);
            return Task.CompletedTask;
        })
        {
            Prepare = static player => Array.ForEach(player.playerAuctionsBigTasks.GetPinAuctionBigTasksData("BigFive_lost_temple")!.bigTasks, static task => task.collected = true),
        },
        new(MapPages.Invitation, static async () =>
        {
            Invite();
            await PageWay.Open(MapPages.Invitation);
            var letter = World.Current.Scenes.Find<CityAuctionInvitationView>()!;
            await HelperCore.WaitUntil(() => letter.buttonToOpen.ActiveSelf);
            letter.OpenAnimation();
        }),
        new(MapPages.SpecialAuction, static async () =>
        {
            await PageWay.Open(MapPages.SpecialAuction);
            var popup = World.Current.Scenes.Find<SpecialAuctionPopup>()!;
            popup.Init(Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById("special_lost_luggage")!);
            popup.FillPopUp();
        }),
    ];

    static void Invite() => Containers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData.SetAuctionInvite(
        new() { pinConfigId = Invitation, unitsWonTarget = 1, endDateTime = GameTimeController.GetServerCurrentTime().AddHours(20) }, showInvite: false);

    static PageWay Panel(string name, string pin, int level, Action? before = null) => new(name, async () =>
    {
        before?.Invoke();
        await PageWay.Open(MapPages.Map);
        Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetPinOnMap(pin, ignoreEnabled: true)!.EnterPinPreAction();
    })
    {
        Prepare = player => player.playerStatus.level = level,
    };
}
