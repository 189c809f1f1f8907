namespace Tests.Game.City;

/// <summary>Tests what the pages of all buildings have in common: closing the page, and the slots of workshops.</summary>
public sealed class BuildingPageTests : UiTest
{
    /// <summary>Recorded when the game reports that the player has left the building.</summary>
    const string LeftBuilding = "left the building";

    /// <summary>The names of the pages and scenes that the game opens, and <see cref="LeftBuilding"/>, in the order of the events.</summary>
    readonly List<string> receivedEvents = [];

    public BuildingPageTests()
    {
        EventManager.Instance.AddListener<TriggerChangePage>(change => receivedEvents.Add(change.pageState));
        EventManager.Instance.AddListener<TriggerLoadScene>(load => receivedEvents.Add(load.sceneName));
        EventManager.Instance.AddListener<TriggerActionBeforeCloseBuildingMenu>(_ => receivedEvents.Add(LeftBuilding));
    }

    [Fact]
    public void Building_page_closes_at_once_unless_it_fades_out()
    {
        var page = Screen.Add<DefaultBuildingMenu>();

        // without a fade, the city's page must open at once
        page.doFadeWhenClose = false;
        page.Close();
        Assert.Equal([CityPages.Main, LeftBuilding], receivedEvents);

        // with a fade, nothing must happen for three quarters of a second
        receivedEvents.Clear();
        page.doFadeWhenClose = true;
        page.Close();
        StepWorld(GameTime.StepsPerSecond * 3 / 4);
        Assert.Empty(receivedEvents);

        // a moment later, the city's page must open
        StepWorld(20);
        Assert.Equal([CityPages.Main, LeftBuilding], receivedEvents);
    }

    [Fact]
    public void Closing_a_building_page_twice_returns_to_the_city_only_once()
    {
        // the building has a scene of its own, so leaving it must load the city's scene
        var page = Screen.Add<DefaultBuildingMenu>(static page => page.fromOutCity = true);
        page.SetUnload("GalleryScene");

        // the page waits for the city's scene; this test has none, but reports it as loaded
        EventManager.Instance.AddListener<TriggerLoadScene>(static load => load.TriggerOnCompleteOperation());

        // closes the page twice; the city's scene must be loaded only once
        page.Close();
        page.Close();
        StepWorld(130);
        Assert.Equal([GameSceneNames.City, LeftBuilding], receivedEvents);
    }

    [Fact]
    public void Page_of_a_building_without_a_type_is_found_by_its_path()
    {
        // the settings contain a single building, which has no type
        var allBuildings = new DatabaseBuildingsScriptable();
        allBuildings.InitializeFromRemote([new() { id = "wind_mill_path", buildingsData = [new() { id = "wind_mill_1", level = 1 }] }]);
        var windMill = allBuildings.GetEntryById("wind_mill_path", level: 1)!;

        // the name of the page must come from the building's id, without "_path"
        var expectedPage = BuildingPageRegistry.GetPageName(BuildingType.NONE, "wind_mill");
        var pageName = HelperCity.GetPageBuilding(windMill, allBuildings);
        Assert.Equal(expectedPage, pageName);
    }

    /// <summary>A college has five slots for sale. The player can buy none of them at level 1, two at level 3, and all at level 6.</summary>
    /// <param name="purchasableSlots">The slots that the player can buy now.</param>
    /// <param name="lockedSlots">The slots that the player can only buy at later levels.</param>
    [Theory]
    [InlineData(1, 0, 0, 5)]
    [InlineData(3, 0, 2, 3)]
    [InlineData(3, 1, 1, 3)]
    [InlineData(6, 5, 0, 0)]
    public void College_sells_slots_of_its_level_and_shows_later_slots_as_locked(int level, int boughtSlots, int purchasableSlots, int lockedSlots)
    {
        var collegeLevels = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.COLLEGE)!;
        var college = new BuildingSaveData { buildingType = BuildingType.COLLEGE, level = level, minorLevel = 0 };
        var prices = Enumerable.Range(1, 5).Select(CreatePrice).ToArray();

        var slots = Screen.AddRow().AddSlotsForSaleAndRent(BenefitType.SLOTS, adLocation: "College~Slot");
        slots.ShowSlotsForSale(collegeLevels, college, boughtSlots, prices, onBuy: static () => { });
        slots.ShowLockedSlots(collegeLevels, college, openUpgrade: static () => { }, boughtSlots);
        StepWorld(30);
        var slotsForSale = Screen.GetAllInBranch<PurchasableSlot>();
        Assert.Equal(purchasableSlots, slotsForSale.Count);
        Assert.Equal(lockedSlots, Screen.GetAllInBranch<LockedSlot>().Count);

        // the first slot for sale must be the one after the bought slots
        if (purchasableSlots > 0)
            Assert.Equal(prices[boughtSlots].price.price, slotsForSale[0].buySlotButton.costsData![0].price);

        static PurchasableValueSlot CreatePrice(int slotNumber) => new() { slotNumber = slotNumber, price = new() { price = slotNumber * 10 } };
    }
}
