using Engine;
using Oskel.Events;
using Vantor;
using Vantor.Events;
using Vantor.RuntimeData;
using Vantor.UI;

namespace Tests.Game.City;

/// <summary>The menus of a single building, in a city that holds it and an airport.</summary>
public sealed class CityMenusTests : CityTest
{
    const string Pawnshop = "pawnshop_path", Cottage = "rent_house_cottage_path", Flowers = "decoration_flowers_path";

    readonly DateTime now = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    static BuildingView Subject => City.BuildingsView[0];

    static string Page => Containers.Get<RuntimePagesScriptable>().Data.currentPage;

    T Menu<T>() where T : Component => World.Scenes.Find<T>(withInactive: true)!;

    void Open(string page, string path, BuildingStatus status, Action<BuildingSaveData>? prepare = null)
    {
        new CityFeature().AddTo(World);
        new CityHudFeature().AddTo(World);
        new CityMenusFeature().AddTo(World);
        CityScreens.Add(World, "inside", static canvas => new SceneObject("inside", canvas).Add<Oskel.UI.UIPage>(static page => page.showOn = ["IN_AIRPORT"]));
        new SceneObject("pages").Add<PagesController>().Object.KeepAcrossScenes();
        var building = Building(path, status, "1_lot");
        building.collectDataStartTime = now;
        prepare?.Invoke(building);
        Load(building, Building("airport_path", BuildingStatus.NORMAL, "2_lot"));
        City.SetSelectedBuilding(Subject, true);
        Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(building);
        CityPages.Open(page);
        Step(30);
    }

