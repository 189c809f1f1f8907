namespace Tests.Game.City;

/// <summary>Tests what the pages of all buildings have in common: closing the page, and the slots of workshops.</summary>
public sealed class BuildingPageTests : UiTest
{
    readonly List<string> receivedEvents = [];

    public BuildingPageTests()
    {
        EventManager.Instance.AddListener<TriggerChangePage>(change => receivedEvents.Add(change.pageState));
        EventManager.Instance.AddListener<TriggerLoadScene>(load => receivedEvents.Add(load.sceneName));
        EventManager.Instance.AddListener<TriggerActionBeforeCloseBuildingMenu>(_ => receivedEvents.Add("closed"));
    }

    [Fact]
    public void Building_page_closes_at_once_unless_it_fades_out()
    {
        var page = Screen.Add<DefaultBuildingMenu>();
        page.doFadeWhenClose = false;
        page.Close();
        Assert.Equal(["IN_MAIN_MENU", "closed"], receivedEvents);
        receivedEvents.Clear();
        page.doFadeWhenClose = true;
        page.Close();
        StepWorld(45);
        Assert.Empty(receivedEvents);
        StepWorld(20);
        Assert.Equal(["IN_MAIN_MENU", "closed"], receivedEvents);
    }

    [Fact]
    public void Closing_a_building_page_twice_returns_to_the_city_only_once()
    {
        var page = Screen.Add<DefaultBuildingMenu>(static page => page.fromOutCity = true);
        page.SetUnload("GalleryScene");
        EventManager.Instance.AddListener<TriggerLoadScene>(static load => load.TriggerOnCompleteOperation());
        page.Close();
        page.Close();
        StepWorld(130);
        Assert.Equal(["CityBuildingScene", "closed"], receivedEvents);
    }

    [Fact]
    public void Page_of_a_building_without_a_type_is_found_by_its_path()
    {
        var buildings = new DatabaseBuildingsScriptable();
        buildings.InitializeFromRemote([new() { id = "wind_mill_path", buildingsData = [new() { id = "wind_mill_1", level = 1 }] }]);
        Assert.Equal(BuildingPageRegistry.GetPageName(BuildingType.NONE, "wind_mill"),
            HelperCity.GetPageBuilding(buildings.GetEntryById("wind_mill_path", 1)!, buildings));
    }

    [Theory]
    [InlineData(1, 0, 0, 5)]
    [InlineData(3, 0, 2, 3)]
    [InlineData(3, 1, 1, 3)]
    [InlineData(6, 5, 0, 0)]
    public void Workshop_sells_slots_of_its_level_and_shows_later_slots_as_locked(int level, int boughtSlots, int purchasableSlots, int lockedSlots)
    {
        var path = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.COLLEGE)!;
        var slots = Screen.AddRow().AddSlotsForSaleAndRent(BenefitType.SLOTS, "College~Slot");
        var building = new BuildingSaveData { buildingType = BuildingType.COLLEGE, level = level, minorLevel = 0 };
        var prices = Enumerable.Range(1, 5)
            .Select(static number => new PurchasableValueSlot { slotNumber = number, price = new() { price = number * 10 } }).ToArray();
        slots.CheckPurchasableSlot(path, building, boughtSlots, prices, static () => { });
        slots.CheckLockedSlot(path, building, static () => { }, boughtSlots);
        StepWorld(30);
        var offered = Screen.GetAllInBranch<PurchasableSlot>();
        Assert.Equal(purchasableSlots, offered.Count);
        Assert.Equal(lockedSlots, Screen.GetAllInBranch<LockedSlot>().Count);
        if (purchasableSlots > 0)
            Assert.Equal((boughtSlots + 1) * 10, offered[0].buySlotButton.costsData![0].price);
    }
}
