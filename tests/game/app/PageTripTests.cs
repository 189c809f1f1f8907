using System.Security.Cryptography;
using Tests.Server;

namespace Tests.Game.App;

public sealed class PageTripTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>Opens a page for a player who began some days ago, as the --page switch does.</summary>
    [Fact]
    public void A_page_shows_what_has_happened_since_the_player_began()
    {
        var ahead = TimeSpan.FromDays(PageNavigator.FindRoute("pawnshop bad offer")!.DaysPlayed);
        var clock = new ManualClock(DateTimeOffset.UtcNow + ahead);
        using var world = new World(clock);
        Features.AddAllTo(world);
        Assert.Contains("IN_PAWNSHOP", PageNavigator.GetPages(world));
        using var start = StartUp.Begin(folder.Path, SampleProgress.Full, ahead);
        world.Scenes.Find<LocalServer>()!.program = Path.Combine(AppContext.BaseDirectory, "Server");
        new PageNavigator(world, clock).Go("pawnshop bad offer");
        Assert.True(world.Scenes.Find<PawnshopBuildingMenu>()!.offerPopup.Object.ActiveInHierarchy);
        Assert.InRange(GameTimeController.GetServerCurrentTime() - DateTime.UtcNow, ahead - TimeSpan.FromMinutes(5), ahead + TimeSpan.FromMinutes(5));
        // at least one item must date from the player's first day; the following days may have added others
        Assert.Contains(DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerInventory.itemsData,
            static item => (DateTime.UtcNow - item.acquisitionDate).Duration() < TimeSpan.FromMinutes(5));
    }

    [Theory]
    [MemberData(nameof(StoredPlayer.All), MemberType = typeof(StoredPlayer))]
    public void Who_played_an_earlier_version_comes_home_to_his_town_with_his_finds_and_balances(string save)
    {
        var credential = StoredPlayer.Unpack(save, Path.Combine(folder.Path, "server"));
        File.WriteAllText(Path.Combine(folder.Path, "identity.json"), GameJson.Write(new { deviceCredential = credential }));
        PlayerData before;
        using (var store = new GameDatabase(Path.Combine(folder.Path, "server", "players.db")))
            before = new Player(store.FindIdentity(SHA256.HashData(Encoding.UTF8.GetBytes(credential)))!, store).ReadMainRecords(default);

        // moves the clock to a fixed date in the middle of a season and of a week
        var ahead = new DateTimeOffset(2040, 6, 13, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;
        var clock = new ManualClock(DateTimeOffset.UtcNow + ahead);
        using var world = new World(clock);
        Features.AddAllTo(world);
        using var start = StartUp.Begin(folder.Path, clockOffset: ahead);
        world.Scenes.Find<LocalServer>()!.program = Path.Combine(AppContext.BaseDirectory, "Server");
        var trip = new PageNavigator(world, clock);
        trip.Go(CityPages.Main);
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        // nothing that the player owned may be missing, but a later version may have added buildings
        Assert.Empty(Belongings(before).Except(Belongings(player)));
        var city = DataContainers.Get<RuntimeCityReferencesScriptable>().Data;
        Assert.Equal(player.playerCity.buildingsData.Count, city.BuildingsView.Count);
        // finds the pages of all buildings in the city that can be entered
        var pages = city.BuildingsView
            .Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL && HelperCity.IsBuildingEnterable(view.GetBuildingType()))
            .Select(static view => view.GetBuildingPage()).Distinct();
        foreach (var page in pages.ToArray())
        {
            trip.Run(PageRoute.Open(page));
            // compares only the beginning of the name, because some buildings open a second page after their own
            Assert.StartsWith(page, DataContainers.Get<RuntimePagesScriptable>().Data.currentPage);
            world.Scenes.Find<BaseBuildingMenu>()!.Close();
            trip.Run(HelperCore.WaitUntil(IsHome));
        }
        foreach (var page in (string[])[CityPages.Incomes, CityPages.Upgrades, MapPages.Map])
        {
            trip.Run(PageRoute.Open(page));
            Assert.Equal(page, DataContainers.Get<RuntimePagesScriptable>().Data.currentPage);
            HelperCity.GoToCityPage();
            trip.Run(HelperCore.WaitUntil(IsHome));
        }

        // Returns whether the city is open and free of popups. It closes popups that open by themselves, such as one about a new season.
        static bool IsHome()
        {
            if (DataContainers.Get<RuntimePagesScriptable>().Data is { currentPage: CityPages.Main, HasPopupOpen: true })
                EventManager.Instance.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
            return HelperCity.IsCityIdle;
        }

        static IEnumerable<object> Belongings(PlayerData player) =>
        [
            player.id, player.playerStatus.level, player.playerWallet.sc, player.playerWallet.hc,
            .. player.playerInventory.itemsData.Select(static item => (item.playerItemId, item.itemConfigId, item.state)),
            .. player.playerCity.buildingsData.Select(static building => (building.playerBuildingId,
                building.buildingConfigId, building.lotConfigId, building.level)),
        ];
    }
}