    static void AssertFree()
    {
        Assert.Equal(CityPages.Main, Page);
        Assert.False(City.HasSelectedSomething());
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    [Theory]
    [InlineData(Pawnshop, BuildingStatus.NORMAL, false, "enter upgrade")]
    [InlineData(Flowers, BuildingStatus.NORMAL, false, "put_away")]
    [InlineData(Flowers, BuildingStatus.NORMAL, true, "")]
    [InlineData(Cottage, BuildingStatus.NORMAL, false, "upgrade put_away")]
    [InlineData(Cottage, BuildingStatus.MAINTENANCE, false, "mend")]
    public void A_building_offers_what_can_be_done_with_it(string path, BuildingStatus status, bool isBusy, string offered)
    {
        Player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = "building_1" }];
        Open(CityPages.RadialMenu, path, status, building => building.endDateTime = isBusy ? now.AddHours(1) : null);
        var menu = Menu<CityRadialSubMenuView>();
        SceneObject[] buttons = [menu.enterButton, menu.upgradeButton, menu.customizeButton, menu.archiveButton, menu.repairButton.Object];
        Assert.Equal(offered, string.Join(' ', buttons.Where(static one => one.ActiveInHierarchy).Select(static one => one.Name)));
        Assert.Equal(offered == "enter upgrade", menu.buttonLayout.ActiveSelf);
        if (status == BuildingStatus.MAINTENANCE)
            Assert.NotEmpty(menu.repairButton.costsData!);
    }

    [Fact]
    public void A_building_that_can_only_be_entered_is_entered()
    {
        Open(CityPages.RadialMenu, Pawnshop, BuildingStatus.NORMAL, static building => building.level = 5);
        Step(120);
        Assert.Equal("IN_PAWNSHOP", Page);
        Assert.False(City.HasSelectedSomething());
    }

    [Theory]
    [InlineData(-10, 0)]
    [InlineData(-4, 90)]
    public void The_menu_closes_when_there_is_income(int startedMinutesAgo, int secondsLater)
    {
        Open(CityPages.RadialMenu, Pawnshop, BuildingStatus.NORMAL, building => building.collectDataStartTime = now.AddMinutes(startedMinutesAgo));
        Assert.Equal(secondsLater == 0 ? CityPages.Main : CityPages.RadialMenu, Page);
        GameTimeController.SetServerCurrentTime(now.AddSeconds(secondsLater));
        Step(3);
        AssertFree();
        // the page that it opened from is shown again too
        Assert.True(World.Scenes.Find<CityScreens>()!.Object.Find("city hud")!.Get<Oskel.UI.UIPage>()!.isPageEnabled);
    }

    [Theory]
    [InlineData(Pawnshop, true)]
    [InlineData("airport_path", false)]
    public void A_ruin_has_a_price_or_tells_what_is_missing(string path, bool canRepair)
    {
        Open(CityPages.Repair, path, BuildingStatus.BROKEN);
        var view = Menu<CityBuildingRepairView>();
        Assert.Equal((canRepair, !canRepair), (view.costButton.Object.ActiveInHierarchy, view.requirement.Object.ActiveInHierarchy));
        var repairs = Hear<TriggerRepairBuilding>();
        if (canRepair)
        {
            Assert.Equal(Subject.GetInitialCosts()[0].price, view.costButton.costsData![0].price);
            view.DoRepairBuilding();
            Assert.Same(Subject, Assert.Single(repairs).repairBuilding);
        }
        else
            Assert.Contains("20", view.requirement.text.Content);
        view.Close();
        AssertFree();
    }

    [Theory]
    [InlineData(BuildingStatus.NORMAL, "60")]
    [InlineData(BuildingStatus.BUILDING, "0")]
    public void A_building_is_worth_something_once_it_works(BuildingStatus status, string worth)
    {
        Open(CityPages.SubMenu, Pawnshop, status);
        Assert.StartsWith(worth + " ", Menu<CitySubMenuView>().networthBar.text.Content);
    }

    [Theory]
    [InlineData(1, 0, 0, "price")]
    [InlineData(1, 2, 0, "Max 2")]
    [InlineData(5, 2, 0, "price")]
    [InlineData(1, 0, 3, "In storage: 3")]
    public void The_build_menu_sells_as_many_as_a_player_may_own(int level, int placed, int stored, string offer)
    {
        Player.playerStatus.level = level;
        Open(CityPages.Main, Pawnshop, BuildingStatus.NORMAL);
        var city = Player.playerCity;
        for (var count = 0; count < placed; count++)
            city.buildingsData.Add(new() { buildingConfigId = Flowers, buildingType = BuildingType.DECORATION });
        city.archivedBuildingsData = [.. Enumerable.Range(0, stored).Select(static _ => new BuildingSaveData { buildingConfigId = Flowers, level = 1, playerBuildingId = "kept" })];
        SampleCity.Link(city);
        var button = new SceneObject("button", rect: true).Add<BuildingButton>(static one => one.icon = one.Object.Add<Image>());
        button.Fill("002_flower_bed");
        button.OnClick();
        Step(30);
        var view = Menu<CityBuildingInfoView>();
        Assert.Equal(CityPages.Info, Page);
        Assert.Equal(offer, view.archivedContent.ActiveSelf ? view.txtArchiveAmount.Content : view.costButton.Object.ActiveSelf ? "price" : view.requirement.text.Content);
        var added = Hear<TriggerAddBuilding>();
        view.AddBuilding();
        Assert.Equal(stored > 0 ? "kept" : null, Assert.Single(added).playerBuildingId);
    }

    sealed class Cleaner : RoadTrashMaintenanceSystem
    {
        public override void SetRepairRoadMaintenance(Action onEndRepair)
        {
            currentRoadMaintenances.Remove(SelectedRoadMaintenance!);
            ResetSelectedRoadMaintenance();
            onEndRepair();
        }
    }

    [Fact]
    public void Trash_is_cleaned_spot_by_spot_until_the_city_is_back()
    {
        Open(CityPages.Main, Pawnshop, BuildingStatus.NORMAL);
        var system = new SceneObject("trash").Add<Cleaner>();
        system.currentRoadMaintenances = [.. ((string[])["1", "2"]).Select(id => new SceneObject(id).Add<RoadMaintenanceCityObjController>(spot => (spot.roadSystem, spot.roadMaintenance) = (system, new() { id = id })))];
        system.currentRoadMaintenances[1].OnTapInteractableObj();
        var view = Menu<CityBuildingRoadMaintenanceView>();
        Step(60);
        Assert.True(view.arrows.ActiveSelf);
        view.OnClickArrow(getBefore: false);
        Assert.Equal("1", system.SelectedRoadMaintenance!.roadMaintenance!.id);
        view.DoRepair();
        Step(60);
        Assert.Equal(("2", false), (system.SelectedRoadMaintenance.roadMaintenance!.id, view.arrows.ActiveSelf));
        view.DoRepair();
        AssertFree();
    }
}
