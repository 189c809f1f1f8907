using System.Security.Cryptography;
using Tests.Server;

namespace Tests.Game.App;

public sealed class PageNavigatorTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>Opens a page for a player who began some days ago, as the --page switch does.</summary>
    [Fact]
    public void Page_navigator_opens_the_pawnshop_offer_several_days_after_joining()
    {
        var ahead = TimeSpan.FromDays(PageNavigator.FindPageRoute("pawnshop bad offer")!.DaysSinceTestPlayerJoined);
        var clock = new ManualClock(DateTimeOffset.UtcNow + ahead);
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        Assert.Contains("IN_PAWNSHOP", PageNavigator.GetPageNames(world));
        using var start = GameStartUp.ConfigureAndStart(folder.FolderPath, SamplePlayerProgress.Full, ahead);
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        new PageNavigator(world, clock).GoToPage("pawnshop bad offer");
        Assert.True(world.Scenes.Find<PawnshopBuildingMenu>()!.offerPopup.Object.IsActiveInHierarchy);
        Assert.InRange(GameTimeController.GetServerCurrentTime() - DateTime.UtcNow, ahead - TimeSpan.FromMinutes(5), ahead + TimeSpan.FromMinutes(5));

        // at least one item must date from the player's first day; the following days may have added others
        Assert.Contains(GameData.Inventory.itemsData,
            static item => (DateTime.UtcNow - item.acquisitionDate).Duration() < TimeSpan.FromMinutes(5));
    }

    [Theory]
    [MemberData(nameof(StoredPlayers.SaveNames), MemberType = typeof(StoredPlayers))]
    public void Player_of_an_earlier_version_keeps_buildings_items_and_balances(string save)
    {
        var credential = StoredPlayers.UnpackDatabase(save, Path.Combine(folder.FolderPath, "server"));
        File.WriteAllText(Path.Combine(folder.FolderPath, "identity.json"), GameJson.Serialize(new { deviceCredential = credential }));
        PlayerData before;
        using (var store = new GameDatabase(Path.Combine(folder.FolderPath, "server", "players.db")))
            before = new Player(store.FindPlayerId(SHA256.HashData(Encoding.UTF8.GetBytes(credential)))!, store).ReadMainRecords(default);

        // moves the clock to a fixed date in the middle of a season and of a week
        var ahead = new DateTimeOffset(2040, 6, 13, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;
        var clock = new ManualClock(DateTimeOffset.UtcNow + ahead);
        using var world = new World(clock);
        FeatureLoader.AddAllFeatures(world);
        using var start = GameStartUp.ConfigureAndStart(folder.FolderPath, clockOffset: ahead);
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        var trip = new PageNavigator(world, clock);
        trip.GoToPage(CityPages.Main);
        var player = GameData.Player;

        // nothing that the player owned may be missing, but a later version may have added buildings
        Assert.Empty(Belongings(before).Except(Belongings(player)));
        var city = GameData.City;
        Assert.Equal(player.playerCity.buildingsData.Count, city.BuildingsView.Count);

        // finds the pages of all buildings in the city that can be entered
        var pages = city.BuildingsView
            .Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL && HelperCity.IsBuildingEnterable(view.GetBuildingType()))
            .Select(static view => view.GetBuildingPage()).Distinct();
        foreach (var page in pages.ToArray())
        {
            trip.RunGameDuringNavigation(PageRoute.OpenPageAndWaitUntilLoaded(page));
            // compares only the beginning of the name, because some buildings open a second page after their own
            Assert.StartsWith(page, GameData.Pages.currentPage);
            world.Scenes.Find<BaseBuildingMenu>()!.Close();
            trip.RunGameDuringNavigation(HelperCore.WaitUntil(IsHome));
        }

        foreach (var page in (string[])[CityPages.CityIncome, CityPages.CityUpgrades, MapPageNames.Map])
        {
            trip.RunGameDuringNavigation(PageRoute.OpenPageAndWaitUntilLoaded(page));
            Assert.Equal(page, GameData.Pages.currentPage);
            HelperCity.GoToCityPage();
            trip.RunGameDuringNavigation(HelperCore.WaitUntil(IsHome));
        }

        // Returns whether the city is open and free of popups. It closes popups that open by themselves, such as one about a new season.
        static bool IsHome()
        {
            if (GameData.Pages is { currentPage: CityPages.Main, HasPopupOpen: true })
                EventManager.Instance.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
            return HelperCity.IsCityIdle;
        }

        static IEnumerable<object> Belongings(PlayerData player) =>
        [
            player.id, player.playerStatus.level, player.playerWallet.Coins, player.playerWallet.Gems,
            .. player.playerInventory.itemsData.Select(static item => (item.playerItemId, item.itemConfigId, item.state)),
            .. player.playerCity.buildingsData.Select(static building => (building.playerBuildingId,
                building.buildingConfigId, building.lotConfigId, building.level)),
        ];
    }
}
