using Vantor.App;
using Vantor.FleaMarket;
using Vantor.League;

namespace Vantor.Tutorial;

/// <summary>Each lesson as somebody hears it who stands behind its door for the first time.</summary>
public sealed class LessonWays : IPageWays
{
    /// <summary>The longest that it takes until somebody speaks.</summary>
    const float Patience = 60;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public IEnumerable<PageWay> Ways =>
    [
        To(TutorialStageType.Building, static () => Do(static () => City.GetLotView(Containers.Get<RuntimePlayerCityScriptable>().Data.GetFreeLotView())!.OnTapLot()),
            static player =>
            {
                player.playerCity.archivedBuildingsData.Clear();
                player.playerCity.buildingsData.RemoveAll(static one => one.buildingType == BuildingType.RENT_HOUSE);
            }),
        House(TutorialStageType.Collections, BuildingType.COLLECTION),
        Auction(TutorialStageType.PowerUpCalculator, "coast_1"),
        Auction(TutorialStageType.PowerUpKick, "coast_1"),
        Auction(TutorialStageType.PowerUpWallet, "dutch_1"),
        To(TutorialStageType.UpgradeBuildingMinor, static () => Do(static () =>
        {
            var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
            City.SetSelectedBuilding(storage, true);
            Containers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(storage.buildingSaveData);
            CityPages.Open(CityPages.BuildingUpgrade);
            CityPages.OpenPopup(CityPages.Upgrade);
        })),
        Auction(TutorialStageType.GuessThePrice, "guess_1"),
        To(TutorialStageType.CityVisit, static () => Do(static () => World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj())),
        House(TutorialStageType.College, BuildingType.COLLEGE),
        Auction(TutorialStageType.BidOrPass, "bid_or_pass_1"),
        House(TutorialStageType.Gallery, BuildingType.GALLERY),
        Auction(TutorialStageType.DutchAuction, "dutch_1"),
        House(TutorialStageType.Dismantle, BuildingType.DISMANTLE),
        To(TutorialStageType.SquareStatue, static () => Do(static () => ((BuildingView)City.GetBaseBuildingViewByPlayerBuildingId(HelperCity.GetEmptySquareStatue()!)!).OnTapBuilding())),
        To(TutorialStageType.FleaMarket, static async () =>
        {
            await PageWay.Open(Interiors.NameOf(BuildingType.FLEAMARKET));
            World.Current.Scenes.Find<FleaMarketBuildingMenu>()!.SetSelectedFleaMarket(Containers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]);
        }),
        Auction(TutorialStageType.SneakPeek, "sneak_peek_1"),
        Auction(TutorialStageType.Big5, "lost_temple_1"),
        House(TutorialStageType.Assemble, BuildingType.ASSEMBLE, "watercraft"),
        To(TutorialStageType.League01, static async () =>
        {
            RuntimeLeagueData.Local.showedLeaguePresentation = true;
            await PageWay.Open(LeaguePages.League);
            LeagueMenuController.Current!.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
        }),
    ];

    public static string NameOf(TutorialStageType lesson) => $"lesson {lesson}";

    static PageWay To(TutorialStageType lesson, Func<Task> door, Action<PlayerData>? prepare = null) => new(NameOf(lesson), async () =>
    {
        await door();
        var (time, scenes) = (World.Current.Time, World.Current.Scenes);
        for (var end = time.Now + Patience; scenes.Find<ActionBalloonObjectEffect>() is null && time.Now < end; await Wait.NextFrame())
            if (Pages.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
    })
    {
        Prepare = player =>
        {
            player.playerTutorials.GetTutorialStageData(lesson).hasComplete = false;
            prepare?.Invoke(player);
        },
    };

    static Task Do(Action act)
    {
        act();
        return Task.CompletedTask;
    }

    static PageWay House(TutorialStageType lesson, BuildingType type, string variant = "") => To(lesson, () => PageWay.Open(Interiors.NameOf(type, variant)));

    static PageWay Auction(TutorialStageType lesson, string id) => To(lesson, () => Do(() => Enter(id)));

    public static void Enter(string auction) =>
        Send(new OnAuctionEnterButtonPressed(auction, Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auction)!, hasDiscount: false, nameof(CurrencyType.ENERGY)));
}
